#pragma once

#include "engine/web/web.h"
#include "game/frame/player_records.h"

#include <optional>

namespace Korvane {
class PlayerData;
struct MetUser;

// What the game asks its own web service. An empty address gives no answer.

namespace Multiplayer {
enum class NetworkBannedReason : int32_t {
    Cheat = 0,
    TrollAndGriefing,
    OffensiveExpression,
    ReportAbuse,
    InvalidAccountDataTransferring = 5,
    Others = 255
};
enum class ServerStatus : int32_t { Online = 0, Maintenance };
enum class AppVersionStatus : int32_t { Latest = 0, Outdated };
}

enum class HttpGetRegisteredUserResult : int32_t { Success = 0, NotExist };
enum class RegisteredUserStatus : int32_t { Unverified = 0, Verified, ForceRebind /* the client must forget its registration */ };
struct HttpGetRegisteredUserResponse {
    HttpGetRegisteredUserResult result = HttpGetRegisteredUserResult::Success;
    std::string userId;
    RegisteredUserStatus status = RegisteredUserStatus::Unverified;
    static constexpr auto Fields =
        FieldTable(Field{"result", &HttpGetRegisteredUserResponse::result}, Field{"userId", &HttpGetRegisteredUserResponse::userId},
                   Field{"status", &HttpGetRegisteredUserResponse::status});
};

enum class HttpRegisterUserResult : int32_t { Success = 0, Blacklisted, Duplicated, Unavailable };
struct HttpRegisterUserResponse {
    HttpRegisterUserResult result = HttpRegisterUserResult::Success;
    std::string userId;
    static constexpr auto Fields =
        FieldTable(Field{"result", &HttpRegisterUserResponse::result}, Field{"userId", &HttpRegisterUserResponse::userId});
};

struct HttpVerifyBlacklistedResponse {
    bool blacklisted = false;
    Multiplayer::NetworkBannedReason reason = Multiplayer::NetworkBannedReason::Cheat;
    Multiplayer::ServerStatus status = Multiplayer::ServerStatus::Online;
    Multiplayer::AppVersionStatus versionStatus = Multiplayer::AppVersionStatus::Latest;
    static constexpr auto Fields = FieldTable(
        Field{"blacklisted", &HttpVerifyBlacklistedResponse::blacklisted}, Field{"reason", &HttpVerifyBlacklistedResponse::reason},
        Field{"status", &HttpVerifyBlacklistedResponse::status}, Field{"versionStatus", &HttpVerifyBlacklistedResponse::versionStatus});
};

struct HttpVerifyUserResponse {
    bool blacklisted = false;
    Multiplayer::NetworkBannedReason reason = Multiplayer::NetworkBannedReason::Cheat;
    PlayerType playerType = PlayerType::User;
    static constexpr auto Fields =
        FieldTable(Field{"blacklisted", &HttpVerifyUserResponse::blacklisted}, Field{"reason", &HttpVerifyUserResponse::reason},
                   Field{"playerType", &HttpVerifyUserResponse::playerType});
};

/// How the player does, for the service to find cheats.
struct MultiplayerUserAnalyticsData {
    int cash = 0, gold = 0, spentCash = 0, spentGold = 0;
    BestDamage bestDamage;
    BestVital bestVital;
    static constexpr auto Fields = FieldTable(
        Field{"cash", &MultiplayerUserAnalyticsData::cash}, Field{"gold", &MultiplayerUserAnalyticsData::gold},
        Field{"spentCash", &MultiplayerUserAnalyticsData::spentCash}, Field{"spentGold", &MultiplayerUserAnalyticsData::spentGold},
        Field{"bestDamage", &MultiplayerUserAnalyticsData::bestDamage}, Field{"bestVital", &MultiplayerUserAnalyticsData::bestVital});
};

/// What a code of the makers is worth.
enum class HttpResponseItemID : int32_t { None = 0, WEAPON_M1A_SOCOM = 2000 };    // the others add nothing to a profile
struct HttpResponseReward {
    int cash = 0, gold = 0;
    HttpResponseItemID itemId = HttpResponseItemID::None;
    static constexpr auto Fields = FieldTable(Field{"cash", &HttpResponseReward::cash}, Field{"gold", &HttpResponseReward::gold},
                                              Field{"itemId", &HttpResponseReward::itemId});
};

/// Of a request whose status says it all.
struct HttpNothing {
    static constexpr auto Fields = FieldTable();
};

namespace DataRestoration {
struct HttpDataRestorationResponse;
}

/// `const auto reply = co_await HttpRequests::VerifyBlacklisted(version);` A request goes on when the screen that made it
/// closes.
namespace HttpRequests {
template <class Record>
struct Reply {
    bool Success = false;                // an answer came, whatever it says
    int StatusCode = 0;                  // 200 is fine
    std::optional<Record> Response{};    // only then, and if it makes sense
};
/// Why there is no use in a reply, in the player's language. `StatusCode` 0 is no answer at all.
const std::string& GetFailureText(int statusCode);

Answer<Reply<HttpGetRegisteredUserResponse>> GetRegisteredUser(const std::string& email);
Answer<Reply<HttpRegisterUserResponse>> RegisterUser(const std::string& email, const std::string& nickname);
// These tell who is signed in, and how he does.
/// Before he meets others. Waits five seconds first.
Answer<Reply<HttpVerifyBlacklistedResponse>> VerifyBlacklisted(const std::string& clientVersion);
Answer<Reply<HttpVerifyUserResponse>> VerifySingleplayerUser(const std::string& clientVersion);

/// For the makers to look at. `reason` is the place in the list that he chose from.
Answer<Reply<HttpNothing>> ReportUser(const MetUser& target, int reason);

Answer<Reply<HttpResponseReward>> SendRewardCode(const std::string& code);

// Lost progress comes back with a ticket, which never stands in the log.
Answer<Reply<DataRestoration::HttpDataRestorationResponse>> GetRestoration(const std::string& ticket);
/// For support to look at: what was lost, and what there is now.
Answer<Reply<HttpNothing>> SendSnapshot(const std::string& ticket, const PlayerData& snapshot);
/// The ticket belongs to another device.
Answer<Reply<HttpNothing>> CloseInvalidRestoration(const std::string& ticket);
Answer<Reply<HttpNothing>> CloseRestoration(const std::string& ticket);

bool ValidateEmail(const std::string& input);
}
}
