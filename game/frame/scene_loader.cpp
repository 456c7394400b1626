#include "game/frame/scene_loader.h"

#include "engine/core/random.h"
#include "engine/core/text_format.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/interface/slider.h"
#include "engine/room/room_client.h"
#include "engine/scene/scenes.h"
#include "game/frame/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/mode_table.h"

namespace Korvane {
namespace {
constexpr const char* MenuScene = "Start";
constexpr float ReadingSeconds = 1;    // seconds for which the tip is shown with an empty loading bar, and again with a full one

/// The colors of the difficulties, from `Easy` to `HellsHighway`.
constexpr const char* DifficultyColors[] = {"00D3FF", "43FF6F", "EA431C", "FF0005", "B5001C", "FF00A8", "8C8C8C"};

std::string LowerCase(std::string text)
{
    std::transform(text.begin(), text.end(), text.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return text;
}

/// Returns null if the scene isn't that of a mode.
const ModeFacts* FindModeOfScene(const std::string& sceneName)
{
    const auto nameOf = [](const ModeFacts& facts) { return LowerCase(EnumName(facts.Mode)); };
    const auto mode = std::ranges::find(Modes(), LowerCase(sceneName), nameOf);
    return mode == Modes().end() ? nullptr : &*mode;
}
}

void SceneLoader::LoadScene(std::string sceneName)
{
    s_NextSceneName = std::move(sceneName);
    RoomClient::Main().SetEventDelivery(false);    // holds messages back until the new scene has created the objects that receive them
    Scenes::Load("Loading");
}

const std::string& SceneLoader::ActiveSceneName() { return Scenes::ActiveName(); }

/// Returns the title that the player reads while the scene is loaded: that of the result, the main menu or a mode. Other scenes have none,
/// so their own name is returned.
std::string SceneLoader::GetTitleText(const std::string& sceneName)
{
    const auto name = LowerCase(sceneName);
    const auto& texts = LanguageManager::Data();
    if (name == "gameresult")
        return texts.loading.result;
    if (name == "main" || name == "start")
        return texts.loading.main;
    const auto* mode = FindModeOfScene(sceneName);
    return mode ? *mode->Name : sceneName;
}

std::string SceneLoader::GetDifficultyTextColor(Difficulty difficulty)
{
    const auto index = static_cast<size_t>(difficulty);
    if (index >= std::size(DifficultyColors))
        throw Error("Invalid Difficulty: " + EnumName(difficulty));
    return DifficultyColors[index];
}

void SceneLoader::OnStart() { Start(CoLoad()); }

/// If the next scene doesn't exist, the menu becomes the next scene.
void SceneLoader::ReplaceMissingScene()
{
    if (Scenes::Exists(s_NextSceneName))
        return;
    if (s_NextSceneName.empty())
        Log::Warning("LoadSceneName is empty. Back to Start Scene.");
    else
        Log::Error("There is no scene " + s_NextSceneName + ". Back to Start Scene.");
    s_NextSceneName = MenuScene;
}

/// Lets the player read the tip for some seconds, then loads the next scene. If that scene can't be loaded, loads the menu instead.
Routine SceneLoader::CoLoad()
{
    Time::SetScale(1);                        // the end of a match slows the time down
    AudioManager::ResetFadedMusicVolume();    // the scene may have changed during a fade-out
    ReplaceMissingScene();
    ShowTitleAndTip();

    // The loading bar shows no real progress.
    m_LoadingSlider->SetSilently(0);
    co_await Seconds(ReadingSeconds);
    m_LoadingSlider->SetSilently(1);
    co_await Seconds(ReadingSeconds);

    Scenes::Load(s_NextSceneName);
    co_await NextFrame();
    Scenes::Load(MenuScene);    // only if the next scene has failed to load: otherwise this routine has ended with the old scene
}

/// Shows the title of the next scene, its picture and a tip.
void SceneLoader::ShowTitleAndTip()
{
    const auto& texts = LanguageManager::Data().loading;
    m_EnteringText->SetText(texts.entering);
    std::string title = GetTitleText(s_NextSceneName);
    const auto* mode = FindModeOfScene(s_NextSceneName);
    const bool hasDifficulty = mode && !mode->Is(ModeTrait::Practice);
    if (hasDifficulty) {
        title = FormatText("{0} - <color=#{1}>{2}</color>", title, GetDifficultyTextColor(GlobalData::Difficulty),
                           LanguageManager::GetDifficultyName(GlobalData::Difficulty));
    }
    m_GameModeText->SetText(title);
    const std::string picture = "icons/modes/" + LowerCase(s_NextSceneName);
    if (Drawing::Exists(picture))
        m_Picture->SetPicture(Drawing(picture));
    if (!texts.tips.empty())
        m_TipText->SetText(EffectRandom::Pick(texts.tips));
}
}
