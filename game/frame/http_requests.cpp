#include "game/frame/http_requests.h"

#include "engine/core/log.h"
#include "engine/platform/device.h"
#include "engine/storage/cipher.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/routine_host.h"
#include "game/frame/service_settings.h"
#include "game/frame/social_manager.h"

#include <regex>

namespace Korvane::HttpRequests {
namespace {
constexpr float BlacklistDelay = 5;    // seconds
const std::string Game = "0";

/// Without an address, an empty one: that is answered at once.
std::string Address(const std::string& path)
{
    const auto& address = ServiceSettings::Instance().WebApiAddress;
    return address.empty() ? "" : address + path;
}

std::string RegisteredUser(const std::string& email) { return Address("/registered_users/public/" + Web::Escaped(email)); }

template <class Response>
Routine CoRequest(float delay, std::function<Answer<WebReply>()> send, Answer<Reply<Response>> answer)
{
    if (delay > 0)
        co_await RealSeconds(delay);
    const WebReply web = co_await send();
    Reply<Response> reply{web.HasAnswer, web.Status, {}};
    if (web.HasAnswer)
        Log::Line("The web service answers with status " + std::to_string(web.Status));
    if (web.Status == 200) {
        Response response;
        if (Records::FromText(web.Body, response))
            reply.Response = response;
        else
            reply = {};    // an answer that nobody can read is none
    }
    answer.Give(std::move(reply));
}

template <class Response>
Answer<Reply<Response>> Request(float delay, std::function<Answer<WebReply>()> send)
{
    const Answer<Reply<Response>> answer;
    RoutineHost::Instance().Start(CoRequest(delay, std::move(send), answer));
    return answer;
}

template <class Response>
Answer<Reply<Response>> Verify(float delay, const std::string& clientVersion, bool isSingleplayer)
{
    return Request<Response>(delay, [=] {
        const auto& profile = PlayerDataManager::SavedData();
        const MultiplayerUserAnalysticsData data{profile.cash, profile.gold, profile.spentCash, profile.spentGold,
                                                 profile.Analystics.BestDamage, profile.Analystics.BestVital};
        Web::Fields query = {{"userId", SocialManager::GetUserID()},
                             {"userEmail", SocialManager::GetUserEmail()},
                             {"deviceUID", Device::Id()},
                             {"userNickname", SocialManager::GetUserNickname()},
                             {"analystics", Base64::Encode(Records::ToText(data))}};
        if (isSingleplayer)
            query.push_back({"type", "0"});
        query.push_back({"game", Game});
        query.push_back({"cv", clientVersion});
        return Web::Get(Address("/blacklist/public"), query);
    });
}
}

Answer<Reply<HttpGetRegisteredUserResponse>> GetRegisteredUser(const std::string& email)
{
    return Request<HttpGetRegisteredUserResponse>(0, [=] { return Web::Get(RegisteredUser(email), {{"game", Game}}); });
}

Answer<Reply<HttpRegisterUserResponse>> RegisterUser(const std::string& email, const std::string& nickname)
{
    return Request<HttpRegisterUserResponse>(0, [=] {
        return Web::Post(RegisteredUser(email), {{"userNickname", nickname},
                                                 {"deviceUID", Device::Id()},
                                                 {"deviceType", Device::Kind()},
                                                 {"deviceModel", Device::Model()},
                                                 {"operatingSystem", Device::OperatingSystem()},
                                                 {"game", Game}});
    });
}

Answer<Reply<HttpVerifyBlacklistedResponse>> VerifyBlacklisted(const std::string& clientVersion)
{
    return Verify<HttpVerifyBlacklistedResponse>(BlacklistDelay, clientVersion, false);
}

Answer<Reply<HttpVerifyUserResponse>> VerifySingleplayerUser(const std::string& clientVersion)
{
    return Verify<HttpVerifyUserResponse>(0, clientVersion, true);
}

bool ValidateEmail(const std::string& input)
{
    static const std::regex pattern(R"(^(([\w-]+\.)+[\w-]+|([a-zA-Z]{1}|[\w-]{2,}))@)"
                                    R"((((25[0-5]|2[0-4][0-9]|[0-1]?[0-9]{1,2})\.){3}(25[0-5]|2[0-4][0-9]|[0-1]?[0-9]{1,2})|)"
                                    R"(([a-zA-Z]+[\w-]+\.)+[a-zA-Z]{2,4})$)");
    constexpr size_t Longest = 254;    // characters; what is longer is no address, and would keep the pattern busy
    return input.size() <= Longest && std::regex_match(input, pattern);
}
}
