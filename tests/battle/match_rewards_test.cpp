#include "game/battle/match_rewards.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"

#include <gtest/gtest.h>

using namespace Korvane;

namespace {
struct RewardCase {
    const char* Name;
    std::function<void(MatchFacts&)> Change;
    MatchRewards Expected;    // cash, extra cash, EXP, extra EXP
};

/// Returns a lost match with ten kills by a rifleman, which pays 50 cash and 100 EXP.
MatchFacts LostMatch()
{
    MatchFacts match{.GameMode = GameMode::Bodycount, .PaidKills = 10, .RewardOfMode = {.KillCash = 5, .KillEXP = 10}};
    match.Loadout.PerkType = PerkType::Rifleman;
    return match;
}

// clang-format off
const RewardCase Cases[] = {
    {"lost", [](auto&) {}, {50, 0, 100, 0}},
    {"tutorial", [](auto& m) { m = {.GameMode = GameMode::Tutorial, .Difficulty = Difficulty::Hard, .GameLength = GameLength::Short, .PaidKills = 4,
                                    .RewardOfMode = {100, 7, 2.5f, 0}, .CollectedCashItems = 9}; },
     {110, 0, 7, 0}},
    {"stealth tutorial", [](auto& m) { m.GameMode = GameMode::StealthTutorial; m.BountyCash = 5; }, {50, 0, 100, 0}},
    {"long clear", [](auto& m) { m.IsCleared = true; m.GameLength = GameLength::Long; m.RewardOfMode.ClearCash = 101; m.RewardOfMode.ClearEXP = 300; },
     {125, 0, 325, 0}},
    {"endless clear", [](auto& m) { m.IsCleared = true; m.GameLength = GameLength::Infinite; m.RewardOfMode.ClearCash = 101; }, {151, 0, 100, 0}},
    {"easy", [](auto& m) { m.Difficulty = Difficulty::Easy; m.PerkBonusEXP = 11; }, {35, 0, 70, 2}},
    {"normal", [](auto& m) { m.PerkBonusEXP = 11; }, {50, 0, 100, 5}},
    {"hard", [](auto& m) { m.Difficulty = Difficulty::Hard; m.PerkBonusEXP = 11; m.BountyCash = 3; m.BountyEXP = 4; },
     {50, 8, 100, 45}},
    {"silent clear", [](auto& m) { m.IsCleared = m.IsInStealth = true; m.BountyEXP = 10; }, {62, 0, 200, 10}},
    {"silent infiltrator", [](auto& m) { m.IsCleared = m.IsInStealth = true; m.BountyEXP = 10; m.Loadout.PerkType = PerkType::Infiltrator; },
     {62, 0, 300, 15}},
    {"silent but lost", [](auto& m) { m.IsInStealth = true; }, {50, 0, 100, 0}},
    {"four friends", [](auto& m) { m.OnlinePlayers = 4; }, {50, 60, 100, 320}},
    {"a host who says so", [](auto& m) { m.PaidKills = 2000000000; m.OnlinePlayers = 4; m.HasKnowledgeBoost = true; },
     {10000000, 10000000, 10000000, 10000000}},
    {"boost", [](auto& m) { m.RewardBoost = 0.2f; }, {50, 10, 100, 20}},
    {"skills", [](auto& m) { m.CollectedCashItems = 20; m.BountyEXP = 100; m.RichmanLevel = m.MilitarySchoolLevel = 10; },
     {50, 110, 100, 120}},
    {"another's hat", [](auto& m) { m.Loadout.Hat = Equipment::Hat_Cowboy; }, {50, 0, 100, 0}},
    {"his own hat and pack", [](auto& m) { m.Loadout.Hat = Equipment::Hat_MilitaryHelmet; m.Loadout.Back = Equipment::Back_MilitaryBackpack; },
     {50, 0, 100, 20}},
    {"collection", [](auto& m) { m.Loadout.Hat = Equipment::Hat_Mafia; m.Loadout.Back = Equipment::Back_RadioPack; }, {50, 14, 100, 30}},
    {"Santa at Christmas", [](auto& m) { m.Loadout.Hat = Equipment::Hat_SantaHat; m.Season = GameEventType::Christmas; }, {50, 0, 100, 100}},
    {"Santa at Halloween", [](auto& m) { m.Loadout.Hat = Equipment::Hat_SantaHat; m.Season = GameEventType::Halloween; }, {50, 0, 100, 50}},
    {"two tacticians", [](auto& m) { m.PrivilegedTacticians = 2; m.BountyEXP = 100; }, {50, 0, 100, 225}},
    {"gadgets", [](auto& m) { m.Loadout.CharacterGadget1 = Equipment::CharacterGadget_MoreEXP1;
                              m.Loadout.CharacterGadget2 = Equipment::CharacterGadget_MoreEXP1;    // wrong slot: no bonus
                              m.Loadout.CharacterGadget4 = Equipment::CharacterGadget_MoreEXP4; }, {50, 0, 100, 20}},
    {"training", [](auto& m) { m.BountyEXP = 10; m.HasVeteran = m.HasKnowledgeBoost = m.IsTaskForceMember = true; }, {50, 0, 480, 48}},
};
// clang-format on
}

TEST(MatchRewardsTest, EachBonusBuildsOnThoseBeforeIt)
{
    for (const auto& [name, change, expected] : Cases) {
        SCOPED_TRACE(name);
        auto match = LostMatch();
        change(match);
        const auto pay = CalculateRewards(match);
        EXPECT_EQ(pay.RewardCash, expected.RewardCash);
        EXPECT_EQ(pay.ExtraCash, expected.ExtraCash);
        EXPECT_EQ(pay.RewardEXP, expected.RewardEXP);
        EXPECT_EQ(pay.ExtraEXP, expected.ExtraEXP);
    }
}
