// The bounties of the match. The master sends each bounty to all machines as soon as the players have earned it, not only at the end. So
// all players are paid the same, even if the host leaves at the moment of the victory.

#include "game/battle/in_game_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/modes/framework/unit_spawning.h"

namespace Korvane {
namespace {
// Limits for values that another player's machine sends.
constexpr int MaxTimes = 10'000;    // how often one call may give a bounty
constexpr int MaxSum = 100'000;     // cash, EXP or kills from all bounties of a match
}

void GameModeBase::Reward(const Bounty& bounty, int times)
{
    const bool hasMatchEnded = !InGameManager::Instance().IsCountingKills();
    if (!IsMaster() || hasMatchEnded)
        return;
    // Only bounties without a score are given several times or taken back, so `times` doesn't matter here.
    if (bounty.Score > 0)
        InGameManager::Instance().GiveScore(bounty.Message, bounty.Score);    // `GiveScore` sends the score to the other players
    // The machines add up cash, EXP and kills until the end of the match. Message and score only tell them which bounty it is.
    Send("SyncReward", To::All, bounty.Message, bounty.Score, bounty.Cash, bounty.EXP, bounty.Kills, times);
}

void GameModeBase::RewardWhenDead(BaseCharacterController& unit, const Bounty& bounty)
{
    WhenDead(unit, *this, [this, bounty] { Reward(bounty); });
}

/// Runs on all machines when the players have earned a bounty `times` times. It is paid at the end of the match. A negative number takes
/// bounties back, for example when an alarm ends the stealth.
void GameModeBase::SyncReward(GotScoreType message, int score, float cash, float exp, int kills, int times)
{
    const Bounty bounty{message, score, cash, exp, kills};
    const int limitedTimes = std::clamp(times, -MaxTimes, MaxTimes);    // a manipulated master could send any number
    const auto given = std::ranges::find(m_GivenBounties, bounty, &GivenBounty::Bounty);
    if (given == m_GivenBounties.end())
        m_GivenBounties.push_back({bounty, limitedTimes});
    else
        given->Times += limitedTimes;
}

/// Returns the sum of one field, such as `&Bounty::Cash`, over all bounties of the match.
template <class T>
int GameModeBase::SumOfBounties(T Bounty::* field) const
{
    float sum = 0;
    // Only whole units count: 7.5 cash pays 7 if the players have earned it once, and 15 if they have earned it twice.
    for (const auto& [bounty, times] : m_GivenBounties)
        sum += std::trunc(static_cast<float>(bounty.*field) * static_cast<float>(times));
    const bool isPaid = sum > 0;    // false for NaN, too, which the amounts from a manipulated master can add up to
    return isPaid ? static_cast<int>(std::min(sum, static_cast<float>(MaxSum))) : 0;
}

int GameModeBase::Kills() const { return SumOfBounties(&Bounty::Kills); }
int GameModeBase::ExtraCashReward() const { return SumOfBounties(&Bounty::Cash); }
int GameModeBase::ExtraEXPReward() const { return SumOfBounties(&Bounty::EXP); }
}
