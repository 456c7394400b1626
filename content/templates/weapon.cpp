// A template for each weapon of the table, under its item's name.

#include "content/templates/drawn_parts.h"
#include "content/templates/figure.h"
#include "engine/drawing/limb.h"
#include "engine/drawing/particles.h"
#include "engine/drawing/sprite.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"
#include "game/battle/pooled_audio_source.h"
#include "game/equipment/item_drawings.h"
#include "game/equipment/item_table.h"
#include "game/kinds/items.h"
#include "game/weapons/weapon_base.h"
#include "game/weapons/weapon_effects.h"
#include "game/weapons/weapon_reload.h"
#include "game/weapons/weapon_table.h"

#include <algorithm>

namespace Korvane {
namespace {
void AddPoint(SceneObject& sprite, const Drawing& drawing, std::string_view point, const std::string& name, Vec2 otherwise)
{
    sprite.AddChild(name).SetLocalPosition(drawing.Point(point).value_or(otherwise));
}

/// Where a gadget sits: the first of these points that the weapon's drawing has.
std::vector<const char*> MountingPoints(const ItemEntry& gadget)
{
    using Place = Weapon::WeaponAttachmentPosition;
    switch (gadget.Position) {
    case Place::Sight: return {"sight"};
    case Place::Muzzle: return {"barrel", "muzzle"};
    case Place::HandGuard: return {"laser"};
    case Place::Grip: return {"underbarrel", "grip-left"};
    case Place::Magazine: return {gadget.Value == Equipment::WeaponGadget_Magpull ? "magpull" : "magazine", "magazine"};
    case Place::Stock: return {"stock"};
    case Place::Body: return {"body"};
    default: return {};
    }
}

void BuildGadget(SceneObject& gadget, const ItemEntry& item, Vec2 place)
{
    gadget.SetLocalPosition(place);
    if (item.Marks.IsLauncher) {    // it opens to be loaded
        const auto picture = "attachments/" + DrawingName(item.Name.substr(item.Name.find('_') + 1));
        AddParts(gadget.AddChild("Sprite"), picture, DrawOrder::Weapons, Figure::Weapon + 1);
        gadget.Add<Animator>("weapon");
        return;
    }
    gadget.Add<Sprite>(ItemIcon(item), DrawOrder::Weapons, Figure::Weapon + 1);
    if (item.Name.find("Laser") == item.Name.npos)
        return;
    constexpr float BeamLength = 6, BeamWidth = 0.015f;    // units
    auto& beam = gadget.AddChild("Beam");
    beam.Add<Limb>(std::vector<Limb::Joint>{{beam, {0.1f, 0}}, {beam, {BeamLength, 0}}}, BeamWidth, Figure::Weapon - 1)
        ->SetTint(Color::Hex(item.Value == Equipment::WeaponGadget_LaserSightIR ? 0x7dff6a : 0xff3b30, 0.45f));
    beam.Get<Limb>()->SetRim(0);
}

/// All that fits and can be seen, each built when it is first fitted.
void AddGadgets(SceneObject& sprite, const ItemEntry& weapon, const Drawing& drawing)
{
    auto& gadgets = sprite.AddChild("Gadgets");
    for (const auto fitting : MountableGadgets(weapon.Value)) {
        const auto& gadget = *FindItem(fitting);
        for (const auto* point : MountingPoints(gadget)) {
            if (const auto place = drawing.Point(point)) {
                gadgets.AddChildLater(std::string(gadget.Name), [&gadget, place](SceneObject& o) { BuildGadget(o, gadget, *place); });
                break;
            }
        }
    }
}

/// A tongue of fire, another one each time, and its glow. Long weapons have larger ones.
void BuildMuzzleflash(SceneObject& flash, float weaponLength)
{
    const float size = std::clamp(weaponLength * 0.8f, 0.7f, 1.5f);
    for (const char* name : {"muzzle_1", "muzzle_2", "muzzle_3"}) {
        auto& tongue = flash.AddChild(name);
        tongue.SetLocalScale(size);
        tongue.Add<Sprite>(Drawing(std::string("effects/") + name), DrawOrder::Effects, Figure::Weapon + 1);
    }
    ParticleStyle glow;
    glow.Burst = 1;
    glow.Life = {0.05f, 0.05f};
    glow.Speed = {0, 0};
    glow.Size = {1.7f * size, 1.5f * size};
    glow.Birth = Color::Hex(0xffa53a, 0.55f);
    glow.End = Color::Hex(0xffa53a, 0.3f);
    glow.Glows = true;
    flash.Add<Particles>(glow);
}

/// What comes out of a flame thrower, before the flames that hurt fly on.
void BuildContinuousFire(SceneObject& fire)
{
    fire.Add<Particles>(ParticleStyle{.Burst = 0,
                                      .Rate = 90,
                                      .Life = {0.12f, 0.3f},
                                      .Speed = {5, 9},
                                      .Direction = 0,
                                      .Spread = 9,
                                      .Size = {0.1f, 0.5f},
                                      .Birth = Color::Hex(0xffe08a),
                                      .End = Color::Hex(0xff5a1f, 0),
                                      .Glows = true});
}

constexpr Equipment DisposableLaunchers[] = {Equipment::Weapon_M72,    Equipment::Weapon_AT4,   Equipment::Weapon_LAW80,
                                             Equipment::Weapon_MBTLAW, Equipment::Weapon_RGW60, Equipment::Weapon_ScifiRocketLauncher};

/// The tube that somebody throws away after its only shot.
void BuildUsedLauncher(SceneObject& tube, const ItemEntry& item)
{
    const Drawing drawing(InHandDrawingName(item));
    tube.SetLayer(Layers::Index("Debris"));
    tube.Add<Body>()->SetMass(1);
    tube.Add<BoxCollider>(drawing.Bounds().Size(), drawing.Bounds().Center())->m_Bounce = 0.2f;
    tube.Add<Sprite>(drawing);
}

void BuildWeapon(SceneObject& weapon, const ItemEntry& item)
{
    weapon.SetLayer(Layers::Index("Debris"));
    const auto& data = Weapon::WeaponTable::Instance().Named(item.Name);
    weapon.Add<Weapon::WeaponBase>(data);
    weapon.Add<Weapon::WeaponEffects>();
    weapon.Add<Weapon::WeaponReload>();
    weapon.Add<PooledAudioSource>();
    weapon.Add<Body>()->SetMass(3);

    const std::string name = InHandDrawingName(item);
    auto& sprite = weapon.AddChild("Sprite");
    if (!Drawing::Exists(name))
        return;    // bare hands
    const Drawing drawing(name);
    AddParts(sprite, name, DrawOrder::Weapons, Figure::Weapon);
    weapon.Add<Animator>("weapon");
    const Rect bounds = drawing.Bounds();
    AddPoint(sprite, drawing, "muzzle", "Muzzle", {bounds.Max.x, 0.05f});
    AddPoint(sprite, drawing, "case", "CasePoint", {0.05f, 0.06f});
    AddPoint(sprite, drawing, "grip-right", "GripR", {});
    AddPoint(sprite, drawing, "grip-left", "GripL", {bounds.Max.x * 0.5f, 0.02f});
    AddGadgets(sprite, item, drawing);
    auto& flash = sprite.AddChild("Muzzleflash");
    flash.SetLocalPosition(drawing.Point("muzzle").value_or(Vec2{bounds.Max.x, 0.05f}));
    flash.SetActive(false);
    BuildMuzzleflash(flash, bounds.Size().x);
    if (data.m_ContinuousFireWeapon) {
        auto& fire = sprite.AddChild("ContinuousFire");
        fire.SetLocalPosition(flash.LocalPosition());
        fire.SetActive(false);
        BuildContinuousFire(fire);
    }
    sprite.AddChild("Collider").Add<BoxCollider>(bounds.Size(), bounds.Center());
}

const std::deque<Template> Weapons = [] {
    std::deque<Template> templates;
    for (const auto& item : Items()) {
        if (item.Kind == ItemKind::Weapon || item.Marks.IsLauncher)
            templates.emplace_back(std::string(item.Name), [&item](SceneObject& weapon) { BuildWeapon(weapon, item); });
        if (std::ranges::count(DisposableLaunchers, item.Value))
            templates.emplace_back("Used" + std::string(item.Name.substr(std::string_view("Weapon_").size())),
                                   [&item](SceneObject& tube) { BuildUsedLauncher(tube, item); });
    }
    return templates;
}();
}
}
