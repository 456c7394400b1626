#pragma once

#include "engine/web/web.h"
#include "game/frame/player_records.h"

#include <optional>

namespace Korvane {
class PlayerData;
struct MetUser;

// Requests to the game's own web service. If `ServiceSettings::WebApiAddress` is empty, they fail immediately.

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

/// Statistics of the player, by which the web service can detect cheating.
struct MultiplayerUserAnalyticsData {
    int cash = 0, gold = 0, spentCash = 0, spentGold = 0;
    BestDamage bestDamage;
    BestVital bestVital;
    static constexpr auto Fields = FieldTable(
        Field{"cash", &MultiplayerUserAnalyticsData::cash}, Field{"gold", &MultiplayerUserAnalyticsData::gold},
        Field{"spentCash", &MultiplayerUserAnalyticsData::spentCash}, Field{"spentGold", &MultiplayerUserAnalyticsData::spentGold},
        Field{"bestDamage", &MultiplayerUserAnalyticsData::bestDamage}, Field{"bestVital", &MultiplayerUserAnalyticsData::bestVital});
};

/// Items that a reward code can give. Other numbers are ignored.
enum class HttpResponseItemID : int32_t { None = 0, WEAPON_M1A_SOCOM = 2000 };
/// The reward for a code that the developers have given away.
struct HttpResponseReward {
    int cash = 0, gold = 0;
    HttpResponseItemID itemId = HttpResponseItemID::None;
    static constexpr auto Fields = FieldTable(Field{"cash", &HttpResponseReward::cash}, Field{"gold", &HttpResponseReward::gold},
                                              Field{"itemId", &HttpResponseReward::itemId});
};

/// The response of requests that return only a status code.
struct HttpNothing {
    static constexpr auto Fields = FieldTable();
};

namespace DataRestoration {
struct HttpDataRestorationResponse;
}

/// For example: `const auto reply = co_await HttpRequests::VerifyBlacklisted(version);` Requests continue when the scene changes.
namespace HttpRequests {
template <class Record>
struct Reply {
    bool HasAnswer = false;              // whether the service has answered, even with an error
    int StatusCode = 0;                  // the HTTP status; 0 if there was no answer
    std::optional<Record> Response{};    // set if the status is 200 and the response could be read
};
/// Returns a text, in the player's language, that says why a request has failed.
const std::string& GetFailureText(int statusCode);

AsyncResult<Reply<HttpGetRegisteredUserResponse>> GetRegisteredUser(const std::string& email);
AsyncResult<Reply<HttpRegisterUserResponse>> RegisterUser(const std::string& email, const std::string& nickname);
/// Asks whether the player is banned from online rooms. Sends the player's account and statistics, but only after five seconds, which
/// keeps players from sending many requests in a short time.
AsyncResult<Reply<HttpVerifyBlacklistedResponse>> VerifyBlacklisted(const std::string& clientVersion);
/// Asks for the player's role. Sends the player's account and statistics.
AsyncResult<Reply<HttpVerifyUserResponse>> VerifySingleplayerUser(const std::string& clientVersion);

/// Reports another player to the developers. `reason` is the index of the chosen reason in the list on the screen.
AsyncResult<Reply<HttpNothing>> ReportUser(const MetUser& target, int reason);

AsyncResult<Reply<HttpResponseReward>> SendRewardCode(const std::string& code);

// Restoring lost progress. `ticket` is a secret between support and the player: never write it to the log.
AsyncResult<Reply<DataRestoration::HttpDataRestorationResponse>> GetRestoration(const std::string& ticket);
/// Sends two profiles to the support team: `snapshot`, which has the lost progress, and the one in use.
AsyncResult<Reply<HttpNothing>> SendSnapshot(const std::string& ticket, const PlayerData& snapshot);
/// Closes a ticket whose snapshot was sent from another device or account.
AsyncResult<Reply<HttpNothing>> CloseInvalidRestoration(const std::string& ticket);
/// Closes a ticket after the progress was restored.
AsyncResult<Reply<HttpNothing>> CloseRestoration(const std::string& ticket);

bool ValidateEmail(const std::string& input);
}
}
