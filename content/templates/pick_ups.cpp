// What lies about in a battle. Enemies and crates name these pools.

#include "game/items/pick_ups.h"
#include "engine/drawing/sprite.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"
#include "game/items/deployables.h"
#include "game/items/item_box.h"
#include "game/items/master_controlled_item_box.h"
#include "game/online/sync_transform.h"

namespace Korvane {
using namespace Item;

namespace {
void BuildThing(SceneObject& thing, const std::string& drawing)
{
    const Drawing picture(drawing);
    thing.SetLayer(Layers::Index("Debris"));
    thing.Add<Body>()->SetMass(1);
    thing.Add<BoxCollider>(picture.Bounds().Size(), picture.Bounds().Center())->m_Bounce = 0.3f;
    thing.Add<Sprite>(picture);
}

template <class Kind>
void BuildPickUp(SceneObject& object, const std::string& drawing)
{
    BuildThing(object, "props/" + drawing);
    const auto item = object.Add<Kind>();
    item->m_AutoDestroy = true;
    item->m_DestroyTime = 20;
}

template <class Kind>
Template PickUp(const std::string& name, const std::string& drawing)
{
    return Template(name, [=](SceneObject& object) { BuildPickUp<Kind>(object, drawing); });
}

/// Thrown down by a player, for everybody.
template <class Kind>
Template Deployable(const char* name, const char* drawing)
{
    return Template(name, [drawing](SceneObject& object) {
        BuildThing(object, drawing);
        object.Get<Body>()->SetMass(2.5f);    // so that it lands where it still serves who threw it
        object.Add<Multiplayer::SyncTransform>();
        object.Add<Kind>();
    });
}

template <class Kind>
void BuildCrate(SceneObject& crate, const std::string& drawing)
{
    BuildThing(crate, drawing);
    crate.Add<Kind>()->m_OpeningSound = Sound("OpeningSound");
}

const Template Templates[] = {
    PickUp<ItemAmmo>("AmmoBox", "ammo_box"),
    PickUp<ItemArmor>("FullArmor", "armor"),
    PickUp<ItemFullMedikit>("FullMedikit", "medikit"),
    PickUp<ItemGrenade>("Grenade", "grenade"),
    PickUp<ItemCash>("Cash", "cash"),
    PickUp<ItemHalloweenSoul>("HalloweenSoul", "soul"),
    PickUp<ItemChristmasGiftbox>("ChristmasGiftbox", "gift"),
    Deployable<DeployableMedkit>("DeployableMedkit", "props/medikit"),
    Deployable<SupportAmmoBox>("SupportAmmoBox", "props/ammo_crate"),
    Deployable<MedicBag>("MedicBag", "props/medic_bag"),
    {"ItemBox", [](SceneObject& box) { BuildCrate<ItemBox>(box, "props/supply_crate"); }},
    {"MasterControlledItemBox",
     [](SceneObject& box) {
         BuildCrate<MasterControlledItemBox>(box, "props/weapon_crate");
         box.Add<Multiplayer::SyncTransform>();
     }},
};
}
}
