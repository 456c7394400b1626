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
constexpr float QuitSeconds = 3;

Routine CoWait(float seconds) { co_await Seconds(seconds); }

template <class T>
void PopUpOnClick(const Ref<Button>& button)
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

/// One that leads nowhere isn't shown.
void LinkTo(const Ref<Button>& button, const std::string& page)
{
    button->Object().SetActive(!page.empty());
    button->OnClick().Add(button.Get(), [&page] { Device::OpenPage(page); });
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
    PopUpOnClick<ShareView>(m_ShareButton);
    PopUpOnClick<RewardCodeView>(m_RewardCodeButton);
    for (const auto& [perk, badge] : m_PerkBadges->m_Badges) {
        badge.BadgeButton->OnClick().Add(this, [perk] {
            AudioManager::PlayClickSound();
            GlobalData::ActivePerk = perk;
            ViewManager::SwitchTo<EquipmentView>();
        });
    }
    m_DataRecoveryCenterButton->OnClick().Add(this, [] { ViewManager::Find<DataRecoveryCenterView>().CheckAvailability(); });
    m_QuitButton->OnClick().Add(this, Loop::Quit);
    m_RewardBoost->SetActive(GlobalData::GetRewardBoost() > 0);
    m_RewardBoostInfoButton->OnClick().Add(this, [] {
        AudioManager::PlayClickSound();
        Dialog::Alert(FormatText(LanguageManager::Data().mainView.rewardBoostInfo, GameSettings::RewardBoostStep * 100,
                                 GameSettings::MaxRewardBoost * 100));
    });
    m_MultiplayerButton->Object().SetActive(PlatformSettings::MultiplayerEnabled);
    LinkTo(m_OfficialYouTubeChannelLinkButton, ServiceSettings::Instance().VideoChannel);
    LinkTo(m_OfficialNaverCafeLinkButton, ServiceSettings::Instance().CommunityPage);
    m_ColorPicker->Initialize();
    m_SeasonalEvents->Initialize();
    PlayerDataManager::Instance().OnSaved().Add(this, [this] {    // another one may have come from the cloud
        if (IsShown())
            ShowProfile();
    });

    auto& profile = PlayerDataManager::SavedData();
    profile.UpdateDailyMissions();
    profile.UpdateDailyReward();
    if (!profile.receivedTodayReward)    // after a missed day, the first call only begins anew
        profile.UpdateDailyReward();
}

void MainView::OnPostInitialize()
{
    m_ReviewRequest->Initialize();
    m_ShareButton->Object().SetActive(ShareView::HasPages());
    GlobalData::LoadWorldDateTime();
    UpdatePreviewCharacter();    // whoever comes from a match with friends sees him beside other screens first
    if (!PlayerDataManager::SavedData().userConfirmedTodayReward)
        ViewManager::DisplayInTurn(ViewManager::Find<DailyRewardView>());
}

void MainView::OnShow()
{
    Files::SaveAgain();                       // whoever has no room for his progress hears of it here each time
    GlobalData::GameMode = GameMode::None;    // no way into a match begins before one is chosen
    m_RoleBadge->VerifyUser();
    m_MultiplayerGate->m_LoadingIndicator.Hide();
    if (auto& profile = PlayerDataManager::SavedData(); !profile.abilities.empty()) {    // the match that they were for never began
        profile.RefundAbilities();
        PlayerDataManager::Instance().Save();
    }
    ShowProfile();
    m_ColorPicker->Hide();
    const bool isKorean = LanguageManager::Language() == I18N::Language::Korean;
    m_OfficialNaverCafeLinkButton->Object().SetActive(isKorean && !ServiceSettings::Instance().CommunityPage.empty());
    m_DataRecoveryCenterButton->Object().SetActive(!ServiceSettings::Instance().WebApiAddress.empty());    // else nobody answers a ticket
    m_UpdateNotice->CheckAvailability();
    m_SeasonalEvents->Refresh();
}

void MainView::ShowProfile()
{
    UpdatePreviewCharacter();
    UpdateDailyMissionsButton();
    m_PerkBadges->Refresh();
}

/// A mark tells that a reward waits there.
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
        m_ColorPicker->Toggle();
        return;
    }
    if (m_SeasonalEvents->HideEventRewardDisplay())
        return;
    if (m_CoResetShouldQuit.IsRunning()) {
        Loop::Quit();
        return;
    }
    Toast::Show(LanguageManager::Data().mainView.pressBackAgainToExit, QuitSeconds);
    m_CoResetShouldQuit = Start(CoWait(QuitSeconds));
}

void MainView::OnLanguageChanged(const LanguageScheme& texts)
{
    const auto& labels = texts.mainView;
    UpdateDailyMissionsButton();
    m_SeasonalEvents->UpdateTexts();
    m_RewardBoostText->SetText(FormatText(labels.rewardBoost, GlobalData::GetRewardBoost() * 100));
    m_ClientVersionText->SetText(FormatText("{0}: {1}", labels.ClientVersion, Device::GameVersion()));
    m_MPClientVersionText->SetText(FormatText("{0}: {1}", labels.MPClientVersion, Device::GameVersion()));    // rooms compare it
    m_PerkBadges->Refresh();
}
}
