#pragma once

#include "game/frame/player_data.h"
#include "game/frame/singletons.h"

namespace Korvane {
/// Stores the profile in the player's account at the games service: as the "cloud save", and as a snapshot from which support
/// can restore lost progress. Both need a signed-in player.
///
/// The cloud save may hold progress from another machine. So the game reads the cloud save before it overwrites it for the first time in a
/// run, and doesn't overwrite it if it is newer, damaged or from another account.
class CloudDataManager : public PersistentManager<CloudDataManager> {
public:
    struct CloudSave {
        bool WasRead = false;              // also true for an empty slot; false if the service hasn't answered or the save is damaged
        bool IsDamaged = false;            // there is a save, but it can't be decoded
        std::optional<PlayerData> Data;    // nullopt if there is no save yet, or if it wasn't read

        /// Whether the service has answered. The answer can be a save, a damaged save or an empty slot.
        bool HasServiceAnswered() const { return WasRead || IsDamaged; }
    };
    static AsyncResult<CloudSave> Load();
    static AsyncResult<CloudSave> LoadSnapshot();

    /// Whether the profile of this machine or the cloud save is newer. If the cloud save belongs to another account or is damaged,
    /// the player has to choose one of them.
    enum class Comparison : uint8_t { SameAge, LocalIsNewer, CloudIsNewer, OtherAccount, CloudIsDamaged };
    /// Compares the cloud save with the profile in use. The one with more play time is the newer one.
    static Comparison Compare(const CloudSave& save);

    /// Saves the profile in use to the cloud. The answer is false if it wasn't saved: nobody is signed in, the service has
    /// failed, or the existing cloud save is kept.
    static AsyncResult<bool> Save();
    static AsyncResult<bool> CreateSnapshot();
    /// From now on, `Save` overwrites the cloud save of the signed-in account, whatever it contains.
    static void AllowOverwriting();
    /// Whether `Save` may overwrite the cloud save of the signed-in account without reading it first.
    static bool MayOverwriteCloudSave();
    /// From now on, `Save` doesn't change the cloud save of the signed-in account, unless `AllowOverwriting` is called for it.
    static void ForbidOverwriting();
    /// Assigns the profile in use to the signed-in account and saves it to the cloud, over the existing cloud save. Called when the player
    /// has chosen this.
    static AsyncResult<bool> UseLocalProfile();
    /// Replaces the profile in use by the cloud save. The answer is false if there is no cloud save, or if it can't be read.
    static AsyncResult<bool> UseCloudSave();

private:
    Routine CoRead(const char* slot, AsyncResult<CloudSave> answer);
    Routine CoCompareAndSave(AsyncResult<bool> answer);
    Routine CoRestore(AsyncResult<bool> answer);
    static void AssignProfileToAccount();

    std::string m_OverwrittenAccount;    // id of the account whose cloud save is overwritten without reading it first
    std::string m_ProtectedAccount;      // id of the account whose cloud save isn't changed
};
}
