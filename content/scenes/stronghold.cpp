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
constexpr int FirstId = 100;        // network id of the first object in the level; the ids have to be the same on all machines
constexpr float HoverHeight = 2;    // units above the ground, where the helicopter hovers while it brings the gunner
constexpr const char* BaseDrawings[] = {"bases/headquarters", "bases/bunker", "bases/observatory", "bases/chapel"};

/// Adds the `StrongholdBase`, with the spawn point of its machine gunner and the helicopter that brings this gunner.
Ref<StrongholdBase> AddStrongholdBase(SceneBuilder& scene, SceneObject& object, const std::string& drawing)
{
    const auto base = object.Add<StrongholdBase>();
    auto& gunnerPoint = object.AddChild("GunnerPoint");    // on the ground beside the building
    gunnerPoint.SetLocalPosition({Drawing(drawing).Bounds().Max.x + 0.8f, 0});
    base->m_MGGunnerSpawnPoint = gunnerPoint;
    const Vec2 hoverPosition = object.LocalPosition() + gunnerPoint.LocalPosition() + Vec2{0, HoverHeight};
    base->m_ReinforcementHelo = AddAircraft(scene, "ReinforcementHelo", hoverPosition, {.Size = 0.6f, .DrawLevel = 30});
    return base;
}

/// Turns `object` into the base with this index. Enemies can only destroy the first base, the headquarters (HQ).
Stronghold::StrongholdBaseGroup AddBase(SceneBuilder& scene, SceneObject& object, size_t index)
{
    constexpr int drawLevel = 28;    // in front of the landmarks
    const bool isHQ = index == 0;
    const std::string drawing = BaseDrawings[index];
    if (isHQ) {
        BuildBuilding(object, Drawing(drawing));
        SetRuin(object, Drawing("bases/headquarters_wreck"));
    } else {
        object.AddChild("Mesh").Add<Sprite>(Drawing(drawing), DrawOrder::Scenery, drawLevel);
    }
    Stronghold::StrongholdBaseGroup group;
    group.Base = AddStrongholdBase(scene, object, drawing);
    const DrawOrder flagOrder = isHQ ? DrawOrder::Bodies : DrawOrder::Scenery;    // the same as that of the building
    group.BaseIndicator = object.AddChild("BaseIndicator").Add<Sprite>(Drawing(drawing + "#flag"), flagOrder, drawLevel + 1);
    group.BaseIndicator->SetTint(UnitColor::AllyFlagColor);
    return group;
}

const SceneContent StrongholdScene("Stronghold", [](SceneBuilder& scene) {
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
        battle.AddPool(defense, 5);

    int nextId = FirstId;
    const auto addId = [&nextId](SceneObject& object) {
        object.Add<NetworkIdentity>(nextId);
        ++nextId;
    };
    const auto bases = scene.AllFromLeft("StrongholdBase");
    for (size_t i = 0; i < bases.size(); ++i) {
        addId(*bases[i]);
        mode->m_BaseGroups.push_back(AddBase(scene, *bases[i], i));
    }
    forces->m_HQ = bases.front()->Get<BaseCharacterController>();
    forces->m_AllySpawnPoint = scene.GetOnly("AllySpawnPoint");
    mode->m_EnemySpawnPoint = scene.GetOnly("EnemySpawnPoint");
    for (const char* name : {"BarricadeShop", "SentryShop", "RocketSentryShop", "BaseUnlockShop"}) {
        for (const auto& shop : scene.All(name))
            addId(*shop);
    }
    // Each base except the headquarters has a shop that unlocks it.
    const auto unlockShops = scene.AllFromLeft("BaseUnlockShop");
    for (size_t i = 0; i < unlockShops.size(); ++i)
        unlockShops[i]->Get<StrongholdBaseUnlockShop>()->m_Base = mode->m_BaseGroups.at(i + 1).Base;
    AddStrongholdDisplay(scene, *mode);
});
}
}
