#include "content/screens/pause_menu.h"

#include "content/screens/style.h"
#include "engine/interface/key_map.h"
#include "game/battle/audio_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/scene_loader.h"

using namespace Style;

namespace {
/// Shows the panel while the match rests.
class PauseMenu : public Component {
public:
    Ref<SceneObject> m_Panel;
    Ref<Button> m_PauseButton, m_ResumeButton, m_ExitButton;
    Ref<Slider> m_MusicSlider, m_SFXSlider;

private:
    void OnStart() override
    {
        auto& match = InGameManager::Instance();
        match.OnGamePause().Add(this, [this] {
            m_MusicSlider->SetSilently(AudioManager::GetMusicVolume());
            m_SFXSlider->SetSilently(AudioManager::GetSFXVolume());
            m_Panel->SetActive(true);
        });
        match.OnGameResume().Add(this, [this] { m_Panel->SetActive(false); });
        m_PauseButton->OnClick().Add(this, [] { InGameManager::Instance().PauseGame(); });
        m_ResumeButton->OnClick().Add(this, [] { InGameManager::Instance().ResumeGame(); });
        m_ExitButton->OnClick().Add(this, [] { SceneLoader::LoadScene("Start"); });
        m_MusicSlider->OnChanged().Add(this, [](float volume) {
            AudioManager::SetMusicVolume(volume);
            AudioManager::Save();
        });
        m_SFXSlider->OnChanged().Add(this, [](float volume) {
            AudioManager::SetSFXVolume(volume);
            AudioManager::Save();
        });
    }
};

Ref<Slider> AddVolume(SceneObject& panel, const char* caption)
{
    auto& row = AddRow(panel, std::string(caption) + "Row");
    AddText(row, "Caption", caption, BodySize, Muted);
    return AddSlider(row, "Slider", Vec2{320, ControlHeight});
}
}

void AddPauseMenu(SceneObject& screen, Ref<Button> pauseButton, KeyMap& keys)
{
    auto& shade = screen.AddChild("PauseShade");
    shade.Add<Area>(Spot());
    shade.Add<Image>(Ink.WithAlpha(0.55f));
    auto& panel = AddPanel(shade, "Panel", {Hang::Middle, {}, {560, 0}});
    AddText(panel, "Title", "Paused", TitleSize);

    const auto menu = screen.Add<PauseMenu>();
    menu->m_Panel = shade;
    menu->m_PauseButton = pauseButton;
    menu->m_MusicSlider = AddVolume(panel, "Music");
    menu->m_SFXSlider = AddVolume(panel, "Sounds");
    menu->m_ResumeButton = AddButton(panel, "ResumeButton", "Resume", Look::Primary);
    menu->m_ExitButton = AddButton(panel, "ExitButton", "Back to the menu", Look::Quiet);
    shade.SetActive(false);

    // In this order: a panel that Escape has just opened doesn't hear the same press.
    keys.Press(Key::Escape, menu->m_ResumeButton->Object());
    keys.Press(Key::Escape, pauseButton->Object());
}
