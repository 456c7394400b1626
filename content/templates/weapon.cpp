// One template for each weapon. It has the name of the weapon's item. Disposable launchers have a second template, for the empty tube.

#include "content/templates/drawn_parts.h"
#include "content/templates/figure.h"
#include "content/templates/smoke.h"
#include "content/templates/thick_line.h"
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
/// Adds the empty child `childName` at a point of the drawing, or at the position `fallback` if the drawing has no such point.
void AddPoint(SceneObject& sprite, const Drawing& drawing, std::string_view point, const std::string& childName, Vec2 fallback)
{
    sprite.AddChild(childName).SetLocalPosition(drawing.Point(point).value_or(fallback));
}

/// Returns the names of the points where a gadget may be mounted, the preferred one first: not every weapon's drawing has all of them.
/// Returns no names for gadgets that aren't visible on the weapon, such as special ammo.
std::vector<const char*> MountingPoints(const ItemEntry& gadget)
{
    using Position = Weapon::WeaponAttachmentPosition;
    switch (gadget.Position) {
    case Position::Sight: return {"sight"};
    case Position::Muzzle: return {"barrel", "muzzle"};
    case Position::HandGuard: return {"laser"};
    case Position::Grip: return {"underbarrel", "grip-left"};
    case Position::Magazine:
        if (gadget.Value == Equipment::WeaponGadget_Magpull)
            return {"magpull", "magazine"};
        return {"magazine"};
    case Position::Stock: return {"stock"};
    case Position::Body: return {"body"};
    default: return {};
    }
}

void AddLaserBeam(SceneObject& gadget, uint32_t color)
{
    constexpr float length = 6, width = 0.015f;    // units
    auto& beam = gadget.AddChild("Beam");
    const auto line = AddThickLine(beam, {0.1f, 0}, {length, 0}, width, Figure::Weapon - 1);
    line->SetTint(Color::Hex(color, 0.45f));
    line->SetRimWidth(0);
}

/// Builds a launcher or shotgun that is mounted below the barrel of a weapon.
void BuildSubWeapon(SceneObject& gadget, const ItemEntry& item)
{
    const auto nameWithoutKind = item.Name.substr(item.Name.find('_') + 1);    // without "WeaponGadget_"
    const auto picture = "attachments/" + DrawingName(nameWithoutKind);
    AddParts(gadget.AddChild("Sprite"), picture, DrawOrder::Weapons, Figure::Weapon + 1);
    gadget.Add<Animator>("weapon");    // opens the launcher while it is being reloaded
}

/// Builds a gadget that is mounted on a weapon, at a position on the weapon's drawing.
void BuildGadget(SceneObject& gadget, const ItemEntry& item, Vec2 position)
{
    gadget.SetLocalPosition(position);
    if (item.Marks.IsSubWeapon) {
        BuildSubWeapon(gadget, item);
        return;
    }
    gadget.Add<Sprite>(ItemIcon(item), DrawOrder::Weapons, Figure::Weapon + 1);
    constexpr uint32_t green = 0x7dff6a, red = 0xff3b30;
    const bool hasLaser = item.Name.find("Laser") != item.Name.npos;
    const bool isInfrared = item.Value == Equipment::WeaponGadget_LaserSightIR;
    if (hasLaser)
        AddLaserBeam(gadget, isInfrared ? green : red);    // infrared light looks green through a night vision device
}

/// Returns where a gadget is mounted on the drawing of a weapon. Returns nothing if the gadget isn't visible there.
std::optional<Vec2> FindMountingPosition(const ItemEntry& gadget, const Drawing& weapon)
{
    for (const auto* point : MountingPoints(gadget)) {
        if (const auto position = weapon.Point(point))
            return position;
    }
    return {};
}

/// Adds all gadgets that can be mounted on the weapon and are visible there, as hidden children. Each is built when it is first shown.
void AddGadgets(SceneObject& sprite, const ItemEntry& weapon, const Drawing& drawing)
{
    auto& gadgets = sprite.AddChild("Gadgets");
    for (const auto gadgetType : MountableGadgets(weapon.Value)) {
        const auto& gadget = *FindItem(gadgetType);
        const auto position = FindMountingPosition(gadget, drawing);
        if (position)
            gadgets.AddLazyChild(std::string(gadget.Name),
                                 [&gadget, position](SceneObject& child) { BuildGadget(child, gadget, *position); });
    }
}

/// Builds three flames, of which each shot shows one, and their glow. Long weapons have larger flames.
void BuildMuzzleflash(SceneObject& flash, float weaponLength)
{
    const float size = std::clamp(weaponLength * 0.8f, 0.7f, 1.5f);
    constexpr int inFrontOfWeapon = Figure::Weapon + 1;
    for (const char* name : {"muzzle_1", "muzzle_2", "muzzle_3"}) {
        auto& flame = flash.AddChild(name);
        flame.SetLocalScale(size);
        flame.Add<Sprite>(Drawing(std::string("effects/") + name), DrawOrder::Effects, inFrontOfWeapon);
    }
    ParticleStyle glow;
    glow.Burst = 1;    // a single large particle
    glow.Life = {0.05f, 0.05f};
    glow.Speed = {0, 0};
    glow.Size = {1.7f * size, 1.5f * size};    // at the start and at the end
    glow.StartColor = Color::Hex(0xffa53a, 0.55f);
    glow.EndColor = Color::Hex(0xffa53a, 0.3f);
    glow.Glows = true;
    flash.Add<Particles>(glow);
}

/// Builds the fire at the muzzle of a flamethrower. It is only an effect: the damage comes from the projectiles.
void BuildContinuousFire(SceneObject& fire)
{
    fire.Add<Particles>(ParticleStyle{.Burst = NoBurst,
                                      .Rate = 90,
                                      .Life = {0.12f, 0.3f},    // shortest and longest, in seconds
                                      .Speed = {5, 9},          // lowest and highest, in units per second
                                      .Direction = 0,           // forwards
                                      .Spread = 9,              // degrees
                                      .Size = {0.1f, 0.5f},     // at the start and at the end
                                      .StartColor = Color::Hex(0xffe08a),
                                      .EndColor = Color::Hex(0xff5a1f, 0),
                                      .Glows = true});
}

constexpr Equipment DisposableLaunchers[] = {Equipment::Weapon_M72,    Equipment::Weapon_AT4,   Equipment::Weapon_LAW80,
                                             Equipment::Weapon_MBTLAW, Equipment::Weapon_RGW60, Equipment::Weapon_ScifiRocketLauncher};

/// Builds the empty tube that falls to the ground after the only shot of a disposable launcher.
void BuildUsedLauncher(SceneObject& tube, const ItemEntry& item)
{
    const Drawing drawing(InHandDrawingName(item));
    tube.SetLayer(Layers::Index("Debris"));
    tube.Add<Body>()->SetMass(1);
    tube.Add<BoxCollider>(drawing.Bounds().Size(), drawing.Bounds().Center())->m_Bounce = 0.2f;
    tube.Add<Sprite>(drawing);
}

/// Adds the points where the hands hold the weapon, and the one where it ejects cartridge cases.
void AddHandlingPoints(SceneObject& sprite, const Drawing& drawing)
{
    const Vec2 defaultCasePoint{0.05f, 0.06f}, defaultRightGrip{0, 0}, defaultLeftGrip{drawing.Bounds().Max.x * 0.5f, 0.02f};
    AddPoint(sprite, drawing, "case", "CasePoint", defaultCasePoint);
    AddPoint(sprite, drawing, "grip-right", "GripR", defaultRightGrip);
    AddPoint(sprite, drawing, "grip-left", "GripL", defaultLeftGrip);
}

SceneObject& AddHiddenChild(SceneObject& parent, const char* name, Vec2 position)
{
    auto& child = parent.AddChild(name);
    child.SetLocalPosition(position);
    child.SetActive(false);
    return child;
}

/// Builds a weapon. Its body and its collider are used only while it lies on the ground.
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
        return;    // bare hands, as in `Weapon_Zombie`
    const Drawing drawing(name);
    AddParts(sprite, name, DrawOrder::Weapons, Figure::Weapon);
    weapon.Add<Animator>("weapon");
    const Rect bounds = drawing.Bounds();
    const Vec2 muzzle = drawing.Point("muzzle").value_or(Vec2{bounds.Max.x, 0.05f});
    sprite.AddChild("Muzzle").SetLocalPosition(muzzle);
    AddHandlingPoints(sprite, drawing);
    AddGadgets(sprite, item, drawing);
    BuildMuzzleflash(AddHiddenChild(sprite, "Muzzleflash", muzzle), bounds.Size().x);
    if (data.m_ContinuousFireWeapon)
        BuildContinuousFire(AddHiddenChild(sprite, "ContinuousFire", muzzle));
    sprite.AddChild("Collider").Add<BoxCollider>(bounds.Size(), bounds.Center());
}

const std::deque<Template> Weapons = [] {
    std::deque<Template> templates;    // not a vector: a template can't be moved
    for (const auto& item : Items()) {
        if (item.Kind == ItemKind::Weapon || item.Marks.IsSubWeapon)
            templates.emplace_back(std::string(item.Name), [&item](SceneObject& weapon) { BuildWeapon(weapon, item); });
        if (std::ranges::count(DisposableLaunchers, item.Value)) {
            constexpr std::string_view prefix = "Weapon_";
            // The tube of "Weapon_M72" is called "UsedM72".
            const std::string tubeName = "Used" + std::string(item.Name.substr(prefix.size()));
            templates.emplace_back(tubeName, [&item](SceneObject& tube) { BuildUsedLauncher(tube, item); });
        }
    }
    return templates;
}();
}
}
