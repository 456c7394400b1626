#pragma once

#include "game/player/support_units.h"

namespace Korvane {
/// The soldiers who escort a field officer. The player chooses the kind of the first one. With the perk's privilege there is a second,
/// heavily armed one. The allies spawn and die with the player. An ally who is killed alone respawns after some time. The ability button
/// sends each ally to the other side of the player.
class EscortingAllies : public SupportUnits {
public:
    EscortingAllies();

private:
    void OnCreate() override;
    void OnFrame() override;
    void Use(const PlayerKit& kit) override;
    void OnUnitDead(size_t slot) override;
    void RequestMissingAllies();
    Routine CoRespawn(size_t slot);
    void HandleTeleport(Vec2 position);

    // These functions run on the master.
    void UpdateAllies();
    void SpawnEscortingAlly(float playerMoveSpeed);
    void SpawnPrivilegeEscortingAlly(float playerMoveSpeed);
    void SwitchAllyPosition(float positionOffset);
    void TeleportAllies(Vec2 position);

    std::array<bool, MaxUnits> m_IsRequested{};    // whether each ally was requested from the master in this life
    std::array<RoutineHandle, MaxUnits> m_CoRespawn;
    /// Where the first ally walks, in units to the right of the player. The second ally walks on the opposite side.
    float m_EscortingAllyPosition;
};
}
