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

/// Each step: the status line, which no language may delay, and the help for whoever waits there.
struct Step {
    const char* Status;
    std::string StartupTexts::* Help;
};
constexpr Step Steps[] = {{"Initializing Game...", &StartupTexts::ErrorOccurred},
                          {"Load Game Modules...", &StartupTexts::WaitingLoadModules},
                          {"Authenticating...", &StartupTexts::WaitingAuthentication},
                          {"Load data from the cloud...", &StartupTexts::WaitingLoadData},
                          {"Resolving Conflicts...", &StartupTexts::WaitingResolveConflicts},
                          {"Preparing Data...", &StartupTexts::MigratingData},
                          {"Preparing Interfaces...", &StartupTexts::PreparingViews},
                          {"Preparing Services...", &StartupTexts::PreparingNetworking},
                          {"Starting Game...", &StartupTexts::GameStarted}};

constexpr float LongLoadSeconds = 15, MoreSeconds = 10;    // until the first help, and between the next ones

void ShowFirstView()
{
    using namespace View;
    const auto& room = RoomClient::Main();
    if (Multiplayer::MultiplayerManager::IsMultiplayer()) {    // after a match with friends; was the line lost since, the lobby says so
        ViewManager::ComeBy<MainView, ServerListView>();
        ViewManager::SwitchTo<ServerLobbyView>();
    } else if (room.IsConnected() && !room.IsOffline()) {
        ViewManager::ComeBy<MainView>();
        ViewManager::SwitchTo<ServerListView>();
    } else {
        ViewManager::SwitchTo<MainView>();
    }
}
}

void StartScene::OnCreate()
{
    m_LogListener = Log::Listen([this](const std::string& message, const std::string& trace, LogKind kind) {
        if (kind != LogKind::Error && kind != LogKind::Exception)
            return;
        m_CollectedErrors += (m_CollectedErrors.empty() ? "" : "\n\n\n") + message + "\n" + trace + "\nError Type: " + EnumName(kind);
    });
}

void StartScene::OnStart()
{
    Start(CoHandleLongLoad());
    Start(CoStartUp());
}

Routine StartScene::CoStartUp()
{
    SetLoadState(LoadState::LoadDependencies);
    AudioManager::PlayMusic(Sound("MainMenuMusic"));
    if (!SocialManager::LoggedIn()) {
        SetLoadState(LoadState::Authenticating);
        if (!co_await SocialManager::SignIn())
            Log::Line("Failed to authenticate. StartGame with Local Storage");
    }
    if (SocialManager::Authenticated() && !CloudDataManager::HasSlot())
        co_await CoResolveConflicts();
    StartGame();
}

Routine StartScene::CoResolveConflicts()
{
    SetLoadState(LoadState::LoadData);
    const auto cloud = co_await CloudDataManager::Load();
    if (!cloud.WasRead && !cloud.IsDamaged) {
        Log::Line("Failed to get cloud data, just pass conflict resolving.");
        co_return;
    }
    SetLoadState(LoadState::ResolvingConflicts);
    const auto newer = CloudDataManager::Compare(cloud);
    Log::Line("Resolving Conflict: " + EnumName(newer));
    if (newer == CloudDataManager::Newer::OtherAccount || newer == CloudDataManager::Newer::Damaged) {
        CloudDataManager::LeaveSlot();
        m_AsksAboutCloudData = true;    // as soon as the menu is there
        co_return;
    }
    if (newer == CloudDataManager::Newer::Cloud) {
        PlayerDataManager::SetSavedData(*cloud.Data);
        PlayerDataManager::Instance().SaveLocally();
    }
    CloudDataManager::TakeSlot();
}

void StartScene::StartGame()
{
    SetLoadState(LoadState::DataMigration);
    auto& profiles = PlayerDataManager::Instance();
    auto& owner = PlayerDataManager::SavedData().LoginID;
    // While it is open whose profile this is, it keeps its owner.
    if (SocialManager::Authenticated() && (owner.empty() || CloudDataManager::HasSlot()))
        owner = GamesService::Current().UserId();
    profiles.Migrate();
    profiles.UpdateUserHistory();
    profiles.Save();

    SetLoadState(LoadState::PreparingViews);
    View::ViewManager::Initialize();

    // In a room, friends wait for him: the offer does too.
    if (!RoomClient::Main().IsInRoom() && PrefsData::LimitedSaleCount.Get() >= GameSettings::LimitedSaleCheck &&
        View::ItemDiscountView::HasItemLeftToSale()) {
        PrefsData::LimitedSaleCount.Set(0);
        View::ViewManager::DisplayInTurn(View::ViewManager::Find<View::ItemDiscountView>());
    }

    SetLoadState(LoadState::PreparingNetworking);
    RoomClient::Main().SetDelivery(true);
    ShowFirstView();
    View::TellForcedEnd();    // a battle without a result

    if (m_AsksAboutCloudData)
        m_GameDataPage->CheckDataConflicts();

    Log::StopListening(std::exchange(m_LogListener, 0));
    SetLoadState(LoadState::GameStarted);
    m_BlackscreenAnimator->SetEnabled(true);
    m_BlackscreenAnimator->CrossFade("FadeOut", 0.01f);
    m_Blackscreen->SetBlocksTouches(false);
}

void StartScene::SetLoadState(LoadState state)
{
    m_LoadState = state;
    m_LoadStatusText->SetText(Steps[static_cast<size_t>(state)].Status);
}

// Help for whoever waits long.

Routine StartScene::CoHandleLongLoad()
{
    co_await Seconds(LongLoadSeconds);
    m_LongLoadInfoText->Object().SetActive(true);
    UpdateLongLoadInfoText();
    co_await Seconds(MoreSeconds);
    UpdateLongLoadInfoText();
    co_await Seconds(MoreSeconds);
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
    m_LongLoadInfoText->SetText(LanguageManager::Data().Startup.*Steps[static_cast<size_t>(m_LoadState)].Help);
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
