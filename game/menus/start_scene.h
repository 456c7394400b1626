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
/// Brings the game from a fresh menu scene to the first screen, behind a black one: signs the player in, settles which copy
/// of his profile counts, and sets up the menus. Who waits long gets help.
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
    Ref<Animator> m_BlackscreenAnimator;    // "FadeOut"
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

    bool m_AsksAboutCloudData = false;    // only the player knows which copy counts
    LoadState m_LoadState = LoadState::Initializing;
    int m_LogListener = 0;
    std::string m_CollectedErrors;
};
}
