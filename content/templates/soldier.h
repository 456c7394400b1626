#pragma once

#include "engine/core/math.h"
#include "engine/scene/scene_object.h"
#include "game/kinds/damage_info.h"

namespace Korvane {
class HumanoidBaseController;
}
class Sprite;

namespace Korvane {
/// Builds the body of a soldier around his will: the figure, health and armour, what is shot and what falls, bars, gear.
/// `brain` is already on the object.
void BuildSoldier(SceneObject& soldier, HumanoidBaseController& brain, UnitTeam team, std::string_view layer, Color tint);

/// What a figure can wear: hats, packs, a vest.
void AddDress(SceneObject& soldier, SceneObject& mesh);

/// Where a figure carries the weapon that isn't in its hands.
struct Holsters {
    Ref<SceneObject> Rifle, Pistol;
};
Holsters AddHolsters(SceneObject& mesh);

/// What a figure holds before itself. Its carrier paints it.
Ref<Sprite> AddShield(SceneObject& mesh);
}
