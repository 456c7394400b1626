#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane {
/// A charge that lies there and blinks. The mission says when it goes off.
class SceneryC4 : public Component {
public:
    Ref<SceneObject> m_GlowObject;    // set by the template

private:
    void OnStart() override { Start(CoBlink()); }
    Routine CoBlink()
    {
        constexpr float LitSeconds = 0.1f, DarkSeconds = 0.9f;
        for (;;) {
            m_GlowObject->SetActive(true);
            co_await Seconds(LitSeconds);
            m_GlowObject->SetActive(false);
            co_await Seconds(DarkSeconds);
        }
    }
};
}
