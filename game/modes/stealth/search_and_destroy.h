#pragma once

#include "game/modes/stealth/extraction_mission.h"

class Label;

namespace Korvane {
namespace Interaction {
class DestroyWeaponCacheInteraction;
}

/// Targets to kill, weapon caches to burn, documents to find. Then the helicopter has to be called.
class SearchAndDestroy : public ExtractionMission {
public:
    // Set by the scene.
    Ref<Label> m_ObjectivesText, m_ObjectiveDescriptionText;
    std::vector<Ref<SceneObject>> m_TargetSpawnPoints, m_DocumentSpawnPoints;
    std::vector<Ref<Interaction::DestroyWeaponCacheInteraction>> m_DestroyCacheInteractions;
    Ref<SceneObject> m_CallExtractionTrigger;    // whoever gets there calls it

    SearchAndDestroy();

private:
    void OnAwake() override;
    void OnGameStart() override;
    void OnUpdate() override;

    // On the master.
    void SpawnTargets();
    void CheckExtractionAvailable();

    bool Stands(int cache) const;
    void ProcessDestroyWeaponCache(int cache, Vec2 position);
    void SyncDestroyWeaponCache(int cache, Vec2 position);
    void SyncTakeLoot();
    void UpdateObjectiveText(int targetsToKill, int cachesToDestroy, int documentsToFind);
    void EnableCallExtraction();
    void StartExtraction();
    Routine CoStartExtraction();

    int m_KilledTargets = 0, m_DestroyedCaches = 0, m_FoundDocuments = 0;
};
}
