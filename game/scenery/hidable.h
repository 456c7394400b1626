#pragma once

#include "game/scenery/interactable.h"

class WorldLabel;

namespace Korvane::Interaction {
/// A place where a player disappears, until the alarm.
class Hidable : public Interactable {
public:
    // Set by the template.
    Ref<WorldLabel> m_Indicator;
    Ref<SceneObject> m_Eyes;              // of the player who is in there
    Ref<SceneObject> m_CameraPosition;    // what he sees meanwhile

    std::string InteractMessage() const override;
    void ShowHideIndicator() const { Show(false); }
    void ShowExitIndicator() const { Show(true); }

private:
    void OnStart() override { ShowHideIndicator(); }
    void OnInteract() override {}    // the mission listens
    void Show(bool isInside) const;
};
}
