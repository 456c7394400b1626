// The scene with all menus. While it starts, a black screen covers it.

#include "content/scenes/managers.h"
#include "content/scenes/soldier_stage.h"
#include "content/screens/menu.h"
#include "content/screens/options.h"
#include "content/screens/rooms.h"
#include "content/screens/style.h"
#include "engine/interface/screen_layer.h"
#include "engine/motion/animator.h"
#include "game/frame/language_manager.h"
#include "game/menus/language_select_view.h"
#include "game/menus/main_view.h"
#include "game/menus/preview_character.h"
#include "game/menus/season_announcement_view.h"
#include "game/menus/seasonal_events.h"
#include "game/menus/start_scene.h"
#include "game/menus/top_bar_view.h"
#include "game/menus/view_manager.h"
#include "game/progression/item_discount_view.h"

namespace Korvane {
using namespace Style;

namespace {
const auto& Texts = LanguageManager::Data();
constexpr int BlackscreenOrder = 50;    // order of its `ScreenLayer`: in front of the menus, behind the dialogs

/// Adds the hidden controls that appear if the start takes long: a button, and the panel with help that it opens.
void AddLoadingHelp(SceneObject& parent, Scene::StartScene& start)
{
    start.m_LongLoadInfoText =
        AddText(parent, "LongLoadInfo", "", BodySize, MutedColor, {Anchor::Bottom, {0, 168}, {900, 60}}, TextAlign::Center);
    start.m_ShowSolutionButton =
        AddButton(parent, "ShowSolutionButton", &Texts.Startup.FindSolution, Look::Quiet, {Anchor::Bottom, {0, 88}, {320, 56}});

    auto& solution = AddPanel(parent, "Solution", {Anchor::Middle, {}, {760, ContentHeight}});
    start.m_SolutionContainer = solution;
    AddText(solution, "Title", &Texts.Startup.ExplainLongLoadingTitle, LabelSize);
    AddText(solution, "Info", &Texts.Startup.ExplainLongLoadingText, BodySize, MutedColor);
    auto& errors = AddColumn(solution, "Errors", FullWidth());
    start.m_ErrorContainer = errors;
    AddText(errors, "Error", &Texts.Startup.InternalErrorDetected, BodySize, BadColor);
    start.m_CopyErrorMessagesButton = AddButton(errors, "CopyErrorMessagesButton", &Texts.Startup.CopyErrorMessages);
    start.m_CloseSolutionButton = AddButton(solution, "CloseSolutionButton", &Texts.common.close, Look::Primary);

    start.m_LongLoadInfoText->Object().SetActive(false);
    start.m_ShowSolutionButton->Object().SetActive(false);
    start.m_SolutionContainer->SetActive(false);
    start.m_ErrorContainer->SetActive(false);
}

/// Adds the black screen with the logo that covers the menus while the game starts.
void AddBlackscreen(SceneBuilder& scene, Scene::StartScene& start)
{
    auto& layer = scene.Add("Blackscreen");
    layer.Add<ScreenLayer>(BlackscreenOrder);
    auto& black = layer.AddChild("Black");
    start.m_Blackscreen = black.Add<Area>(Fill);
    black.Add<Image>(Color{0, 0, 0, 1});
    start.m_BlackscreenAnimator = black.Add<Animator>("banner");    // can fade the screen in and out
    // An enabled animator would immediately hide the black screen. `StartScene` enables the animator when the game has started.
    start.m_BlackscreenAnimator->SetEnabled(false);
    AddText(black, "Logo", "K O R V A N E", 64, LightColor, {Anchor::Middle, {0, 40}, {900, 90}}, TextAlign::Center);
    start.m_LoadStatusText =
        AddText(black, "LoadStatus", "", BodySize, MutedColor, {Anchor::Middle, {0, -48}, {900, 40}}, TextAlign::Center);
    AddLoadingHelp(black, start);
}

/// Adds the city around the soldier, and the versions of it for Christmas and Halloween.
void AddSceneries(SceneBuilder& scene, SeasonalEvents& events)
{
    events.m_EverydayScenery = AddSurroundings(scene, "city");
    auto& christmas = events.m_Sceneries[GameEventType::Christmas];
    christmas = AddSurroundings(scene, "city_christmas");
    christmas.emplace_back(AddProp(scene, {.Picture = "props/christmas_tree", .X = -2.4f, .Scale = 1.9f}));
    christmas.emplace_back(AddProp(scene, {.Picture = "props/gift", .X = -3.1f, .Scale = 1.7f}));
    christmas.emplace_back(AddProp(scene, {.Picture = "props/gift", .X = 2.6f, .Scale = 1.5f}));
    auto& halloween = events.m_Sceneries[GameEventType::Halloween];
    halloween = AddSurroundings(scene, "city_halloween");
    halloween.emplace_back(AddProp(scene, {.Picture = "props/halloween_pumpkins", .X = -2.4f, .Scale = 1.5f}));
    halloween.emplace_back(AddProp(scene, {.Picture = "props/halloween_pumpkins", .X = 2.6f, .Scale = 1.2f}));
}

const SceneContent StartScene("Start", [](SceneBuilder& scene) {
    AddManagers(scene);
    const auto soldier = AddSoldierStage(scene);
    auto& screens = scene.Add("Screens");
    screens.Add<ScreenLayer>();
    const auto main = AddMainView(screens, soldier);
    AddLobby(screens, AddLobbySoldiers(scene), soldier);
    AddSceneries(scene, *main->m_SeasonalEvents);
    const auto topBar = AddTopBar(screens);
    const auto account = AddOptionsView(screens);
    AddRewardPopups(screens);
    AddSeasonAnnouncement(screens);
    AddItemDiscountView(screens);
    auto& firstScreen = scene.Add("FirstScreen");
    firstScreen.Add<ScreenLayer>();
    const auto languages = AddLanguageSelectView(firstScreen, screens.Get<ScreenLayer>());
    const auto views = scene.Add("ViewManager").Add<View::ViewManager>();
    views->m_ActiveViewsAfterInit = {topBar, languages};

    const auto start = scene.Add("StartScene").Add<Scene::StartScene>();
    start->m_GameDataPage = account;
    AddBlackscreen(scene, *start);
});
}
}
