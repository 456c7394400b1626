#pragma once

#include "engine/core/log.h"
#include "engine/scene/component.h"

#include <vector>

class Animator;
class Area;
class Button;
class Label;

namespace Korvane::View {
class GameDataPage;
}

namespace Korvane::Scene {
/// Prepares the menu scene behind a black screen, each time the scene is loaded: signs the player in, decides whether the local profile or
/// the cloud save is used, and initializes the screens. If this takes long, it offers help.
class StartScene : public Component {
public:
    enum class LoadState : uint8_t {
        Initializing,
        LoadDependencies,
        Authenticating,
        LoadData,
        ResolvingConflicts,
        DataMigration,
        PreparingViews,
        PreparingNetworking,
        GameStarted
    };

    // Set by the scene.
    Ref<View::GameDataPage> m_GameDataPage;
    Ref<Area> m_Blackscreen;
    Ref<Animator> m_BlackscreenAnimator;    // plays "FadeOut"
    Ref<Label> m_LoadStatusText, m_LongLoadInfoText;
    Ref<Button> m_ShowSolutionButton;
    Ref<SceneObject> m_SolutionContainer, m_ErrorContainer;
    Ref<Button> m_CloseSolutionButton, m_CopyErrorMessagesButton;

private:
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override { Log::StopListening(m_LogListener); }

    Routine CoStartUp();
    Routine CoResolveConflicts();
    void StartGame();
    void SetLoadState(LoadState state);

    Routine CoHandleLongLoad();
    void UpdateLongLoadInfoText();
    void ShowSolution();
    void CopyErrorLogs();

    bool m_MustAskAboutCloudSave = false;    // whether the player has to decide which profile is used, as soon as the menu is shown
    LoadState m_LoadState = LoadState::Initializing;
    int m_LogListener = 0;
    std::string m_CollectedErrors;    // errors and exceptions in the log since the scene was loaded
};
}
