#include "game/frame/global_data.h"
#include "game/modes/framework/game_mode_base.h"

// A mode designs its units for `Hard`; these make of that what the match's difficulty asks for.

namespace Korvane {
namespace {
using Factors = std::array<float, 7>;    // from `Easy` to `HellsHighway`

constexpr Factors Toughness = {0.5f, 0.75f, 1, 2, 2.3f, 3, 3.5f};
constexpr Factors Speed = {0.8f, 0.9f, 1, 1.3f, 1.5f, 1.6f, 1.7f};
constexpr Factors VehicleSpeed = {1, 1, 1, 1.125f, 1.25f, 1.5f, 1.75f};
constexpr Factors AttackDistance = {0.7f, 0.7f, 0.75f, 1, 1.1f, 1.2f, 1.25f};
constexpr Factors PredelayTime = {2.5f, 2, 1.5f, 0.5f, 0.25f, 0.125f, 0.1f};
constexpr Factors ZombiePredelayTime = {1, 0.75f, 0.75f, 0.25f, 0.15f, 0.1f, 0.085f};
constexpr Factors SpawnCount = {0.7f, 1, 1.15f, 1.75f, 2, 2.25f, 2.4f};
constexpr Factors MaxSpawnCount = {1, 1, 1, 1.15f, 1.2f, 1.25f, 1.25f};
constexpr Factors RespawnTime = {1, 1, 0.9f, 0.8f, 0.7f, 0.6f, 0.6f};
constexpr Factors SpecialUnitChance = {0, 0, 2, 10, 20, 30, 30};    // percent

constexpr float ToughnessPerPlayer = 0.25f;    // share, once there are two

float Of(const Factors& factors)
{
    const auto index = static_cast<size_t>(GlobalData::Difficulty);
    if (index >= factors.size())
        throw Error("Invalid Difficulty: " + EnumName(GlobalData::Difficulty));
    return factors[index];
}

int Truncated(int count, float factor) { return static_cast<int>(static_cast<float>(count) * factor); }

float Players() { return static_cast<float>(std::max(RoomClient::Main().PlayerCount(), 1)); }

float Tough(float value)
{
    const float single = value * Of(Toughness);
    return Players() < 2 ? single : single + single * ToughnessPerPlayer * Players();
}

float SpecialTough(float value) { return value * Of(Toughness) * Players(); }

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

float GameModeBase::GetHPWithDifficultyFactor(float value) const { return Tough(value); }
float GameModeBase::GetSpecialHPWithDifficultyFactor(float value) const { return SpecialTough(value); }
float GameModeBase::GetAPWithDifficultyFactor(float value) const { return Tough(value); }
float GameModeBase::GetSpecialAPWithDifficultyFactor(float value) const { return SpecialTough(value); }
float GameModeBase::GetSpeedWithDifficultyFactor(float value) const { return value * Of(Speed); }
float GameModeBase::GetVehicleSpeedWithDifficultyFactor(float value) const { return value * Of(VehicleSpeed); }
float GameModeBase::GetAttackDistanceWithDifficultyFactor(float value) const { return value * Of(AttackDistance); }
float GameModeBase::GetPredelayTimeToAttackWithDifficultyFactor(float value) const { return value * Of(PredelayTime); }
float GameModeBase::GetZombiePredelayTimeToAttackWithDifficultyFactor(float value) const { return value * Of(ZombiePredelayTime); }
int GameModeBase::GetSpawnCountWithDifficultyFactor(int spawnCount) const
{
    return Truncated(Truncated(spawnCount, Of(SpawnCount)), LengthFactor());
}
int GameModeBase::GetMaxSpawnCountWithDifficultyFactor(int maxSpawn) const { return Truncated(maxSpawn, Of(MaxSpawnCount)); }
float GameModeBase::GetRespawnTimeWithDifficultyFactor(float respawnTime) const { return respawnTime * Of(RespawnTime); }
int GameModeBase::GetSpecialUnitSpawnChanceWithDifficultyFactor() const { return static_cast<int>(Of(SpecialUnitChance)); }
}
