#include "game/menus/main_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/loop.h"
#include "engine/platform/device.h"
#include "engine/storage/files.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/platform_settings.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/service_settings.h"
#include "game/frame/toast.h"
#include "game/kinds/modes.h"
#include "game/menus/color_picker.h"
#include "game/menus/daily_reward_view.h"
#include "game/menus/game_mode_view.h"
#include "game/menus/patch_notes_view.h"
#include "game/menus/perk_badges.h"
#include "game/menus/preview_character.h"
#include "game/menus/review_request.h"
#include "game/menus/role_badge.h"
#include "game/menus/rooms/multiplayer_gate.h"
#include "game/menus/seasonal_events.h"
#include "game/menus/update_notice.h"
#include "game/menus/view_manager.h"
#include "game/progression/character_upgrade_view.h"
#include "game/progression/daily_missions_view.h"
#include "game/progression/data_recovery_center_view.h"
#include "game/progression/equipment_view.h"
#include "game/progression/halloween_quests_view.h"
#include "game/progression/reward_code_view.h"
#include "game/progression/share_view.h"
#include "game/progression/skills_view.h"

namespace Korvane::View {
namespace {
constexpr float QuitSeconds = 3;    // a second press of the back key within this time quits the game

Routine CoWait(float seconds) { co_await Seconds(seconds); }

template <class T>
void OpenPopupOnClick(const Ref<Button>& button)
{
    button->OnClick().Add(button.Get(), [] {
        AudioManager::PlayClickSound();
        ViewManager::DisplayAsPopup(ViewManager::Find<T>());
    });
}

template <class T>
void OpenOnClick(const Ref<Button>& button)
{
    button->OnClick().Add(button.Get(), [] {
        AudioManager::PlayClickSound();
        ViewManager::SwitchTo<T>();
    });
}

/// Makes the button open a web page. Hides the button if `page` is empty.
void OpenWebPageOnClick(const Ref<Button>& button, const std::string& page)
{
    button->Object().SetActive(!page.empty());
    button->OnClick().Add(button.Get(), [&page] { Device::OpenPage(page); });
}

/// Refunds the abilities that the player has bought for a match without starting it.
void RefundAbilitiesOfUnstartedMatch()
{
    auto& profile = PlayerDataManager::SavedData();
    if (profile.abilities.empty())
        return;
    profile.RefundAbilities();
    PlayerDataManager::Instance().Save();
}

/// Resets the daily missions if a new day has begun, and gives the player today's reward.
void UpdateDailyMissionsAndReward(PlayerData& profile)
{
    profile.UpdateDailyMissions();
    profile.UpdateDailyReward();
    if (!profile.receivedTodayReward)    // after a missed day, the first call only restarts the calendar
        profile.UpdateDailyReward();
}
}

void MainView::OnInitialized()
{
    OpenOnClick<GameModeView>(m_PlayButton);
    m_MultiplayerButton->OnClick().Add(this, [this] { m_MultiplayerGate->CheckMultiplayerAvailability(); });
    OpenOnClick<EquipmentView>(m_EquipmentButton);
    OpenOnClick<SkillsView>(m_SkillsButton);
    OpenOnClick<CharacterUpgradeView>(m_CharacterUpgradeButton);
    OpenOnClick<PatchNotesView>(m_PatchNotesButton);
    OpenOnClick<DailyMissionsView>(m_DailyMissionsButton);
    OpenOnClick<HalloweenQuestsView>(m_SeasonalEvents->m_EventHalloweenQuestsButton);
    OpenPopupOnClick<ShareView>(m_ShareButton);
    OpenPopupOnClick<RewardCodeView>(m_RewardCodeButton);
    for (const auto& [perk, badge] : m_PerkBadges->m_Badges) {
        badge.BadgeButton->OnClick().Add(this, [perk] {
            AudioManager::PlayClickSound();
            GlobalData::ActivePerk = perk;
            ViewManager::SwitchTo<EquipmentView>();
        });
    }
    m_DataRecoveryCenterButton->OnClick().Add(this, [] { ViewManager::Find<DataRecoveryCenterView>().TryOpen(); });
    m_QuitButton->OnClick().Add(this, Loop::Quit);
    m_RewardBoost->SetActive(GlobalData::GetRewardBoost() > 0);
    m_RewardBoostInfoButton->OnClick().Add(this, [] {
        AudioManager::PlayClickSound();
        Dialog::Alert(FormatText(LanguageManager::Data().mainView.rewardBoostInfo, GameSettings::RewardBoostStep * 100,
                                 GameSettings::MaxRewardBoost * 100));
    });
    m_MultiplayerButton->Object().SetActive(PlatformSettings::MultiplayerEnabled);
    OpenWebPageOnClick(m_OfficialYouTubeChannelLinkButton, ServiceSettings::Instance().VideoChannel);
    OpenWebPageOnClick(m_OfficialNaverCafeLinkButton, ServiceSettings::Instance().CommunityPage);
    m_ColorPicker->Initialize();
    m_SeasonalEvents->Initialize();
    PlayerDataManager::Instance().OnSaved().Add(this, [this] {
        if (IsShown())
            ShowProfile();
    });

    UpdateDailyMissionsAndReward(PlayerDataManager::SavedData());
}

void MainView::OnPostInitialize()
{
    m_ReviewRequest->Initialize();
    m_ShareButton->Object().SetActive(ShareView::HasPages());
    UpdatePreviewCharacter();    // other screens show the same soldier, and one of them may open before this screen
    if (!PlayerDataManager::SavedData().userConfirmedTodayReward)
        ViewManager::QueuePopup(ViewManager::Find<DailyRewardView>());
}

void MainView::OnShow()
{
    Files::RetryFailedWrites();                      // repeats failed saves, and warns the player if they fail again
    GlobalData::GameMode = GameMode::None;           // otherwise the equipment screen would offer to start a match
    m_RoleBadge->VerifyUser();                       // shows the badge of players who belong to the game's team
    m_MultiplayerGate->m_LoadingIndicator.Hide();    // an interrupted request would leave it visible
    RefundAbilitiesOfUnstartedMatch();
    ShowProfile();
    m_ColorPicker->Hide();
    const bool isKorean = LanguageManager::Language() == I18N::Language::Korean;    // the language of the community page
    const bool hasWebService = !ServiceSettings::Instance().WebApiAddress.empty();
    m_OfficialNaverCafeLinkButton->Object().SetActive(isKorean && !ServiceSettings::Instance().CommunityPage.empty());
    m_DataRecoveryCenterButton->Object().SetActive(hasWebService);
    m_UpdateNotice->CheckAvailability();
    m_SeasonalEvents->OfferCollectedGifts();
}

void MainView::ShowProfile()
{
    UpdatePreviewCharacter();
    UpdateDailyMissionsButton();
    m_PerkBadges->Refresh();
}

/// Marks the button if a mission's reward hasn't been taken yet.
void MainView::UpdateDailyMissionsButton()
{
    const auto& profile = PlayerDataManager::SavedData();
    const bool hasReward = profile.rewardedDailyMissions.size() < profile.clearedDailyMissions.size();
    m_DailyMissionsButton->Caption()->SetText(LanguageManager::Data().mainView.dailyMissions + (hasReward ? " (!)" : ""));
}

void MainView::UpdatePreviewCharacter()
{
    auto& profile = PlayerDataManager::SavedData();
    m_PreviewCharacter->UpdateCharacter(profile.GetPerkEquipment(GlobalData::GetCurrentPerkType()));
    m_PreviewCharacter->UpdateColor(profile.playerColor);
}

void MainView::OnEscaped()
{
    if (m_ColorPicker->IsShown()) {
        m_ColorPicker->Toggle();    // closes it
        return;
    }
    const bool hasClosedReward = m_SeasonalEvents->HideEventRewardDisplay();    // false if it wasn't open
    if (hasClosedReward)
        return;
    const bool isSecondPress = m_CoResetShouldQuit.IsRunning();
    if (isSecondPress) {
        Loop::Quit();
        return;
    }
    Toast::Show(LanguageManager::Data().mainView.pressBackAgainToExit, QuitSeconds);
    m_CoResetShouldQuit = Start(CoWait(QuitSeconds));    // while this routine waits, a second press quits
}

void MainView::OnLanguageChanged(const LanguageScheme& texts)
{
    const auto& labels = texts.mainView;
    UpdateDailyMissionsButton();
    m_SeasonalEvents->UpdateTexts();
    m_RewardBoostText->SetText(FormatText(labels.rewardBoost, GlobalData::GetRewardBoost() * 100));
    m_ClientVersionText->SetText(FormatText("{0}: {1}", labels.ClientVersion, Device::GameVersion()));
    // The game has only one version, but the screen shows it twice: for single play and for online play.
    m_MPClientVersionText->SetText(FormatText("{0}: {1}", labels.MPClientVersion, Device::GameVersion()));
    m_PerkBadges->Refresh();
}
}
