#include "engine/physics/body.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/characters/armor.h"
#include "game/frame/mode_table.h"
#include "game/items/master_controlled_item_box.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/modes/framework/choice_lists.h"
#include "game/player/player_supplies.h"
#include "game/scenery/resupply_cabinet.h"
#include "game/weapons/weapon_base.h"
#include "tests/modes/battle_fixture.h"

using namespace Korvane;

namespace {
class SuppliesTest : public BattleFixture {
protected:
    SuppliesTest() : BattleFixture("Bodycount")
    {
        GlobalData::Difficulty = Difficulty::Normal;
        Advance(0.5f);
    }
    static GameModeBase& Mode() { return *GameModeBase::Instance(); }
};

template <class Kind>
size_t CountActive()
{
    return Scenes::FindAll<Kind>().size();
}
}

TEST_F(SuppliesTest, BoxesComeByTheProfileAndTheDifficulty)
{
    Mode().CreateAmmoSupplyBox(0);
    EXPECT_EQ(CountActive<Item::ItemBox>(), 0u);
    Data().itemAdvancedResupplyHelo = true;
    Player().RenewKit();
    GlobalData::Difficulty = Difficulty::HellsHighway;
    Mode().CreateAmmoSupplyBox(2);
    EXPECT_EQ(CountActive<Item::ItemBox>(), 5u);
}

TEST_F(SuppliesTest, TheLengthOfTheMatchScalesThem)
{
    struct Case {
        GameLength Length;
        int OfOne, OfThree;
    };
    for (const auto& [length, ofOne, ofThree] : {Case{GameLength::VeryShort, 0, 0},
                                                 {GameLength::Short, 0, 1},
                                                 {GameLength::Standard, 1, 3},
                                                 {GameLength::Long, 1, 5},
                                                 {GameLength::VeryLong, 2, 7},
                                                 {GameLength::Infinite, 1, 3}}) {
        GlobalData::GameLength = length;
        EXPECT_EQ(Mode().GetSupplyCountBasedOnGameLength(1), ofOne);
        EXPECT_EQ(Mode().GetSupplyCountBasedOnGameLength(3), ofThree);
    }
    GlobalData::GameLength = GameLength::Standard;
}

/// Boxes must fall neither outside the field nor onto high crates.
TEST_F(SuppliesTest, BoxesFallWhereThePlayerCanGetTo)
{
    std::vector<Item::ItemBox*> boxes;
    for (const float x : {1.0f, 10.0f}) {    // the end of the field, and a stack of crates
        Player().Teleport({x, 0});
        for (int i = 0; i < 10; ++i)
            boxes.push_back(&Mode().CreateSupplyBox());
    }
    Player().Teleport({24, 0});
    Advance(4);
    for (const auto* box : boxes) {
        EXPECT_GT(box->Object().Position().x, 0);
        EXPECT_LT(box->Object().Position().y, box->m_DestroyDistance);
        EXPECT_GT(box->Object().Position().y, -0.1f);
    }
}

TEST_F(SuppliesTest, NoBoxFallsBehindAWallThatStopsPlayers)
{
    Open("FrontLine", 4);
    constexpr float stop = 9.5f;    // the right side of the wall in front of the ferry
    Player().Teleport({stop + 1, 0});
    for (int i = 0; i < 20; ++i)
        EXPECT_GT(Mode().CreateSupplyBox().Object().Position().x, stop);
}

/// A box that begins to fall inside the ground may leave it at the lower side.
TEST_F(SuppliesTest, AllBoxesLieOnTheStreet)
{
    constexpr size_t boxesAtThreePlaces = 5 + 7 + 9;
    Open("ZombieStreet", 4);
    EXPECT_EQ(CountActive<Item::ItemBox>(), boxesAtThreePlaces);
    for (const auto& box : Scenes::FindAll<Item::ItemBox>())
        EXPECT_GT(box->Object().Position().y, -0.1f);
}

TEST_F(SuppliesTest, ASharedBoxOpensOnceAndLeavesAWeapon)
{
    auto& box = Mode().CreateMasterSupplyBox({Player().Object().Position().x + 12, 1});    // out of the player's reach
    box.m_ItemDropInfoList = {{InGamePoolManager::Instance().GetWeaponPoolName(Equipment::Weapon_AK47), 100}};
    Ref<SceneObject> dropped;
    box.OnItemDropped().Add([&](SceneObject& item) { dropped = item; });
    Advance(1);
    EXPECT_FALSE(dropped);
    Player().Teleport({box.Object().Position().x, 0});
    Advance(0.1f);
    ASSERT_TRUE(dropped);
    EXPECT_EQ(dropped->Get<Weapon::WeaponBase>()->m_EquipmentType, Equipment::Weapon_AK47);
    EXPECT_FALSE(box.Object().IsActive());
}

TEST_F(SuppliesTest, ACabinetMakesWholeAndThenNeedsItsTime)
{
    const auto cabinet = Scenes::Find<ResupplyCabinet>();
    const auto hurt = [] { Player().Health().TakeDamage({.Damage = 20, .DamageGiverDistance = 1}); };
    cabinet->m_IsCaptured = false;
    hurt();
    Player().Teleport(cabinet->Object().Position());
    Advance(0.1f);
    EXPECT_FALSE(Player().Health().IsFull());
    cabinet->m_IsCaptured = true;
    Advance(0.1f);
    EXPECT_TRUE(Player().Health().IsFull());
    EXPECT_EQ(static_cast<int>(Player().Supplies().Grenades().size()), Player().Supplies().m_MaxGrenades);
    hurt();
    Advance(1);
    EXPECT_FALSE(Player().Health().IsFull());
}

TEST_F(SuppliesTest, ADayBringsTenGifts)
{
    for (const auto& [collected, isThere] : {std::pair{9, true}, std::pair{10, false}}) {
        InGameManager::Instance().m_CollectedGifts = collected;
        EXPECT_EQ(InGamePoolManager::Instance().Get("ChristmasGiftbox", {30, 1}).IsActive(), isThere) << collected;
    }
}

/// The pool reuses soldiers: the next one must not carry the seasonal drops of the last one.
TEST_F(SuppliesTest, SeasonalDropsEndWithTheirCarrier)
{
    auto& units = InGameUnitManager::Instance();
    const auto spawn = [&](bool isAlly) -> HumanoidCharacterController& {
        return *(isAlly ? units.SpawnAlly("Ally", {5, 0}) : units.SpawnEnemy("Enemy", {40, 0})).Get<HumanoidCharacterController>();
    };
    const auto carries = [](const HumanoidCharacterController& soldier, std::string_view item) {
        return std::ranges::count(soldier.m_ItemDropInfoList, item, &ItemDropInfo::itemName);
    };
    auto &enemy = spawn(false), &ally = spawn(true);
    Mode().ApplyHalloweenEventSoulDrop(enemy);
    Mode().ApplyHalloweenEventSoulDrop(ally);
    Mode().ApplyChristmasEventPresentDrop(ally);
    EXPECT_EQ(carries(enemy, "HalloweenSoul"), 1);
    EXPECT_EQ(carries(ally, "HalloweenSoul"), 0);
    EXPECT_EQ(carries(ally, "ChristmasGiftbox"), 1);
    enemy.Health().TakeDamage({.Damage = 10000, .DamageGiverDistance = 1});
    EXPECT_EQ(carries(enemy, "HalloweenSoul"), 0);
}

TEST(ChoiceListsTest, EveryModeAndDifficultyHasItsPlace)
{
    const auto isForRooms = [](const ModeFacts& facts) { return facts.Tab != GameModeType::Others; };
    const int modes = static_cast<int>(std::ranges::count_if(Modes(), isForRooms));
    for (int i = 0; i < modes; ++i)
        EXPECT_EQ(GameModeUtil::GetGameModeIndex(GameModeUtil::GetGameModeByIndex(i)), i);
    for (int i = 0; i <= 6; ++i)
        EXPECT_EQ(DifficultyUtil::GetDifficultyIndex(DifficultyUtil::GetDifficultyByIndex(i)), i);
    const int errors = Log::ErrorCount();
    EXPECT_EQ(GameModeUtil::GetGameModeIndex(GameMode::Tutorial), 0);
    EXPECT_EQ(GameModeUtil::GetGameModeByIndex(modes), GameMode::None);
    EXPECT_EQ(DifficultyUtil::GetDifficultyByIndex(7), Difficulty::None);
    EXPECT_EQ(Log::ErrorCount(), errors + 3);
}
