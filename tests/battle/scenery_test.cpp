#include "engine/drawing/particles.h"
#include "engine/drawing/sprite.h"
#include "engine/physics/physics.h"
#include "game/characters/character_ui.h"
#include "game/characters/hit_vfx.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/language_manager.h"
#include "game/scenery/ai_teleporter.h"
#include "game/scenery/event_trigger.h"
#include "game/scenery/loot.h"
#include "game/scenery/moving_scenery.h"
#include "game/scenery/obstacle_character_controller.h"
#include "game/scenery/transition.h"
#include "tests/battle/battle_test.h"

using namespace Korvane;

namespace {
const Template Pole("TestPole", [](SceneObject& o) { o.Add<TrainSceneryObject>(); });
const Template Tower("TestTower", [](SceneObject& o) {
    o.Add<Sprite>(Drawing("props/crate"));
    o.Add<BoxCollider>(Vec2{1, 1});
    o.Add<Health>();
    o.Add<HitVFX>();
    o.Add<CharacterUI>()->m_Canvas = o.AddChild("Canvas");
    o.Add<ObstacleCharacterController>();
});
const SceneContent SceneryField("SceneryField", [](SceneBuilder& scene) {
    Battle battle(scene, 60);
    battle.AddPool("TestPole", 1);
    battle.AddPool("TestTower", 1);
});
}

TEST_F(BattleTest, AUnitIsSentOnceAndNotBack)
{
    const auto area = [](float x) {
        auto& object = CreateObject("Teleporter");
        object.SetPosition({x, 1});
        object.SetLayer(Layers::Index("Zone"));
        object.Add<BoxCollider>(Vec2{1, 2}, Vec2{}, ColliderKind::Trigger);
        return object.Add<AITeleporter>();
    };
    const auto west = area(10), east = area(30);
    west->m_Destination = east;
    east->m_Destination = west;
    auto& soldier = Spawn(UnitTeam::Enemy, 8);
    Frames(30);
    soldier.Object().SetPosition({10, 0});
    Frames(10);
    EXPECT_NEAR(soldier.Object().Position().x, 30, 0.1f);
    Frames(30);
    EXPECT_NEAR(soldier.Object().Position().x, 30, 0.1f);
    soldier.Object().SetPosition({25, 0});    // the soldier leaves the area and enters it again
    Frames(10);
    soldier.Object().SetPosition({30, 0});
    Frames(10);
    EXPECT_NEAR(soldier.Object().Position().x, 10, 0.1f);
}

TEST_F(BattleTest, ATriggerHearsTheSidesThatItWasSetFor)
{
    struct Case {
        bool ByPlayer, ByEnemy;
        const char* Comer;    // the layer of the object that enters
        int Times;
    };
    constexpr Case cases[] = {{true, false, "Player", 1}, {true, false, "Enemy", 0}, {false, true, "Enemy", 1}, {false, true, "Player", 0},
                              {true, true, "Player", 1},  {true, true, "Enemy", 1},  {true, true, "Ally", 0},   {false, false, "Ally", 1}};
    float place = 0;
    for (const bool once : {true, false}) {
        for (const auto& test : cases) {
            auto& area = CreateObject("Trigger");
            area.SetPosition({place += 5, 20});
            area.SetLayer(Layers::Index("Zone"));
            area.Add<BoxCollider>(Vec2{1, 1}, Vec2{}, ColliderKind::Trigger);
            const Ref trigger = area.Add<ColliderTrigger>();
            trigger->m_DestroyOnTriggered = once;
            trigger->m_TriggeredByPlayer = test.ByPlayer;
            trigger->m_TriggeredByEnemy = test.ByEnemy;
            int times = 0;
            trigger->OnTriggered().Add([&] { ++times; });
            auto& comer = CreateObject("Comer");
            comer.SetLayer(Layers::Index(test.Comer));
            comer.Add<Body>()->SetKinematic(true);
            comer.Add<BoxCollider>(Vec2{0.5f, 0.5f});
            for (int visit = 0; visit < 2; ++visit) {
                comer.SetPosition({place, 20});
                Frames(3);
                comer.SetPosition({place, 40});
                Frames(3);
            }
            EXPECT_EQ(times, once ? test.Times : 2 * test.Times) << test.Comer << test.ByPlayer << test.ByEnemy;
            EXPECT_EQ(!trigger, once && test.Times > 0);
            comer.Destroy();
        }
    }
}

TEST_F(BattleTest, DoorsAndLootSayWhatTheyAre)
{
    const auto& texts = LanguageManager::Data();
    const auto loot = [](LootType type) { return CreateObject("Loot").Add<Interaction::Loot>(type)->InteractMessage(); };
    EXPECT_EQ(loot(LootType::AmmoBox), texts.Interaction.TakeAmmo);
    EXPECT_EQ(loot(LootType::ArmorVest), texts.Interaction.TakeArmor);
    EXPECT_EQ(loot(LootType::Document), texts.Interaction.Collect);
    const auto door = CreateObject("Door").Add<Interaction::Transition>();
    const auto says = [&](TransitionType type) {
        door->m_TransitionType = type;
        return door->InteractMessage();
    };
    EXPECT_EQ(says(TransitionType::StairUp), texts.Interaction.GoUp);
    EXPECT_EQ(says(TransitionType::Exit), texts.game.Exit);
    EXPECT_EQ(says(TransitionType::InDoor), texts.Interaction.Move);
    EXPECT_THROW(says(static_cast<TransitionType>(7)), Error);
}

TEST_F(BattleTest, SceneryStreamsPastATrainAndComesBack)
{
    Scenes::Load("SceneryField");
    Frames(4);
    const auto point = [](float x) -> Ref<SceneObject> {
        auto& object = CreateObject("Point");
        object.SetPosition({x, 0});
        return object;
    };
    const auto generator = CreateObject("Generator").Add<MovingSceneryGenerator>();
    generator->m_SceneryCreatePoint = point(30);
    generator->m_SceneryDestroyPoint = point(0);
    generator->m_ScenerySpawnData = {{"TestPole", 1}};
    Advance(2.5f);
    EXPECT_EQ(Scenes::FindAll<TrainSceneryObject>().size(), 3u);
    Advance(6);
    EXPECT_EQ(Scenes::FindAll<TrainSceneryObject>().size(), 3u);    // each one travels 30 units at 10 units a second
}

TEST_F(BattleTest, SmokeRisesOnlyIfThePlayerWantsIt)
{
    for (const auto wish : {VFX::SmokeEffect::On, VFX::SmokeEffect::Off}) {
        GameSettingManager::Instance().m_SmokeEffect = wish;
        auto& signal = Create("GreenSmoke");
        Frames(5);
        EXPECT_EQ(signal.Get<Particles>()->IsAlive(), wish == VFX::SmokeEffect::On);
    }
}

TEST_F(BattleTest, ABuildingFallsLikeAnObstacleAndItsPlaceIsFreeAgain)
{
    Scenes::Load("SceneryField");
    Frames(4);
    for (int life = 0; life < 2; ++life) {
        auto& unit = InGameUnitManager::Instance().SpawnEnemy("TestTower", {20, 0});
        Frames(2);
        EXPECT_TRUE(unit.Get<Sprite>()->IsVisible());
        Hurt(unit.Health(), 1000);
        EXPECT_FALSE(unit.Get<Sprite>()->IsVisible());
        Advance(4);
        EXPECT_TRUE(unit.Object().IsActive());
        Advance(1.5f);
        EXPECT_FALSE(unit.Object().IsActive());
    }
    EXPECT_EQ(Log::ErrorCount(), 0);
}
