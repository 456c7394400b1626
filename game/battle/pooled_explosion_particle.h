#pragma once

#include "engine/core/random.h"
#include "engine/scene/scene_object.h"
#include "game/kinds/pooled_object.h"

namespace Korvane {
/// An explosion effect with several variants. Each time it is taken from its pool, one of them is chosen at random.
class PooledExplosionParticle : public Component, public IPooledObject {
public:
    Ref<SceneObject> m_SubParticles;    // set in `content/templates`; each child is a variant

    void OnPooledObjectBeforeActive() override
    {
        Object().SetLocalScale(1);    // its last use may have changed the scale
        const auto variants = m_SubParticles->Children();
        const auto& chosen = EffectRandom::Pick(variants);
        for (const auto& variant : variants)
            variant->SetActive(variant == chosen);
    }
};
}
