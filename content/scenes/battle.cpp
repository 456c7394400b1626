#include "content/scenes/battle.h"

#include "content/places/places.h"
#include "content/scenes/ambience.h"
#include "content/scenes/managers.h"
#include "content/screens/battle_display.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"
#include "engine/sound/audio_source.h"
#include "game/ai/vehicle_base.h"
#include "game/battle/in_game_decal_manager.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/battle/post_processing_handler.h"
#include "game/battle/vfx_generator.h"
#include "game/frame/global_data.h"
#include "game/frame/mode_table.h"
#include "game/frame/player_data_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_camera_controller.h"

namespace Korvane {
using Multiplayer::MultiplayerManager;

namespace {
constexpr float GroundDepth = 4, WallHeight = 12;    // units
constexpr int ManagersId = 1;                        // the same for all players

// clang-format off
/// How many copies of each template wait from the start. What runs out grows.
const std::vector<PoolGroup> PoolGroups = {
    {"Player", "", 1}, {"Enemy", "", 16}, {"Ally", "", 16}, {"EnemyStationary", "", 2}, {"AllyStationary", "", 2},
    {"AllyFollowing", "", 2, 2}, {"AllyEscorting", "", 2, 2},
    {"AllySentryGun", "", 1, 1}, {"AllyHeavySentryGun", "", 1, 1}, {"AllyHMGSentryGun", "", 1, 1},
    {"AmmoBox"}, {"FullArmor"}, {"FullMedikit"}, {"Grenade"}, {"Cash"}, {"HalloweenSoul"}, {"ChristmasGiftbox"},
    {"ItemBox"}, {"MasterControlledItemBox", "", 4},
    {"Crate", "", 2, 4}, {"Sandbags", "", 2, 4}, {"Barrier", "", 2, 4}, {"Barrel", "", 2, 4},
    {"Explosion"}, {"BloodSplatter", "", 20}, {"AmputatedBloodSplatter"}, {"ExplodedGoreBloodSplatter"}, {"HealImpact"}, {"FlameHit"},
    {"GoreFlesh", "", 20}, {"GoreArm"}, {"GoreLeg"}, {"GoreHead"}, {"GoreHeadRipped"}, {"StumpNeck"}, {"StumpArm"}, {"StumpLeg"},
    {"WallBloodDecal", "", 30}, {"FloorBloodDecal", "", 30}, {"FloorBloodDecalCreator"},
    {"ProjectileGrenade"}, {"ProjectileRocket"}, {"ProjectileHealingGrenade"}, {"ProjectileFlame", "", 30},
    {"ThrowingExplosiveGrenade"}, {"ThrowingFlameGrenade", "", 4}, {"ThrowingStunGrenade", "", 4}, {"ThrowingHealingGrenade", "", 4},
    {"Claymore", "", 4}, {"AntiTankMine", "", 4}, {"BouncingBetty", "", 4}, {"BouncingBettyIncendiary", "", 4},
    {"FlameExplosion", "", 4}, {"InfernoExplosion", "", 2}, {"FlashbangExplosion", "", 4}, {"HealExplosion", "", 4}, {"GroundedFire", "", 4},
    {"CruiseMissile", "", 1, 1}, {"ClusterBomb", "", 1, 1}, {"A10", "", 1, 1}, {"A10Bullet"},
    {"DeployableMedkit", "", 4}, {"SupportAmmoBox", "", 4}, {"MedicBag", "", 1, 2},
    {"BulletTracer", "", 20}, {"DistanceSound", "", 20},
    {"DamageText", "", 20}, {"CriticalDamageText"}, {"DodgeText"}, {"CashText"},
    {"PistolCase", "", 20}, {"RifleCase", "", 40}, {"ShotgunCase"}, {"AmmoLinker"}, {"GrenadeCase"}, {"M1Garand_EmptyClip"},
    {"GrenadeSafetyPin"}, {"120mmCase"}, {"25mmCase"},
    {"UsedM72", "", 1, 2}, {"UsedAT4", "", 1, 2}, {"UsedLAW80", "", 1, 2}, {"UsedMBTLAW", "", 1, 2}, {"UsedRGW60", "", 1, 2},
    {"UsedScifiRocketLauncher", "", 1, 2},
};
// clang-format on

/// A battle that is opened by itself, without the menus, is played with the profile as it is, in a room of its own. In a
/// room with friends the player says who he is, before anybody looks at him.
class DirectEntry : public Component {
    void OnCreate() override
    {
        const auto& room = RoomClient::Main();
        if (room.IsInRoom() && !room.IsMaster() && MultiplayerManager::PlayerID == 0)    // no lobby gave him his place
            MultiplayerManager::PlayerID = static_cast<int>(
                std::ranges::count_if(room.Players(), [&](const RoomPlayer& player) { return player.Number < room.LocalPlayer().Number; }));
        const bool isDirect = !GlobalData::ActivePerk;
        if (isDirect)
            PlayerDataManager::Instance().Migrate();
        if (MultiplayerManager::IsMultiplayer())
            MultiplayerManager::PublishPlayer();
        else if (isDirect && !room.IsInRoom())
            MultiplayerManager::SwitchToOfflineRoom();
    }
};

void AddGround(SceneBuilder& scene, float width)
{
    auto& ground = scene.Add("Ground");
    ground.SetLayer(Layers::Index("Ground"));
    ground.Add<BoxCollider>(Vec2{width, GroundDepth}, Vec2{width / 2, -GroundDepth / 2});
    for (const float wall : {-0.5f, width + 0.5f})
        ground.Add<BoxCollider>(Vec2{1, WallHeight}, Vec2{wall, WallHeight / 2});
}
}

Battle::Battle(SceneBuilder& scene, float width) : Managers(scene.Add("Managers")), Camera(scene.Add("Camera")), Width(width)
{
    AddManagers(scene);
    Managers.Add<DirectEntry>();
    Managers.Add<NetworkIdentity>(ManagersId);
    Managers.Add<InGamePoolManager>()->m_PoolGroups = PoolGroups;
    Managers.Add<InGameUnitManager>();
    Managers.Add<InGameManager>();
    Managers.Add<VFXGenerator>();
    Managers.Add<InGameEnvironmentManager>();
    Managers.Add<InGameDecalManager>();

    Camera.SetLocalPosition({width / 2, CameraHeight});
    Camera.Add<::Camera>(ViewHeight);
    Camera.Add<PlayerCameraController>();
    Camera.Add<Graphic::PostProcessingHandler>();
    Camera.Add<AudioListener>();
    AddGround(scene, width);
}

Battle::Battle(SceneBuilder& scene, LevelMap level) : Battle(scene, level.Width()) { m_Level = std::move(level); }

void Battle::AddMatch(SceneBuilder& scene, GameModeBase& mode)
{
    const std::string_view place = FactsOf(mode.GameMode()).Place;
    Places::Add(scene, place, Width);
    if (const char* ambience = Places::AmbienceOf(place))
        AddAmbience(scene, ambience);
    m_Level.PlaceInto(scene);
    mode.m_PlayerSpawnPoints = scene.All("PlayerSpawnPoint");
    mode.m_HalloweenEventMapObjects = scene.All("HalloweenDecoration");
    mode.m_ChristmasEventMapObjects = scene.All("ChristmasDecoration");
    Managers.Get<InGameUnitManager>()->m_SpawnPoints = scene.All("EnemySpawnPoint");
    SetDefaultTargets(scene);
    const auto view = Camera.Get<PlayerCameraController>();
    view->m_Limits.Min.x = 0;
    view->m_Limits.Max.x = Width;
    view->m_LookBeyond = 5;    // whoever stands at the end isn't seen at the edge
    AddBattleDisplay(scene);
}

/// Enemies without an opponent go where the players come in, their soldiers to the far edge of the level.
void Battle::SetDefaultTargets(SceneBuilder& scene) const
{
    const auto players = scene.All("PlayerSpawnPoint");
    if (players.empty())
        return;
    auto& units = *Managers.Get<InGameUnitManager>();
    units.m_EnemyDefaultTargetPoint = players.front();
    auto& edge = scene.Add("FarEnd");
    edge.SetLocalPosition({players.front()->LocalPosition().x < Width / 2 ? Width : 0, 0});
    units.m_AllyDefaultTargetPoint = edge;
}

void Battle::AddUnits(std::string_view templateName, int count)
{
    Managers.Get<InGamePoolManager>()->m_PoolGroups.push_back({std::string(templateName), "", count, count});
}

void Battle::AddVehicles(std::string_view templateName, int count)
{
    AddUnits(templateName, count);
    const auto& vehicle = *Template::Named(templateName).Master().Get<VehicleBase>();
    if (!vehicle.m_DestroyedPrefabName.empty())
        AddUnits(vehicle.m_DestroyedPrefabName, count);
    if (vehicle.m_UnitTeam == UnitTeam::Enemy)
        Managers.Get<InGameUnitManager>()->m_HasEnemyVehicles = true;
}
}
