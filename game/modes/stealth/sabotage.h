#pragma once

#include "game/modes/stealth/extraction_mission.h"

namespace Korvane {
namespace Interaction {
class PlantBombInteraction;
}

/// A stealth mission in which the players plant bombs in a factory and leave by helicopter.
class Sabotage : public ExtractionMission {
public:
    static constexpr int BombCount = 9;    // one for each spot in the level

    // Set by the scene.
    std::vector<Ref<Interaction::PlantBombInteraction>> m_PlantBombInteractions;    // the spots; null once a bomb is planted there
    Ref<SceneObject> m_OutsideAmbientSound, m_FactoryAmbientSound;

    Sabotage();

private:
    void OnAwake() override;
    void OnGameStart() override;
    Routine CoPlayFinalScene() override;
    void SetAmbientSound(bool isInside) const;
    bool IsSpotFree(int spot) const;
    void ProcessBombDeploy(int spot);
    void SyncBombDeploy(int spot);

    int m_NumberOfBombsLeft = BombCount;
};
}
