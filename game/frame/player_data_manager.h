#pragma once

#include "game/frame/player_data.h"
#include "game/frame/singletons.h"
#include "game/frame/stored_record.h"

/// Keeps the player's profile for the whole run, and its file up to date.
class PlayerDataManager : public GlobalSingleton<PlayerDataManager> {
public:
    static PlayerData& SavedData() { return Instance().m_Record.Value(); }
    /// Takes another copy, such as the one from the cloud. Nothing is written.
    static void SetSavedData(PlayerData data) { Instance().m_Record.Value() = std::move(data); }

    static PlayerData CreateNewPlayerData();
    static Korvane::PerkEquipment CreatePerkEquipment(Korvane::PerkType perk);

    void Save();
    /// Gives an older profile what has come since. A second time changes nothing.
    void Migrate();
    /// Counts a start of the game.
    void UpdateUserHistory();

private:
    void OnInitialize() override;

    Korvane::StoredRecord<PlayerData> m_Record{"userdata", &PlayerDataManager::CreateNewPlayerData};
};
