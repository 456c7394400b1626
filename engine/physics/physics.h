#pragma once

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"

#include <optional>
#include <vector>

/// A point where a ray enters a collider.
struct RayHit {
    Vec2 Point;
    float Distance = 0;         // 0 if the ray starts inside the collider
    Ref<Collider> Part;         // the collider that was hit, for example a character's head
    Ref<SceneObject> Object;    // the object of the collider's body, for example the whole character
};

/// The argument of `OnCollisionEnter`: what the component's object has collided with.
struct Contact {
    Collider& Other;
    Vec2 Point;
};

/// Whether `Overlap` also finds triggers.
enum class Triggers : uint8_t { Ignored, Included };

/// Rays and overlaps only find colliders on the layers of a mask (see `Layers::Mask`). They use the present positions of
/// the objects, even if code has moved an object since the last physics step.
namespace Physics {
/// Returns the nearest hit. Rays pass through triggers.
std::optional<RayHit> Ray(Vec2 from, Vec2 direction, float length, uint32_t layers = Layers::All);
/// Returns all hits, the nearest first. For a figure, there is a hit for each limb that the ray crosses.
std::vector<RayHit> RayAll(Vec2 from, Vec2 direction, float length, uint32_t layers = Layers::All);
/// Returns all colliders that overlap a circle, in the order of `Collider::Number`. For a figure, these are its limbs.
std::vector<Ref<Collider>> Overlap(Vec2 center, float radius, uint32_t layers = Layers::All, Triggers triggers = Triggers::Ignored);

Vec2 Gravity();
void SetGravity(Vec2 gravity);

/// Called by the frame loop: makes the physics steps that are due and calls the physics callbacks.
void Advance();
}
