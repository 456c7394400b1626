#pragma once

#include "game/player/support_units.h"

namespace Korvane {
/// The soldiers who walk beside a field officer: one of the kind that he has chosen, and for the privileged a second, heavily
/// armed one. They come with him, fall with him, and come back after a while. His button lets them change sides.
class EscortingAllies : public SupportUnits {
public:
    EscortingAllies();

private:
    void OnCreate() override;
    void OnFrame() override;
    void Use(const PlayerKit& kit) override;
    void OnUnitDead(size_t place) override;
    void AskForAllies();
    Routine CoRespawn(size_t place);
    void HandleTeleport(Vec2 position);

    // On the master.
    void LeadAllies();
    void SpawnEscortingAlly(float playerMoveSpeed);
    void SpawnPrivilegeEscortingAlly(float playerMoveSpeed);
    void SwitchAllyPosition(float positionOffset);
    void TeleportAllies(Vec2 position);

    std::array<bool, MostUnits> m_IsAskedFor{};
    std::array<RoutineHandle, MostUnits> m_CoRespawn;
    float m_EscortingAllyPosition;    // units to his right, where the first one's place is; the second's lies opposite
};
}
