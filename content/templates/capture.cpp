// The flags of a battle line, and what stands around them.

#include "content/templates/building.h"
#include "content/templates/drawn_parts.h"
#include "engine/core/enum_name.h"
#include "engine/core/time.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/motion/animator.h"
#include "engine/scene/template.h"
#include "game/characters/timed_recovery.h"
#include "game/modes/capture/capture_point.h"
#include "game/modes/capture/howitzer_controller.h"
#include "game/scenery/spawn_point.h"

namespace Korvane {
namespace {
constexpr int Level = 22;                                // among the scenery: before the landmarks
constexpr float LabelSize = 0.3f, LabelHeight = 0.6f;    // units; above the pole

/// Cloth in the wind: one picture after the other.
class WavingCloth : public Component {
public:
    std::vector<Drawing> m_Pictures;

private:
    void OnFrame() override
    {
        constexpr double picturesASecond = 5;
        const auto next = static_cast<size_t>(Time::Now() * picturesASecond + Object().Position().x) % m_Pictures.size();
        if (std::exchange(m_Shown, next) != next)
            Get<Sprite>()->SetPicture(m_Pictures[next]);
    }

    size_t m_Shown = 0;
};

template <class E>
E Read(const Properties& properties, const char* name)
{
    const std::string text = properties.Text(name);
    if (const auto value = EnumValue<E>(text))
        return *value;
    throw Error("\"" + text + "\" is no " + name);
}

void BuildFlag(SceneObject& marker, const Properties& properties)
{
    const std::string picture = "props/capture_point#";
    for (const char* part : {"base", "pole"})
        marker.AddChild(part).Add<Sprite>(Drawing(picture + part), DrawOrder::Scenery, Level);
    auto& flag = marker.AddChild("Flag");
    auto& text = marker.AddChild("Text");
    text.SetLocalPosition({0, Drawing("props/capture_point").Bounds().Max.y + LabelHeight});

    const auto creator = marker.Add<CapturePointCreator>();
    creator->m_CaptureState = Read<CaptureState>(properties, "side");
    creator->m_CapturePointType = Read<CapturePointType>(properties, "role");
    creator->m_FlagSpriteRenderer = flag.Add<Sprite>(Drawing(picture + "cloth"), DrawOrder::Scenery, Level);
    flag.Add<WavingCloth>()->m_Pictures = {Drawing(picture + "cloth"), Drawing(picture + "cloth_2"), Drawing(picture + "cloth_3")};
    const auto addMark = [&](const char* part) -> Ref<SceneObject> {
        auto& mark = flag.AddChild(part);
        mark.Add<Sprite>(Drawing(picture + part), DrawOrder::Scenery, Level);
        return mark;
    };
    creator->m_AllyMark = addMark("star");    // as on the vehicles of each side
    creator->m_EnemyMark = addMark("stripes");
    creator->m_CapturePointText = text.Add<WorldLabel>("", LabelSize);
    text.Add<KeptClear>();
}

void BuildHowitzer(SceneObject& howitzer)
{
    AddParts(howitzer, "props/howitzer", DrawOrder::Scenery, Level);
    howitzer.Add<HowitzerController>()->m_Animator = howitzer.Add<Animator>("howitzer");
}

/// Whoever is in it mends it all the time.
void BuildHeadquarters(SceneObject& headquarters)
{
    constexpr float healthASecond = 50;
    BuildBuilding(headquarters, Drawing("bases/headquarters_night"));
    LeaveRuin(headquarters, Drawing("bases/headquarters_night_wreck"));
    headquarters.Add<AutoHeal>()->m_Amount = healthASecond;
}

const Template Templates[] = {
    {"CapturePoint", [](SceneObject& o) { o.Add<CapturePoint>(); }},
    {"Howitzer", BuildHowitzer},
    {"HQ", BuildHeadquarters},

    // In levels. Garrison, sandbags and cabinets belong to the nearest flag.
    {"CapturePointCreator", BuildFlag},
    {"SpawnPoint", [](SceneObject& o, const Properties& p) { o.Add<SpawnPoint>(Read<UnitType>(p, "unit")); }},
};
}
}
