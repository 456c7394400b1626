#include "engine/core/assets.h"
#include "engine/core/screen.h"
#include "engine/physics/physics.h"
#include "engine/room/network_objects.h"
#include "game/ai/aerial_vehicle_character_controller.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_manager.h"
#include "game/characters/hit_vfx.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/modes/arena/arena_tables.h"
#include "game/modes/arena/gun_game.h"
#include "game/modes/arena/public_enemy.h"
#include "game/modes/arena/public_termination.h"
#include "game/modes/arena/termination.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/modes/mess/totally_random_mess.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_supplies.h"
#include "game/weapons/weapon_base.h"
#include "game/weapons/weapon_mask.h"
#include "tests/logged.h"
#include "tests/modes/battle_fixture.h"

#include <fstream>
#include <set>

using namespace Korvane;

namespace {
class ArenaTest : public BattleFixture {
protected:
    static void Choose(Difficulty difficulty, GameLength length)
    {
        GlobalData::Difficulty = difficulty;
        GlobalData::GameLength = length;
    }
    void Open(Difficulty difficulty, GameLength length, GameMode mode)
    {
        Choose(difficulty, length);
        Scenes::Load(GlobalData::GetSceneNameByGameMode(mode));
        Advance(1);
    }
    /// Creates a mode whose tables can be read. No match is played.
    static const KillCountMode& Make(GameMode mode, Difficulty difficulty, ArenaRules rules = {})
    {
        Choose(difficulty, GameLength::Standard);
        return *CreateObject("Mode").Add<KillCountMode>(mode, rules);
    }
    static KillCountMode& Current() { return *GameModeBase::Instance()->As<KillCountMode>(); }
    /// Kills all enemies as if the player had shot them.
    static void KillAll()
    {
        const auto& player = Player();
        const auto& weapon = *player.CurrentWeapon();
        for (const auto& enemy : InGameUnitManager::UnitList(Enemies())) {
            enemy->Health().TakeDamage(
                {.AttackerViewID = player.ViewId(), .SourceWeaponViewID = weapon.ViewId(), .Damage = 10000, .DamageGiverDistance = 1});
            InGameManager::Instance().OnKilledEnemy().Raise(player.ViewId(), weapon.ViewId(), weapon.m_WeaponType, {enemy->ViewId()});
        }
    }
    /// Kills all enemies once a second for this long.
    void Fight(float seconds)
    {
        for (float passed = 0; passed < seconds && !Current().IsGameOver(); ++passed) {
            Advance(1);
            Player().SetInvulnerable(2);
            KillAll();
        }
    }
};

int CountSpecialUnits(const KillCountMode& mode, int phase)
{
    int count = 0;
    for (int i = 0; i < 1000; ++i)
        count += mode.ChooseSpecialUnit(phase) != nullptr;
    return count;
}
}

TEST_F(ArenaTest, AWrongRowOfThePhasesIsNamedAndStillFought)
{
    const auto folder = m_Folder / "assets";
    std::filesystem::create_directories(folder / "modes");
    std::ofstream(folder / "modes/arena_phases.csv")
        << "Modes,phaseName,spawnCount,enemyHP,enemyAP,armorChance (%),enemySpeed,respawnTime (s),maxSpawn,initialDelay (s),"
           "AmmoDrops,SureAmmoBoxes,WeaponBoxes,weapons\n"
           "Bodycount,Misspelt,20,100,0,0,0.2,10,10,1,0,0,0,Weapon_Glok17\n"
           "Bodycount,Cut off,20,100\n"
           "Bodycount,Unarmed,20,100,0,0,0.2,10,10,1,0,0,0,\n";
    Assets::SetFolder(folder);
    std::vector<ArenaPhase> phases;
    const auto log = Logged([&] { phases = ArenaPhase::AllOf(GameMode::Bodycount); });
    Assets::SetFolder(KORVANE_ASSETS);
    EXPECT_NE(log.find("row 2, column weapons: there is no \"Weapon_Glok17\""), log.npos) << log;
    EXPECT_NE(log.find("row 3: 4 cells for 14 columns"), log.npos) << log;
    ASSERT_EQ(phases.size(), 3u);
    EXPECT_FALSE(phases[0].weapons.empty());
    EXPECT_FALSE(phases[1].weapons.empty());
    EXPECT_GT(phases[1].maxSpawn, 0);
    EXPECT_TRUE(phases[2].weapons.empty());
}

TEST_F(ArenaTest, AVeryShortBodycountIsPlayedToItsEnd)
{
    const int errors = Log::ErrorCount();
    Open(Difficulty::Easy, GameLength::VeryShort, GameMode::Bodycount);
    EXPECT_EQ(Current().TotalKillToClear(), 3 + 3 + 5 + 7 + 10 + 10);
    Fight(200);
    EXPECT_TRUE(Current().IsCleared());
    EXPECT_EQ(Current().Kills(), 38);
    Advance(15);    // until the banner, the settlement and the loading screen are over
    EXPECT_EQ(Scenes::ActiveName(), "GameResult");
    EXPECT_EQ(Log::ErrorCount(), errors);
}

TEST_F(ArenaTest, EnemiesComeOutOfEveryDoorAfterItsWarning)
{
    Open(Difficulty::Normal, GameLength::Standard, GameMode::Bodycount);
    Advance(3);    // the phase's delay, and most of the time of the warning
    EXPECT_TRUE(Enemies().empty());
    Advance(1.5f);
    std::set<int> places;
    for (const auto& enemy : Enemies())
        places.insert(static_cast<int>(enemy->Object().Position().x / 4));
    EXPECT_EQ(places.size(), InGameUnitManager::Instance().m_SpawnPoints.size());
}

TEST_F(ArenaTest, TheDeadKeepTheirPaceAtEverySpawnSpeed)
{
    GlobalData::GameSpawnSpeed = GameSpawnSpeed::SuperFast;
    Open(Difficulty::Normal, GameLength::Standard, GameMode::ZombieInvasion);
    Player().SetInvulnerable(100);
    for (int i = 0; i < 100 && Enemies().empty(); ++i)
        Advance(0.1f);
    Advance(0.5f);
    const auto first = Enemies().size();
    EXPECT_GT(first, 0u);
    Advance(6.5f);
    EXPECT_EQ(Enemies().size(), first);
    Advance(2);
    EXPECT_GT(Enemies().size(), first);
    GlobalData::GameSpawnSpeed = GameSpawnSpeed::Normal;
}

TEST_F(ArenaTest, TheFallenLeaveSuppliesExceptOnTheLastDifficulty)
{
    for (const auto& [difficulty, leaves] : {std::pair{Difficulty::Easy, true}, std::pair{Difficulty::HellsHighway, false}}) {
        Open(difficulty, GameLength::Standard, GameMode::Bodycount);
        Player().SetInvulnerable(100);
        Advance(20);
        ASSERT_FALSE(Enemies().empty());
        const auto& drops = Enemies().front()->As<HumanoidCharacterController>()->m_ItemDropInfoList;
        for (const auto* item : {"AmmoBox", "Grenade", "FullArmor", "FullMedikit"})
            EXPECT_EQ(std::ranges::count(drops, item, &ItemDropInfo::itemName), leaves) << item;
        EXPECT_EQ(std::ranges::count(drops, "Cash", &ItemDropInfo::itemName), 1);
    }
}

TEST_F(ArenaTest, AnOnslaughtWaitsUntilItsPhaseIsBeaten)
{
    Open(Difficulty::Easy, GameLength::VeryShort, GameMode::Onslaught);
    Player().SetInvulnerable(60);
    Advance(40);
    EXPECT_EQ(Enemies().size(), 3u);    // all enemies of the first phase, none of the second
    KillAll();
    Advance(6);
    EXPECT_EQ(Enemies().size(), 3u);
    EXPECT_EQ(Current().Kills(), 3);
}

TEST_F(ArenaTest, DifficultyDecidesHowManySpecialUnitsCome)
{
    EXPECT_EQ(CountSpecialUnits(Make(GameMode::Onslaught, Difficulty::Normal), 6), 0);
    const auto& nightmare = Make(GameMode::Onslaught, Difficulty::Nightmare);
    EXPECT_EQ(CountSpecialUnits(nightmare, 0), 0);
    EXPECT_NEAR(CountSpecialUnits(nightmare, 1), 200, 50);    // one type may appear, with a chance of 20 percent
    EXPECT_GT(CountSpecialUnits(nightmare, 5), 800);          // nine types may appear, each with its own chance
    EXPECT_EQ(CountSpecialUnits(Make(GameMode::EliteBodycount, Difficulty::Easy, {.OnlySpecialUnits = true}), 0), 1000);
    EXPECT_EQ(GetSpecialUnits(GameMode::Onslaught).size(), 9u);
    Choose(Difficulty::HellsHighway, GameLength::Standard);
    EXPECT_EQ(GetSpecialUnits(GameMode::Onslaught).size(), 12u);
}

TEST_F(ArenaTest, TheWeaponsOfHeavySoldiersGrowWithTheDifficulty)
{
    const auto weapons = [](Difficulty difficulty, GameMode mode) {
        Choose(difficulty, GameLength::Standard);
        const auto units = GetSpecialUnits(mode);
        return std::ranges::find(units, "HeavyWeaponJuggernaut", &PhaseSpecialUnitDesign::Name)->Weapons;
    };
    using List = std::vector<Equipment>;
    EXPECT_EQ(weapons(Difficulty::Nightmare, GameMode::Bodycount), (List{Equipment::Weapon_Minigun, Equipment::Weapon_M2HB}));
    EXPECT_EQ(weapons(Difficulty::UltraNightmare, GameMode::Bodycount), List{Equipment::Weapon_Vulcan});
    EXPECT_EQ(weapons(Difficulty::HellsHighway, GameMode::EliteBodycount), (List{Equipment::Weapon_Vulcan, Equipment::Weapon_Aden30mm}));
    EXPECT_EQ(weapons(Difficulty::HellsHighway, GameMode::Onslaught), (List{Equipment::Weapon_Minigun, Equipment::Weapon_M2HB}));
}

TEST_F(ArenaTest, EachPhaseOfAGunGameGivesEverybodyAnotherWeapon)
{
    const int errors = Log::ErrorCount();
    Open(Difficulty::Easy, GameLength::VeryShort, GameMode::GunGame);
    std::set<Equipment> ladder;
    for (const auto& phase : Current().Phases())
        ladder.insert(phase.weapons.front());
    EXPECT_EQ(ladder.size(), 14u);
    const auto held = [] { return Player().CurrentWeapon()->m_EquipmentType; };
    EXPECT_EQ(held(), Equipment::Weapon_Glock17);
    Fight(5);
    Player().SetInvulnerable(60);
    Advance(15);
    const auto second = Current().Phases()[1].weapons.front();
    EXPECT_EQ(held(), second);
    EXPECT_EQ(Player().AltWeapon()->m_EquipmentType, second);
    ASSERT_FALSE(Enemies().empty());
    EXPECT_EQ(Enemies().front()->CurrentWeapon()->m_EquipmentType, second);
    EXPECT_EQ(Log::ErrorCount(), errors);
}

TEST_F(ArenaTest, OnAnUprightScreenThePlayerStandsInThePicture)
{
    Screen::SetWindowSize(1080, 1920);
    Open(Difficulty::Easy, GameLength::VeryShort, GameMode::Bodycount);
    Advance(2);
    const Rect view = Camera::Main()->VisibleArea();
    Screen::SetWindowSize(1920, 1080);
    const float place = Player().Object().Position().x, reach = 1;    // units: the length of the player's arms
    EXPECT_GT(place, view.Min.x + reach);
    EXPECT_LT(place, view.Max.x - reach);
}

/// Whatever stops the enemies' shots must break, so that no place is safe for ever.
TEST_F(ArenaTest, NothingHidesForEver)
{
    for (const auto mode :
         {GameMode::Bodycount, GameMode::EliteBodycount, GameMode::KillingField, GameMode::Onslaught, GameMode::GunGame}) {
        Open(Difficulty::Easy, GameLength::VeryShort, mode);
        int covers = 0;
        for (float x = 1; x < PlayerCameraController::Instance().m_Limits.Max.x; x += 0.5f) {
            const auto hit = Physics::Ray({x, 1.6f}, {0, -1}, 0.9f, Weapon::WeaponMask::EnemyMask() & ~Layers::Mask({"Player", "Ally"}));
            if (!hit)
                continue;
            ++covers;
            const auto health = hit->Object->Get<Health>();
            ASSERT_TRUE(health) << EnumName(mode) << " at " << x;
            health->TakeDamage({.Damage = 1e6f, .DamageGiverDistance = 1});
            EXPECT_FALSE(hit->Part->IsEnabled()) << EnumName(mode) << " at " << x;
        }
        EXPECT_GE(covers, 2) << EnumName(mode);
    }
}

TEST_F(ArenaTest, WithTheTerminatorAllOthersFall)
{
    Open(Difficulty::Hard, GameLength::Standard, GameMode::Termination);
    for (int second = 0; second < 15; ++second) {
        Player().SetInvulnerable(2);
        Advance(1);
    }
    const auto enemies = Enemies();
    ASSERT_GT(enemies.size(), 2u);
    auto& terminator = enemies.front()->Health();
    EXPECT_EQ(terminator.MaxValue(), 20000);
    const auto& mode = *GameModeBase::Instance();
    enemies.back()->Health().TakeDamage({.Damage = 10000, .DamageGiverDistance = 1});
    EXPECT_FALSE(mode.IsGameOver());
    terminator.TakeDamage({.Damage = 100000, .DamageGiverDistance = 1});
    EXPECT_TRUE(mode.IsCleared());
    EXPECT_TRUE(Enemies().empty());
    EXPECT_EQ(mode.Kills(), static_cast<int>(enemies.size()));
}

TEST_F(ArenaTest, TheHeaviestMenOfTheTerminatorLeaveTheirWeaponsToo)
{
    Open(Difficulty::HellsHighway, GameLength::Standard, GameMode::Termination);
    const auto isHeavy = [](const auto& enemy) { return enemy->HitVFX().OriginalSpriteColor() == Color::Hex(0x0071ff); };
    for (int second = 0; second < 120 && std::ranges::none_of(Enemies(), isHeavy); ++second) {
        Player().SetInvulnerable(2);
        Advance(1);
    }
    const auto heavy = std::ranges::find_if(Enemies(), isHeavy);
    ASSERT_NE(heavy, Enemies().end());
    const Ref weapon = *(*heavy)->CurrentWeapon();
    (*heavy)->Health().Kill();
    Advance(0.5f);
    EXPECT_TRUE(weapon && weapon->Object().IsActive());
}

TEST_F(ArenaTest, ASoldierOfTheArmyComesBackUntilItsTargetIsDead)
{
    Open(Difficulty::Normal, GameLength::Standard, GameMode::PublicEnemy);
    Advance(5);
    const auto& mode = *GameModeBase::Instance()->As<PublicEnemy>();
    EXPECT_EQ(mode.ArmySize(), 120);
    auto& player = *PlayerController::Instance();
    EXPECT_EQ(player.Health().MaxValue(), 75);
    EXPECT_TRUE(player.Supplies().Grenades().empty());
    player.Health().TakeDamage({.Damage = 10000, .DamageGiverDistance = 1});
    EXPECT_TRUE(player.Health().Dead());
    Advance(11);
    EXPECT_TRUE(player.Health().Alive());
    EXPECT_TRUE(player.CurrentWeapon());
    EXPECT_FALSE(mode.IsGameOver());
    ASSERT_EQ(Enemies().size(), 1u);
    Enemies().front()->Health().TakeDamage({.Damage = 1e6f, .DamageGiverDistance = 1});
    EXPECT_TRUE(mode.IsCleared());
}

TEST_F(ArenaTest, ATerminatorNeverRunsDryAndHasOneLife)
{
    Open(Difficulty::Hard, GameLength::Standard, GameMode::PublicTermination);
    Advance(1);
    auto& player = *PlayerController::Instance();
    EXPECT_EQ(player.Health().MaxValue(), 5000);
    auto& weapon = *player.CurrentWeapon();
    EXPECT_EQ(weapon.m_EquipmentType, Equipment::Weapon_MG3);
    weapon.m_CurrentAmmo = 1;
    weapon.OnReloadFinish().Raise(weapon);
    EXPECT_EQ(weapon.m_CurrentAmmo, weapon.GetMaxAmmo());
    player.Health().TakeDamage({.Damage = 1e6f, .DamageGiverDistance = 1});
    Advance(6);
    EXPECT_EQ(Scenes::ActiveName(), "Loading");
}

TEST_F(ArenaTest, NobodyInheritsTheBulletsOfWhoWasHereBefore)
{
    Open(Difficulty::Hard, GameLength::Standard, GameMode::PublicTermination);
    auto unit = Units::Soldier(UnitTeam::Enemy, {20, 0});
    unit.Weapon = Equipment::Weapon_MP5;
    unit.BulletsPierce = true;
    const Ref marksman = Units::SpawnHumanoid(unit);
    EXPECT_TRUE(marksman->m_AllowAIAttackPenetration);
    NetworkObjects::Destroy(marksman->Object());
    unit.BulletsPierce = false;
    bool isReused = false;
    for (int i = 0; i < 40 && !isReused; ++i) {
        const auto& next = Units::SpawnHumanoid(unit);
        EXPECT_FALSE(next.m_AllowAIAttackPenetration);
        isReused = &next == marksman.Get();
    }
    EXPECT_TRUE(isReused);
}

TEST_F(ArenaTest, TwoRulesOfTheMessGoTogether)
{
    using enum TRMMutation;
    std::set<TRMMutation> seen;
    for (int i = 0; i < 2000; ++i) {
        const bool isMultiplayer = i % 2 == 0;
        const auto [first, second] = TotallyRandomMess::ChooseRules(isMultiplayer);
        EXPECT_NE(first, second);
        EXPECT_FALSE(std::min(first, second) == Rule_Matrix && std::max(first, second) == Rule_HyperSpeed);
        EXPECT_FALSE(isMultiplayer && (first == Rule_InfinitePower || second == Rule_Bomberman));
        seen.insert({first, second});
    }
    EXPECT_EQ(seen.size(), MutationInfos::Rules().size());
}

TEST_F(ArenaTest, TheRulesOfTheMessHoldUntilTheNextOnes)
{
    using enum TRMMutation;
    Open(Difficulty::Easy, GameLength::Standard, GameMode::TotallyRandomMess);
    auto& mode = *GameModeBase::Instance();
    mode.StopAll();    // so that the mode doesn't draw rules itself
    auto& player = *PlayerController::Instance();
    auto& weapon = *player.CurrentWeapon();
    const float range = weapon.m_Range, speed = player.m_MoveSpeed;
    const auto draw = [&](TRMMutation first, TRMMutation second) {
        mode.Send("SyncRules", To::All, static_cast<uint8_t>(Enemy_Classic), static_cast<uint8_t>(first), static_cast<uint8_t>(second));
        Advance(8);
    };
    draw(Rule_QuadDamage, Rule_ZeroingFire);
    EXPECT_EQ(weapon.m_DamageMultiplier, 4);
    EXPECT_EQ(weapon.m_Range, 7.5f);
    draw(Rule_GottaGoFast, Rule_InfinitePower);
    EXPECT_EQ(weapon.m_DamageMultiplier, 1);
    EXPECT_EQ(weapon.m_Range, range);
    EXPECT_FALSE(weapon.m_ConsumeAmmo);
    EXPECT_EQ(player.m_MoveSpeed, speed * 5);
    draw(static_cast<TRMMutation>(99), Rule_Matrix);    // this rule doesn't exist
    EXPECT_EQ(player.m_MoveSpeed, speed * 5);
    draw(Rule_AirSupport, Rule_InfinitePower);
    const auto gunship = Scenes::Find<AerialVehicleCharacterController>();
    ASSERT_TRUE(gunship);
    EXPECT_EQ(gunship->Health().MaxValue(), 1000);
    EXPECT_EQ(gunship->CurrentWeapon()->m_Damage, 35);
    player.Respawn(GameModeBase::Instance()->GetPlayerSpawnPoint(0));
    Advance(0.1f);
    EXPECT_FALSE(player.CurrentWeapon()->m_ConsumeAmmo);    // the rule also applies after a respawn
}

TEST_F(ArenaTest, NoEnemyOfTheMessHealsForEver)
{
    using enum TRMMutation;
    Open(Difficulty::Easy, GameLength::Standard, GameMode::TotallyRandomMess);
    Advance(6);    // the mode has drawn its rules, but no enemy has appeared yet
    GameModeBase::Instance()->Send("SyncRules", To::All, static_cast<uint8_t>(Enemy_Classic), static_cast<uint8_t>(Rule_MegaHeal),
                                   static_cast<uint8_t>(Rule_OnTheMoon));
    Advance(10);
    ASSERT_FALSE(Enemies().empty());
    auto& health = Enemies().front()->Health();
    const auto isWholeSoonAfterAHit = [&] {
        health.TakeDamage({.Damage = health.MaxValue() / 2, .DamageGiverDistance = 1});
        Advance(1);
        return health.IsFull();
    };
    EXPECT_TRUE(isWholeSoonAfterAHit());
    Advance(20);
    EXPECT_FALSE(isWholeSoonAfterAHit());
}

TEST_F(ArenaTest, TheDeadHaveOnlyTheirHandsAndTheyAreEnough)
{
    Open(Difficulty::Normal, GameLength::Standard, GameMode::ZombieInvasion);
    EXPECT_EQ(Current().TotalKillToClear(), 300);
    Advance(8);
    ASSERT_FALSE(Enemies().empty());
    EXPECT_EQ(Enemies().front()->CurrentWeapon()->m_EquipmentType, Equipment::Weapon_Zombie);
    const auto& player = *PlayerController::Instance();
    for (int second = 0; second < 60 && player.Health().Alive(); ++second)
        Advance(1);
    EXPECT_TRUE(player.Health().Dead());
}
