#include "game/modes/arena/arena_mode.h"

#include "engine/core/random.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"

namespace Korvane {
namespace {
constexpr float NoticeSeconds = 2;
}

void ArenaMode::OnAwake()
{
    Receive("ShowSpawnDoorGlow", &ArenaMode::ShowSpawnDoorGlow, From::Master);
    m_Rules = ArenaRules::Of(m_Mode);
    m_Phases = ArenaPhase::Of(m_Mode);
    m_SpecialUnits = GetSpecialUnits(m_Mode);
}

void ArenaMode::OnGameStart()
{
    ApplyAmmoBonus();
    auto& display = InGameUIManager::Instance();
    display.ShowNotifier(Color::Hex(0), LanguageManager::Data().game.*m_Mission, NoticeSeconds, false);
    display.BlackscreenFadeOut();
    if (!IsMaster())
        return;
    ListenToPlayers();
    Start(CoFight());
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

const PhaseSpecialUnitDesign* ArenaMode::ChooseSpecialUnit(int phase) const
{
    const auto eligible = GetEligibleUnits(phase);
    if (m_Rules.OnlySpecialUnits)
        return Random::Pick(eligible);
    const auto chosen = std::ranges::find_if(eligible, [this](auto*) { return Random::Percent(GetSpecialUnitSpawnChanceWithDifficultyFactor()); });
    return chosen == eligible.end() ? nullptr : *chosen;
}

void ArenaMode::HandleNewcomerDead(bool isSpecial)
{
    ++m_Killed;
    m_SpecialUnitKilled += isSpecial;
}

int ArenaMode::GetExtra(float reward) const { return static_cast<int>(reward * static_cast<float>(m_SpecialUnitKilled) * 2); }
}
