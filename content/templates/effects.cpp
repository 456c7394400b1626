// Templates of short-lived objects in battles: blood, numbers, cartridge cases. Each has a pool with the name of the template.

#include "content/templates/gear.h"
#include "content/templates/thick_line.h"
#include "engine/drawing/particles.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/streak.h"
#include "engine/drawing/world_label.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/scene/template.h"
#include "engine/sound/audio_source.h"
#include "game/battle/ejected_case.h"
#include "game/battle/in_game_decal_manager.h"
#include "game/characters/copy_transform.h"
#include "game/characters/cosmetic_controller.h"

namespace Korvane {
namespace {
using Form = ParticleStyle::Form;

constexpr Color Blood = Color::Hex(0xb3201f);
constexpr float NumberHeight = 2.75f;    // units above the character's feet, and so above the health bar

/// Returns the height of the ground below a position. Without ground there, returns a height far below the position.
float GroundHeightBelow(Vec2 position)
{
    constexpr float maxDistance = 20;    // units
    const auto ground = Physics::Ray(position, {0, -1}, maxDistance, Layers::Mask("Ground"));
    return ground ? ground->Point.y : position.y - maxDistance;
}

/// Adds drops of blood that fly in all directions. `maxSpeed` is the speed of the fastest ones, in units a second.
void AddBlood(SceneObject& object, int drops, float maxSpeed)
{
    ParticleStyle style;
    style.Shape = Form::Dot;
    style.Burst = drops;
    style.Life = {0.2f, 0.42f};                   // shortest and longest, in seconds
    style.Speed = {maxSpeed * 0.3f, maxSpeed};    // lowest and highest, in units per second
    style.Gravity = 9;
    style.Size = {0.13f, 0.05f};              // at the start and at the end
    style.GroundBelow = GroundHeightBelow;    // the drops disappear when they reach the ground
    style.StartColor = Blood;
    style.EndColor = Color::Hex(0x7d1413, 0.7f);
    object.Add<Particles>(style);
}

/// Lets an object fall, bounce and come to rest on the ground.
void MakeDebris(SceneObject& object, Vec2 size, float mass)
{
    object.SetLayer(Layers::Index("Debris"));
    object.Add<Body>()->SetMass(mass);
    const auto collider = object.Add<BoxCollider>(size);
    collider->m_Bounce = 0.35f;
    collider->m_Friction = 0.6f;
}

/// Builds a spent cartridge case, or another small part that a weapon ejects.
void BuildCase(SceneObject& object, float length, float thickness, Color tint)
{
    const Vec2 leftEnd{-length / 2, 0}, rightEnd{length / 2, 0};
    object.Add<EjectedCase>();
    const auto line = AddThickLine(object, leftEnd, rightEnd, thickness);
    line->SetTint(tint);
    line->SetRimWidth(thickness * 0.15f);
}

/// Builds a text that rises above a character and fades. `text` is empty if the game sets the text when the object appears, for example the
/// damage of a hit.
void BuildRisingText(SceneObject& object, float size, Color tint, const std::string& text)
{
    object.Add<Animator>("number");    // lets the child "Text" rise and fade
    auto& child = object.AddChild("Text");
    child.SetLocalPosition({0, NumberHeight});
    const auto label = child.Add<WorldLabel>("", size);
    label->m_Style.Outline = 0.025f;
    label->SetTint(tint);
    label->SetText(text);    // only after the outline, which would otherwise have no effect
}

/// Builds a bloodstain that shows one of the drawings. `opacity` is from 0 to 1.
void BuildDecal(SceneObject& decal, std::vector<std::string_view> drawings, float opacity = 1)
{
    decal.Add<Sprite>(Drawing(), DrawOrder::Decals);    // `BloodDecal` chooses the drawing
    const auto blood = decal.Add<BloodDecal>();
    blood->m_Opacity = opacity;
    for (const auto name : drawings)
        blood->m_BloodSprites.emplace_back(name);
}

/// Builds an arm or a leg that was torn off a figure.
void BuildTornOffLimb(SceneObject& limb, float length, float width)
{
    constexpr float mass = 1;
    const Vec2 upperEnd{0, length / 2}, lowerEnd{0, -length / 2};
    MakeDebris(limb, {width, length}, mass);
    AddThickLine(limb, upperEnd, lowerEnd, width);
}

/// Builds a head that was torn off a figure. `CosmeticController` shows the hat that the figure wore.
void BuildTornOffHead(SceneObject& head)
{
    constexpr float diameter = 0.39f;    // units
    constexpr float mass = 1;
    MakeDebris(head, {diameter, diameter}, mass);
    AddDisc(head, diameter);
    auto& hats = head.AddChild("Hats");
    AddHiddenGear(hats, ItemKind::Hat);
    head.Add<CosmeticController>()->m_HeadCosmeticsParent = hats;
}

/// Builds the disc that remains on a figure where a limb was torn off.
void BuildStump(SceneObject& stump)
{
    constexpr float diameter = 0.15f, rimWidth = 0.03f;    // units
    constexpr int drawLevel = 3;
    AddDisc(stump, diameter, drawLevel)->SetRimWidth(rimWidth);
}

/// Builds an object from which blood spurts until it is removed. It follows another object, such as a wounded body part.
void BuildFollowingBlood(SceneObject& object)
{
    ParticleStyle style;
    style.Shape = Form::Dot;
    style.Burst = 8;               // drops at the start
    style.Rate = 26;               // drops per second, in addition to those of the start
    style.Life = {0.3f, 0.6f};     // shortest and longest, in seconds
    style.Speed = {0.6f, 2.6f};    // lowest and highest, in units per second
    style.Gravity = 9;
    style.Size = {0.1f, 0.04f};               // at the start and at the end
    style.GroundBelow = GroundHeightBelow;    // the drops disappear when they reach the ground
    style.StartColor = Blood;
    style.EndColor = Color::Hex(0x7d1413, 0.6f);
    object.Add<Particles>(style);
    object.Add<Utility::CopyTransform>();
}

const Template Templates[] = {
    {"BloodSplatter", [](SceneObject& o) { AddBlood(o, 9, 3.4f); }},
    {"AmputatedBloodSplatter", BuildFollowingBlood},
    {"ExplodedGoreBloodSplatter", BuildFollowingBlood},
    {"HealImpact",
     [](SceneObject& object) {
         ParticleStyle style;
         style.Burst = 10;
         style.Speed = {0.4f, 1.4f};
         style.Gravity = -2;
         style.Life = {0.5f, 1.1f};
         style.Size = {0.2f, 0.05f};
         style.StartColor = Color::Hex(0x43d17a);
         style.EndColor = Color::Hex(0xbfffd6, 0);
         object.Add<Particles>(style);
     }},
    {"FlameHit",
     [](SceneObject& object) {
         ParticleStyle style;
         style.Burst = 4;
         style.Rate = 30;
         style.Radius = 0.25f;
         style.Speed = {0.5f, 1.6f};
         style.Spread = 50;
         style.Life = {0.3f, 0.7f};
         style.Size = {0.5f, 0.1f};
         style.StartColor = Color::Hex(0xffb14a, 0.8f);
         style.EndColor = Color::Hex(0xff3a12, 0);
         style.Glows = true;
         object.Add<Particles>(style);
     }},
    {"GoreFlesh",
     [](SceneObject& object) {
         MakeDebris(object, {0.1f, 0.08f}, 1);
         object.Add<Sprite>(Drawing("effects/flesh"), DrawOrder::Effects);
     }},
    {"GoreArm", [](SceneObject& o) { BuildTornOffLimb(o, 0.55f, 0.17f); }},
    {"GoreLeg", [](SceneObject& o) { BuildTornOffLimb(o, 0.6f, 0.19f); }},
    {"GoreHead", BuildTornOffHead},
    {"GoreHeadRipped", BuildTornOffHead},
    {"StumpNeck", BuildStump},
    {"StumpArm", BuildStump},
    {"StumpLeg", BuildStump},
    {"WallBloodDecal",
     [](SceneObject& o) { BuildDecal(o, {"effects/blood_wall_1", "effects/blood_wall_2", "effects/blood_wall_3"}, 0.45f); }},
    {"FloorBloodDecal", [](SceneObject& o) { BuildDecal(o, {"effects/blood_floor_1", "effects/blood_floor_2"}); }},
    {"FloorBloodDecalCreator",
     [](SceneObject& object) {
         AddDisc(object, 0.07f)->SetTint(Blood);
         object.Add<FloorBloodDecalCreator>();
     }},
    {"BulletTracer", [](SceneObject& o) { o.Add<Streak>(); }},
    {"DistanceSound", [](SceneObject& o) { o.Add<AudioSource>()->SetPositional(true); }},
    {"DamageText", [](SceneObject& o) { BuildRisingText(o, 0.34f, Color::Hex(0xeef3f7), ""); }},
    {"CriticalDamageText", [](SceneObject& o) { BuildRisingText(o, 0.5f, Color::Hex(0xffb02e), ""); }},
    {"DodgeText", [](SceneObject& o) { BuildRisingText(o, 0.36f, Color::Hex(0x69b7ff), "Dodge"); }},
    {"CashText", [](SceneObject& o) { BuildRisingText(o, 0.36f, Color::Hex(0x7fd7a3), ""); }},
    {"PistolCase", [](SceneObject& o) { BuildCase(o, 0.07f, 0.035f, Color::Hex(0xd9a441)); }},
    {"RifleCase", [](SceneObject& o) { BuildCase(o, 0.11f, 0.04f, Color::Hex(0xd9a441)); }},
    {"ShotgunCase", [](SceneObject& o) { BuildCase(o, 0.12f, 0.06f, Color::Hex(0xc0392b)); }},
    {"AmmoLinker", [](SceneObject& o) { BuildCase(o, 0.05f, 0.04f, Color::Hex(0x59636d)); }},
    {"GrenadeCase", [](SceneObject& o) { BuildCase(o, 0.14f, 0.1f, Color::Hex(0xb9b5a0)); }},
    {"M1Garand_EmptyClip", [](SceneObject& o) { BuildCase(o, 0.09f, 0.09f, Color::Hex(0x59636d)); }},
    {"GrenadeSafetyPin", [](SceneObject& o) { BuildCase(o, 0.06f, 0.03f, Color::Hex(0x93a3b1)); }},
    {"120mmCase", [](SceneObject& o) { BuildCase(o, 0.5f, 0.16f, Color::Hex(0xc79a3c)); }},
    {"25mmCase", [](SceneObject& o) { BuildCase(o, 0.24f, 0.08f, Color::Hex(0xc79a3c)); }},
};
}
}
