#pragma once

#include "game/modes/stealth/extraction_mission.h"

class Label;

namespace Korvane {
namespace Interaction {
class DestroyWeaponCacheInteraction;
}

/// A stealth mission in which the players kill targets, burn weapon caches and find documents. Then they call a helicopter and leave.
class SearchAndDestroy : public ExtractionMission {
public:
    // Set by the scene.
    Ref<Label> m_ObjectivesText, m_ObjectiveDescriptionText;
    std::vector<Ref<SceneObject>> m_TargetSpawnPoints, m_DocumentSpawnPoints;
    /// The weapon caches. Null once a cache is burning.
    std::vector<Ref<Interaction::DestroyWeaponCacheInteraction>> m_DestroyCacheInteractions;
    Ref<SceneObject> m_CallExtractionTrigger;    // a player who reaches it calls the helicopter

    SearchAndDestroy();

private:
    void OnAwake() override;
    void OnGameStart() override;
    void OnUpdate() override;

    // Only called on the master.
    void SpawnTargets();
    void CheckExtractionAvailable();

    bool IsCacheIntact(int cacheIndex) const;
    void ProcessDestroyWeaponCache(int cacheIndex, Vec2 playerPosition);
    void SyncDestroyWeaponCache(int cacheIndex, Vec2 playerPosition);
    void SyncTakeLoot();
    void UpdateObjectiveText(int targetsToKill, int cachesToDestroy, int documentsToFind);
    void EnableCallExtraction();
    void StartExtraction();
    Routine CoStartExtraction();

    int m_KilledTargets = 0, m_DestroyedCaches = 0, m_FoundDocuments = 0;    // only used on the master
};
}
