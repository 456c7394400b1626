#pragma once

#include "game/frame/player_data.h"
#include "game/frame/singletons.h"
#include "game/frame/stored_record.h"

namespace Korvane {
/// Keeps the player's profile for the whole run, and its file up to date.
class PlayerDataManager : public PersistentManager<PlayerDataManager> {
public:
    static PlayerData& SavedData() { return Instance().m_Record.Value(); }
    /// Takes another copy, such as the one from the cloud, which wants to be migrated. Nothing is written.
    static void SetSavedData(PlayerData data) { SavedData() = std::move(data); }
    /// How far the player has come with the perk of `GlobalData::ActivePerk`.
    static PerkData& ActivePerk();

    static PlayerData CreateNewPlayerData();
    static PerkEquipment CreatePerkEquipment(PerkType perk);

    /// On the disk and in the cloud. Costs the frame two copies.
    void Save();
    /// For a copy that has just come from the cloud.
    void SaveLocally();
    Event<>& OnSaved() { return m_OnSaved; }
    Event<>& OnDailyMissionReset() { return m_OnDailyMissionReset; }
    /// Gives an older profile what has come since, and chooses the perk that was chosen last. A second time changes nothing.
    void Migrate();
    /// Counts a start of the game.
    void UpdateUserHistory();

private:
    void OnSetUp() override;
    void OnDestroy() override;

    StoredRecord<PlayerData> m_Record{"userdata", &PlayerDataManager::CreateNewPlayerData};
    Event<> m_OnSaved, m_OnDailyMissionReset;
};
}
