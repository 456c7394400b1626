// Templates for the modes in which players capture a line of flags.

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
constexpr int DrawLevel = 22;          // in front of the landmarks, which have the drawing level 20
constexpr float LabelSize = 0.3f;      // units
constexpr float LabelHeight = 0.6f;    // units above the flagpole

/// Lets the cloth of a flag wave in the wind: shows several pictures in turn.
class WavingCloth : public Component {
public:
    std::vector<Drawing> m_Pictures;

private:
    void OnFrame() override
    {
        constexpr double picturesPerSecond = 5;
        const double offset = Object().Position().x;    // so that flags at different positions don't wave in step
        const auto next = static_cast<size_t>(Time::Now() * picturesPerSecond + offset) % m_Pictures.size();
        if (next == m_ShownPicture)
            return;
        m_ShownPicture = next;
        Get<Sprite>()->SetPicture(m_Pictures[next]);
    }

    size_t m_ShownPicture = 0;
};

/// Returns the enumerator whose name is the text of a property.
template <class E>
E ReadEnum(const Properties& properties, const char* name)
{
    const std::string text = properties.Text(name);
    if (const auto value = EnumValue<E>(text))
        return *value;
    throw Error("\"" + text + "\" is no valid value of the property \"" + name + "\"");
}

/// Builds a flag that the players can capture. The level says which side holds it at the start.
void BuildFlag(SceneObject& flag, const Properties& properties)
{
    const std::string picture = "props/capture_point#";    // followed by the name of a part
    for (const char* part : {"base", "pole"})
        flag.AddChild(part).Add<Sprite>(Drawing(picture + part), DrawOrder::Scenery, DrawLevel);
    auto& cloth = flag.AddChild("Flag");
    auto& text = flag.AddChild("Text");
    text.SetLocalPosition({0, Drawing("props/capture_point").Bounds().Max.y + LabelHeight});

    const auto creator = flag.Add<CapturePointCreator>();    // creates the `CapturePoint` when the match begins
    creator->m_CaptureState = ReadEnum<CaptureState>(properties, "side");
    creator->m_CapturePointType = ReadEnum<CapturePointType>(properties, "role");
    creator->m_FlagSpriteRenderer = cloth.Add<Sprite>(Drawing(picture + "cloth"), DrawOrder::Scenery, DrawLevel);
    cloth.Add<WavingCloth>()->m_Pictures = {Drawing(picture + "cloth"), Drawing(picture + "cloth_2"), Drawing(picture + "cloth_3")};
    const auto addMark = [&](const char* part) -> Ref<SceneObject> {
        auto& mark = cloth.AddChild(part);
        mark.Add<Sprite>(Drawing(picture + part), DrawOrder::Scenery, DrawLevel);
        return mark;
    };
    // Only the mark of the side that holds the flag is visible. The vehicles of that side have the same mark.
    creator->m_AllyMark = addMark("star");
    creator->m_EnemyMark = addMark("stripes");
    creator->m_CapturePointText = text.Add<WorldLabel>("", LabelSize);
    text.Add<StackedLabel>();    // moves up where it would cover another label
}

void BuildHowitzer(SceneObject& howitzer)
{
    AddParts(howitzer, "props/howitzer", DrawOrder::Scenery, DrawLevel);
    howitzer.Add<HowitzerController>()->m_Animator = howitzer.Add<Animator>("howitzer");
}

/// The headquarters repairs itself all the time.
void BuildHeadquarters(SceneObject& headquarters)
{
    constexpr float healthPerSecond = 50;
    BuildBuilding(headquarters, Drawing("bases/headquarters_night"));
    SetRuin(headquarters, Drawing("bases/headquarters_night_wreck"));
    headquarters.Add<AutoHeal>()->m_Amount = healthPerSecond;
}

const Template Templates[] = {
    {"CapturePoint", [](SceneObject& o) { o.Add<CapturePoint>(); }},
    {"Howitzer", BuildHowitzer},
    {"HQ", BuildHeadquarters},

    // Levels contain the following objects. Each `SpawnPoint` belongs to the nearest flag.
    {"CapturePointCreator", BuildFlag},
    {"SpawnPoint", [](SceneObject& o, const Properties& p) { o.Add<SpawnPoint>(ReadEnum<UnitType>(p, "unit")); }},
};
}
}
