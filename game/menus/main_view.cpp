#include "game/menus/main_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/loop.h"
#include "engine/platform/device.h"
#include "game/battle/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/scene_loader.h"
#include "game/frame/toast.h"
#include "game/menus/daily_reward_view.h"
#include "game/menus/preview_character.h"
#include "game/menus/view_manager.h"

namespace Korvane::View {
namespace {
constexpr float QuitSeconds = 3;

Routine CoWait(float seconds) { co_await Seconds(seconds); }
}

void MainView::OnInitialized()
{
    auto& profile = PlayerDataManager::SavedData();
    profile.UpdateDailyMissions();
    profile.UpdateDailyReward();
    m_PlayButton->OnClick().Add(this, [] {
        AudioManager::PlayClickSound();
        SceneLoader::LoadScene("Squad");
    });
}

void MainView::OnPostInitialize()
{
    GlobalData::LoadWorldDateTime();
    if (!PlayerDataManager::SavedData().userConfirmedTodayReward)
        ViewManager::DisplayAsPopup(*m_DailyRewardView);
}

void MainView::OnShow()
{
    auto& profile = PlayerDataManager::SavedData();
    m_PreviewCharacter->UpdateCharacter(profile.GetPerkEquipment(GlobalData::GetCurrentPerkType()));
    m_PreviewCharacter->UpdateColor(profile.playerColor);
}

void MainView::OnEscaped()
{
    if (m_CoResetShouldQuit.IsRunning()) {
        Loop::Quit();
        return;
    }
    Toast::Show(LanguageManager::Data().mainView.pressBackAgainToExit, QuitSeconds);
    m_CoResetShouldQuit = Start(CoWait(QuitSeconds));
}

void MainView::OnLanguageChanged(const LanguageScheme& texts)
{
    m_PlayButton->Caption()->SetText(texts.languageSelectView.playGame);
    m_ClientVersionText->SetText(FormatText("{0}: {1}", texts.mainView.ClientVersion, Device::GameVersion()));
}
}
