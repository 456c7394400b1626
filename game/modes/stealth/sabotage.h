#pragma once

#include "game/modes/stealth/extraction_mission.h"

namespace Korvane {
namespace Interaction {
class PlantBombInteraction;
}

/// Nine bombs for a factory, and a helicopter that fetches whoever planted them.
class Sabotage : public ExtractionMission {
public:
    static constexpr int Bombs = 9;    // the level has so many places

    // Set by the scene.
    std::vector<Ref<Interaction::PlantBombInteraction>> m_PlantBombInteractions;
    Ref<SceneObject> m_OutsideAmbientSound, m_FactoryAmbientSound;

    Sabotage();

private:
    void OnAwake() override;
    void OnGameStart() override;
    Routine CoLookBack() override;
    void SetInside(bool isInside) const;
    bool IsFree(int spot) const;
    void ProcessBombDeploy(int spot);
    void SyncBombDeploy(int spot);

    int m_NumberOfBombsLeft = Bombs;
};
}
