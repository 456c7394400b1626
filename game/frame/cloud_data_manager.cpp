#include "game/frame/cloud_data_manager.h"

#include "engine/core/time.h"
#include "engine/platform/games_service.h"
#include "engine/storage/files.h"
#include "game/frame/local_time.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/stored_text.h"

namespace Korvane {
namespace {
constexpr const char* ProfileSlot = "kv_save_1";
constexpr const char* SnapshotSlot = "kv_snapshot_1";

AsyncResult<bool> Write(const char* slot, const char* descriptionPrefix)
{
    return GamesService::Current().Save(
        slot, [data = PlayerDataManager::SavedData()] { return StoredText::Encrypt(data); },
        descriptionPrefix + LocalTime::Text(Time::UnixSeconds()));
}

AsyncResult<bool> WriteProfile() { return Write(ProfileSlot, "Saved game at : "); }
}

/// Returns which is newer, the cloud save or the local profile: the one with more play time. If the cloud save is damaged or belongs to
/// another account, they can't be compared, and the result is `CloudIsDamaged` or `OtherAccount`.
CloudDataManager::Comparison CloudDataManager::Compare(const CloudSave& save)
{
    if (save.IsDamaged)
        return Comparison::CloudIsDamaged;
    if (!save.Data)    // the account has no cloud save yet
        return Comparison::LocalIsNewer;
    const auto& local = PlayerDataManager::SavedData();
    const auto& cloud = *save.Data;
    const bool haveOwners = !local.LoginID.empty() && !cloud.LoginID.empty();
    if (haveOwners && local.LoginID != cloud.LoginID)
        return Comparison::OtherAccount;
    if (cloud.totalPlayTime < local.totalPlayTime)
        return Comparison::LocalIsNewer;
    if (cloud.totalPlayTime > local.totalPlayTime)
        return Comparison::CloudIsNewer;
    return Comparison::SameAge;
}

void CloudDataManager::AllowOverwriting() { Instance().m_OverwrittenAccount = GamesService::Current().UserId(); }

void CloudDataManager::ForbidOverwriting() { Instance().m_ProtectedAccount = GamesService::Current().UserId(); }

bool CloudDataManager::MayOverwriteCloudSave()
{
    const auto& service = GamesService::Current();
    return service.IsSignedIn() && Instance().m_OverwrittenAccount == service.UserId();
}

/// Makes the signed-in user the owner of the profile in use.
void CloudDataManager::AssignProfileToAccount()
{
    PlayerDataManager::SavedData().LoginID = GamesService::Current().UserId();
    PlayerDataManager::Instance().SaveLocally();
    AllowOverwriting();
}

AsyncResult<bool> CloudDataManager::UseLocalProfile()
{
    AssignProfileToAccount();
    return Save();
}

AsyncResult<bool> CloudDataManager::UseCloudSave()
{
    const AsyncResult<bool> answer;    // all copies share the value
    Instance().Start(Instance().CoRestore(answer));
    return answer;
}

/// Replaces the local profile by the cloud save. The answer is false if there is no cloud save, or if it can't be read.
Routine CloudDataManager::CoRestore(AsyncResult<bool> answer)
{
    const CloudSave save = co_await Load();
    if (save.Data) {
        PlayerDataManager::SetSavedData(*save.Data);
        PlayerDataManager::Instance().Migrate();    // an older version of the game may have saved the profile
        AssignProfileToAccount();                   // also saves the profile on this machine
    }
    answer.Give(save.Data.has_value());
}

/// Writes the profile to the cloud, unless the existing cloud save must be kept. The first call for an account reads the cloud save to
/// find out whether it may be overwritten.
AsyncResult<bool> CloudDataManager::Save()
{
    if (MayOverwriteCloudSave())
        return WriteProfile();
    const AsyncResult<bool> answer;    // all copies share the value
    const auto& service = GamesService::Current();
    const bool mustKeepCloudSave = service.IsSignedIn() && Instance().m_ProtectedAccount == service.UserId();
    if (!service.IsSignedIn() || mustKeepCloudSave)
        answer.Give(false);
    else
        Instance().Start(Instance().CoCompareAndSave(answer));    // finds out whether the cloud save may be overwritten
    return answer;
}

/// Saves the profile unless the cloud save is newer, damaged or from another account. The answer says whether it was saved.
Routine CloudDataManager::CoCompareAndSave(AsyncResult<bool> answer)
{
    const CloudSave save = co_await Load();
    if (!save.HasServiceAnswered()) {
        answer.Give(false);    // the next call of `Save` tries again
        co_return;
    }
    switch (Compare(save)) {
    case Comparison::SameAge:    // the same play time, but the profiles can still differ
    case Comparison::LocalIsNewer:
        AllowOverwriting();
        answer.Give(co_await WriteProfile());
        break;
    case Comparison::CloudIsNewer:
    case Comparison::OtherAccount:
    case Comparison::CloudIsDamaged:
        ForbidOverwriting();
        answer.Give(false);
        break;
    }
}

AsyncResult<bool> CloudDataManager::CreateSnapshot() { return Write(SnapshotSlot, "Snapshot created at : "); }

AsyncResult<CloudDataManager::CloudSave> CloudDataManager::Load()
{
    const AsyncResult<CloudSave> answer;    // all copies share the value
    Instance().Start(Instance().CoRead(ProfileSlot, answer));
    return answer;
}

AsyncResult<CloudDataManager::CloudSave> CloudDataManager::LoadSnapshot()
{
    const AsyncResult<CloudSave> answer;    // all copies share the value
    Instance().Start(Instance().CoRead(SnapshotSlot, answer));
    return answer;
}

/// Reads a slot: the cloud save or the snapshot. An empty slot counts as read, but gives no `Data`. Keeps a copy of a damaged save.
Routine CloudDataManager::CoRead(const char* slot, AsyncResult<CloudSave> answer)
{
    const auto loaded = co_await GamesService::Current().Load(slot);
    const bool hasContent = loaded.Content && !loaded.Content->empty();
    CloudSave save;
    if (hasContent)
        save.Data = StoredText::Decrypt<PlayerData>(*loaded.Content);
    save.IsDamaged = hasContent && !save.Data;
    const bool isEmptySlot = loaded.WasRead && !hasContent;
    save.WasRead = save.Data.has_value() || isEmptySlot;
    if (save.IsDamaged)
        Files::Write(std::string(slot) + ".damaged", *loaded.Content);    // keeps the save for a repair by hand

    const char* result = " was read";
    if (!save.WasRead)
        result = " can't be read";
    else if (!save.Data)
        result = " is empty";
    Log::Line(std::string("Cloud slot ") + slot + result);
    answer.Give(std::move(save));
}
}
