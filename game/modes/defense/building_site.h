#pragma once

#include "game/characters/base_character_controller.h"

namespace Korvane {
/// A site on which one building can stand. Hides the picture of the empty site while there is a building, and shows an icon while it is
/// being repaired. The master creates the building and sends the state to the other machines.
class BuildingSite : public NetworkComponent {
public:
    // Set in `content/templates`.
    Ref<SceneObject> m_EmptySitePicture;
    Ref<SceneObject> m_RepairIcon;

    /// Null while the site is empty.
    BaseCharacterController* Construction() const { return m_Construction.Get(); }
    /// Called by the master: connects a new building with this site and tells all machines.
    void SetConstruction(BaseCharacterController& construction, bool facesLeft);
    void SetRepairing(bool isRepairing) { m_IsRepairing = isRepairing; }
    /// Raised on the master when the building was destroyed.
    Event<>& OnDestroyed() { return m_OnDestroyed; }

    void WriteState(StateWriter& state) override { state.Write(m_IsRepairing); }
    void ReadState(StateReader& state) override { m_IsRepairing = state.Read<bool>(); }

private:
    void OnCreate() override;
    void OnFrame() override;
    void SyncConstructed(int viewID, bool facesLeft);
    void SyncDestroyed();

    Ref<BaseCharacterController> m_Construction;
    bool m_IsRepairing = false;
    Event<> m_OnDestroyed;
};
}
