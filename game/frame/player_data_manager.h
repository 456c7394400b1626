#pragma once

#include "game/frame/player_data.h"
#include "game/frame/singletons.h"
#include "game/frame/stored_record.h"

namespace Korvane {
/// Holds the player's profile and saves it.
class PlayerDataManager : public PersistentManager<PlayerDataManager> {
public:
    static PlayerData& SavedData() { return Instance().m_Record.Value(); }
    /// Replaces the profile, e.g. by the one from the cloud. Call `Migrate` and save it afterwards.
    static void SetSavedData(PlayerData data) { SavedData() = std::move(data); }
    /// Returns the player's progress with the perk `GlobalData::ActivePerk`.
    static PerkData& ActivePerk();

    static PlayerData CreateNewPlayerData();
    static PerkEquipment CreatePerkEquipment(PerkType perk);

    /// Saves the profile on the disk and in the cloud. Copies the profile twice, so don't call this function in every frame.
    void Save();
    /// Saves the profile only on the disk, e.g. if it has just come from the cloud.
    void SaveLocally();
    Event<>& OnSaved() { return m_OnSaved; }
    Event<>& OnDailyMissionReset() { return m_OnDailyMissionReset; }
    /// Brings a profile of an older version up to date, and sets `GlobalData::ActivePerk` to the perk that was chosen last. Can be
    /// called again for the same profile.
    void Migrate();
    /// Adds this start of the program to the statistics in the profile. Doesn't save the profile.
    void UpdateUserHistory();

private:
    void OnSetUp() override;
    void OnDestroy() override;

    StoredRecord<PlayerData> m_Record{"userdata", &PlayerDataManager::CreateNewPlayerData};
    Event<> m_OnSaved, m_OnDailyMissionReset;
};
}
