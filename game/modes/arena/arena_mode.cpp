#include "game/modes/arena/arena_mode.h"

#include "engine/core/random.h"
#include "game/frame/mode_table.h"
#include "game/modes/framework/difficulty_factors.h"

namespace Korvane {
void ArenaMode::OnAwake()
{
    Receive("ShowSpawnDoorGlow", &ArenaMode::ShowSpawnDoorGlow, From::Master);
    m_Phases = ArenaPhase::AllOf(GameMode());
    m_SpecialUnits = GetSpecialUnits(GameMode());
}

void ArenaMode::OnGameStart()
{
    if (IsMaster())
        Start(CoRunMatch());
}

std::vector<const PhaseSpecialUnitDesign*> ArenaMode::GetEligibleUnits(int phase) const
{
    std::vector<const PhaseSpecialUnitDesign*> eligible;
    for (const auto& unit : m_SpecialUnits) {
        if (unit.SpawnPhase <= phase)
            eligible.push_back(&unit);
    }
    return eligible;
}

/// Chooses at random which unit is spawned next: one of the special units that may appear in this phase, or null for an ordinary unit.
const PhaseSpecialUnitDesign* ArenaMode::ChooseSpecialUnit(int phase) const
{
    const auto eligible = GetEligibleUnits(phase);
    if (m_Rules.OnlySpecialUnits)
        return Random::Pick(eligible);
    for (const auto* unit : eligible) {
        if (Random::Percent(Scaled::SpecialUnitChance()))
            return unit;
    }
    return nullptr;
}

void ArenaMode::HandleUnitDead(bool isSpecial)
{
    const auto& modeReward = Facts().Reward;
    const Bounty specialKill{.Cash = 2 * modeReward.KillCash, .EXP = 2 * modeReward.KillEXP, .Kills = 1};
    Reward(isSpecial ? specialKill : PlainKill);
}
}
