#pragma once

#include "engine/drawing/sprite.h"
#include "game/battle/effect_limiter.h"
#include "game/frame/singletons.h"
#include "game/kinds/pooled_object.h"

#include <deque>

namespace Korvane {
/// Creates the blood stains on walls and floors. The player's options limit their number.
class InGameDecalManager : public SceneManager<InGameDecalManager> {
public:
    /// Puts a stain on the wall behind this position. Returns null if there is no wall, or if the mode shows no stains now.
    Ref<SceneObject> CreateWallBloodDecal(Vec2 position, Turn rotation);
    /// Creates a falling drop of blood, which calls `CreateFloorBloodDecal` where it lands.
    SceneObject& CreateFloorBloodDecalCreator(Vec2 position);
    SceneObject& CreateFloorBloodDecal(Vec2 position);
    void RemoveAllDecal();

private:
    void RemoveExcessDecal();

    std::deque<Ref<SceneObject>> m_BloodDecals;    // oldest first
    EffectLimiter m_Drops{200};                    // the falling drops of blood
};

/// A blood stain with a random shape and a random shade of red.
class BloodDecal : public Component, public IPooledObject {
public:
    std::vector<Drawing> m_BloodSprites;    // one of them is chosen at random
    float m_Opacity = 1;                    // 0 to 1

    void OnPooledObjectInstantiated() override { SetDecal(); }
    void OnPooledObjectBeforeActive() override { SetDecal(); }

private:
    void SetDecal();
};

/// A falling drop of blood. It only collides with the ground, so it moves without the physics engine.
class FloorBloodDecalCreator : public Component {
private:
    void OnEnable() override;
    void OnFrame() override;

    float m_Speed = 0;           // units a second, downwards
    float m_GroundHeight = 0;    // y position of the ground below
};
}
