// The scenes of the stealth missions.

#include "content/scenes/aircraft.h"
#include "content/scenes/ambience.h"
#include "content/scenes/battle.h"
#include "content/scenes/way_sign.h"
#include "content/screens/lesson_panel.h"
#include "content/screens/mode_displays.h"
#include "engine/drawing/world_label.h"
#include "game/modes/stealth/assassination.h"
#include "game/modes/stealth/base_infiltration.h"
#include "game/modes/stealth/sabotage.h"
#include "game/modes/stealth/search_and_destroy.h"
#include "game/modes/tutorial/stealth_tutorial.h"
#include "game/player/player_camera_controller.h"
#include "game/scenery/guard_post.h"
#include "game/scenery/mission_interactions.h"
#include "game/scenery/transition.h"

namespace Korvane {
namespace {
constexpr float ViewHeight = 12.5f;    // units
/// Units that are visible in front of the player. Guards see 15 units far, so the player always sees a guard first.
constexpr float VisibleAhead = 15.5f;

/// Adds a sign above the point where the players escape. Walls divide the level into parts, and the sign is only visible while the camera
/// shows the part with the escape point.
void AddEscapeSign(const SceneBuilder& scene, SceneObject& escapePoint)
{
    auto& sign = AddWaySign(escapePoint);
    // The part with the escape point lies between the nearest wall on its left and the nearest one on its right.
    for (const auto& wall : scene.All("Wall")) {
        const float x = wall->Position().x;
        if (x < escapePoint.Position().x)
            sign.m_MinViewX = std::max(sign.m_MinViewX, x);
        else
            sign.m_MaxViewX = std::min(sign.m_MaxViewX, x);
    }
}

/// Adds the mode, and everything that all stealth missions need.
template <class Mode>
Ref<Mode> AddMission(SceneBuilder& scene, Battle& battle)
{
    const auto mode = battle.Managers.Add<Mode>();
    battle.AddMatch(scene, *mode);
    battle.AddPool("StealthEnemy", 12);
    battle.AddPool("StealthCCTV", 4);                                       // security cameras
    mode->m_HidingDestination = AddHiddenFloor(scene, battle.Width / 2);    // for the characters of players who hide
    mode->m_EscapeTrigger = scene.GetOnly("EscapePoint");
    AddEscapeSign(scene, *mode->m_EscapeTrigger);
    mode->m_EscapeTrigger->SetActive(false);    // until the players can escape
    AddStealthDisplay(scene, *mode);
    battle.CameraObject.Get<Camera>()->SetHeight(ViewHeight);
    const auto camera = battle.CameraObject.Get<PlayerCameraController>();
    camera->m_MinViewAhead = VisibleAhead;
    for (const auto& wall : scene.All("Wall"))    // the view doesn't go beyond the walls
        camera->m_Walls.push_back(wall->Position().x);
    return mode;
}

const SceneContent BaseInfiltrationScene("BaseInfiltration", [](SceneBuilder& scene) {
    Battle battle(scene, "base_infiltration");
    const auto mode = AddMission<BaseInfiltration>(scene, battle);
    battle.AddPool("Documents", 6);
    mode->m_LootSpots = scene.All("LootSpot");
});

const SceneContent AssassinationScene("Assassination", [](SceneBuilder& scene) {
    Battle battle(scene, "assassination");
    const auto mode = AddMission<Assassination>(scene, battle);
    mode->m_TargetSpawnPoint = scene.GetOnly("TargetPost");
    mode->m_EngineActivatedEscapingCarFX = scene.GetOnly("EscapeCar")->Child("Engine");
});

/// Adds the helicopter that lands at the escape point and fetches the players.
void AddHelicopter(SceneBuilder& scene, ExtractionMission& mode, const AircraftLook& look = {})
{
    const Vec2 landingPosition = mode.m_EscapeTrigger->Position();
    mode.m_ExtractionHeloAnimator = AddAircraft(scene, "ExtractionHelo", landingPosition, look);
    mode.m_ExtractionHeloView = mode.m_ExtractionHeloAnimator->Object().Child("Camera");    // the camera follows it
    mode.m_ExtractionHeloAnimator->Object().SetActive(false);                               // until it comes to fetch the players
    auto& sign = scene.Add("ExtractionPointIndicator");
    sign.SetLocalPosition(landingPosition + Vec2{0, 3.6f});    // above the heads of players who stand there
    sign.Add<WorldLabel>("", 0.24f);                           // the mode sets the text
    mode.m_ExtractionPointIndicator = sign;
}

const SceneContent SabotageScene("Sabotage", [](SceneBuilder& scene) {
    Battle battle(scene, "sabotage");
    const auto mode = AddMission<Sabotage>(scene, battle);
    battle.AddPool("C4_Side", Sabotage::BombCount);
    for (const auto& spot : scene.All("BombSpot"))
        mode->m_PlantBombInteractions.push_back(spot->Get<Interaction::PlantBombInteraction>());
    AddHelicopter(scene, *mode);
    mode->m_OutsideAmbientSound = AddAmbience(scene, "OutsideAmbientSound");
    mode->m_FactoryAmbientSound = AddAmbience(scene, "FactoryAmbientSound");
});

const SceneContent SearchAndDestroyScene("SearchAndDestroy", [](SceneBuilder& scene) {
    Battle battle(scene, "search_and_destroy");
    const auto mode = AddMission<SearchAndDestroy>(scene, battle);
    battle.AddPool("Documents", 4);
    battle.AddPool("SceneryIncendiaryGrenade", 3);
    battle.AddPool("ScenerySmokeGrenade", 1);
    battle.AddPool("GreenSmoke", 1);
    mode->m_TargetSpawnPoints = scene.All("TargetPost");
    mode->m_DocumentSpawnPoints = scene.All("LootSpot");
    for (const auto& cache : scene.All("WeaponCache"))
        mode->m_DestroyCacheInteractions.push_back(cache->Get<Interaction::DestroyWeaponCacheInteraction>());
    for (const auto& tunnel : scene.All("Passage"))
        tunnel->Get<Interaction::Transition>()->m_IsSilent = true;
    AddHelicopter(scene, *mode, {.LooksLeft = true});
    mode->m_CallExtractionTrigger = scene.Add("CallExtractionTrigger");
    mode->m_CallExtractionTrigger->SetLocalPosition(mode->m_EscapeTrigger->Position());
    AddEscapeSign(scene, *mode->m_CallExtractionTrigger);
    mode->m_CallExtractionTrigger->SetActive(false);
    AddObjectiveList(scene, *mode);
});

const SceneContent StealthTutorialScene("StealthTutorial", [](SceneBuilder& scene) {
    Battle battle(scene, "stealth_tutorial");
    const auto mode = AddMission<StealthTutorial>(scene, battle);
    mode->m_EscapeTrigger->SetActive(true);    // from the start; in the missions, only after the objective is complete
    mode->m_LessonPlaces = scene.AllFromLeft("LessonPlace");
    for (const auto& post : scene.AllFromLeft("GuardPost"))
        mode->m_GuardPosts.push_back(post->Get<StealthEnemySpawnPoint>());
    mode->m_LessonPanel = AddLessonPanel(scene);
});
}
}
