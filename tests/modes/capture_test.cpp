#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/vehicle_base.h"
#include "game/battle/in_game_manager.h"
#include "game/characters/armor.h"
#include "game/kinds/items.h"
#include "game/modes/capture/armored_strike.h"
#include "game/modes/capture/extermination.h"
#include "game/modes/capture/front_line.h"
#include "game/modes/capture/overlord.h"
#include "game/modes/capture/war_shop_manager.h"
#include "game/modes/framework/error_line.h"
#include "game/scenery/resupply_cabinet.h"
#include "game/weapons/weapon_base.h"
#include "tests/modes/battle_fixture.h"

using namespace Korvane;

namespace {
class CaptureTest : public BattleFixture {
protected:
    void Open(const char* scene, Difficulty difficulty = Difficulty::Hard)
    {
        GlobalData::Difficulty = difficulty;
        BattleFixture::Open(scene);
    }
    static CaptureMode& Mode() { return CaptureMode::Instance(); }
    static CapturePoint& Flag(size_t number) { return *Mode().CapturePoints().at(number); }
    static WarShopManager& Shop() { return WarShopManager::Instance(); }
    static void Buy(WarShopItem item)
    {
        Shop().AddSharedStrategyPoints(OfferOf(item).Cost);
        Shop().Purchase(OfferOf(item));
    }
    /// Counts the units whose pool has this name.
    static int Count(const InGameUnitManager::UnitList& units, std::string_view name)
    {
        return static_cast<int>(std::ranges::count_if(units, [&](const auto& unit) { return unit->Object().Name() == name; }));
    }
    void StandAt(const CapturePoint& flag, float seconds)
    {
        Player().Teleport(flag.Object().Position() + Vec2{0.9f, 0});
        Advance(seconds);
    }
};
}

TEST_F(CaptureTest, OnePlayerTakesAFlagInTenSecondsOnceTheOneBeforeItIsHis)
{
    EXPECT_FLOAT_EQ(CapturePoint::GetProgressGain(40, 1, 4), CapturePoint::FullProgress);
    EXPECT_FLOAT_EQ(CapturePoint::GetProgressGain(10, 4, 4), CapturePoint::FullProgress);
    Open("FrontLine");
    StandAt(Flag(2), 2);
    EXPECT_EQ(Flag(2).CaptureProgress(), 0);
    EXPECT_NE(Flag(2).GetText().find("FF2800"), std::string::npos);

    StandAt(Flag(1), 9.5f);
    EXPECT_NE(Flag(1).GetText().find("%"), std::string::npos);
    EXPECT_EQ(Flag(1).CaptureState(), CaptureState::Neutral);
    Advance(1);
    EXPECT_EQ(Flag(1).CaptureState(), CaptureState::Ally);
    StandAt(Flag(2), 5);
    const float gained = Flag(2).CaptureProgress();
    EXPECT_NEAR(gained, 5, 0.1f);
    StandAt(Flag(0), 5);
    EXPECT_NEAR(Flag(2).CaptureProgress(), gained - 1, 0.1f);    // a flag loses progress at a fifth of the speed at which it gains it
}

TEST_F(CaptureTest, AFlagBringsPointsAndStrongerEnemiesAndTheLastOneTheVictory)
{
    Open("FrontLine");
    const int enemyLevel = Shop().UnitData(UnitTeam::Enemy).GetLevel(TarvexModeUnitDataType::HP);
    const int points = Shop().StrategyPoint(), score = InGameManager::Instance().Score();
    Flag(1).SetCaptureState(CaptureState::Ally);
    EXPECT_EQ(Shop().StrategyPoint(), points + 100);
    EXPECT_EQ(InGameManager::Instance().Score(), score + 50);
    EXPECT_EQ(Shop().UnitData(UnitTeam::Enemy).GetLevel(TarvexModeUnitDataType::HP), enemyLevel + 1);
    EXPECT_TRUE(Flag(1).CaptureState() == CaptureState::Ally && Flag(2).CaptureState() == CaptureState::Enemy);

    // When the player holds half of the flags, the enemy sends armored vehicles.
    Flag(2).SetCaptureState(CaptureState::Ally);
    EXPECT_EQ(Count(Enemies(), "EnemyIFV"), 1);
    for (size_t i = 3; i < 6; ++i) {
        EXPECT_FALSE(Mode().IsGameOver());
        Flag(i).SetCaptureState(CaptureState::Ally);
    }
    EXPECT_TRUE(Mode().IsCleared());
}

TEST_F(CaptureTest, WhoeverFallsLaterReturnsAtTheNearestFlagOfHis)
{
    Open("FrontLine");
    Player().Teleport({100, 0});
    EXPECT_EQ(Mode().GetPlayerSpawnPoint(0).x, Flag(0).Object().Position().x);
    Flag(1).SetCaptureState(CaptureState::Ally);
    EXPECT_EQ(Mode().GetPlayerSpawnPoint(0).x, Flag(1).Object().Position().x);
}

TEST_F(CaptureTest, TheShopSellsOnlyWhatCanBePaidAndNoSecondVehicle)
{
    Open("FrontLine");
    Shop().AddSharedStrategyPoints(199 - Shop().StrategyPoint());
    Shop().Purchase(OfferOf(WarShopItem::HMGV));
    EXPECT_EQ(Shop().StrategyPoint(), 199);
    EXPECT_FALSE(Scenes::Find<ErrorLine>()->Get<Label>()->Text().empty());
    Shop().AddSharedStrategyPoints(1);
    Shop().Purchase(OfferOf(WarShopItem::HMGV));
    EXPECT_EQ(Shop().StrategyPoint(), 0);
    EXPECT_EQ(Count(Allies(), "AllyHMGV"), 1);
    Buy(WarShopItem::HMGVAirDrop);
    EXPECT_EQ(Shop().StrategyPoint(), 300);    // the purchase was refused, so the points are still there
    EXPECT_EQ(Count(Allies(), "AllyHMGV"), 1);
    (*std::ranges::find(Allies(), "AllyHMGV", [](const auto& ally) { return ally->Object().Name(); }))->Health().Kill();
    Shop().Purchase(OfferOf(WarShopItem::HMGVAirDrop));
    EXPECT_EQ(Count(Allies(), "AllyHMGV"), 1);
}

TEST_F(CaptureTest, KeysAloneOpenTheShopAndBuy)
{
    Open("FrontLine");
    const int points = 3000;
    Shop().AddSharedStrategyPoints(points - Shop().StrategyPoint());
    Tap(Key::Tab);
    EXPECT_TRUE(Shop().Opened());
    for (int i = 0; i < 5; ++i)    // past the head and the categories
        Tap(Key::Down);
    Tap(Key::Return);
    EXPECT_LT(Shop().StrategyPoint(), points);
}

TEST_F(CaptureTest, TheShopShowsTenthsOfASecond)
{
    Open("FrontLine");
    Shop().Open();
    std::ranges::find(Shop().m_CategoryButtons, WarShopCategory::Strategy, [](const auto& entry) { return entry.first; })->second->Click();
    const auto labels = Shop().m_ShopItemContainer->AllInChildren<Label>();
    EXPECT_TRUE(std::ranges::any_of(labels, [](const auto& label) { return label->Text().find("0.1") != std::string::npos; }));
}

TEST_F(CaptureTest, LevelsMakeArmiesAndPlayersStronger)
{
    Open("FrontLine");
    const float health = Player().Health().MaxValue(), cabinet = Mode().ResupplyCabinetReuseTime();
    Buy(WarShopItem::MoreHealth);
    EXPECT_EQ(Player().Health().MaxValue(), health + 10);
    Player().Respawn(GameModeBase::Instance()->GetPlayerSpawnPoint(0));    // the upgrade must last for the whole battle
    EXPECT_EQ(Player().Health().MaxValue(), health + 10);
    EXPECT_EQ(Player().Health().Value(), health + 10);
    Buy(WarShopItem::QuickReplenish);
    Buy(WarShopItem::QuickReplenish);
    EXPECT_FLOAT_EQ(Mode().ResupplyCabinetReuseTime(), cabinet * 0.9f);
    for (int i = 0; i < 3; ++i)
        Buy(WarShopItem::VehicleEndurance);
    Buy(WarShopItem::VehicleFirePower);
    Buy(WarShopItem::IFV);
    const auto ifv = *std::ranges::find(Allies(), "AllyIFV", [](const auto& ally) { return ally->Object().Name(); });
    EXPECT_FLOAT_EQ(ifv->Health().MaxValue(), 5200);
    EXPECT_FLOAT_EQ(ifv->CurrentWeapon()->m_Damage, 110);

    TarvexModeUnitSpawnData army;
    for (int i = 0; i < 12; ++i)
        army.IncreaseLevel(TarvexModeUnitDataType::SpawnRate);
    EXPECT_EQ(army.GetLevel(TarvexModeUnitDataType::SpawnRate), 10);
    EXPECT_FLOAT_EQ(army.SpawnRate(), 3);
}

TEST_F(CaptureTest, ProtectionHelpsAsMuchAsItsLineSays)
{
    Open("FrontLine");
    Player().SetInvulnerable(0);
    const auto lose = [](Weapon::DamageInfo hit) {
        Player().Armor()->SetValue(0);
        Player().Health().Initialize(&Player(), 100);
        Player().Health().TakeDamage(hit);
        return 100 - Player().Health().Value();
    };
    const std::pair<WarShopItem, Weapon::DamageInfo> cases[] = {
        {WarShopItem::PenetrateProtection, {.Damage = 40, .DamageType = Weapon::DamageType::Bullet, .PiercedTargets = 1}},
        {WarShopItem::BlastProtection, {.Damage = 40, .DamageType = Weapon::DamageType::Explosive}},
        {WarShopItem::GlobalDamageResistance, {.Damage = 40, .DamageType = Weapon::DamageType::Bullet}},
    };
    for (const auto& [item, hit] : cases) {
        const float before = lose(hit);
        for (int level = 0; level < 4; ++level)
            Buy(item);
        EXPECT_NEAR(lose(hit), before * (1 - 4 * OfferOf(item).ValuePerLevel / 100), 1e-3f) << EnumName(item);
    }
}

TEST_F(CaptureTest, EveryThingInTheShopArrivesWithoutAnError)
{
    Open("FrontLine");
    const int errors = Log::ErrorCount();
    Shop().Open();
    for (const auto& offer : WarShopOffers()) {
        Buy(offer.Item);
        Advance(0.2f);
        EXPECT_EQ(Shop().Opened(), offer.HasLevels()) << EnumName(offer.Item);
        Shop().Open();
        for (const auto& ally : InGameUnitManager::UnitList(Allies())) {
            if (ally->Get<VehicleBase>())
                ally->Health().Kill();    // only one vehicle of a type may exist at a time
        }
    }
    Advance(8);
    EXPECT_EQ(Log::ErrorCount(), errors);
}

TEST_F(CaptureTest, TheDeadLeaveNoGarrisonsButWakeGiants)
{
    Open("FrontLineZ", Difficulty::Hard);
    const auto isGunner = [](const auto& unit) { return unit->Object().Name() == "EnemyStationary"; };
    EXPECT_EQ(std::ranges::count_if(Enemies(), isGunner), 0);
    EXPECT_GE(Count(Allies(), "AllyStationary"), 12);
    const int points = Shop().StrategyPoint();
    Flag(1).SetCaptureState(CaptureState::Ally);    // on this difficulty, each captured flag spawns a giant zombie
    const auto giant = Enemies().back();
    EXPECT_GT(giant->Object().Scale().x, 1.2f);
    giant->Health().Kill();
    EXPECT_GE(Shop().StrategyPoint(), points + 100 + 15);
    EXPECT_EQ(Mode().ExtraCashReward(), 2);
    EXPECT_EQ(Mode().ExtraEXPReward(), 5);
}

TEST_F(CaptureTest, AgainstTheDeadFriendsShootOnEasyAsWellAsOnHardAndNoBetter)
{
    for (const auto* kind : {"Ally", "AllyStationary"}) {
        const auto handle = [&](const char* scene, Difficulty difficulty) {
            Open(scene, difficulty);
            const auto soldier = std::ranges::find(Allies(), kind, [](const auto& unit) { return unit->Object().Name(); });
            const auto& weapon = (*soldier)->As<HumanoidGunnerController>()->GenerateWeapon(Equipment::Weapon_MK18);
            return std::tuple{weapon.GetDamage(), weapon.GetFireRate(), weapon.GetAccuracy(), weapon.GetPenetrationCount()};
        };
        const auto onHard = handle("FrontLineZ", Difficulty::Hard);
        EXPECT_EQ(handle("FrontLineZ", Difficulty::Easy), onHard) << kind;
        EXPECT_EQ(handle("FrontLineZ", Difficulty::Normal), onHard) << kind;
        EXPECT_LT(handle("FrontLine", Difficulty::Easy), onHard) << kind;
    }
}

TEST_F(CaptureTest, TicketsBleedFasterTheFewerFlagsASideHolds)
{
    struct Case {
        int Lead, Flags;
        float Seconds;
    };
    for (const auto& [lead, flags, seconds] :
         {Case{0, 7, 15.0f / 7}, Case{1, 7, 2}, Case{2, 5, 13.0f / 7}, Case{5, 5, 0.25f}, Case{0, 0, 0.25f}})
        EXPECT_FLOAT_EQ(ArmoredStrike::GetTicketLossInterval(lead, flags), seconds) << lead;
}

TEST_F(CaptureTest, EachLossCostsTicketsAndTheLastOneTheBattle)
{
    Open("ArmoredStrike");
    auto& mode = *GameModeBase::Instance()->As<ArmoredStrike>();
    const auto cost = [&](std::string_view name) {
        const int before = mode.Tickets(UnitTeam::Enemy);
        (*std::ranges::find(Enemies(), name, [](const auto& enemy) { return enemy->Object().Name(); }))->Health().Kill();
        return before - mode.Tickets(UnitTeam::Enemy);
    };
    EXPECT_LE(mode.Tickets(UnitTeam::Enemy), 1000);
    EXPECT_GE(mode.Tickets(UnitTeam::Enemy), 990);
    EXPECT_EQ(cost("Enemy"), 1);
    EXPECT_EQ(cost("EnemyStationary"), 3);
    EXPECT_EQ(cost("EnemyHMGV"), 2);
    EXPECT_EQ(cost("EnemyIFV"), 3);

    const int allied = mode.Tickets(UnitTeam::Ally);
    Player().RemoveInvulnerability();
    Player().Health().Kill();
    Advance(0.1f);
    EXPECT_NEAR(mode.Tickets(UnitTeam::Ally), allied - 100, 1);    // the tickets also decrease with time
    Advance(5.5f);
    EXPECT_TRUE(Player().Health().Alive());
    EXPECT_FALSE(mode.IsGameOver());

    mode.ReduceTickets(UnitTeam::Enemy, 5000);
    EXPECT_EQ(mode.Tickets(UnitTeam::Enemy), 0);
    EXPECT_TRUE(mode.IsCleared());
    Open("ArmoredStrike");
    GameModeBase::Instance()->As<ArmoredStrike>()->ReduceTickets(UnitTeam::Ally, 5000);
    EXPECT_TRUE(GameModeBase::Instance()->IsGameOver());
    EXPECT_FALSE(GameModeBase::Instance()->IsCleared());
}

TEST_F(CaptureTest, EnemiesComeJustAheadOfTheForemostAndNeverOnTheBeach)
{
    struct Case {
        float Player, Enemy;
    };
    Open("Overlord");
    const float minimum = GameModeBase::Instance()->As<Overlord>()->m_EnemyMinimumSpawnPoint->Position().x, end = 176;
    for (const auto& [player, enemy] : {Case{20, minimum + 25}, Case{120, 145}, Case{190, end}}) {
        Open("Overlord");
        for (const auto& ally : InGameUnitManager::UnitList(Allies())) {
            if (ally != Ref<BaseCharacterController>(Player()))
                ally->Health().Kill();
        }
        Player().Teleport({player, 0});
        KillAll();
        for (int i = 0; i < 300 && Count(Enemies(), "Enemy") == 0; ++i)
            Frames(1);
        ASSERT_GT(Count(Enemies(), "Enemy"), 0);
        EXPECT_NEAR((*std::ranges::find(Enemies(), "Enemy", [](const auto& unit) { return unit->Object().Name(); }))->Object().Position().x,
                    enemy, 1);
    }
}

TEST_F(CaptureTest, TheLandingEndsWhenEveryFlagIsTaken)
{
    Open("Overlord");
    EXPECT_EQ(Count(Enemies(), "EnemyBunker"), 4);
    for (size_t i = 0; i < Mode().CapturePoints().size(); ++i) {
        EXPECT_FALSE(Mode().IsGameOver());
        Flag(i).SetCaptureState(CaptureState::Ally);
    }
    EXPECT_TRUE(Mode().IsCleared());
    EXPECT_EQ(Mode().Kills(), 0);
}

TEST_F(CaptureTest, WavesGrow)
{
    Open("Extermination", Difficulty::Hard);
    EXPECT_EQ(GameModeBase::Instance()->As<Extermination>()->GetWavesLeft(), 2 * Extermination::Phases);
    struct Case {
        int Wave, Enemies;
    };
    for (const auto& [wave, enemies] : {Case{1, 60}, Case{3, 124}, Case{8, 250}}) {
        int sum = 0;
        for (size_t kind = 0; kind < Extermination::EnemyKinds; ++kind)
            sum += Extermination::GetSpawnCount(static_cast<Extermination::Enemy>(kind), (wave - 1) / 2, wave);
        EXPECT_EQ(sum, enemies) << wave;
    }
}

TEST_F(CaptureTest, TheHouseIsDefendedThroughAllWavesOrLost)
{
    const int errors = Log::ErrorCount();
    Open("Extermination", Difficulty::Easy);
    const auto& mode = *GameModeBase::Instance();
    for (int seconds = 0; seconds < 1000 && !mode.IsGameOver(); ++seconds) {
        Player().Teleport({28 + static_cast<float>(seconds % 2), 0});    // moves, because a player who stands still earns nothing
        Advance(1);
        KillAll();
    }
    EXPECT_TRUE(mode.IsCleared());
    EXPECT_EQ(mode.Kills(), 60 + 117 + 168 + 210);
    EXPECT_EQ(Log::ErrorCount(), errors);

    Open("Extermination", Difficulty::Easy);
    (*std::ranges::find(Allies(), "HQ", [](const auto& ally) { return ally->Object().Name(); }))->Health().Kill();
    EXPECT_TRUE(GameModeBase::Instance()->IsGameOver());
    EXPECT_FALSE(GameModeBase::Instance()->IsCleared());
}
