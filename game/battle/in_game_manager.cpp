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
#include "game/frame/utils.h"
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
/// Whether the scene has a battle display. Test scenes in which only AI units fight have none: they need no preparation, chat or pause.
bool HasBattleDisplay() { return InGameUIManager::HasInstance(); }
}

void InGameManager::OnEnable()
{
    // `IsMultiplayerMatch` stays true if the player leaves the room during the match; `IsMultiplayer()` doesn't.
    MultiplayerManager::IsMultiplayerMatch = MultiplayerManager::IsMultiplayer();
    if (HasBattleDisplay() && MultiplayerManager::IsMultiplayerMatch)
        ListenToRoom();
}

void InGameManager::OnStart()
{
    if (!HasBattleDisplay()) {    // a test scene, where nobody plays
        Begin();
        return;
    }
    const auto canPause = [this] { return !m_Paused; };
    EscapeManager::Register(*this, EscapeOrder::Match, canPause, [this] { PauseGame(); });
    Start(CoPrepare());
}

/// Waits until the local player has a character. Then begins the match and shows its display.
Routine InGameManager::CoPrepare()
{
    ViewManager::Initialize();
    while (!PlayerController::Instance())
        co_await NextFrame();
    GraphicManager::Instance().Apply();    // to the camera of this battle
    ViewManager::Deactivate();             // no menu is open until the player pauses the match
    const bool isLesson = HasTrait(GlobalData::GameMode, ModeTrait::Lesson);
    if (!isLesson)
        InitializeGame();    // moves the abilities that the player has bought from the profile to this match
    Begin();
    PlayerController::Instance()->RenewKit();    // the abilities of this match change the kit
    PrepareDisplay();
    OnPause(World::Get().IsPaused());    // the player may have left the window while the scene was loading
}

/// Moves the bought abilities from the profile to this match. They are used up even if the match is aborted.
void InGameManager::InitializeGame()
{
    if (GlobalData::ShouldUnlockFullyPreparedAchievement) {    // the player has bought all abilities
        GlobalData::ShouldUnlockFullyPreparedAchievement = false;
        AchievementManager::Unlock(Achievement::FullyPrepared);
    }
    m_Abilities = PlayerDataManager::SavedData().TakeAbilities();
    if (HasAbility(AbilityType::ReactiveArmor))
        PlayerController::Instance()->m_ReactiveArmor = true;
    PlayerDataManager::Instance().Save();
}

bool InGameManager::HasAbility(AbilityType ability) const
{
    return !MultiplayerManager::IsMultiplayerMatch && std::ranges::count(m_Abilities, ability) > 0;
}

/// Connects the buttons of the display with their actions, and shows what is known at the beginning of the match.
void InGameManager::PrepareDisplay()
{
    auto& display = InGameUIManager::Instance();
    display.m_PauseButton->OnClick().Add(this, &InGameManager::PauseGame);
    SetBodycount(m_Bodycount);    // not always 0: the master may have sent a count while this machine was loading
    SetScore(m_Score);
    // These controls only appear when they are needed.
    display.HideSwitchWeaponButton();    // the button for taking a weapon from the ground
    display.HideInteractButton();
    display.HideUnhideButton();    // the button for leaving a hiding place
    display.HideSpectatorControls();
    if (MultiplayerManager::IsMultiplayer()) {
        InitMultiplayerControls();
        display.m_FollowPreviousPlayerButton->OnClick().Add(this, &InGameManager::FollowPreviousPlayer);
        display.m_FollowNextPlayerButton->OnClick().Add(this, &InGameManager::FollowNextPlayer);
    }
    ShowPerk();
    ShowPerkAbility();
    ShowAbilities();
}

/// Shows the perk and the difficulty, and the button for emotes if the player has any.
void InGameManager::ShowPerk()
{
    auto& display = InGameUIManager::Instance();
    const auto& kit = PlayerKit::OfLocalPlayer();
    const auto& perk = kit.Perk;
    display.m_PerkIcon->SetPicture(SpriteManager::GetPerkIcon(perk.perkType));
    display.SetPerkTextAndLevel(perk);
    display.SetDifficultyText(GlobalData::Difficulty);
    display.m_EmotesButton->Object().SetActive(kit.Loadout.Emotes != Equipment::None);
}

/// Shows the button for the ability of the perk, if the perk has one.
void InGameManager::ShowPerkAbility()
{
    auto& display = InGameUIManager::Instance();
    const auto& kit = PlayerKit::OfLocalPlayer();
    const PerkType perk = kit.Perk.perkType;
    const bool isShieldWithoutAbility = perk == PerkType::Shield && kit.Loadout.DedicatedEquipment != Equipment::Shield_StunShield;
    bool hasAbility = false;
    if (kit.AreProfileBonusesCounted() && !isShieldWithoutAbility)    // some modes ignore what the player has achieved before
        hasAbility = display.SetPerkAbilityButton(perk);
    display.m_UsePerkAbilityButton->Object().SetActive(hasAbility);
}

/// Shows an icon for each ability that the player has bought for this match.
void InGameManager::ShowAbilities()
{
    auto& list = *InGameUIManager::Instance().m_AbilityList;
    Utils::RemoveAllChildren(list);
    for (const auto ability : m_Abilities) {
        auto& icon = Create("AbilityIcon", {.Parent = &list});
        icon.Get<Image>()->SetPicture(SpriteManager::GetAbilityIcon(ability));
    }
}

/// Starts the match: from now on, kills and play time count.
void InGameManager::Begin()
{
    m_OnKilledEnemy.Add(this, &InGameManager::HandleKilledEnemy);
    m_OnDestructedObstacle.Add(this, &InGameManager::HandleDestructedObstacle);
    InGameUnitManager::Instance().OnEnemySpawn().Add(this, &InGameManager::HandleEnemySpawn);
    PlayBattleMusic();
    m_BeganAt = Time::Now();
    m_PlayTime = 0;
    // Lets the messages through that were held back while the scene was loading. `GameModeBase` has done so already, but test scenes
    // have no game mode.
    RoomClient::Main().SetEventDelivery(true);
    m_HasBegun = true;
}

Routine InGameManager::CoAwaitBegin()
{
    while (!HasBegun())
        co_await NextFrame();
}

void InGameManager::OnFrame()
{
    if (!HasBattleDisplay())
        return;
    UpdateChat();
    if (!m_GameOver && !m_Paused)
        m_PlayTime += Time::Delta();
}

// The pause. In a multiplayer room, the match goes on behind the menu.

void InGameManager::PauseGame()
{
    AudioManager::PlayClickSound();
    if (!MultiplayerManager::IsMultiplayer())    // in a room, the match goes on for everybody
        Time::SetScale(0);
    m_Paused = true;
    KeyMap::SetEnabled(false);                     // keys no longer press the controls of the battle
    InGameUIManager::Instance().Chat().Close();    // otherwise, pressing Return in the pause menu would send the message typed in the chat
    ViewManager::Activate(View::InGamePauseView::Instance());
    m_OnGamePause.Raise();
}

void InGameManager::ResumeGame()
{
    AudioManager::PlayCancelSound();
    if (!MultiplayerManager::IsMultiplayer())
        Time::SetScale(m_WorldTimeScale);    // 1, unless the mode has changed the speed of the game
    ViewManager::Deactivate();               // hides the pause menu
    KeyMap::SetEnabled(true);
    m_Paused = false;
    m_OnGameResume.Raise();
}

void InGameManager::SetWorldTimeScale(float scale)
{
    m_WorldTimeScale = scale;
    if (!m_Paused || MultiplayerManager::IsMultiplayer())
        Time::SetScale(scale);
}

/// Opens the pause menu when the player leaves the window during a single-player match.
void InGameManager::OnPause(bool isAway)
{
    const bool isRunning = m_HasBegun && !m_Paused;
    if (isAway && isRunning && HasBattleDisplay() && !MultiplayerManager::IsMultiplayer())
        PauseGame();
}

/// Ends a pause together with the battle. Otherwise, the next scene would begin with stopped time and without keys.
void InGameManager::OnDestroy()
{
    if (!m_Paused)
        return;
    Time::SetScale(1);
    KeyMap::SetEnabled(true);
}
}
