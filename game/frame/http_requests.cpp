#include "game/frame/http_requests.h"

#include "engine/core/log.h"
#include "engine/platform/device.h"
#include "engine/room/room_client.h"
#include "engine/storage/cipher.h"
#include "game/frame/data_restoration.h"
#include "game/frame/device_log_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/routine_host.h"
#include "game/frame/service_settings.h"
#include "game/frame/social_manager.h"

#include <regex>

namespace Korvane::HttpRequests {
namespace {
constexpr float MultiplayerDelay = 5;    // seconds
const std::string GameId = "0";          // the web service's number for this game; restorations use the name "korvaneer" instead

enum class BanCheck : uint8_t { Multiplayer, Singleplayer };

/// Returns the address for `path`, or an empty text if there is no web service. Requests to an empty address fail immediately.
std::string Address(const std::string& path)
{
    const auto& address = ServiceSettings::Instance().WebApiAddress;
    return address.empty() ? "" : address + path;
}

std::string RegisteredUserAddress(const std::string& email) { return Address("/registered_users/public/" + Web::Escaped(email)); }

std::string RestorationAddress(const std::string& ticket, const std::string& step = "")
{
    return Address("/restoration/public/" + step + Web::Escaped(ticket));
}

/// Returns the fields by which support recognises the player's machine and account when lost progress is restored.
Web::Fields DeviceIdentity()
{
    return {{"deviceModel", Device::Model()},
            {"deviceType", Device::Kind()},
            {"deviceUID", Device::Id()},
            {"userName", SocialManager::Authenticated() ? GamesService::Current().Nickname() : "Local User"},
            {"userEmail", SocialManager::GetGamesServiceEmail()},
            {"userId", GamesService::Current().UserId()},
            {"operatingSystem", Device::OperatingSystem()},
            {"gameId", "korvaneer"}};    // the web service's name for this game
}

/// Waits for `delay` seconds, calls `send` and reads the content of the web reply as a `Response`. Then gives the result to `answer`.
template <class Response>
Routine CoRequest(float delay, std::function<AsyncResult<WebReply>()> send, AsyncResult<Reply<Response>> answer)
{
    if (delay > 0)
        co_await RealSeconds(delay);
    const WebReply webReply = co_await send();
    Reply<Response> result{.HasAnswer = webReply.HasAnswer, .StatusCode = webReply.Status};
    if (webReply.HasAnswer)
        Log::Line("The web service answers with status " + std::to_string(webReply.Status));
    if (webReply.Status == 200) {
        Response content;
        if (Records::FromText(webReply.Body, content))
            result.Response = std::move(content);
    }
    answer.Give(std::move(result));
}

template <class Response>
AsyncResult<Reply<Response>> Request(std::function<AsyncResult<WebReply>()> send, float delay = 0)
{
    const AsyncResult<Reply<Response>> answer;    // its copies share the result
    RoutineHost::Instance().Start(CoRequest(delay, std::move(send), answer));
    return answer;
}

/// Asks the web service whether the player is banned. Sends the player's account, and statistics by which the service can detect cheating.
template <class Response>
AsyncResult<Reply<Response>> RequestBanCheck(BanCheck kind, const std::string& clientVersion)
{
    const auto send = [=] {
        const auto& profile = PlayerDataManager::SavedData();
        const MultiplayerUserAnalyticsData statistics{.cash = profile.cash,
                                                      .gold = profile.gold,
                                                      .spentCash = profile.spentCash,
                                                      .spentGold = profile.spentGold,
                                                      .bestDamage = profile.Analytics.BestDamage,
                                                      .bestVital = profile.Analytics.BestVital};
        Web::Fields query = {{"userId", SocialManager::GetUserID()},
                             {"userEmail", SocialManager::GetUserEmail()},
                             {"deviceUID", Device::Id()},
                             {"userNickname", SocialManager::GetUserNickname()},
                             {"analystics", Base64::Encode(Records::ToText(statistics))}};    // the service expects this misspelled name
        if (kind == BanCheck::Singleplayer)
            query.push_back({"type", "0"});    // "0" means single play
        query.push_back({"game", GameId});
        query.push_back({"cv", clientVersion});
        return Web::Get(Address("/blacklist/public"), query);
    };
    // The player starts the check for multiplayer with a button, and may press it again and again. The delay limits how often the service
    // is asked.
    return Request<Response>(send, kind == BanCheck::Multiplayer ? MultiplayerDelay : 0);
}
}

AsyncResult<Reply<HttpGetRegisteredUserResponse>> GetRegisteredUser(const std::string& email)
{
    return Request<HttpGetRegisteredUserResponse>([=] { return Web::Get(RegisteredUserAddress(email), {{"game", GameId}}); });
}

/// Registers the player at the web service, with the machine on which the game runs.
AsyncResult<Reply<HttpRegisterUserResponse>> RegisterUser(const std::string& email, const std::string& nickname)
{
    return Request<HttpRegisterUserResponse>([=] {
        return Web::Post(RegisteredUserAddress(email), {{"userNickname", nickname},
                                                        {"deviceUID", Device::Id()},
                                                        {"deviceType", Device::Kind()},
                                                        {"deviceModel", Device::Model()},
                                                        {"operatingSystem", Device::OperatingSystem()},
                                                        {"game", GameId}});
    });
}

AsyncResult<Reply<HttpVerifyBlacklistedResponse>> VerifyBlacklisted(const std::string& clientVersion)
{
    return RequestBanCheck<HttpVerifyBlacklistedResponse>(BanCheck::Multiplayer, clientVersion);
}

AsyncResult<Reply<HttpVerifyUserResponse>> VerifySingleplayerUser(const std::string& clientVersion)
{
    return RequestBanCheck<HttpVerifyUserResponse>(BanCheck::Singleplayer, clientVersion);
}

/// Reports another player to the developers. `reason` is the index of the chosen reason in the list on the screen.
AsyncResult<Reply<HttpNothing>> ReportUser(const MetUser& target, int reason)
{
    return Request<HttpNothing>([=] {
        return Web::Post(Address("/report/public"),
                         {{"game", GameId},
                          {"reporterEmail", SocialManager::GetUserEmail()},
                          {"reporterNickname", RoomClient::Main().LocalPlayer().Nickname},
                          {"reporterId", GamesService::Current().UserId()},
                          {"reporterDeviceUID", Device::Id()},
                          {"reason", std::to_string(reason)},
                          {"targetEmail", target.Email},
                          {"targetNickname", target.Nickname},
                          {"targetId", target.ID},
                          {"targetDeviceUID", target.DeviceUID}});    // an alias from the room server, not a `Device::Id`
    });
}

const std::string& GetFailureText(int statusCode)
{
    const auto& texts = LanguageManager::Data().XHR;
    switch (statusCode) {
    case 0:    // there was no answer
    case 500:
    case 502: return texts.ServerOffline;
    case 400: return texts.BadRequest;
    case 401: return texts.AuthError;
    default: return texts.UnknownError;
    }
}

/// Sends a reward code that the player has typed. The response contains the reward.
AsyncResult<Reply<HttpResponseReward>> SendRewardCode(const std::string& code)
{
    return Request<HttpResponseReward>([=] {
        return Web::Post(Address("/korvaneer/public/reward"), {{"code", code},
                                                               {"deviceModel", Device::Model()},
                                                               {"deviceType", Device::Kind()},
                                                               {"operatingSystem", Device::OperatingSystem()}});
    });
}

AsyncResult<Reply<DataRestoration::HttpDataRestorationResponse>> GetRestoration(const std::string& ticket)
{
    return Request<DataRestoration::HttpDataRestorationResponse>([=] { return Web::Get(RestorationAddress(ticket)); });
}

AsyncResult<Reply<HttpNothing>> SendSnapshot(const std::string& ticket, const PlayerData& snapshot)
{
    Web::Fields form = DeviceIdentity();
    form.push_back({"snapshot", Records::ToText(snapshot)});
    form.push_back({"savedData", Records::ToText(PlayerDataManager::SavedData())});
    return Request<HttpNothing>([=] { return Web::Post(RestorationAddress(ticket), form); });
}

AsyncResult<Reply<HttpNothing>> CloseInvalidRestoration(const std::string& ticket)
{
    return Request<HttpNothing>([=] { return Web::Post(RestorationAddress(ticket, "close/") + "?invalid=true", DeviceIdentity()); });
}

AsyncResult<Reply<HttpNothing>> CloseRestoration(const std::string& ticket)
{
    return Request<HttpNothing>([=] { return Web::Post(RestorationAddress(ticket, "close/"), {}); });
}

bool ValidateEmail(const std::string& input)
{
    static const std::regex pattern(R"(^(([\w-]+\.)+[\w-]+|([a-zA-Z]{1}|[\w-]{2,}))@)"
                                    R"((((25[0-5]|2[0-4][0-9]|[0-1]?[0-9]{1,2})\.){3}(25[0-5]|2[0-4][0-9]|[0-1]?[0-9]{1,2})|)"
                                    R"(([a-zA-Z]+[\w-]+\.)+[a-zA-Z]{2,4})$)");
    constexpr size_t MaxLength = 254;    // no address is longer, and matching a very long text would take too long
    return input.size() <= MaxLength && std::regex_match(input, pattern);
}
}
