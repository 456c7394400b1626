#pragma once

#include "engine/scene/component.h"

class WorldLabel;

namespace Korvane::Weapon {
class WeaponBase;
}

namespace Korvane {
/// Makes the player at this machine whole again when he steps up to it, and then needs its time.
class ResupplyCabinet : public Component {
public:
    Ref<WorldLabel> m_ResupplyCabinetText;    // set by the template
    float m_UseDistance = 1;                  // units
    bool m_IsHeld = true;                     // set by the capture point that it belongs to, if it does

    bool IsReady() const { return m_IsHeld && m_CanUse; }
    float RechargeSeconds() const { return m_CanUse ? 0 : m_CurrentRechargeTime; }
    void Resupply();

private:
    void OnFrame() override;
    static void RefillSupplies();

    bool m_CanUse = false;
    float m_CurrentRechargeTime = 0;    // seconds
};
}
