#include "app/autopilot/autopilot.h"
#include "app/autopilot/match_recorder.h"
#include "content/scenes/battle.h"
#include "content/screens/battle_display.h"
#include "engine/core/random.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/frame/mode_table.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"
#include "tests/frame/frame_test.h"
#include "tests/modes/unpaid_mode.h"

using namespace Korvane;

namespace Korvane {
void PrintTo(GameMode mode, std::ostream* out) { *out << EnumName(mode); }
}

namespace {
constexpr float MaxMatchSeconds = 900;

/// Lets the autopilot play one short match on Easy. The player is strong enough to win even if a level or a weapon is made harder.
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

    /// Returns nothing if the match doesn't end in time.
    std::optional<MatchRecord> Play(GameMode mode)
    {
        std::optional<MatchRecord> ended;
        auto& trial = CreateObject("Trial");
        trial.KeepAcrossScenes();
        trial.Add<Autopilot>();
        trial.Add<MatchRecorder>()->OnEnded().Add([&](const MatchRecord& record) { ended = record; });
        Random::Seed(2);    // with some other seeds, the autopilot loses one match in a hundred
        GlobalData::Difficulty = Difficulty::Easy;
        const bool hasLengths = FactsOf(mode).Length == LengthChoice::LengthAndSpeed;
        GlobalData::GameLength = hasLengths ? GameLength::VeryShort : GameLength::Standard;
        Scenes::Load(GlobalData::GetSceneNameByGameMode(mode));
        for (float passed = 0; passed < MaxMatchSeconds && !ended; ++passed)
            Advance(1);
        return ended;
    }
};
}

TEST_P(AutopilotTest, IsPlayedToItsEnd)
{
    const int errors = Log::ErrorCount();
    const auto record = Play(GetParam());
    ASSERT_TRUE(record) << "The match doesn't end";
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

namespace {
constexpr float Start = 30;

/// A mode whose objective lies to the left, without enemies on the way.
class Walk : public UnpaidMode<GameModeBase> {
public:
    std::optional<Vec2> GetObjective(Vec2 from) const override { return Vec2{5, 0}; }
};

const SceneContent WalkField("WalkField", [](SceneBuilder& scene) {
    Battle battle(scene, 60);
    AddBattleDisplay(scene);
    auto& start = scene.Add("Start");
    start.SetLocalPosition({Start, 0});
    scene.Add("Mode").Add<Walk>()->m_PlayerSpawnPoints = {start};
});

class WalkTest : public FrameTest {
protected:
    WalkTest() : FrameTest("WalkField") { Frames(10); }
};
}

/// The autopilot must not turn back when its way to the supplies becomes slightly longer: it would walk to and fro for ever.
TEST_F(WalkTest, WhoHasSetOutForSuppliesGoesOn)
{
    auto& player = *PlayerController::Instance();
    int& spare = player.CurrentWeapon()->m_CurrentAmmo;
    spare = 0;
    Create("AmmoBox").SetPosition({Start + 8.5f, 0});
    CreateObject("Trial").Add<Autopilot>();
    Advance(0.5f);
    player.Teleport({Start - 2.3f, 0});
    Advance(4);
    EXPECT_GT(spare, 0);
}

TEST_F(WalkTest, WhoIsTakenAwayLetsGoOfHisKeys)
{
    auto& trial = CreateObject("Trial");
    trial.Add<Autopilot>();
    Advance(1);
    ASSERT_TRUE(Input::IsHeld(Key::A));
    trial.Destroy();
    Frames(2);
    EXPECT_FALSE(Input::IsHeld(Key::A));
}
