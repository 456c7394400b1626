#include "game/modes/framework/difficulty_factors.h"

#include "game/frame/by_difficulty.h"
#include "game/modes/framework/game_mode_base.h"

namespace Korvane::Scaled {
namespace {
// One factor for each difficulty, from `Easy` to `HellsHighway`.
constexpr float ToughnessFactors[] = {0.5f, 0.75f, 1, 2, 2.3f, 3, 3.5f};
constexpr float SpeedFactors[] = {0.8f, 0.9f, 1, 1.3f, 1.5f, 1.6f, 1.7f};
constexpr float VehicleSpeedFactors[] = {1, 1, 1, 1.125f, 1.25f, 1.5f, 1.75f};
constexpr float AttackDistanceFactors[] = {0.7f, 0.7f, 0.75f, 1, 1.1f, 1.2f, 1.25f};
constexpr float PredelayTimeFactors[] = {2.5f, 2, 1.5f, 0.5f, 0.25f, 0.125f, 0.1f};
constexpr float ZombiePredelayTimeFactors[] = {1, 0.75f, 0.75f, 0.25f, 0.15f, 0.1f, 0.085f};
constexpr float SpawnCountFactors[] = {0.7f, 1, 1.15f, 1.75f, 2, 2.25f, 2.4f};
constexpr float MaxSpawnCountFactors[] = {1, 1, 1, 1.15f, 1.2f, 1.25f, 1.25f};
constexpr float RespawnTimeFactors[] = {1, 1, 0.9f, 0.8f, 0.7f, 0.6f, 0.6f};

constexpr int SpecialUnitChances[] = {0, 0, 2, 10, 20, 30, 30};    // percent

constexpr float MoreToughnessPerPlayer = 0.25f;    // with two or more players, each of them adds this share of the solo toughness

/// Returns the product, rounded towards 0.
int Multiply(int count, float factor) { return static_cast<int>(static_cast<float>(count) * factor); }

float PlayerCount() { return static_cast<float>(GameModeBase::PlayerCount()); }

/// Returns the multiplier for the number of enemies that the chosen length of the match brings; 1 in a standard match.
float EnemyCountFactor()
{
    switch (GlobalData::GameLength) {
    case GameLength::VeryShort: return 0.25f;
    case GameLength::Short: return 0.5f;
    case GameLength::Standard:
    case GameLength::Infinite: return 1;
    case GameLength::Long: return 1.5f;
    case GameLength::VeryLong: return 2;
    case GameLength::None: break;
    }
    throw Error("Invalid GameLength: " + EnumName(GlobalData::GameLength));
}
}

float TeamToughness(float value)
{
    const float solo = SoloToughness(value);
    return PlayerCount() < 2 ? solo : solo + solo * MoreToughnessPerPlayer * PlayerCount();
}

float ToughnessTimesPlayers(float value) { return SoloToughness(value) * PlayerCount(); }
float SoloToughness(float value) { return value * ByDifficulty(ToughnessFactors); }
float Speed(float value) { return value * ByDifficulty(SpeedFactors); }
float VehicleSpeed(float value) { return value * ByDifficulty(VehicleSpeedFactors); }
float AttackDistance(float value) { return value * ByDifficulty(AttackDistanceFactors); }
float PredelayTime(float value) { return value * ByDifficulty(PredelayTimeFactors); }
float ZombiePredelayTime(float value) { return value * ByDifficulty(ZombiePredelayTimeFactors); }
int SpawnCount(int count)
{
    const int standardCount = Multiply(count, ByDifficulty(SpawnCountFactors));
    return Multiply(standardCount, EnemyCountFactor());
}
int MaxSpawnCount(int count) { return Multiply(count, ByDifficulty(MaxSpawnCountFactors)); }
float RespawnTime(float value) { return value * ByDifficulty(RespawnTimeFactors); }
int SpecialUnitChance() { return ByDifficulty(SpecialUnitChances); }
}
