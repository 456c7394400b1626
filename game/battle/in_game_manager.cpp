#include "game/battle/in_game_manager.h"

#include "engine/core/time.h"
#include "engine/interface/key_map.h"
#include "game/battle/display_chat.h"
#include "game/battle/graphic_manager.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/achievement_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/escape_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/mode_table.h"
#include "game/frame/player_data_manager.h"
#include "game/kinds/items.h"
#include "game/menus/in_game_pause_view.h"
#include "game/menus/view_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_controller.h"

namespace Korvane {
using Multiplayer::MultiplayerManager;
using View::ViewManager;

namespace {
/// Soldiers who fight among themselves have no display: there is nobody to prepare for, to tell or to pause.
bool IsPlayed() { return InGameUIManager::HasInstance(); }
}

void InGameManager::OnEnable()
{
    MultiplayerManager::IsMultiplayerMatch = MultiplayerManager::IsMultiplayer();
    if (IsPlayed() && MultiplayerManager::IsMultiplayerMatch)
        ListenToRoom();
}

void InGameManager::OnStart()
{
    if (IsPlayed()) {
        EscapeManager::Register(*this, EscapeOrder::Match, [this] { return !m_Paused; }, [this] { PauseGame(); });
        Start(CoPrepare());
        return;
    }
    Begin();
}

Routine InGameManager::CoPrepare()
{
    ViewManager::Initialize();
    while (!PlayerController::Instance())
        co_await NextFrame();
    GraphicManager::Instance().Apply();
    ViewManager::Deactivate();
    if (!HasTrait(GlobalData::GameMode, ModeTrait::Lesson))
        InitializeGame();
    Begin();
    PlayerController::Instance()->RenewKit();    // now with the helps that he has bought
    PrepareDisplay();
    OnPause(World::Get().IsPaused());    // he may have turned to another window while it was loading
}

/// Takes along what the player has bought for this match; it's used up now, whatever happens.
void InGameManager::InitializeGame()
{
    if (std::exchange(GlobalData::ShouldUnlockFullyPreparedAchievement, false))
        AchievementManager::Unlock(Achievement::FullyPrepared);
    m_Abilities = PlayerDataManager::SavedData().TakeAbilities();
    if (HasAbility(AbilityType::ReactiveArmor))
        PlayerController::Instance()->m_ReactiveArmor = true;
    PlayerDataManager::Instance().Save();
}

bool InGameManager::HasAbility(AbilityType ability) const
{
    return !MultiplayerManager::IsMultiplayerMatch && std::ranges::count(m_Abilities, ability) > 0;
}

void InGameManager::PrepareDisplay()
{
    auto& display = InGameUIManager::Instance();
    display.m_PauseButton->OnClick().Add(this, &InGameManager::PauseGame);
    SetBodycount(m_Bodycount);    // a slow machine may have heard of some already
    SetScore(m_Score);
    display.HideSwitchWeaponButton();
    display.HideInteractButton();
    display.HideUnhideButton();
    display.HideSpectatorControls();
    if (MultiplayerManager::IsMultiplayer()) {
        InitMultiplayerControls();
        display.m_FollowPreviousPlayerButton->OnClick().Add(this, &InGameManager::FollowPreviousPlayer);
        display.m_FollowNextPlayerButton->OnClick().Add(this, &InGameManager::FollowNextPlayer);
    }
    ShowPerk();
    ShowAbilities();
}

/// The perk's name, and the buttons of what it and the loadout allow.
void InGameManager::ShowPerk()
{
    auto& display = InGameUIManager::Instance();
    const auto& kit = PlayerKit::Own();
    const auto& perk = kit.Perk;
    display.m_PerkIcon->SetPicture(SpriteManager::GetPerkIcon(perk.perkType));
    display.SetPerkTextAndLevel(perk);
    display.SetDifficultyText(GlobalData::Difficulty);
    display.m_EmotesButton->Object().SetActive(kit.Loadout.Emotes != Equipment::None);

    const bool isAllowed =
        kit.HasMerits() && (perk.perkType != PerkType::Shield || kit.Loadout.DedicatedEquipment == Equipment::Shield_StunShield);
    display.m_UsePerkAbilityButton->Object().SetActive(isAllowed && display.SetPerkAbilityButton(perk.perkType));
}

void InGameManager::ShowAbilities()
{
    auto& list = *InGameUIManager::Instance().m_AbilityList;
    for (const auto& icon : list.Children())
        icon->Destroy();
    for (const auto ability : m_Abilities)
        Create("AbilityIcon", {{}, {}, &list}).Get<Image>()->SetPicture(SpriteManager::GetAbilityIcon(ability));
}

/// From here on it counts.
void InGameManager::Begin()
{
    m_OnKilledEnemy.Add(this, &InGameManager::HandleKilledEnemy);
    m_OnDestructedObstacle.Add(this, &InGameManager::HandleDestructedObstacle);
    InGameUnitManager::Instance().OnEnemySpawn().Add(this, &InGameManager::HandleEnemySpawn);
    PlayBattleMusic();
    m_PlayTime = 0;
    RoomClient::Main().SetDelivery(true);    // held while the battle was loading, unless a mode listens already
    m_HasBegun = true;
}

Routine InGameManager::CoAwaitBegin()
{
    while (!HasBegun())
        co_await NextFrame();
}

void InGameManager::OnFrame()
{
    if (!IsPlayed())
        return;
    UpdateChat();
    if (!m_GameOver && !m_Paused)
        m_PlayTime += Time::Delta();
}

// The pause. In a room the others fight on.

void InGameManager::PauseGame()
{
    AudioManager::PlayClickSound();
    if (!MultiplayerManager::IsMultiplayer())
        Time::SetScale(0);
    m_Paused = true;
    KeyMap::SetResting(true);
    InGameUIManager::Instance().Chat().Close();    // else Return would send what was written, too
    ViewManager::Activate(View::InGamePauseView::Instance());
    m_OnGamePause.Raise();
}

void InGameManager::ResumeGame()
{
    AudioManager::PlayCancelSound();
    if (!MultiplayerManager::IsMultiplayer())
        Time::SetScale(m_WorldTimeScale);
    ViewManager::Deactivate();
    KeyMap::SetResting(false);
    m_Paused = false;
    m_OnGameResume.Raise();
}

void InGameManager::SetWorldTimeScale(float scale)
{
    m_WorldTimeScale = scale;
    if (!m_Paused || MultiplayerManager::IsMultiplayer())
        Time::SetScale(scale);
}

/// The player has turned to another window; it waits for his word when he comes back.
void InGameManager::OnPause(bool isAway)
{
    if (isAway && !m_Paused && m_HasBegun && IsPlayed() && !MultiplayerManager::IsMultiplayer())
        PauseGame();
}

void InGameManager::OnDestroy()
{
    if (!m_Paused)
        return;
    Time::SetScale(1);
    KeyMap::SetResting(false);
}
}
