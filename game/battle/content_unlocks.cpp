#include "game/battle/content_unlocks.h"

#include "engine/core/enum_name.h"

namespace Korvane {
namespace {
/// What is played, and what that opens.
template <class Played>
using Step = std::pair<Played, Content>;

constexpr Step<Difficulty> DifficultySteps[] = {
    {Difficulty::Easy, Content::NormalDifficulty},
    {Difficulty::Normal, Content::HardDifficulty},
    {Difficulty::Hard, Content::ExtremeDifficulty},
    {Difficulty::Extreme, Content::NightmareDifficulty},
    {Difficulty::Nightmare, Content::UltraNightmareDifficulty},
    {Difficulty::UltraNightmare, Content::HellsHighwayDifficulty},
};

/// Clearing these opens the choice of how fast enemies come, and how long a match lasts.
constexpr GameMode PacedModes[] = {GameMode::Bodycount,      GameMode::GunGame,       GameMode::Onslaught,
                                   GameMode::ZombieInvasion, GameMode::ZombieGunGame, GameMode::TotallyRandomMess};

/// A match opens the first that is still closed.
constexpr Step<GameMode> ModeSteps[] = {
    {GameMode::Bodycount, Content::GameModeGunGame},
    {GameMode::GunGame, Content::GameModeOnslaught},
    {GameMode::Onslaught, Content::GameModeTermination},
    {GameMode::Termination, Content::GameModeTotallyRandomMess},
    {GameMode::TotallyRandomMess, Content::GameModePublicEnemy},
    {GameMode::PublicEnemy, Content::GameModeEliteBodycount},
    {GameMode::EliteBodycount, Content::GameModePublicTermination},
    {GameMode::PublicTermination, Content::GameModeKillingField},
    {GameMode::TrainAssault, Content::GameModeWaveDefense},
    {GameMode::WaveDefense, Content::GameModePilotRescue},
    {GameMode::PilotRescue, Content::GameModeSiege},
    {GameMode::Siege, Content::GameModePursuit},
    {GameMode::Pursuit, Content::GameModeVIPEscort},
    {GameMode::FrontLine, Content::GameModeArmoredStrike},
    {GameMode::ArmoredStrike, Content::GameModeStronghold},
    {GameMode::Stronghold, Content::GameModeOverlord},
    {GameMode::Overlord, Content::GameModeExtermination},
    {GameMode::BaseInfiltration, Content::GameModeAssassination},
    {GameMode::Assassination, Content::GameModeSabotage},
    {GameMode::Sabotage, Content::GameModeSearchAndDestroy},
    {GameMode::Termination, Content::GameModeZombieInvasion},
    {GameMode::ZombieInvasion, Content::GameModeZombieGunGame},
    {GameMode::ZombieGunGame, Content::GameModeTrainAssaultZ},
    {GameMode::TrainAssaultZ, Content::GameModeWaveDefenseZ},
    {GameMode::WaveDefenseZ, Content::GameModeFrontLineZ},
    {GameMode::FrontLineZ, Content::GameModePilotRescueZ},
    {GameMode::PilotRescueZ, Content::GameModeSiegeZ},
    {GameMode::SiegeZ, Content::GameModeZombieStreet},
    {GameMode::ZombieStreet, Content::GameModeUrbanDefenseZ},
};
}

std::vector<std::string> UnlockContent(PlayableContent& content, GameMode mode, bool isCleared, Difficulty difficulty,
                                       GameSpawnSpeed spawnSpeed)
{
    std::vector<std::string> unlocked;
    const auto open = [&](Content opened, const std::string& name) {
        if (content.IsUnlocked(opened))
            return false;
        content.Unlock(opened);
        unlocked.push_back(name);
        return true;
    };

    if (isCleared) {
        for (const auto& [cleared, next] : DifficultySteps) {
            if (cleared == difficulty)
                open(next, EnumName(next));
        }
        if (std::find(std::begin(PacedModes), std::end(PacedModes), mode) != std::end(PacedModes)) {
            if (spawnSpeed == GameSpawnSpeed::Normal)
                open(Content::GameSpawnSpeedFast, "SpawnSpeedFast");
            else if (spawnSpeed == GameSpawnSpeed::Fast)
                open(Content::GameSpawnSpeedSuperFast, "SpawnSpeedSuperFast");
            open(Content::GameLength, "GameLength");
        }
    }
    for (const auto& [played, next] : ModeSteps) {
        if (played == mode && open(next, EnumName(next)))
            break;
    }
    return unlocked;
}
}
