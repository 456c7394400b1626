#pragma once

#include "engine/drawing/sprite.h"
#include "game/battle/crowd.h"
#include "game/frame/singletons.h"
#include "game/kinds/pooled_object.h"

#include <deque>

namespace Korvane {
/// Keeps the blood on walls and floors, as much of it as the player wants.
class InGameDecalManager : public SceneManager<InGameDecalManager> {
public:
    /// None where the mode keeps no blood, and in the open air.
    Ref<SceneObject> CreateWallBloodDecal(Vec2 position, Turn rotation);
    /// A drop that falls and leaves its mark where it lands.
    SceneObject& CreateFloorBloodDecalCreator(Vec2 position);
    SceneObject& CreateFloorBloodDecal(Vec2 position);
    void RemoveAllDecal();

private:
    void MakeRoom();

    std::deque<Ref<SceneObject>> m_BloodDecals;    // oldest first
    Crowd m_Drops{200};
};

/// A splash of one of several shapes and dark reds.
class BloodDecal : public Component, public IPooledObject {
public:
    std::vector<Drawing> m_BloodSprites;
    float m_Strength = 1;    // 0 to 1; fainter, it hides less of the fight

    void OnPooledObjectInstantiated() override { SetDecal(); }
    void OnPooledObjectBeforeActive() override { SetDecal(); }

private:
    void SetDecal();
};

/// A drop of blood on its way down. It meets nothing but the ground, so it isn't a body.
class FloorBloodDecalCreator : public Component {
private:
    void OnEnable() override;
    void OnFrame() override;

    float m_Speed = 0;     // units a second, downwards
    float m_Ground = 0;    // its height
};
}
