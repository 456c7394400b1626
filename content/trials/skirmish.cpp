#include "content/places/places.h"
#include "content/scenes/battle.h"
#include "content/screens/battle_display.h"
#include "engine/core/random.h"
#include "engine/core/run_results.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/humanoid_stationary_character_controller.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/armor.h"
#include "game/equipment/item_table.h"
#include "game/frame/chance.h"
#include "game/frame/game_settings.h"
#include "game/frame/mode_table.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/online/multiplayer_manager.h"
#include "game/online/sync_transform.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
using Weapon::WeaponType;

namespace {
constexpr int SquadSize = 6, ReservesPerTeam = 14;    // soldiers
constexpr int MaxPlayers = 4;
constexpr int FocusId = 3;                          // network id of the camera's target; has to be the same on all machines
constexpr float Width = 44;                         // units
constexpr float FirstRankX = 13, RankGap = 1.1f;    // units from the team's end of the level to its first soldier, and between its soldiers
constexpr float GunnerX = 16.2f;                    // units from the team's end of the level; the gunner is behind sandbags
constexpr float ReserveDelay = 1.5f;                // seconds until a reserve replaces a dead soldier
constexpr float NextFightDelay = 5;                 // seconds
constexpr int PlayerRespawnDelay = 3;               // seconds
constexpr float SoldierArmor = 50;
constexpr float PlayerHealth = 200, PlayerArmor = 100;    // more than soldiers have, because most enemies shoot at the player

/// How often soldiers get a weapon of this type, compared with the other types.
struct WeaponWeight {
    WeaponType Type;
    int Weight;
};
constexpr WeaponWeight WeaponWeights[] = {{WeaponType::AssaultRifle, 8}, {WeaponType::SMG, 4}, {WeaponType::Shotgun, 3},
                                          {WeaponType::LMG, 2},          {WeaponType::DMR, 2}, {WeaponType::Pistol, 2},
                                          {WeaponType::SniperRifle, 1}};

constexpr Equipment AllyHats[] = {Equipment::Hat_MilitaryHelmet, Equipment::Hat_TacticalHelmet, Equipment::Hat_Beret,
                                  Equipment::Hat_HeadsetCap};
constexpr Equipment EnemyHats[] = {Equipment::Hat_Cap,     Equipment::Hat_SkullBandana, Equipment::Hat_SteelHelmet,
                                   Equipment::Hat_Ushanka, Equipment::Hat_GasMask,      Equipment::None};
constexpr Equipment Backpacks[] = {Equipment::Back_MilitaryBackpack, Equipment::Back_TacticalBackpack, Equipment::Back_RadioPack,
                                   Equipment::None};

/// Returns a random weapon for a soldier. It is one that players can buy. `WeaponWeights` says how often each type is chosen.
Equipment ChooseWeapon()
{
    const auto type = PickByWeight(WeaponWeights, &WeaponWeight::Weight).Type;
    std::vector<Equipment> weapons;
    for (const auto& item : Items()) {
        if (item.Kind == ItemKind::Weapon && item.IsSold && item.Type == type)
            weapons.push_back(item.Value);
    }
    return Random::Pick(weapons);
}

/// The mode of the scene "Squad". The player gets a random weapon in each life, and some grenades. The rewards are
/// those of the mode Bodycount.
class SquadMode : public GameModeBase {
public:
    SquadMode() : GameModeBase(SquadFacts()) {}

private:
    static const ModeFacts& SquadFacts()
    {
        static const ModeFacts facts{.Mode = GameMode::Bodycount,
                                     .Reward = FactsOf(GameMode::Bodycount).Reward,
                                     .Traits = {ModeTrait::Practice, ModeTrait::ContinuesWithoutPlayers}};
        return facts;
    }
    PlayerKit DescribePlayer() const override
    {
        auto kit = PlayerKit::OfProfile();
        auto& loadout = kit.Loadout;
        kit.SetWeapons(ChooseWeapon(), loadout.Equipment.secondaryWeapon);
        loadout.Grenade = Equipment::Grenade_Frag;
        loadout.Med = Equipment::Med_FirstAidKit;
        loadout.Hat = Equipment::Hat_Beret;
        loadout.Back = Equipment::Back_MilitaryBackpack;
        kit.Health = PlayerHealth;
        kit.MaxArmor = PlayerArmor;
        kit.Armor = PlayerArmor;
        return kit;
    }
};

/// Lets two teams of soldiers fight until one of them has no soldiers and no reserves left. Then the next fight begins. If the player takes
/// part, the match ends instead.
class SkirmishDirector : public Component {
public:
    Ref<SceneObject> m_Focus;    // the camera's target
    bool m_HasPlayer = false;

private:
    void OnStart() override
    {
        if (NetworkComponent::IsMaster())
            Start(CoFight());
    }

    Routine CoFight()
    {
        co_await InGameManager::CoAwaitBegin();
        for (const auto team : {UnitTeam::Ally, UnitTeam::Enemy}) {
            const bool includesPlayer = m_HasPlayer && team == UnitTeam::Ally;
            for (int i = includesPlayer ? 1 : 0; i < SquadSize; ++i)    // the player stands at the first place
                Spawn(team, FirstRankX - RankGap * static_cast<float>(i));
            SpawnGunner(team);
        }
        if (m_HasPlayer)
            InGameManager::Instance().OnPlayerDead().Add(this, &SkirmishDirector::HandlePlayerDead);
        co_await Until([this] { return IsBeaten(UnitTeam::Ally) || IsBeaten(UnitTeam::Enemy); });
        const bool isWon = IsBeaten(UnitTeam::Enemy);
        RunResults::Set("standing", isWon ? "Ally" : "Enemy");    // for the file that `--report` writes
        if (m_HasPlayer) {
            auto& mode = *GameModeBase::Instance();
            if (isWon)
                mode.GameClear();    // for all players, because this is the master
            else
                mode.Send("MissionFail", To::All, MissionFailureType::MissionFailed);
            co_return;
        }
        co_await Seconds(NextFightDelay);
        Scenes::Load("Skirmish");
    }

    void HandlePlayerDead(PlayerController& player)
    {
        if (Multiplayer::MultiplayerManager::IsMultiplayer())    // in an online room, each `PlayerController` respawns by itself
            return;
        if (!TryTakeReserve(UnitTeam::Ally))
            return;
        InGameUIManager::Instance().ShowRespawnIndicator(PlayerRespawnDelay);    // on the local player's display
        player.Send("ShowRespawnTimer", To::All, PlayerRespawnDelay);            // on all machines, above the dead character
        CallLater(PlayerRespawnDelay, [&player] { player.Respawn(GameModeBase::Instance()->GetPlayerSpawnPoint(0)); });
    }

    bool TryTakeReserve(UnitTeam team)
    {
        auto& reserves = m_Reserves[static_cast<int>(team)];
        if (reserves == 0)
            return false;
        --reserves;
        return true;
    }

    bool IsBeaten(UnitTeam team) const
    {
        return m_Reserves[static_cast<int>(team)] == 0 && InGameUnitManager::Instance().GetSpawnedUnits(team).empty();
    }

    /// `distance` is the distance from the team's end of the level.
    void Spawn(UnitTeam team, float distance)
    {
        const bool isAlly = team == UnitTeam::Ally;
        auto& units = InGameUnitManager::Instance();
        auto& unit = isAlly ? units.SpawnAlly("Ally", {distance, 0}) : units.SpawnEnemy("Enemy", {Width - distance, 0});
        WhenDead(unit, *this, [this, team] { CallLater(ReserveDelay, [this, team] { SpawnReserve(team); }); });
        auto& soldier = *unit.Get<HumanoidCharacterController>();
        const std::span<const Equipment> hats = isAlly ? std::span(AllyHats) : std::span<const Equipment>(EnemyHats);
        soldier.Armor()->Initialize(SoldierArmor);
        soldier.CosmeticController()->SetGears(EffectRandom::Pick(hats), EffectRandom::Pick(Backpacks), Equipment::None);
        auto& weapon = soldier.GenerateWeapon(ChooseWeapon());
        weapon.SetRandomAttachments();
        weapon.SyncAttachments();
    }

    void SpawnReserve(UnitTeam team)
    {
        constexpr float Distance = 1;
        if (TryTakeReserve(team))
            Spawn(team, Distance);
    }

    static void SpawnGunner(UnitTeam team)
    {
        auto& units = InGameUnitManager::Instance();
        auto& unit = team == UnitTeam::Ally ? units.SpawnAlly("AllyStationary", {GunnerX, 0})
                                            : units.SpawnEnemy("EnemyStationary", {Width - GunnerX, 0});
        auto& gunner = *unit.Get<HumanoidStationaryCharacterController>();
        gunner.SetAttackDistance(GameSettings::AIMGAttackDistance);
        gunner.Armor()->Initialize(SoldierArmor);
        gunner.CosmeticController()->SetGears(Equipment::Hat_SteelHelmet, Equipment::None, Equipment::None);
        gunner.GenerateWeapon(Equipment::Weapon_M1919);
    }

    void OnFrame() override
    {
        if (!NetworkComponent::IsMaster())    // only the master knows all units; the camera's target is synchronized
            return;
        if (PlayerController::Instance() && !IsBeaten(UnitTeam::Enemy))
            UpdateObjective();
        MoveFocus();
    }

    /// Shows how many enemies are left, including the reserves.
    void UpdateObjective()
    {
        const auto enemiesLeft =
            m_Reserves[static_cast<int>(UnitTeam::Enemy)] + static_cast<int>(InGameUnitManager::Instance().SpawnedEnemies().size());
        if (enemiesLeft == m_ShownEnemiesLeft)
            return;
        m_ShownEnemiesLeft = enemiesLeft;
        DisplayNotices::Instance().SetObjectiveText(ObjectiveTextType::EnemyLeft, enemiesLeft);
    }

    /// Moves the camera's target to the middle between the foremost soldiers of both teams, but at most `MaxDistance` ahead of the allies.
    void MoveFocus()
    {
        constexpr float MaxDistance = 7;    // units
        auto& units = InGameUnitManager::Instance();
        float foremostAllyX = -1, foremostEnemyX = Width + 1;
        for (const auto& unit : units.SpawnedAllies())
            foremostAllyX = std::max(foremostAllyX, unit->Object().Position().x);
        for (const auto& unit : units.SpawnedEnemies())
            foremostEnemyX = std::min(foremostEnemyX, unit->Object().Position().x);
        const bool hasAllies = foremostAllyX >= 0;
        if (!hasAllies)
            foremostAllyX = foremostEnemyX;
        const float distance = std::min((foremostEnemyX - foremostAllyX) / 2, MaxDistance);
        m_Focus->SetPosition({foremostAllyX + distance, m_Focus->Position().y});
    }

    int m_Reserves[2] = {ReservesPerTeam, ReservesPerTeam};    // how many soldiers can still replace dead allies, and dead enemies
    int m_ShownEnemiesLeft = 0;
};

enum class Participants : uint8_t { OnlyAI, AlsoPlayers };

/// Builds the scene in which `SkirmishDirector` lets two teams fight. With `AlsoPlayers`, up to four players fight for the
/// allies, and the battle is a match of `SquadMode`.
void BuildSkirmish(SceneBuilder& scene, Participants participants)
{
    const bool hasPlayer = participants == Participants::AlsoPlayers;
    Battle battle(scene, Width);
    Places::Add(scene, "city", Width);    // the scenery
    scene.PlaceLevel("skirmish");         // cover and barrels
    auto& focus = scene.Add("Focus");     // what the camera shows; `SkirmishDirector` keeps it between the two teams
    focus.SetLocalPosition(battle.CameraObject.LocalPosition());
    focus.Add<NetworkIdentity>(FocusId);
    focus.Add<Multiplayer::SyncTransform>();
    battle.CameraObject.Get<PlayerCameraController>()->m_Target = focus;
    const auto director = battle.Managers.Add<SkirmishDirector>();
    director->m_Focus = focus;
    director->m_HasPlayer = hasPlayer;
    if (!hasPlayer)
        return;
    AddBattleDisplay(scene);
    const auto mode = scene.Add("Mode").Add<SquadMode>();
    for (int i = 0; i < MaxPlayers; ++i) {    // the first player starts nearest to the enemies
        auto& spawnPoint = scene.Add("PlayerSpawnPoint");
        spawnPoint.SetLocalPosition({FirstRankX - RankGap * static_cast<float>(i), 0});
        mode->m_PlayerSpawnPoints.push_back(spawnPoint);
    }
}

const SceneContent SkirmishScene("Skirmish", [](SceneBuilder& scene) { BuildSkirmish(scene, Participants::OnlyAI); });
const SceneContent SquadScene("Squad", [](SceneBuilder& scene) { BuildSkirmish(scene, Participants::AlsoPlayers); });
}
}
