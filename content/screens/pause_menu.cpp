#include "content/screens/pause_menu.h"

#include "content/screens/style.h"
#include "game/menus/in_game_pause_view.h"

using namespace Style;

namespace {
Ref<Slider> AddVolume(SceneObject& panel, const char* caption)
{
    auto& row = AddRow(panel, std::string(caption) + "Row");
    AddText(row, "Caption", caption, BodySize, Muted);
    return AddSlider(row, "Slider", Vec2{320, ControlHeight});
}
}

void AddPauseMenu(SceneObject& screen)
{
    auto& shade = screen.AddChild("PauseShade");
    shade.Add<Area>(Spot());
    shade.Add<Image>(Ink.WithAlpha(0.55f));
    auto& panel = AddPanel(shade, "Panel", {Hang::Middle, {}, {560, 0}});
    AddText(panel, "Title", "Paused", TitleSize);

    const auto view = screen.Add<Korvane::View::InGamePauseView>();
    view->m_ViewObject = shade;
    view->m_MusicSlider = AddVolume(panel, "Music");
    view->m_SFXSlider = AddVolume(panel, "Sounds");
    view->m_ResumeButton = AddButton(panel, "ResumeButton", "Resume", Look::Primary);
    view->m_ExitButton = AddButton(panel, "ExitButton", "Back to the menu", Look::Quiet);
}
