// What plays during a match.

#include "game/battle/audio_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/global_data.h"

#include <algorithm>

using Korvane::GameMode;

namespace {
struct BattleMusic {
    GameMode Mode;
    const char* Music;    // one of its variants, if it has any; none: the mode plays its own when it is time
};
constexpr BattleMusic BattleMusics[] = {
    {GameMode::ZombieInvasion, "ZombieBattleMusics"},
    {GameMode::ZombieGunGame, "ZombieBattleMusics"},
    {GameMode::TrainAssault, "TrainAssaultBattleMusics"},
    {GameMode::FrontLine, "FrontLineMusics_1"},    // the other one comes with a later phase
    {GameMode::WaveDefense, nullptr},
    {GameMode::WaveDefenseZ, nullptr},
    {GameMode::TrainAssaultZ, "TrainAssaultZMusic"},
    {GameMode::PilotRescueZ, "TrainAssaultZMusic"},
    {GameMode::FrontLineZ, "FrontLineZMusic"},
    {GameMode::PilotRescue, "PilotRescueMusic"},
    {GameMode::ArmoredStrike, "ArmoredStrikeMusic"},
    {GameMode::Stronghold, "ArmoredStrikeMusic"},
    {GameMode::Siege, "SiegeMusic"},
    {GameMode::SiegeZ, "SiegeZMusic"},
    {GameMode::BaseInfiltration, "BaseInfiltrationMusic"},
    {GameMode::Pursuit, "PursuitMusic"},
    {GameMode::VIPEscort, "VIPEscortMusic"},
    {GameMode::ZombieStreet, "ZombieStreetMusic"},
    {GameMode::UrbanDefenseZ, "ZombieStreetMusic"},
    {GameMode::Overlord, "OverlordMusic"},
    {GameMode::Extermination, "ExterminationMusic"},
    {GameMode::Assassination, "AssassinationMusic"},
    {GameMode::StealthTutorial, "AssassinationMusic"},
    {GameMode::Sabotage, "SabotageMusic"},
    {GameMode::SearchAndDestroy, "SearchAndDestroyMusic"},
    {GameMode::KillingField, "KillingFieldMusic"},
};
}

void InGameManager::PlayBattleMusic()
{
    const auto own = std::ranges::find(BattleMusics, Korvane::GlobalData::GameMode, &BattleMusic::Mode);
    const char* music = own == std::end(BattleMusics) ? "BattleMusics" : own->Music;
    music ? AudioManager::PlayMusic(PickSound(music)) : AudioManager::StopMusic();
}
