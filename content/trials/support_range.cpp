// Scenes for trying what supports a player in battle. "Explosives" lets all grenades, mines and air strikes explode in front of a row of
// soldiers, one after the other. In "SentryGun" and "Escorts", the ability of a perk creates a gun or soldiers that fight for the player.

#include "content/places/places.h"
#include "content/scenes/battle.h"
#include "content/screens/battle_display.h"
#include "engine/drawing/world_label.h"
#include "engine/physics/body.h"
#include "engine/room/network_objects.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/armor.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/kinds/items.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/perk_ability.h"
#include "game/player/player_controller.h"
#include "game/weapons/guided_missile.h"
#include "game/weapons/throwing_grenade.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
using namespace GameSettings;

namespace {
constexpr float Width = 28, Middle = Width / 2;    // units

/// Spawns the player, without whom the match doesn't begin.
Routine CoSpawnPlayer(float x)
{
    NetworkObjects::Create("Player", {x, 0});
    co_await InGameManager::CoAwaitBegin();
    InGameUIManager::Instance().BlackscreenFadeOut();
}

/// An explosive, with the values that usually come from the player who uses it.
struct ExplosiveSample {
    const char* Template;
    Equipment Item;    // `None` for air strikes
    float Damage, Radius;
};
constexpr ExplosiveSample Samples[] = {
    {"ThrowingExplosiveGrenade", Equipment::Grenade_Frag, GrenadeFragDamage, GrenadeFragExplosionRadius},
    {"ThrowingFlameGrenade", Equipment::Grenade_MolotovCocktail, GrenadeMolotovCocktailDamage, GrenadeMolotovCocktailExplosionRadius},
    {"ThrowingFlameGrenade", Equipment::Grenade_Incendiary, GrenadeIncendiaryDamage, GrenadeIncendiaryExplosionRadius},
    {"ThrowingStunGrenade", Equipment::Grenade_Flashbang, 0, GrenadeFlashbangExplosionRadius},
    {"ThrowingHealingGrenade", Equipment::Grenade_NanoHealingGrenade, GrenadeNanoHealingGrenadeHealAmount,
     GrenadeNanoHealingGrenadeExplosionRadius},
    {"Claymore", Equipment::Grenade_Claymore, GrenadeClaymoreDamage, GrenadeClaymoreExplosionRadius},
    {"BouncingBettyIncendiary", Equipment::Grenade_BouncingBettyIncendiary, GrenadeBouncingBettyIncendiaryDamage,
     GrenadeBouncingBettyIncendiaryExplosionRadius},
    {"CruiseMissile", Equipment::None, 1000, 10},
    {"ClusterBomb", Equipment::None, 250, 10},
    {"A10", Equipment::None, 200, 10},
};

class ExplosivesDirector : public Component {
public:
    Ref<WorldLabel> m_Title;

private:
    static constexpr float SecondsPerSample = 5;

    void OnStart() override { Start(CoShow()); }

    Routine CoShow()
    {
        co_await CoSpawnPlayer(Middle - 9);
        for (const auto& sample : Samples) {
            m_Title->SetText(sample.Item == Equipment::None ? sample.Template : EnumName(sample.Item));
            ReplaceDeadEnemies();
            Launch(sample);
            co_await Seconds(SecondsPerSample);
        }
    }

    static void ReplaceDeadEnemies()
    {
        constexpr int EnemyCount = 6;
        auto& units = InGameUnitManager::Instance();
        for (int i = static_cast<int>(units.SpawnedEnemies().size()); i < EnemyCount; ++i) {
            auto& enemy = units.SpawnEnemy("Enemy", {Middle - 1 + 1.6f * static_cast<float>(i), 0});
            enemy.m_Active = false;
            constexpr float armor = 0, maxArmor = 100;
            enemy.Armor()->Initialize(armor, maxArmor);
        }
    }

    static Vec2 GetStartPosition(const ExplosiveSample& sample)
    {
        const std::string_view name = sample.Template;
        if (name == "Claymore" || name == "BouncingBettyIncendiary")
            return {Middle + 2, 0.3f};    // mines lie among the enemies
        if (name == "A10")
            return {Middle - 30, 7.4f};
        const bool isAirStrike = sample.Item == Equipment::None;
        if (isAirStrike)
            return {Middle - 10, 10};
        return {Middle - 6, 1.4f};    // grenades come from the player
    }

    static void Launch(const ExplosiveSample& sample)
    {
        auto& object = NetworkObjects::Create(sample.Template, GetStartPosition(sample));
        if (const auto explosive = object.Get<Weapon::Explosive>()) {
            explosive->Arm(PlayerController::Instance()->ViewId(), sample.Damage, sample.Radius);
            explosive->m_BurningDamage = GrenadeFlameBurningDamage;
        }
        if (const auto missile = object.Get<Weapon::GuidedMissile>())
            missile->m_Destination = {Middle + 3, 0};
        if (const auto grenade = object.Get<Weapon::ThrowingGrenade>()) {
            grenade->SetGrenadeType(sample.Item);
            grenade->Get<Body>()->AddImpulse({7, 3});
        }
    }
};

/// Gives the player a perk and uses the perk's ability once. Enemies attack from the right; dead ones are replaced.
class SupportDirector : public Component {
public:
    explicit SupportDirector(PerkType perk) : m_Perk(perk) {}

private:
    void OnStart() override { Start(CoFight()); }

    Routine CoFight()
    {
        GlobalData::ActivePerk = m_Perk;
        Multiplayer::MultiplayerManager::UpdatePlayerCustomProperties();
        co_await CoSpawnPlayer(Middle - 7);
        auto& player = *PlayerController::Instance();
        player.PickupWeapon(Weapon::WeaponBase::Create(Equipment::Weapon_MK18));
        player.Object().Each<IPerkAbility>([&](IPerkAbility& ability) {
            if (ability.Perk() == m_Perk)
                ability.UsePerkAbility();
        });
        player.Teleport({Middle - 9, 0});    // a step back from where the ability has created the gun or the escorts
        while (true) {
            ReplaceDeadEnemies();
            co_await Seconds(4);
        }
    }

    static void ReplaceDeadEnemies()
    {
        constexpr int EnemyCount = 4;
        auto& units = InGameUnitManager::Instance();
        for (int i = static_cast<int>(units.SpawnedEnemies().size()); i < EnemyCount; ++i) {
            auto& enemy = units.SpawnEnemy("Enemy", {Width - 1 - static_cast<float>(i), 0});
            enemy.Get<HumanoidCharacterController>()->GenerateWeapon(Equipment::Weapon_AK47);
        }
    }

    PerkType m_Perk;
};

void AddSupportScene(SceneBuilder& scene, std::string_view place, PerkType perk)
{
    Battle battle(scene, Width);
    Places::Add(scene, place, Width);
    AddBattleDisplay(scene);
    battle.Managers.Add<SupportDirector>(perk);
}

const SceneContent ExplosivesScene("Explosives", [](SceneBuilder& scene) {
    Battle battle(scene, Width);
    Places::Add(scene, "desert", Width);
    AddBattleDisplay(scene);
    auto& title = scene.Add("Title");
    title.SetLocalPosition({Middle, 6.8f});
    battle.Managers.Add<ExplosivesDirector>()->m_Title = title.Add<WorldLabel>("", 0.5f);
});
const SceneContent SentryGunScene("SentryGun", [](SceneBuilder& scene) { AddSupportScene(scene, "harbour", PerkType::Technician); });
const SceneContent EscortsScene("Escorts", [](SceneBuilder& scene) { AddSupportScene(scene, "forest", PerkType::FieldOfficer); });
}
}
