#pragma once

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"

#include <optional>
#include <vector>

/// Where a ray met something.
struct RayHit {
    Vec2 Point;
    float Distance = 0;         // 0 if the ray starts inside
    Ref<Collider> Part;         // the shape itself: a figure's head
    Ref<SceneObject> Object;    // who it is: the object of the body that the part belongs to
};

/// Two solid things that have just met, as one of them sees it.
struct Contact {
    Collider& Other;
    Vec2 Point;
};

/// Whether a look-up also finds triggers.
enum class Triggers : uint8_t { Ignored, Included };

/// Look-ups go by a mask of layers (see `Layers::Mask`) and find things where they are drawn.
namespace Physics {
/// The nearest hit. Rays pass through triggers.
std::optional<RayHit> Ray(Vec2 from, Vec2 direction, float length, uint32_t layers = Layers::All);
/// All hits, nearest first. A figure is hit once for each of its parts on the way.
std::vector<RayHit> RayAll(Vec2 from, Vec2 direction, float length, uint32_t layers = Layers::All);
/// All parts that reach into a circle, in the order in which they came into the scene.
std::vector<Ref<Collider>> Overlap(Vec2 center, float radius, uint32_t layers = Layers::All, Triggers triggers = Triggers::Ignored);

Vec2 Gravity();
void SetGravity(Vec2 gravity);

/// For the frame loop: the steps that are due, with all their callbacks.
void Advance();
}
