#include "game/modes/siege/siege.h"

#include "engine/drawing/camera.h"
#include "engine/drawing/world_label.h"
#include "engine/interface/label.h"
#include "game/ai/humanoid_following_character_controller.h"
#include "game/characters/armor.h"
#include "game/frame/player_data_manager.h"
#include "game/kinds/items.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/player/sentry_gun_ability.h"
#include "tests/modes/battle_fixture.h"

using namespace Korvane;

namespace {
constexpr float ApproachSeconds = 7;
constexpr int FloorsOnEasy = 3;

class SiegeTest : public BattleFixture {
protected:
    SiegeTest() { Open("Siege", ApproachSeconds); }
    static SiegeMission& Mode() { return *GameModeBase::Instance()->As<SiegeMission>(); }
    static float PlayerPlace() { return Player().Object().Position().x; }
    void Use(const Ref<Interaction::MapTransition>& door)
    {
        door->Interact();
        Advance(0.1f);
    }
    /// Kills all enemies on the floor and in its rooms.
    void ClearFloor()
    {
        KillAll();
        for (const auto& door : Mode().CurrentFloor()->RoomTransitions) {
            const auto back = door->m_Destination->Get<Interaction::MapTransition>();
            Use(door);
            KillAll();
            Use(back);
        }
    }
    static auto CountWaySigns()
    {
        return std::ranges::count_if(Mode().m_Floors, [](const auto& floor) {
            return floor.StairsSign->IsActive() && floor.StairsSign->template Get<WorldLabel>()->IsVisible();
        });
    }
    static size_t CountFollowers()
    {
        return static_cast<size_t>(std::ranges::count_if(
            Allies(), [](const auto& ally) { return ally->template Get<HumanoidFollowingCharacterController>() != nullptr; }));
    }
};
}

TEST_F(SiegeTest, FloorByFloorUpToTheBoss)
{
    for (const char* scene : {"Siege", "SiegeZ"}) {
        Open(scene, ApproachSeconds);
        EXPECT_EQ(CountFollowers(), 3u) << scene;
        const auto armed = Mode().As<Siege>();    // zombies don't guard the street
        EXPECT_EQ(Enemies().size(), armed ? armed->m_EnemyStationarySpawns.size() : 0) << scene;
        KillAll();
        const auto street = Camera::Main()->m_Background;
        Use(Mode().m_EntryTransition);
        EXPECT_NE(Camera::Main()->m_Background, street) << scene;
        Camera::Main()->m_Background = street;    // as on the machine of a player who joined late
        Use(Mode().m_EntryTransition);
        EXPECT_NE(Camera::Main()->m_Background, street) << scene;
        for (int floor = 0; floor < FloorsOnEasy; ++floor) {
            const auto& here = *Mode().CurrentFloor();
            EXPECT_NEAR(PlayerPlace(), here.EntryPoint->Position().x, 0.5f) << scene;
            EXPECT_EQ(Enemies().size(), here.EnemySpawnPoints.size()) << scene;
            ClearFloor();
            EXPECT_TRUE(Mode().IsFloorCleared()) << scene;
            EXPECT_EQ(here.NextTransition->m_TransitionType, floor + 1 < FloorsOnEasy ? TransitionType::StairUp : TransitionType::Rooftop);
            Use(here.NextTransition);
        }
        EXPECT_EQ(Mode().CurrentFloor(), &Mode().m_Rooftop) << scene;
        EXPECT_EQ(Camera::Main()->m_Background, street) << scene;
        Use(Mode().m_EntryTransition);    // as used by a player who stands beside one who joined late
        EXPECT_EQ(Camera::Main()->m_Background, street) << scene;
        const auto boss = Enemies().back();
        EXPECT_EQ(boss->Health().MaxValue(), Scaled::TeamToughness(scene == std::string("Siege") ? 4000 : 20000));
        EXPECT_FALSE(Mode().IsCleared()) << scene;
        boss->Health().Kill();    // the boss's guards are still alive
        Advance(0.1f);
        EXPECT_TRUE(Mode().IsCleared()) << scene;
    }
}

TEST_F(SiegeTest, TheStairsAreBarredUntilTheLastRoomIsSecured)
{
    Use(Mode().m_EntryTransition);
    const auto& floor = *Mode().CurrentFloor();
    KillAll();
    int waiting = 0;
    for (const auto& door : floor.RoomTransitions)
        waiting += static_cast<int>(door->m_MapBase->EnemySpawnPoints.size());
    EXPECT_EQ(Mode().IsFloorCleared(), waiting == 0);
    const float place = PlayerPlace();
    if (waiting > 0)
        Use(floor.NextTransition);
    EXPECT_EQ(PlayerPlace(), place);
    EXPECT_EQ(CountWaySigns(), waiting == 0 ? 1 : 0);
    ClearFloor();
    EXPECT_TRUE(Mode().IsFloorCleared());
    EXPECT_EQ(CountWaySigns(), 1);
    for (const auto& door : floor.RoomTransitions) {    // no new enemies appear in the rooms
        EXPECT_TRUE(door->Object().Child("Open").IsActive());
        Use(door);
        EXPECT_TRUE(Enemies().empty());
        EXPECT_EQ(CountWaySigns(), 0);    // no way leads from inside a room to the stairs
        Use(door->m_Destination->Get<Interaction::MapTransition>());
    }
}

TEST_F(SiegeTest, WhatIsTakenServesTheSquad)
{
    auto& player = *PlayerController::Instance();
    player.Armor()->Initialize(0, 1000);
    struct Case {
        LootType Type;
        float Armor;    // the armor that it adds
        int Cash;
    };
    for (const auto& [type, armor, cash] : {Case{LootType::Weapon, 0, 5}, Case{LootType::Drug, 0, 5}, Case{LootType::ArmorHelmet, 37.5f, 0},
                                            Case{LootType::ArmorVest, 150, 0}}) {
        const float armorBefore = player.Armor()->Value();
        const int cashBefore = Mode().ExtraCashReward();
        Mode().Send("SyncTakeLoot", To::All, type);
        EXPECT_EQ(player.Armor()->Value(), armorBefore + armor) << EnumName(type);
        EXPECT_EQ(Mode().ExtraCashReward(), cashBefore + cash) << EnumName(type);
    }
    EXPECT_EQ(Mode().ExtraEXPReward(), 20);
}

TEST_F(SiegeTest, WhatNobodyTookStaysBehind)
{
    const auto count = [] { return std::ssize(Scenes::FindAll<Interaction::Loot>()); };
    Use(Mode().m_EntryTransition);
    const auto& floor = *Mode().CurrentFloor();
    EXPECT_EQ(count(), std::ssize(floor.LootSpots));
    const auto taken = Scenes::FindAll<Interaction::Loot>().front();
    Player().Teleport(taken->Object().Position());
    Advance(0.1f);
    taken->Interact();
    Advance(0.1f);
    EXPECT_EQ(count(), std::ssize(floor.LootSpots) - 1);
    ClearFloor();
    Use(floor.NextTransition);
    EXPECT_EQ(count(), std::ssize(Mode().CurrentFloor()->LootSpots));
}

TEST_F(SiegeTest, WhoFallsInTheStreetReturnsOnTheFirstFloor)
{
    const auto isFollower = [](const auto& ally) { return ally->template Get<HumanoidFollowingCharacterController>() != nullptr; };
    (*std::ranges::find_if(Allies(), isFollower))->Health().Kill();
    Advance(1.1f);
    EXPECT_NE(Mode().m_ReinforcementsTimeText->Text().find(": 19"), std::string::npos) << Mode().m_ReinforcementsTimeText->Text();
    Advance(25);
    EXPECT_EQ(CountFollowers(), 2u);
    EXPECT_EQ(Mode().m_ReinforcementsTimeText->Text(), "");
    Use(Mode().m_EntryTransition);
    Advance(1.1f);
    EXPECT_EQ(CountFollowers(), 3u);
}

TEST_F(SiegeTest, TheEntranceLeadsBackToTheFloorThatIsFoughtFor)
{
    GlobalData::ActivePerk = PerkType::Technician;
    PlayerDataManager::SavedData().GetPerkEquipment(PerkType::Technician).DedicatedEquipment = Equipment::Weapon_SentryGun;
    Open("Siege", ApproachSeconds);
    const Vec2 street = Player().Object().Position();
    Use(Mode().m_EntryTransition);
    ClearFloor();
    Use(Mode().CurrentFloor()->NextTransition);
    const auto* floor = Mode().CurrentFloor();
    Player().Teleport(street);    // as when the player respawns beside one who joined late
    const auto sentry = Player().Get<SentryGunAbility>();
    sentry->UsePerkAbility();
    ASSERT_TRUE(sentry->SentryDeployed());
    Use(Mode().m_EntryTransition);
    EXPECT_FALSE(sentry->SentryDeployed()) << "the player couldn't return to the gun to take it back";
    EXPECT_EQ(Mode().CurrentFloor(), floor);
    EXPECT_LT(Player().GetDistance(floor->EntryPoint->Position()), 1);
}

TEST_F(SiegeTest, ATowerWithTooFewRoomsIsAnError)
{
    Scenes::Load("Siege");
    Frames(1);
    Mode().m_Rooms.resize(2);    // a floor needs three rooms
    const int errors = Log::ErrorCount();
    Advance(1);
    EXPECT_GT(Log::ErrorCount(), errors);
}
