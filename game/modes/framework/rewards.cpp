// What the match brings beyond its row in the table of modes. The master counts, and every machine hears of each thing at
// once: so all players are paid the same, also if the host leaves in the moment of victory.

#include "game/battle/in_game_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/modes/framework/unit_spawning.h"

namespace Korvane {
namespace {
// Whatever a host says.
constexpr int MostAtOnce = 10'000, MostPay = 100'000;    // in one call, in a match
}

void GameModeBase::Reward(const Bounty& bounty, int times)
{
    if (!IsMaster() || !InGameManager::Instance().IsCounting())
        return;
    if (bounty.Score > 0)
        InGameManager::Instance().GiveScore(bounty.Message, bounty.Score);    // which tells the others by itself
    Send("SyncReward", To::All, bounty.Message, bounty.Score, bounty.Cash, bounty.EXP, bounty.Kills, times);
}

void GameModeBase::Reward(BaseCharacterController& unit, const Bounty& bounty)
{
    WhenDead(unit, *this, [this, bounty] { Reward(bounty); });
}

void GameModeBase::SyncReward(GotScoreType message, int score, float cash, float exp, int kills, int times)
{
    const Bounty bounty{message, score, cash, exp, kills};
    auto known = std::ranges::find(m_Earned, bounty, &std::pair<Bounty, int>::first);
    if (known == m_Earned.end())
        known = m_Earned.insert(known, {bounty, 0});
    known->second += std::clamp(times, -MostAtOnce, MostAtOnce);
}

template <class T>
int GameModeBase::SumEarned(T Bounty::* part) const
{
    float sum = 0;
    for (const auto& [bounty, times] : m_Earned)
        sum += std::trunc(static_cast<float>(bounty.*part) * static_cast<float>(times));
    return static_cast<int>(std::clamp(sum, 0.0f, static_cast<float>(MostPay)));
}

int GameModeBase::Kills() const { return SumEarned(&Bounty::Kills); }
int GameModeBase::ExtraCashReward() const { return SumEarned(&Bounty::Cash); }
int GameModeBase::ExtraEXPReward() const { return SumEarned(&Bounty::EXP); }
}
