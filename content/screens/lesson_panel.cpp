#include "content/screens/lesson_panel.h"

#include "content/screens/battle_display.h"
#include "content/screens/style.h"
#include "engine/core/time.h"
#include "engine/drawing/canvas.h"
#include "engine/interface/key_walk.h"
#include "game/modes/tutorial/lesson_panel.h"

namespace Korvane {
using namespace Style;

namespace {
/// Around the control that a lesson asks for, and below what is written on it.
class PulsingRing : public Component, public Visual {
    void Draw(Canvas& canvas, Rect area, Color tint) const override
    {
        constexpr float BeatSeconds = 0.9f, Gap = 4, Reach = 10, Width = 6;
        const auto beat = static_cast<float>(std::fmod(Time::RealNow() / BeatSeconds, 1));
        const float radius = area.Size().x / 2 + Gap;
        canvas.Ring(area.Center(), radius, Width, Accent * tint);
        canvas.Ring(area.Center(), radius + Reach * beat, Width, Accent.WithAlpha(1 - beat) * tint);
    }
};
}

Ref<LessonPanel> AddLessonPanel(SceneBuilder& scene)
{
    const auto lessons = scene.Add("Lessons").Add<LessonPanel>();
    auto& canvas = AddColumn(TopColumn(scene), "Lessons", Vec2{760, 0});
    lessons->m_Canvas = canvas;
    auto& panel = AddPanel(canvas, "Panel", {Hang::AlongTop, {}, {}});
    panel.Get<Image>()->m_BorderTint = Accent;
    panel.Add<KeyWalk>();
    lessons->m_Panel = panel;
    lessons->m_Text = AddText(panel, "Text", "", LabelSize);
    lessons->m_KeysText = AddText(panel, "Keys", "", 32, Accent);
    lessons->m_TipText = AddText(panel, "Tip", "", BodySize, Muted);
    for (const auto& text : {lessons->m_Text, lessons->m_KeysText, lessons->m_TipText})
        text->m_Style.Align = TextAlign::Center;
    lessons->m_CloseButton = AddButton(panel, "LessonCloseButton", "", Look::Primary);
    panel.SetActive(false);
    lessons->m_AddRing = [](SceneObject& control) { return control.Add<PulsingRing>(); };
    return lessons;
}
}
