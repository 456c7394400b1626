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

Answer<bool> Write(const char* slot, const char* description)
{
    return GamesService::Current().Save(
        slot, [data = PlayerDataManager::SavedData()] { return StoredText::Close(data); },
        description + LocalTime::Text(Time::UnixSeconds()));
}

Answer<bool> WriteProfile() { return Write(ProfileSlot, "Saved game at : "); }
}

CloudDataManager::Newer CloudDataManager::Compare(const Copy& copy)
{
    if (copy.IsDamaged)
        return Newer::Damaged;
    if (!copy.Data)
        return Newer::Local;
    const auto& local = PlayerDataManager::SavedData();
    const auto& cloud = *copy.Data;
    if (!local.LoginID.empty() && !cloud.LoginID.empty() && local.LoginID != cloud.LoginID)
        return Newer::OtherAccount;
    return cloud.totalPlayTime < local.totalPlayTime   ? Newer::Local
           : cloud.totalPlayTime > local.totalPlayTime ? Newer::Cloud
                                                       : Newer::Neither;
}

void CloudDataManager::TakeSlot() { Instance().m_SlotOf = GamesService::Current().UserId(); }

void CloudDataManager::LeaveSlot() { Instance().m_LeftSlotOf = GamesService::Current().UserId(); }

bool CloudDataManager::HasSlot()
{
    const auto& service = GamesService::Current();
    return service.IsSignedIn() && Instance().m_SlotOf == service.UserId();
}

/// The profile in use belongs to whoever is signed in.
void CloudDataManager::Claim()
{
    PlayerDataManager::SavedData().LoginID = GamesService::Current().UserId();
    PlayerDataManager::Instance().SaveLocally();
    TakeSlot();
}

Answer<bool> CloudDataManager::TakeOver()
{
    Claim();
    return Save();
}

Answer<bool> CloudDataManager::Restore()
{
    const Answer<bool> answer;
    Instance().Start(Instance().CoRestore(answer));
    return answer;
}

Routine CloudDataManager::CoRestore(Answer<bool> answer)
{
    const Copy copy = co_await Load();
    if (copy.Data) {
        PlayerDataManager::SetSavedData(*copy.Data);
        PlayerDataManager::Instance().Migrate();
        Claim();
    }
    answer.Give(copy.Data.has_value());
}

Answer<bool> CloudDataManager::Save()
{
    if (HasSlot())
        return WriteProfile();
    const Answer<bool> answer;
    const auto& service = GamesService::Current();
    if (service.IsSignedIn() && Instance().m_LeftSlotOf != service.UserId())
        Instance().Start(Instance().CoFirstSave(answer));
    else
        answer.Give(false);
    return answer;
}

Routine CloudDataManager::CoFirstSave(Answer<bool> answer)
{
    const Copy copy = co_await Load();
    const auto newer = Compare(copy);
    const bool counts = newer == Newer::Cloud || newer == Newer::OtherAccount || newer == Newer::Damaged;
    if (counts)
        LeaveSlot();    // else each save would read it again
    if (counts || !copy.WasRead) {
        answer.Give(false);
        co_return;
    }
    TakeSlot();
    answer.Give(co_await WriteProfile());
}

Answer<bool> CloudDataManager::CreateSnapshot() { return Write(SnapshotSlot, "Snapshot created at : "); }

Answer<CloudDataManager::Copy> CloudDataManager::Load()
{
    const Answer<Copy> answer;
    Instance().Start(Instance().CoRead(ProfileSlot, answer));
    return answer;
}

Answer<CloudDataManager::Copy> CloudDataManager::LoadSnapshot()
{
    const Answer<Copy> answer;
    Instance().Start(Instance().CoRead(SnapshotSlot, answer));
    return answer;
}

Routine CloudDataManager::CoRead(const char* slot, Answer<Copy> answer)
{
    const auto saved = co_await GamesService::Current().Load(slot);
    Copy copy;
    copy.WasRead = saved.WasRead;
    if (saved.Content && !saved.Content->empty()) {
        copy.Data = StoredText::Open<PlayerData>(*saved.Content);
        copy.WasRead = copy.Data.has_value();
        copy.IsDamaged = !copy.WasRead;
        if (copy.IsDamaged)
            Files::Write(std::string(slot) + ".damaged", *saved.Content);    // somebody may still mend it
    }
    Log::Line(std::string("The cloud's ") + slot + (!copy.WasRead ? " can't be read" : copy.Data ? " was read" : " is empty"));
    answer.Give(std::move(copy));
}
}
