#include "content/screens/lesson_panel.h"

#include "content/screens/style.h"
#include "engine/interface/screen_layer.h"
#include "game/modes/tutorial/lesson_panel.h"

using namespace Korvane;
using namespace Style;

Ref<LessonPanel> AddLessonPanel(SceneBuilder& scene)
{
    auto& screen = scene.Add("Lessons");
    screen.Add<ScreenLayer>();
    const auto lessons = screen.Add<LessonPanel>();
    auto& canvas = screen.AddChild("Canvas");
    canvas.Add<Area>(Spot());
    lessons->m_Canvas = canvas;
    auto& panel = AddPanel(canvas, "Panel", {Hang::Top, {0, 112}, {760, 0}});
    panel.Get<Image>()->m_BorderTint = Accent;
    lessons->m_Panel = panel;
    lessons->m_Text = AddText(panel, "Text", "", LabelSize);
    lessons->m_TipText = AddText(panel, "Tip", "", BodySize, Muted);
    for (const auto& text : {lessons->m_Text, lessons->m_TipText})
        text->m_Style.Align = TextAlign::Center;
    lessons->m_CloseButton = AddButton(panel, "LessonCloseButton", "", Look::Primary);
    panel.SetActive(false);
    return lessons;
}
