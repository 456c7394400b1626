// Templates of items and crates that lie on the ground. The lists of what enemies and crates drop (`ItemDropInfo`) contain the names of
// these templates.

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
void BuildFallingObject(SceneObject& object, const std::string& drawing)
{
    const Drawing picture(drawing);
    object.SetLayer(Layers::Index("Debris"));
    object.Add<Body>()->SetMass(1);
    object.Add<BoxCollider>(picture.Bounds().Size(), picture.Bounds().Center())->m_Bounce = 0.3f;
    object.Add<Sprite>(picture);
}

template <class Kind>
void BuildPickUp(SceneObject& object, const std::string& drawing)
{
    BuildFallingObject(object, "props/" + drawing);
    const auto item = object.Add<Kind>();
    item->m_AutoDestroy = true;
    item->m_DestroyTime = 20;    // seconds
}

template <class Kind>
Template PickUp(const std::string& name, const std::string& drawing)
{
    return Template(name, [=](SceneObject& object) { BuildPickUp<Kind>(object, drawing); });
}

/// Returns the template of an item that a player deploys for all players.
template <class Kind>
Template Deployable(const char* name, const char* drawing)
{
    return Template(name, [drawing](SceneObject& object) {
        BuildFallingObject(object, drawing);
        object.Get<Body>()->SetMass(2.5f);    // heavy, so that the player's throw doesn't carry it far
        object.Add<Multiplayer::SyncTransform>();
        object.Add<Kind>();
    });
}

template <class Kind>
void BuildCrate(SceneObject& crate, const std::string& drawing)
{
    BuildFallingObject(crate, drawing);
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
