#pragma once

#include "game/scenery/interactable.h"

class WorldLabel;

namespace Korvane::Interaction {
/// A place where players can hide until the alarm is raised.
class Hidable : public Interactable {
public:
    // Set in `content/templates`.
    Ref<WorldLabel> m_Indicator;
    Ref<SceneObject> m_Eyes;              // visible while the local player hides here
    Ref<SceneObject> m_CameraPosition;    // the camera follows this object while the local player hides here

    std::string InteractMessage() const override;
    /// Shows the text "Hide": the local player can hide here.
    void ShowHideIndicator() const { SetOccupied(false); }
    /// Shows the text "Exit": the local player hides here and can come out.
    void ShowExitIndicator() const { SetOccupied(true); }

private:
    void OnStart() override { ShowHideIndicator(); }
    void OnInteract() override {}    // the mission handles `OnInteracted`
    void SetOccupied(bool isOccupied) const;
};
}
