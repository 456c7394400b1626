#pragma once

#include "engine/core/random.h"
#include "engine/scene/scene_object.h"
#include "game/kinds/pooled_object.h"

namespace Korvane {
/// An explosion that has several looks: each time another one is seen.
class PooledExplosionParticle : public Component, public IPooledObject {
public:
    Ref<SceneObject> m_SubParticles;    // set by the template: each child is a look

    void OnPooledObjectBeforeActive() override
    {
        Object().SetLocalScale(1);    // the last one may have been a tank's
        const auto looks = m_SubParticles->Children();
        const auto& chosen = EffectRandom::Pick(looks);
        for (const auto& look : looks)
            look->SetActive(look == chosen);
    }
};
}
