#pragma once

#include "game/frame/singletons.h"
#include "game/frame/stored_record.h"
#include "game/kinds/perk_type.h"

namespace Korvane {
/// Somebody whom the player met in a room.
struct MetUser {
    std::string ServerName, ID, Nickname, DeviceUID;
    std::string Email;    // only of those met long ago: players no longer tell it each other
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

/// Remembers on this machine whom the player met last, so that he can still report them.
class DeviceLogManager : public PersistentManager<DeviceLogManager> {
public:
    static constexpr size_t MaxHistory = 30;

    static Korvane::DeviceLog& DeviceLog() { return Instance().m_Record.Value(); }
    /// Somebody known stays where he is, with what was known of him.
    void AddMetUser(MetUser user);

private:
    void OnSetUp() override;

    StoredRecord<Korvane::DeviceLog> m_Record{"dlog", [] { return Korvane::DeviceLog(); }};
};
}
