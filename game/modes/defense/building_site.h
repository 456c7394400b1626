#pragma once

#include "game/characters/base_character_controller.h"

namespace Korvane {
/// Where one thing can stand: while it does, the empty site is hidden, and a sign shows whether it is being mended. The master
/// puts it there, and everybody sees it.
class BuildingSite : public NetworkComponent {
public:
    // Set by the template.
    Ref<SceneObject> m_ShopSprite;    // the empty site
    Ref<SceneObject> m_RepairIcon;

    BaseCharacterController* Construction() const { return m_Construction.Get(); }
    /// For the master.
    void Put(BaseCharacterController& construction, bool facesLeft);
    void ShowRepair(bool isRepairing) { m_IsRepairing = isRepairing; }
    /// It fell. On the master.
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
