#pragma once

#include "engine/core/math.h"
#include "engine/scene/scene_object.h"
#include "game/kinds/damage_info.h"

class Sprite;

namespace Korvane {
class HumanoidBaseController;

/// Adds everything that a soldier needs besides the AI or the player's controls: figure, colliders, health, armor, bars, gear. `brain` is
/// the component that controls the soldier; the object must already have it. `layer` is the physics layer.
void BuildSoldier(SceneObject& soldier, HumanoidBaseController& brain, UnitTeam team, std::string_view layer, Color tint);

/// Adds a vest, and every cosmetic item that a figure can wear. A cosmetic item stays hidden until the soldier wears it. `mesh` holds the
/// figure.
void AddClothes(SceneObject& soldier, SceneObject& mesh);

/// The places on the figure's body where it carries the weapon that isn't in its hands.
struct CarryPoints {
    Ref<SceneObject> Rifle, Pistol;
};
CarryPoints AddCarryPoints(SceneObject& mesh);

/// Adds a ballistic shield in the left hand, without a drawing. The caller sets the drawing.
Ref<Sprite> AddShield(SceneObject& mesh);
}
