#include "content/screens/lesson_panel.h"

#include "content/screens/battle_display.h"
#include "content/screens/style.h"
#include "engine/core/time.h"
#include "engine/drawing/canvas.h"
#include "engine/interface/key_navigation.h"
#include "game/modes/tutorial/lesson_panel.h"

namespace Korvane {
using namespace Style;

namespace {
/// Two rings around the control that the player has to use in a lesson. The outer one grows and fades again and again. They are drawn below
/// the control's icon.
class PulsingRing : public Component, public ControlVisual {
    void Draw(Canvas& canvas, Rect area, Color tint) const override
    {
        constexpr float PulseSeconds = 0.9f, Distance = 4, Growth = 10, LineWidth = 6;
        const auto pulse = static_cast<float>(std::fmod(Time::RealNow() / PulseSeconds, 1));
        const float radius = area.Size().x / 2 + Distance;
        canvas.Ring(area.Center(), radius, LineWidth, AccentColor * tint);
        canvas.Ring(area.Center(), radius + Growth * pulse, LineWidth, AccentColor.WithAlpha(1 - pulse) * tint);
    }
};
}

/// Adds the hidden panel in which the tutorials show a task, the keys for it, and a tip.
Ref<LessonPanel> AddLessonPanel(SceneBuilder& scene)
{
    const auto lessons = scene.Add("Lessons").Add<LessonPanel>();
    auto& column = AddColumn(TopColumn(scene), "Lessons", Vec2{760, ContentHeight});
    lessons->m_Canvas = column;
    auto& panel = AddPanel(column, "Panel", FullWidth());
    panel.Get<Image>()->m_BorderTint = AccentColor;
    panel.Add<KeyNavigation>();
    lessons->m_Panel = panel;
    lessons->m_Text = AddText(panel, "Text", "", LabelSize);
    lessons->m_KeysText = AddText(panel, "Keys", "", 32, AccentColor);
    lessons->m_TipText = AddText(panel, "Tip", "", BodySize, MutedColor);
    for (const auto& text : {lessons->m_Text, lessons->m_KeysText, lessons->m_TipText})
        text->m_Style.Align = TextAlign::Center;
    lessons->m_CloseButton = AddButton(panel, "LessonCloseButton", "", Look::Primary);
    panel.SetActive(false);
    lessons->m_AddRing = [](SceneObject& control) { return control.Add<PulsingRing>(); };    // around the control that the lesson explains
    return lessons;
}
}
