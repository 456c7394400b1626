#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane {
/// A planted bomb with a blinking light. The mission decides when it explodes.
class SceneryC4 : public Component {
public:
    Ref<SceneObject> m_GlowObject;    // the light; set in `content/templates`

private:
    void OnStart() override { Start(CoBlink()); }
    Routine CoBlink()
    {
        constexpr float LitSeconds = 0.1f;
        constexpr float DarkSeconds = 0.9f;
        while (true) {
            m_GlowObject->SetActive(true);
            co_await Seconds(LitSeconds);
            m_GlowObject->SetActive(false);
            co_await Seconds(DarkSeconds);
        }
    }
};
}
