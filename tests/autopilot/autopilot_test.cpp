#include "app/autopilot/autopilot.h"
#include "app/autopilot/match_watch.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/modes/framework/mode_table.h"
#include "tests/frame/frame_test.h"

using namespace Korvane;

namespace Korvane {
void PrintTo(GameMode mode, std::ostream* out) { *out << EnumName(mode); }
}

namespace {
constexpr float LongestMatch = 900;    // seconds

/// Plays one short match on Easy. The player has come far enough not to hang on how a level or a weapon is tuned.
class AutopilotTest : public FrameTest, public testing::WithParamInterface<GameMode> {
protected:
    AutopilotTest() : FrameTest("EmptyField")
    {
        for (const auto upgrade : {CharacterUpgradeType::EnhanceHealth, CharacterUpgradeType::EnhanceArmor})
            Data().GetCharacterUpgrade(upgrade).Level = GameSettings::MaxCharacterUpgradeLevel;
        for (const auto skill : {Skill::ToughSkin, Skill::HardBullet, Skill::AmmoVest})
            Data().SetSkillLevel(skill, GameSettings::MaxSkillLevel);
        auto& loadout = Data().GetPerkEquipment(GlobalData::GetCurrentPerkType());
        loadout.Equipment.primaryWeapon = Equipment::Weapon_StonerLAMG;
        loadout.Armor = Equipment::Armor_HeavyArmor;
    }

    /// None if it has no end.
    std::optional<MatchRecord> Play(GameMode mode)
    {
        std::optional<MatchRecord> ended;
        auto& trial = CreateObject("Trial");
        trial.KeepAcrossScenes();
        trial.Add<Autopilot>();
        trial.Add<MatchWatch>()->OnEnded().Add([&](const MatchRecord& record) { ended = record; });
        GlobalData::Difficulty = Difficulty::Easy;
        const bool hasLengths = FactsOf(mode).Length == LengthChoice::LengthAndSpeed;
        GlobalData::GameLength = hasLengths ? GameLength::VeryShort : GameLength::Standard;
        Scenes::Load(GlobalData::GetSceneNameByGameMode(mode));
        for (float passed = 0; passed < LongestMatch && !ended; ++passed)
            Advance(1);
        return ended;
    }
};
}

TEST_P(AutopilotTest, IsPlayedToItsEnd)
{
    const int errors = Log::ErrorCount();
    const auto record = Play(GetParam());
    ASSERT_TRUE(record) << "It has no end";
    EXPECT_TRUE(record->IsWon) << record->Row();
    EXPECT_EQ(Log::ErrorCount(), errors);
}

INSTANTIATE_TEST_SUITE_P(EachMode, AutopilotTest,
                         testing::Values(GameMode::Tutorial, GameMode::StealthTutorial, GameMode::Bodycount, GameMode::GunGame,
                                         GameMode::Onslaught, GameMode::Termination, GameMode::TotallyRandomMess, GameMode::PublicEnemy,
                                         GameMode::EliteBodycount, GameMode::PublicTermination, GameMode::KillingField, GameMode::Pursuit,
                                         GameMode::BaseInfiltration, GameMode::Assassination, GameMode::Sabotage,
                                         GameMode::SearchAndDestroy, GameMode::PilotRescue, GameMode::PilotRescueZ, GameMode::TrainAssault,
                                         GameMode::TrainAssaultZ, GameMode::Siege, GameMode::SiegeZ, GameMode::FrontLine,
                                         GameMode::FrontLineZ, GameMode::ArmoredStrike, GameMode::Overlord, GameMode::Extermination,
                                         GameMode::ZombieInvasion, GameMode::ZombieGunGame, GameMode::VIPEscort, GameMode::ZombieStreet,
                                         GameMode::WaveDefense, GameMode::WaveDefenseZ, GameMode::UrbanDefenseZ, GameMode::Stronghold),
                         [](const auto& mode) { return EnumName(mode.param); });
