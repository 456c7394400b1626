#include "content/places/weather.h"
#include "engine/core/log.h"
#include "engine/core/screen.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/detail.h"
#include "engine/drawing/drawing.h"
#include "engine/drawing/particles.h"
#include "engine/drawing/world_label.h"
#include "tests/scene_test.h"

using namespace Korvane;

namespace {
std::string g_Drawn;

/// Adds the name of its object to `g_Drawn` when it is drawn.
class Mark : public Visible {
public:
    explicit Mark(DrawOrder order, int level = 0) : Visible(order, level) {}

private:
    void Draw(Canvas&) const override { g_Drawn += Object().Name() + " "; }
};

/// Throws while it is being drawn.
class Broken : public Visible {
public:
    Broken() : Visible(DrawOrder::Scenery) {}

private:
    void Draw(Canvas& canvas) const override
    {
        canvas.SetView({});
        throw Error("broken on purpose");
    }
};

class VisibleTest : public SceneTest {
protected:
    std::string Drawn()
    {
        g_Drawn.clear();
        m_Canvas.Begin(1);
        Visible::DrawAll(m_Canvas);
        return g_Drawn;
    }
    Canvas m_Canvas;
};
}

TEST_F(VisibleTest, OrderHoldsAndBodiesStayTogether)
{
    CreateObject("label").Add<Mark>(DrawOrder::Labels);
    auto& first = CreateObject("first");
    first.Add<SortingGroup>();
    auto& arm = first.AddChild("arm1");
    arm.Add<Mark>(DrawOrder::Bodies, 2);
    first.AddChild("leg1").Add<Mark>(DrawOrder::Bodies, -1);
    auto& second = CreateObject("second");
    second.Add<SortingGroup>();
    second.AddChild("arm2").Add<Mark>(DrawOrder::Bodies, 2);
    second.AddChild("leg2").Add<Mark>(DrawOrder::Bodies, -1);
    auto& gun = CreateObject("gun");
    gun.Add<Mark>(DrawOrder::Weapons);
    CreateObject("wall").Add<Mark>(DrawOrder::Scenery);
    EXPECT_EQ(Drawn(), "wall leg1 arm1 leg2 arm2 gun label ");

    gun.SetParent(&arm);    // what a body holds is drawn between the body's own parts
    EXPECT_EQ(Drawn(), "wall leg1 gun arm1 leg2 arm2 label ");
    gun.SetParent(nullptr);
    arm.Get<Mark>()->SetVisible(false);
    second.SetActive(false);
    EXPECT_EQ(Drawn(), "wall leg1 gun label ");
    second.SetActive(true);
    first.Destroy();
    Frames(1);
    EXPECT_EQ(Drawn(), "wall leg2 arm2 gun label ");
}

TEST_F(VisibleTest, WhatCantBeDrawnSpoilsNothingElse)
{
    CreateObject("gun").Add<Mark>(DrawOrder::Weapons);
    Drawn();
    const float unit = m_Canvas.ScreenLength(1);
    CreateObject("broken").Add<Broken>();
    EXPECT_EQ(Drawn(), "gun ");
    EXPECT_EQ(m_Canvas.ScreenLength(1), unit);
}

TEST_F(VisibleTest, EachQualityDrawsNoLessThanTheOneBelow)
{
    CreateObject("land").Add<Mark>(DrawOrder::FarScenery);
    CreateObject("wall").Add<Mark>(DrawOrder::Scenery);
    CreateObject("rain").Add<Weather>(WeatherStyle{.Count = 100, .Speed = {0, -100}, .Length = 10, .Tint = {1, 1, 1, 1}});
    size_t least = 1;
    for (int quality = 0; quality < 6; ++quality) {
        Detail::Choose(quality);
        EXPECT_EQ(Drawn(), quality == 0 ? "wall " : "land wall ") << quality;
        EXPECT_GE(m_Canvas.Indices().size(), least) << quality;
        least = m_Canvas.Indices().size() + 1;
    }
    Detail::Choose(2);
}

TEST_F(VisibleTest, LabelsStandUprightWhereTheirOwnerIs)
{
    auto& camera = CreateObject("camera");
    camera.Add<Camera>(10.8f);    // 100 screen units for each unit of the world
    camera.SetPosition({5, 5});
    auto& figure = CreateObject("figure");
    figure.SetPosition({6, 4});
    figure.SetRotation(Mirrored);
    const auto label = figure.AddChild("name").Add<WorldLabel>("", 0.5f);
    label->m_Style.Outline = 0;    // so that only the letters have vertices
    label->SetText("FL");
    Drawn();
    const auto vertices = m_Canvas.Vertices();
    ASSERT_EQ(vertices.size(), 8u);    // four for each of the two letters
    EXPECT_LT(vertices[0].x, vertices[1].x);
    EXPECT_LT(vertices[0].u, vertices[1].u);
    EXPECT_LT(vertices[0].x, vertices[4].x);
    const Vec2 at = Camera::Main()->WorldToScreen({6, 4});
    EXPECT_LT(vertices[0].x, at.x);
    EXPECT_GT(vertices[5].x, at.x);
    EXPECT_EQ(Camera::Main()->ScreenToWorld(at), (Vec2{6, 4}));
}

TEST(Drawing, AMissingOneIsNamedOnceAndSeen)
{
    std::vector<std::string> errors;
    Log::Listen([&](const std::string& message, const std::string&, LogKind) { errors.push_back(message); });
    const Drawing drawing("props/no_such_thing");
    EXPECT_EQ(Drawing("props/no_such_thing"), drawing);
    EXPECT_FALSE(Drawing("props/no_such_thing#lid").IsNone());
    EXPECT_GT(drawing.Bounds().Size().x, 0);
    EXPECT_EQ(std::count(errors.begin(), errors.end(), "There is no drawing \"props/no_such_thing\""), 1);
}

TEST_F(VisibleTest, TheCamerasBackgroundFillsThePictureWhereNothingElseIs)
{
    auto& camera = *CreateObject("camera").Add<Camera>();
    Drawn();
    EXPECT_TRUE(m_Canvas.Vertices().empty());
    camera.m_Background = Color::Hex(0x4f4f4f);
    Drawn();
    float left = 1e9f, right = -1e9f;
    for (const auto& vertex : m_Canvas.Vertices()) {
        left = std::min(left, vertex.x);
        right = std::max(right, vertex.x);
    }
    EXPECT_LE(left, 0);
    EXPECT_GE(right, Screen::Width());
}

TEST_F(VisibleTest, ABorderThatCoversItsBoxUsesNoMissingPoints)
{
    m_Canvas.Frame({{0, 0}, {5, 5}}, 1, 3, Color::Hex(0xffffff));
    EXPECT_FALSE(m_Canvas.Indices().empty());
    for (const auto index : m_Canvas.Indices())
        EXPECT_LT(index, m_Canvas.Vertices().size());
}

TEST_F(VisibleTest, OfTwoSignsInOnePlaceTheNewerOneRises)
{
    const auto add = [](float x) {
        auto& sign = CreateObject("sign");
        sign.SetPosition({x, 3});
        sign.Add<WorldLabel>("Resupply Cabinet", 0.24f);
        sign.Add<StackedLabel>();
        return Ref(sign);
    };
    const auto older = add(0), newer = add(0.5f), newest = add(0.2f), aside = add(20);
    Frames(200);
    EXPECT_EQ(older->Position().y, 3);
    EXPECT_EQ(aside->Position().y, 3);
    const float height = older->Get<WorldLabel>()->Size().y;
    EXPECT_GT(newer->Position().y, 3 + height);
    EXPECT_GT(newest->Position().y, newer->Position().y + height);
    older->SetActive(false);
    Frames(200);
    EXPECT_NEAR(newer->Position().y, 3, 0.001f);
}

TEST_F(VisibleTest, DropsEndAtTheGround)
{
    ParticleStyle style;
    style.Speed = {0, 0};
    style.Gravity = 9;
    style.Life = {5, 5};
    const auto falls = CreateObject("Falls").Add<Particles>(style);
    style.GroundBelow = [](Vec2 place) { return place.y - 1; };
    const auto lands = CreateObject("Lands").Add<Particles>(style);
    Advance(0.3f);
    EXPECT_TRUE(lands->IsAlive());
    Advance(0.5f);
    EXPECT_FALSE(lands->IsAlive());
    EXPECT_TRUE(falls->IsAlive());
}
