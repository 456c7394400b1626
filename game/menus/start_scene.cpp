#include "game/menus/start_scene.h"

#include "engine/core/enum_name.h"
#include "engine/input/input.h"
#include "engine/interface/area.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/motion/animator.h"
#include "engine/platform/games_service.h"
#include "engine/room/room_client.h"
#include "game/frame/audio_manager.h"
#include "game/frame/cloud_data_manager.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/prefs_data.h"
#include "game/frame/social_manager.h"
#include "game/frame/toast.h"
#include "game/menus/game_data_page.h"
#include "game/menus/main_view.h"
#include "game/menus/rooms/server_list_view.h"
#include "game/menus/rooms/server_lobby_view.h"
#include "game/menus/view_manager.h"
#include "game/online/multiplayer_manager.h"
#include "game/progression/item_discount_view.h"

namespace Korvane::Scene {
namespace {
using StartupTexts = decltype(I18N::LanguageScheme::Startup);

struct Step {
    const char* Status;                  // shown when the step begins; not translated
    std::string StartupTexts::* Help;    // shown if the step takes long
};
/// Index: `StartScene::LoadState`.
constexpr Step Steps[] = {{"Initializing Game...", &StartupTexts::ErrorOccurred},
                          {"Load Game Modules...", &StartupTexts::WaitingLoadModules},
                          {"Authenticating...", &StartupTexts::WaitingAuthentication},
                          {"Load data from the cloud...", &StartupTexts::WaitingLoadData},
                          {"Resolving Conflicts...", &StartupTexts::WaitingResolveConflicts},
                          {"Preparing Data...", &StartupTexts::MigratingData},
                          {"Preparing Interfaces...", &StartupTexts::PreparingViews},
                          {"Preparing Services...", &StartupTexts::PreparingNetworking},
                          {"Starting Game...", &StartupTexts::GameStarted}};

constexpr float HelpDelay = 15;             // seconds until help is shown
constexpr float HelpUpdateInterval = 10;    // seconds

/// Brings the profile up to date. Makes the signed-in user its owner, unless it may belong to another account.
void PrepareProfile()
{
    auto& profiles = PlayerDataManager::Instance();
    auto& owner = PlayerDataManager::SavedData().LoginID;
    const bool wasProfileChosen = CloudDataManager::MayOverwriteCloudSave();    // for the signed-in account
    if (SocialManager::Authenticated() && (owner.empty() || wasProfileChosen))
        owner = GamesService::Current().UserId();
    profiles.Migrate();
    profiles.UpdateUserHistory();
    profiles.Save();
}

/// Offers discounted items after some matches, but not in a room, where other players are waiting.
void OfferSaleIfDue()
{
    const int matchesSinceLastSale = PrefsData::LimitedSaleCount.Get();
    const bool isDue = matchesSinceLastSale >= GameSettings::LimitedSaleCheck;
    if (Multiplayer::MultiplayerManager::IsMultiplayer() || !isDue || !View::ItemDiscountView::HasItemLeftToSale())
        return;
    PrefsData::LimitedSaleCount.Set(0);
    View::ViewManager::QueuePopup(View::ViewManager::Find<View::ItemDiscountView>());
}

/// Shows the lobby if the player is in a room, the list of rooms if there is only a connection to a server, and otherwise the main menu.
/// `SetHistory` sets to which screens the player can go back from there.
void ShowFirstView()
{
    using namespace View;
    using Multiplayer::MultiplayerManager;
    if (MultiplayerManager::IsMultiplayer()) {    // back from a match, and still in the room
        ViewManager::SetHistory<MainView, ServerListView>();
        ViewManager::SwitchTo<ServerLobbyView>();
    } else if (MultiplayerManager::IsConnectedToServer()) {
        ViewManager::SetHistory<MainView>();
        ViewManager::SwitchTo<ServerListView>();
    } else {
        ViewManager::SwitchTo<MainView>();
    }
}
}

/// Collects the errors in the log. If the start takes long, the player can copy them.
void StartScene::OnCreate()
{
    m_LogListener = Log::Listen([this](const std::string& message, const std::string& trace, LogKind kind) {
        if (kind != LogKind::Error && kind != LogKind::Exception)
            return;
        if (!m_CollectedErrors.empty())
            m_CollectedErrors += "\n\n\n";
        m_CollectedErrors += message + "\n" + trace + "\nError Type: " + EnumName(kind);
    });
}

void StartScene::OnStart()
{
    Start(CoHandleLongLoad());
    Start(CoStartUp());
}

/// Signs the player in. Chooses between the local profile and the cloud save, if that wasn't decided before. Then starts the game.
Routine StartScene::CoStartUp()
{
    SetLoadState(LoadState::LoadDependencies);
    AudioManager::PlayMusic(Sound("MainMenuMusic"));
    const bool hasTriedSignIn = SocialManager::LoggedIn();    // also true if the sign-in has failed
    if (!hasTriedSignIn) {
        SetLoadState(LoadState::Authenticating);
        if (!co_await SocialManager::SignIn())
            Log::Line("Failed to authenticate. StartGame with Local Storage");
    }
    if (SocialManager::Authenticated() && !CloudDataManager::MayOverwriteCloudSave())
        co_await CoResolveConflicts();
    StartGame();
}

/// Uses the local profile or the account's cloud save, whichever is newer. If they can't be compared, the menu asks the player later.
Routine StartScene::CoResolveConflicts()
{
    SetLoadState(LoadState::LoadData);
    const auto cloud = co_await CloudDataManager::Load();
    if (!cloud.HasServiceAnswered()) {
        Log::Line("Failed to get cloud data, just pass conflict resolving.");
        co_return;    // nothing is lost: the game reads the cloud save again before it overwrites it
    }
    SetLoadState(LoadState::ResolvingConflicts);
    const auto comparison = CloudDataManager::Compare(cloud);
    Log::Line("Resolving Conflict: " + EnumName(comparison));
    using enum CloudDataManager::Comparison;
    const bool isComparable = comparison != OtherAccount && comparison != CloudIsDamaged;
    if (!isComparable) {
        CloudDataManager::ForbidOverwriting();
        m_MustAskAboutCloudSave = true;
        co_return;
    }
    if (comparison == CloudIsNewer) {
        PlayerDataManager::SetSavedData(*cloud.Data);
        PlayerDataManager::Instance().SaveLocally();
    }
    CloudDataManager::AllowOverwriting();    // the profile in use is at least as new as the cloud save
}

/// Prepares the profile and the screens, shows the first screen and fades out the black screen that covers it.
void StartScene::StartGame()
{
    SetLoadState(LoadState::DataMigration);
    PrepareProfile();

    SetLoadState(LoadState::PreparingViews);
    View::ViewManager::Initialize();
    OfferSaleIfDue();
    // The main menu waits for the date. The season's popup comes last, because its gift is shown behind popups.
    GlobalData::LoadWorldDateTime();

    SetLoadState(LoadState::PreparingNetworking);
    RoomClient::Main().SetEventDelivery(true);    // messages were held back while the scene was loading
    ShowFirstView();
    View::ShowDisconnectReason();    // does nothing unless the last battle was interrupted
    if (m_MustAskAboutCloudSave)
        m_GameDataPage->CheckDataConflicts();

    Log::StopListening(m_LogListener);
    m_LogListener = 0;    // no listener
    SetLoadState(LoadState::GameStarted);
    m_BlackscreenAnimator->SetEnabled(true);
    m_BlackscreenAnimator->CrossFade("FadeOut", Animator::WithinOneFrame);    // the animation begins immediately, but takes some time
    m_Blackscreen->SetBlocksTouches(false);
}

void StartScene::SetLoadState(LoadState state)
{
    m_LoadState = state;
    m_LoadStatusText->SetText(Steps[static_cast<size_t>(state)].Status);
}

// Offering help if the start takes long.

/// If the start takes long, shows on the black screen what the game is waiting for, and later buttons with help.
Routine StartScene::CoHandleLongLoad()
{
    co_await Seconds(HelpDelay);
    m_LongLoadInfoText->Object().SetActive(true);
    UpdateLongLoadInfoText();
    co_await Seconds(HelpUpdateInterval);
    UpdateLongLoadInfoText();
    co_await Seconds(HelpUpdateInterval);
    UpdateLongLoadInfoText();

    m_ShowSolutionButton->OnClick().Add(this, &StartScene::ShowSolution);
    m_CloseSolutionButton->OnClick().Add(this, [this] {
        AudioManager::PlayCancelSound();
        m_SolutionContainer->SetActive(false);
    });
    m_ShowSolutionButton->Object().SetActive(true);
    if (m_CollectedErrors.empty())
        co_return;
    m_CopyErrorMessagesButton->OnClick().Add(this, &StartScene::CopyErrorLogs);
    m_ErrorContainer->SetActive(true);
}

void StartScene::UpdateLongLoadInfoText()
{
    const Step& step = Steps[static_cast<size_t>(m_LoadState)];
    const std::string& help = LanguageManager::Data().Startup.*step.Help;
    m_LongLoadInfoText->SetText(help);
}

void StartScene::ShowSolution()
{
    AudioManager::PlayClickSound();
    m_SolutionContainer->SetActive(true);
}

void StartScene::CopyErrorLogs()
{
    Input::SetClipboard(m_CollectedErrors);
    Toast::Show(LanguageManager::Data().Startup.ErrorMessagesCopied);
    AudioManager::PlayClickSound();
}
}
