#include "game/modes/framework/difficulty_factors.h"

#include "game/frame/by_difficulty.h"
#include "game/modes/framework/game_mode_base.h"

namespace Korvane::Scaled {
namespace {
// From `Easy` to `HellsHighway`.
constexpr float Toughnesses[] = {0.5f, 0.75f, 1, 2, 2.3f, 3, 3.5f};
constexpr float Speeds[] = {0.8f, 0.9f, 1, 1.3f, 1.5f, 1.6f, 1.7f};
constexpr float VehicleSpeeds[] = {1, 1, 1, 1.125f, 1.25f, 1.5f, 1.75f};
constexpr float AttackDistances[] = {0.7f, 0.7f, 0.75f, 1, 1.1f, 1.2f, 1.25f};
constexpr float PredelayTimes[] = {2.5f, 2, 1.5f, 0.5f, 0.25f, 0.125f, 0.1f};
constexpr float ZombiePredelayTimes[] = {1, 0.75f, 0.75f, 0.25f, 0.15f, 0.1f, 0.085f};
constexpr float SpawnCounts[] = {0.7f, 1, 1.15f, 1.75f, 2, 2.25f, 2.4f};
constexpr float MaxSpawnCounts[] = {1, 1, 1, 1.15f, 1.2f, 1.25f, 1.25f};
constexpr float RespawnTimes[] = {1, 1, 0.9f, 0.8f, 0.7f, 0.6f, 0.6f};
constexpr int SpecialUnitChances[] = {0, 0, 2, 10, 20, 30, 30};    // percent

constexpr float ToughnessPerPlayer = 0.25f;    // share, once there are two

int Truncated(int count, float factor) { return static_cast<int>(static_cast<float>(count) * factor); }

float Players() { return static_cast<float>(GameModeBase::Players()); }

float LengthFactor()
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

float Toughness(float value)
{
    const float single = SoloToughness(value);
    return Players() < 2 ? single : single + single * ToughnessPerPlayer * Players();
}

float BossToughness(float value) { return SoloToughness(value) * Players(); }
float SoloToughness(float value) { return value * ByDifficulty(Toughnesses); }
float Speed(float value) { return value * ByDifficulty(Speeds); }
float VehicleSpeed(float value) { return value * ByDifficulty(VehicleSpeeds); }
float AttackDistance(float value) { return value * ByDifficulty(AttackDistances); }
float PredelayTime(float value) { return value * ByDifficulty(PredelayTimes); }
float ZombiePredelayTime(float value) { return value * ByDifficulty(ZombiePredelayTimes); }
int SpawnCount(int count) { return Truncated(Truncated(count, ByDifficulty(SpawnCounts)), LengthFactor()); }
int MaxSpawnCount(int count) { return Truncated(count, ByDifficulty(MaxSpawnCounts)); }
float RespawnTime(float value) { return value * ByDifficulty(RespawnTimes); }
int SpecialUnitChance() { return ByDifficulty(SpecialUnitChances); }
}
