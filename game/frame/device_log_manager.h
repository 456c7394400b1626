#pragma once

#include "game/frame/singletons.h"
#include "game/frame/stored_record.h"
#include "game/kinds/perk_type.h"

namespace Korvane {
/// A player whom the local player has met in an online room.
struct MetUser {
    std::string ServerName, ID, Nickname;
    std::string DeviceUID;    // `RoomPlayer::Device`: an alias that only the room's host gets; empty if another player was the host
    std::string Email;        // only in old entries, since players no longer send it to each other
    Korvane::PerkType PerkType = Korvane::PerkType::Gunslinger;
    uint8_t PerkTier = 0, PerkLevel = 0;

    bool IsSameAs(const MetUser& other) const
    {
        return std::tie(ServerName, ID, Nickname, DeviceUID) == std::tie(other.ServerName, other.ID, other.Nickname, other.DeviceUID);
    }
    static constexpr auto Fields =
        FieldTable(Field{"ServerName", &MetUser::ServerName}, Field{"ID", &MetUser::ID}, Field{"Nickname", &MetUser::Nickname},
                   Field{"Email", &MetUser::Email}, Field{"DeviceUID", &MetUser::DeviceUID}, Field{"PerkType", &MetUser::PerkType},
                   Field{"PerkTier", &MetUser::PerkTier}, Field{"PerkLevel", &MetUser::PerkLevel});
};

struct DeviceLog {
    std::vector<MetUser> MetUsers;    // oldest first
    static constexpr auto Fields = FieldTable(Field{"MetUsers", &DeviceLog::MetUsers});
};

/// Stores on this machine the last players whom the local player has met online, for reports to the developers.
class DeviceLogManager : public PersistentManager<DeviceLogManager> {
public:
    static constexpr size_t MaxHistory = 30;    // entries

    static Korvane::DeviceLog& DeviceLog() { return Instance().m_Record.Value(); }
    /// Adds a player to `DeviceLog::MetUsers`, unless the list contains that player already.
    void AddMetUser(MetUser user);

private:
    void OnSetUp() override;

    StoredRecord<Korvane::DeviceLog> m_Record{"dlog", [] { return Korvane::DeviceLog(); }};
};
}
