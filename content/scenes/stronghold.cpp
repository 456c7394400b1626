#include "game/modes/stronghold/stronghold.h"
#include "content/scenes/aircraft.h"
#include "content/scenes/battle.h"
#include "content/screens/stronghold_display.h"
#include "content/templates/building.h"
#include "engine/drawing/sprite.h"
#include "engine/motion/animator.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/kinds/unit_color.h"
#include "game/modes/stronghold/stronghold_base.h"
#include "game/modes/stronghold/stronghold_shops.h"

namespace Korvane {
namespace {
constexpr int FirstId = 100;             // of what stands in the level, the same for all players
constexpr float HelicopterHeight = 2;    // units
constexpr const char* Buildings[] = {"bases/headquarters", "bases/bunker", "bases/observatory", "bases/chapel"};

/// Beside it kneels the gunner whom the helicopter brings: from its roof he would shoot over everybody.
Ref<StrongholdBase> BuildBase(SceneBuilder& scene, SceneObject& place, const char* picture)
{
    const auto base = place.Add<StrongholdBase>();
    auto& roof = place.AddChild("Roof");
    roof.SetLocalPosition({Drawing(picture).Bounds().Max.x + 0.8f, 0});
    base->m_MGGunnerSpawnPoint = roof;
    const Vec2 landing = place.LocalPosition() + roof.LocalPosition() + Vec2{0, HelicopterHeight};
    base->m_ReinforcementHelo = AddAircraft(scene, "ReinforcementHelo", landing, {.Size = 0.6f, .Level = 30});
    return base;
}

const SceneContent Pass("Stronghold", [](SceneBuilder& scene) {
    Battle battle(scene, "stronghold");
    const auto forces = battle.Managers.Add<StrongholdForces>();
    const auto mode = battle.Managers.Add<Stronghold>();
    battle.AddMatch(scene, *mode);
    for (const char* vehicle : {"EnemyHMGV", "AllyHMGV"})
        battle.AddVehicles(vehicle, 4);
    for (const char* vehicle : {"EnemyIFV", "AllyIFV"})
        battle.AddVehicles(vehicle, 3);
    for (const char* vehicle : {"EnemyMBT", "AllyMBT"})
        battle.AddVehicles(vehicle, 2);
    for (const char* defense : {"AllyBarricade", "AllySentryGun", "AllySAMTurret", "AllyStationary"})
        battle.AddUnits(defense, 5);

    int id = FirstId;
    const auto places = scene.AllFromLeft("StrongholdBase");
    for (size_t i = 0; i < places.size(); ++i) {
        auto& place = *places[i];
        place.Add<NetworkIdentity>(id++);
        if (i == 0) {
            BuildBuilding(place, Drawing(Buildings[i]));
            LeaveRuin(place, Drawing("bases/headquarters_wreck"));
        } else {
            place.AddChild("Mesh").Add<Sprite>(Drawing(Buildings[i]), DrawOrder::Scenery, 28);
        }
        auto& group = mode->m_BaseGroups.emplace_back();
        group.Base = BuildBase(scene, place, Buildings[i]);
        const Drawing flag(std::string(Buildings[i]) + "#flag");
        group.BaseIndicator = place.AddChild("BaseIndicator").Add<Sprite>(flag, i == 0 ? DrawOrder::Bodies : DrawOrder::Scenery, 29);
        group.BaseIndicator->SetTint(UnitColor::AllyFlagColor);
    }
    forces->m_HQ = places.front()->Get<BaseCharacterController>();
    forces->m_AllySpawnPoint = scene.The("AllySpawnPoint");
    mode->m_EnemySpawnPoint = scene.The("EnemySpawnPoint");
    for (const char* shop : {"BarricadeShop", "SentryShop", "RocketSentryShop", "BaseUnlockShop"}) {
        for (const auto& place : scene.All(shop))
            place->Add<NetworkIdentity>(id++);
    }
    size_t base = 0;
    for (const auto& gate : scene.AllFromLeft("BaseUnlockShop"))
        gate->Get<StrongholdBaseUnlockShop>()->m_Base = mode->m_BaseGroups.at(++base).Base;
    AddStrongholdDisplay(scene, *mode);
});
}
}
