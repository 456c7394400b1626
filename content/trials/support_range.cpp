// Two trials of what supports a player: everything that explodes, one after the other before a row of soldiers, and a
// technician or a field officer whose helpers fight for him.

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

namespace Korvane {
using namespace GameSettings;

namespace {
constexpr float Width = 28, Middle = Width / 2;    // units

/// The match waits for its player.
Routine CoEnter(float x)
{
    NetworkObjects::Create("Player", {x, 0});
    co_await InGameManager::CoAwaitBegin();
    InGameUIManager::Instance().BlackscreenFadeOut();
}

/// One thing of the row, and what its thrower gives it.
struct Exhibit {
    const char* Template;
    Equipment Kind;
    float Damage, Radius;
};
constexpr Exhibit Exhibits[] = {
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
    static constexpr float PauseSeconds = 5;

    void OnStart() override { Start(CoShow()); }

    Routine CoShow()
    {
        co_await CoEnter(Middle - 9);
        for (const auto& exhibit : Exhibits) {
            m_Title->SetText(exhibit.Kind == Equipment::None ? exhibit.Template : EnumName(exhibit.Kind));
            FillRow();
            Launch(exhibit);
            co_await Seconds(PauseSeconds);
        }
    }

    void FillRow()
    {
        auto& units = InGameUnitManager::Instance();
        for (int i = static_cast<int>(units.SpawnedEnemies().size()); i < 6; ++i) {
            auto& enemy = units.SpawnEnemy("Enemy", {Middle - 1 + 1.6f * static_cast<float>(i), 0});
            enemy.m_Active = false;
            enemy.Armor()->Initialize(0, 100);
        }
    }

    static void Launch(const Exhibit& exhibit)
    {
        const bool isFromAbove = exhibit.Kind == Equipment::None;
        const bool isMine =
            exhibit.Template == std::string_view("Claymore") || exhibit.Template == std::string_view("BouncingBettyIncendiary");
        const bool isPlane = exhibit.Template == std::string_view("A10");
        const Vec2 from = isMine        ? Vec2{Middle + 2, 0.3f}
                          : isPlane     ? Vec2{Middle - 30, 7.4f}
                          : isFromAbove ? Vec2{Middle - 10, 10}
                                        : Vec2{Middle - 6, 1.4f};
        auto& thing = NetworkObjects::Create(exhibit.Template, from);
        if (const auto explosive = thing.Get<Weapon::Explosive>()) {
            explosive->Arm(PlayerController::Instance()->ViewId(), exhibit.Damage, exhibit.Radius);
            explosive->m_BurningDamage = GrenadeFlameBurningDamage;
        }
        if (const auto missile = thing.Get<Weapon::GuidedMissile>())
            missile->m_Destination = {Middle + 3, 0};
        if (const auto grenade = thing.Get<Weapon::ThrowingGrenade>()) {
            grenade->SetGrenadeType(exhibit.Kind);
            grenade->Get<Body>()->AddImpulse({7, 3});
        }
    }
};

/// Enemies come from the right, again and again; the player stands with what his perk gives him.
class SupportDirector : public Component {
public:
    explicit SupportDirector(PerkType perk) : m_Perk(perk) {}

private:
    void OnStart() override { Start(CoFight()); }

    Routine CoFight()
    {
        GlobalData::ActivePerk = m_Perk;
        Multiplayer::MultiplayerManager::UpdatePlayerCustomProperties();
        co_await CoEnter(Middle - 7);
        auto& player = *PlayerController::Instance();
        player.PickupWeapon(Weapon::WeaponBase::Create(Equipment::Weapon_MK18));
        player.Object().Each<IPerkAbility>([&](IPerkAbility& ability) {
            if (ability.Perk() == m_Perk)
                ability.UsePerkAbility();
        });
        player.Teleport({Middle - 9, 0});
        while (true) {
            auto& units = InGameUnitManager::Instance();
            for (int i = static_cast<int>(units.SpawnedEnemies().size()); i < 4; ++i) {
                auto& enemy = units.SpawnEnemy("Enemy", {Width - 1 - static_cast<float>(i), 0});
                enemy.Get<HumanoidCharacterController>()->GenerateWeapon(Equipment::Weapon_AK47);
            }
            co_await Seconds(4);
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

const SceneContent Explosives("Explosives", [](SceneBuilder& scene) {
    Battle battle(scene, Width);
    Places::Add(scene, "desert", Width);
    AddBattleDisplay(scene);
    auto& title = scene.Add("Title");
    title.SetLocalPosition({Middle, 6.8f});
    battle.Managers.Add<ExplosivesDirector>()->m_Title = title.Add<WorldLabel>("", 0.5f);
});
const SceneContent SentryGun("SentryGun", [](SceneBuilder& scene) { AddSupportScene(scene, "harbour", PerkType::Technician); });
const SceneContent Escorts("Escorts", [](SceneBuilder& scene) { AddSupportScene(scene, "forest", PerkType::FieldOfficer); });
}
}
