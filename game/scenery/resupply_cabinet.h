#pragma once

#include "engine/scene/component.h"
#include "game/kinds/equipment.h"

class WorldLabel;

namespace Korvane {
class PlayerController;

/// Heals and resupplies the local player when the player comes near. Then it has to recharge, on this machine only: it may still be ready
/// for other players.
class ResupplyCabinet : public Component {
public:
    Ref<WorldLabel> m_ResupplyCabinetText;    // set in `content/templates`
    float m_UseDistance = 1;                  // units
    bool m_IsCaptured = true;    // whether the players hold the capture point that the cabinet belongs to; true if there is none

    bool IsReady() const { return m_IsCaptured && m_CanUse; }
    /// Returns the seconds until the cabinet can be used again.
    float RechargeSeconds() const { return m_CanUse ? 0 : m_CurrentRechargeTime; }
    void Resupply();

    // The shooting range uses these steps, too.
    /// Plays the same sounds as if the player had picked up an item of each kind.
    static void PlayResupplySounds();
    static void ShowResupplyEffects();
    /// Returns the grenade that the player has chosen. A player who has chosen none gets frag grenades.
    static Equipment GetGrenade(const PlayerController& player);

private:
    void OnFrame() override;
    void UpdateCountdown();
    static void RefillSupplies();

    bool m_CanUse = false;              // becomes true in the first frame, because nothing has to recharge yet
    float m_CurrentRechargeTime = 0;    // seconds until the cabinet can be used again
};
}
