#include "content/places/places.h"
#include "content/scenes/battle.h"
#include "content/screens/battle_display.h"
#include "engine/core/random.h"
#include "engine/core/run_facts.h"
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

namespace Korvane {
using Weapon::WeaponType;

namespace {
constexpr int SquadSize = 6, Reserves = 14;    // soldiers of each side
constexpr int MaxPlayers = 4;
constexpr int FocusId = 3;                         // in the scene, for all players
constexpr float Width = 44;                        // units
constexpr float FirstRank = 13, RankGap = 1.1f;    // units from the edge, and backwards
constexpr float GunnerPlace = 16.2f;               // units from the edge, behind the sandbags
constexpr float ReserveSeconds = 1.5f, NextFightSeconds = 5;
constexpr int PlayerReturnSeconds = 3;
constexpr float Armour = 50;
constexpr float PlayerHealth = 200, PlayerArmour = 100;    // he is always where most of them shoot

/// How often a soldier carries each kind of weapon.
struct Share {
    WeaponType Type;
    int Weight;
};
constexpr Share WeaponMix[] = {{WeaponType::AssaultRifle, 8}, {WeaponType::SMG, 4},    {WeaponType::Shotgun, 3},    {WeaponType::LMG, 2},
                               {WeaponType::DMR, 2},          {WeaponType::Pistol, 2}, {WeaponType::SniperRifle, 1}};

constexpr Equipment AllyHats[] = {Equipment::Hat_MilitaryHelmet, Equipment::Hat_TacticalHelmet, Equipment::Hat_Beret,
                                  Equipment::Hat_HeadsetCap};
constexpr Equipment EnemyHats[] = {Equipment::Hat_Cap,     Equipment::Hat_SkullBandana, Equipment::Hat_SteelHelmet,
                                   Equipment::Hat_Ushanka, Equipment::Hat_GasMask,      Equipment::None};
constexpr Equipment Packs[] = {Equipment::Back_MilitaryBackpack, Equipment::Back_TacticalBackpack, Equipment::Back_RadioPack,
                               Equipment::None};

Equipment PickWeapon()
{
    const auto type = PickByWeight(WeaponMix, &Share::Weight).Type;
    std::vector<Equipment> weapons;
    for (const auto& item : Items()) {
        if (item.Kind == ItemKind::Weapon && item.IsSold && item.Type == type)
            weapons.push_back(item.Value);
    }
    return Random::Pick(weapons);
}

/// The player of a squad: another weapon each time he comes, and some grenades. The battle pays like the mode Bodycount.
class SquadMode : public GameModeBase {
public:
    SquadMode() : GameModeBase(Row()) {}

private:
    static const ModeFacts& Row()
    {
        static const ModeFacts row{.Mode = GameMode::Bodycount,
                                   .Pays = FactsOf(GameMode::Bodycount).Pays,
                                   .Traits = {ModeTrait::Practice, ModeTrait::PlayersReturn}};
        return row;
    }
    PlayerKit DescribePlayer() const override
    {
        auto kit = PlayerKit::OfProfile();
        auto& loadout = kit.Loadout;
        kit.Carry(PickWeapon(), loadout.Equipment.secondaryWeapon);
        loadout.Grenade = Equipment::Grenade_Frag;
        loadout.Med = Equipment::Med_FirstAidKit;
        loadout.Hat = Equipment::Hat_Beret;
        loadout.Back = Equipment::Back_MilitaryBackpack;
        kit.Health = PlayerHealth;
        kit.Armor = kit.MaxArmor = PlayerArmour;
        return kit;
    }
};

/// Two squads fight to the last reserve; then the next two come. The player may be one of the allies: then the match ends.
class SkirmishDirector : public Component {
public:
    Ref<SceneObject> m_Focus;    // what the camera follows
    bool m_HasPlayer = false;

private:
    void OnStart() override
    {
        if (NetworkComponent::IsMaster())
            Start(CoFight());
    }

    Routine CoFight()
    {
        co_await InGameManager::CoAwaitBegin();    // it waits for the player, and for all others
        for (const auto team : {UnitTeam::Ally, UnitTeam::Enemy}) {
            for (int i = m_HasPlayer && team == UnitTeam::Ally ? 1 : 0; i < SquadSize; ++i)
                Spawn(team, FirstRank - RankGap * static_cast<float>(i));
            SpawnGunner(team);
        }
        if (m_HasPlayer)
            InGameManager::Instance().OnPlayerDead().Add(this, &SkirmishDirector::HandlePlayerDead);
        co_await Until([this] { return IsBeaten(UnitTeam::Ally) || IsBeaten(UnitTeam::Enemy); });
        const bool isWon = IsBeaten(UnitTeam::Enemy);
        RunFacts::Set("standing", isWon ? "Ally" : "Enemy");
        if (m_HasPlayer) {
            auto& mode = *GameModeBase::Instance();
            isWon ? mode.GameClear() : mode.Send("MissionFail", To::All, MissionFailureType::MissionFailed);
            co_return;
        }
        co_await Seconds(NextFightSeconds);
        Scenes::Load("Skirmish");
    }

    void HandlePlayerDead(PlayerController& player)
    {
        if (Multiplayer::MultiplayerManager::IsMultiplayer() || !TakeReserve(UnitTeam::Ally))    // in a room he finds back by himself
            return;
        InGameUIManager::Instance().ShowRespawnIndicator(PlayerReturnSeconds);
        player.Send("ShowRespawnTimer", To::All, PlayerReturnSeconds);
        CallLater(PlayerReturnSeconds, [&player] { player.Respawn(GameModeBase::Instance()->GetPlayerSpawnPoint(0)); });
    }

    bool TakeReserve(UnitTeam team)
    {
        auto& reserves = m_Reserves[static_cast<int>(team)];
        return reserves > 0 && reserves-- > 0;
    }

    bool IsBeaten(UnitTeam team) const
    {
        return m_Reserves[static_cast<int>(team)] == 0 && InGameUnitManager::Instance().GetSpawnedUnits(team).empty();
    }

    /// `inwards` counts from the side's own edge of the field.
    void Spawn(UnitTeam team, float inwards)
    {
        const bool isAlly = team == UnitTeam::Ally;
        auto& units = InGameUnitManager::Instance();
        auto& unit = isAlly ? units.SpawnAlly("Ally", {inwards, 0}) : units.SpawnEnemy("Enemy", {Width - inwards, 0});
        WhenDead(unit, *this, [this, team] {
            CallLater(ReserveSeconds, [this, team] {
                if (TakeReserve(team))
                    Spawn(team, 1);
            });
        });
        auto& soldier = *unit.Get<HumanoidCharacterController>();
        const std::span<const Equipment> hats = isAlly ? std::span(AllyHats) : std::span<const Equipment>(EnemyHats);
        soldier.Armor()->Initialize(Armour);
        soldier.CosmeticController()->SetGears(EffectRandom::Pick(hats), EffectRandom::Pick(Packs), Equipment::None);
        auto& weapon = soldier.GenerateWeapon(PickWeapon());
        weapon.SetRandomAttachments();
        weapon.SyncAttachments();
    }

    static void SpawnGunner(UnitTeam team)
    {
        auto& units = InGameUnitManager::Instance();
        auto& unit = team == UnitTeam::Ally ? units.SpawnAlly("AllyStationary", {GunnerPlace, 0})
                                            : units.SpawnEnemy("EnemyStationary", {Width - GunnerPlace, 0});
        auto& gunner = *unit.Get<HumanoidStationaryCharacterController>();
        gunner.SetAttackDistance(GameSettings::AIMGAttackDistance);
        gunner.Armor()->Initialize(Armour);
        gunner.CosmeticController()->SetGears(Equipment::Hat_SteelHelmet, Equipment::None, Equipment::None);
        gunner.GenerateWeapon(Equipment::Weapon_M1919);
    }

    /// The camera looks at the line where they meet, or follows those who have nobody before them.
    void OnFrame() override
    {
        if (!NetworkComponent::IsMaster())    // only he knows them all; the others see what he looks at
            return;
        if (PlayerController::Instance() && !IsBeaten(UnitTeam::Enemy)) {
            const auto left = m_Reserves[1] + static_cast<int>(InGameUnitManager::Instance().SpawnedEnemies().size());
            if (std::exchange(m_EnemiesLeft, left) != left)
                DisplayNotices::Instance().SetObjectiveText(ObjectiveTextType::EnemyLeft, left);
        }
        constexpr float FarthestAhead = 7;    // units
        auto& units = InGameUnitManager::Instance();
        float allies = -1, enemies = Width + 1;
        for (const auto& unit : units.SpawnedAllies())
            allies = std::max(allies, unit->Object().Position().x);
        for (const auto& unit : units.SpawnedEnemies())
            enemies = std::min(enemies, unit->Object().Position().x);
        if (allies < 0)
            allies = enemies;
        m_Focus->SetPosition({allies + std::min((enemies - allies) / 2, FarthestAhead), m_Focus->Position().y});
    }

    int m_Reserves[2] = {Reserves, Reserves};
    int m_EnemiesLeft = 0;    // as the player was told
};

void BuildSkirmish(SceneBuilder& scene, bool hasPlayer)
{
    Battle battle(scene, Width);
    Places::Add(scene, "city", Width);
    scene.PlaceLevel("skirmish");
    auto& focus = scene.Add("Focus");
    focus.SetLocalPosition(battle.Camera.LocalPosition());
    focus.Add<NetworkIdentity>(FocusId);
    focus.Add<Multiplayer::SyncTransform>();
    battle.Camera.Get<PlayerCameraController>()->m_Target = focus;
    const auto director = battle.Managers.Add<SkirmishDirector>();
    director->m_Focus = focus;
    director->m_HasPlayer = hasPlayer;
    if (!hasPlayer)
        return;
    AddBattleDisplay(scene);
    const auto mode = scene.Add("Mode").Add<SquadMode>();
    for (int i = 0; i < MaxPlayers; ++i) {
        auto& place = scene.Add("PlayerSpawnPoint");
        place.SetLocalPosition({FirstRank - RankGap * static_cast<float>(i), 0});
        mode->m_PlayerSpawnPoints.push_back(place);
    }
}

const SceneContent Skirmish("Skirmish", [](SceneBuilder& scene) { BuildSkirmish(scene, false); });
const SceneContent Squad("Squad", [](SceneBuilder& scene) { BuildSkirmish(scene, true); });
}
}
