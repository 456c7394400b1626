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
constexpr int ManagersId = 1;                        // network id; has to be the same on all machines

/// Returns a pool with `count` objects of the template `name`. Whenever all of them are in use, `moreCount` objects are added.
PoolGroup Pool(std::string name, int count = 10, int moreCount = 10)
{
    return {.name = std::move(name), .defaultSize = count, .extendSize = moreCount};
}

// clang-format off
/// The pools that every battle has.
const std::vector<PoolGroup> PoolGroups = {
    Pool("Player", 1), Pool("Enemy", 16), Pool("Ally", 16), Pool("EnemyStationary", 2), Pool("AllyStationary", 2),
    Pool("AllyFollowing", 2, 2), Pool("AllyEscorting", 2, 2),
    Pool("AllySentryGun", 1, 1), Pool("AllyHeavySentryGun", 1, 1), Pool("AllyHMGSentryGun", 1, 1),
    Pool("AmmoBox"), Pool("FullArmor"), Pool("FullMedikit"), Pool("Grenade"), Pool("Cash"), Pool("HalloweenSoul"), Pool("ChristmasGiftbox"),
    Pool("ItemBox"), Pool("MasterControlledItemBox", 4),
    Pool("Crate", 2, 4), Pool("Sandbags", 2, 4), Pool("Barrier", 2, 4), Pool("Barrel", 2, 4),
    Pool("Explosion"), Pool("BloodSplatter", 20), Pool("AmputatedBloodSplatter"), Pool("ExplodedGoreBloodSplatter"),
    Pool("HealImpact"), Pool("FlameHit"),
    Pool("GoreFlesh", 20), Pool("GoreArm"), Pool("GoreLeg"), Pool("GoreHead"), Pool("GoreHeadRipped"),
    Pool("StumpNeck"), Pool("StumpArm"), Pool("StumpLeg"),
    Pool("WallBloodDecal", 30), Pool("FloorBloodDecal", 30), Pool("FloorBloodDecalCreator"),
    Pool("ProjectileGrenade"), Pool("ProjectileRocket"), Pool("ProjectileHealingGrenade"), Pool("ProjectileFlame", 30),
    Pool("ThrowingExplosiveGrenade"), Pool("ThrowingFlameGrenade", 4), Pool("ThrowingStunGrenade", 4), Pool("ThrowingHealingGrenade", 4),
    Pool("Claymore", 4), Pool("AntiTankMine", 4), Pool("BouncingBetty", 4), Pool("BouncingBettyIncendiary", 4),
    Pool("FlameExplosion", 4), Pool("InfernoExplosion", 2), Pool("FlashbangExplosion", 4), Pool("HealExplosion", 4),
    Pool("GroundedFire", 4),
    Pool("CruiseMissile", 1, 1), Pool("ClusterBomb", 1, 1), Pool("A10", 1, 1), Pool("A10Bullet"),
    Pool("DeployableMedkit", 4), Pool("SupportAmmoBox", 4), Pool("MedicBag", 1, 2),
    Pool("BulletTracer", 20), Pool("DistanceSound", 20),
    Pool("DamageText", 20), Pool("CriticalDamageText"), Pool("DodgeText"), Pool("CashText"),
    Pool("PistolCase", 20), Pool("RifleCase", 40), Pool("ShotgunCase"), Pool("AmmoLinker"), Pool("GrenadeCase"), Pool("M1Garand_EmptyClip"),
    Pool("GrenadeSafetyPin"), Pool("120mmCase"), Pool("25mmCase"),
    Pool("UsedM72", 1, 2), Pool("UsedAT4", 1, 2), Pool("UsedLAW80", 1, 2), Pool("UsedMBTLAW", 1, 2), Pool("UsedRGW60", 1, 2),
    Pool("UsedScifiRocketLauncher", 1, 2),
};
// clang-format on

/// Prepares the local player before the battle starts. Most of this is only needed if the battle was opened without the menus, for example
/// with `--scene`, because the menus choose a perk and enter a room.
class PlayerPreparation : public Component {
    void OnCreate() override
    {
        EnsurePlayerID();
        const bool isOpenedWithoutMenus = !GlobalData::ActivePerk;
        if (isOpenedWithoutMenus)
            PlayerDataManager::Instance().Migrate();    // also sets `ActivePerk` to the perk that was chosen last
        if (MultiplayerManager::IsMultiplayer())
            MultiplayerManager::PublishPlayer();
        else if (isOpenedWithoutMenus && !RoomClient::Main().IsInRoom())
            MultiplayerManager::SwitchToOfflineRoom();
    }

    /// Usually the lobby gives each guest an id. Without a lobby, the ids follow the players' numbers in the room.
    static void EnsurePlayerID()
    {
        const auto& room = RoomClient::Main();
        const bool isGuest = room.IsInRoom() && !room.IsMaster();
        if (!isGuest || MultiplayerManager::PlayerID != 0)
            return;
        const auto isBeforeLocalPlayer = [&](const RoomPlayer& player) { return player.Number < room.LocalPlayer().Number; };
        MultiplayerManager::PlayerID = static_cast<int>(std::ranges::count_if(room.Players(), isBeforeLocalPlayer));
    }
};

void AddGround(SceneBuilder& scene, float width)
{
    auto& ground = scene.Add("Ground");
    ground.SetLayer(Layers::Index("Ground"));
    ground.Add<BoxCollider>(Vec2{width, GroundDepth}, Vec2{width / 2, -GroundDepth / 2});
    for (const float wallX : {-0.5f, width + 0.5f})
        ground.Add<BoxCollider>(Vec2{1, WallHeight}, Vec2{wallX, WallHeight / 2});
}
}

/// Adds what every battle needs: managers, pools, the camera and the ground. The game mode and the level follow in `AddMatch`.
Battle::Battle(SceneBuilder& scene, float width) : Managers(scene.Add("Managers")), CameraObject(scene.Add("Camera")), Width(width)
{
    AddManagers(scene);
    Managers.Add<PlayerPreparation>();
    Managers.Add<NetworkIdentity>(ManagersId);
    Managers.Add<InGamePoolManager>()->m_PoolGroups = PoolGroups;
    Managers.Add<InGameUnitManager>();
    Managers.Add<InGameManager>();
    Managers.Add<VFXGenerator>();
    Managers.Add<InGameEnvironmentManager>();
    Managers.Add<InGameDecalManager>();

    CameraObject.SetLocalPosition({width / 2, CameraHeight});
    CameraObject.Add<Camera>(ViewHeight);
    CameraObject.Add<PlayerCameraController>();
    CameraObject.Add<Graphic::PostProcessingHandler>();
    CameraObject.Add<AudioListener>();
    AddGround(scene, width);
}

Battle::Battle(SceneBuilder& scene, LevelMap level) : Battle(scene, level.Width()) { m_Level = std::move(level); }

/// Adds the scenery, the objects of the level and the display. Tells the mode and the managers where the spawn points of the level are.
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
    SetDefaultTargetsOfUnits(scene);
    const auto camera = CameraObject.Get<PlayerCameraController>();
    camera->m_Limits.Min.x = 0;
    camera->m_Limits.Max.x = Width;
    camera->m_ViewMargin = 5;    // how far the camera shows the world beyond both ends of the level
    AddBattleDisplay(scene);
}

/// Sets where units walk while they see no opponent: enemies to the players' spawn point, allies to the end of the level that
/// is farther from it.
void Battle::SetDefaultTargetsOfUnits(SceneBuilder& scene) const
{
    const auto spawnPoints = scene.All("PlayerSpawnPoint");
    if (spawnPoints.empty())
        return;
    auto& units = *Managers.Get<InGameUnitManager>();
    units.m_EnemyDefaultTargetPoint = spawnPoints.front();
    const bool playersStartAtLeft = spawnPoints.front()->LocalPosition().x < Width / 2;
    auto& farEnd = scene.Add("FarEnd");
    farEnd.SetLocalPosition({playersStartAtLeft ? Width : 0, 0});
    units.m_AllyDefaultTargetPoint = farEnd;
}

void Battle::AddPool(std::string_view templateName, int count)
{
    Managers.Get<InGamePoolManager>()->m_PoolGroups.push_back(Pool(std::string(templateName), count, count));
}

/// Adds a pool with vehicles, and another one with their wrecks.
void Battle::AddVehicles(std::string_view templateName, int count)
{
    AddPool(templateName, count);
    const auto& vehicle = *Template::Named(templateName).Prototype().Get<VehicleBase>();
    if (!vehicle.m_DestroyedPrefabName.empty())
        AddPool(vehicle.m_DestroyedPrefabName, count);
    if (vehicle.m_UnitTeam == UnitTeam::Enemy)
        Managers.Get<InGameUnitManager>()->m_HasEnemyVehicles = true;    // lets players use anti-tank mines
}
}
