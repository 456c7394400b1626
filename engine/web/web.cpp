#include "engine/web/web.h"

#include "engine/core/background.h"
#include "engine/core/error.h"

#include <curl/curl.h>

#include <fcntl.h>
#include <unistd.h>

namespace {
constexpr long LimitSeconds = 10, ConnectSeconds = 5;
constexpr size_t MostBytes = 16u << 20;    // of a reply

size_t TakeBody(char* data, size_t size, size_t count, void* to)
{
    auto& body = static_cast<WebReply*>(to)->Body;
    if (body.size() + size * count > MostBytes)
        return 0;    // breaks off
    body.append(data, size * count);
    return size * count;
}

int TellProgress(void* stop, curl_off_t, curl_off_t, curl_off_t, curl_off_t)
{
    return static_cast<const std::stop_token*>(stop)->stop_requested();
}

using Handle = std::unique_ptr<CURL, decltype(&curl_easy_cleanup)>;

/// Ready to go to this address, and to break off when `stop` says so; none if the library fails.
Handle Prepare(const std::string& url, const std::stop_token& stop)
{
    static const bool isReady = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
    Handle handle(isReady ? curl_easy_init() : nullptr, curl_easy_cleanup);
    CURL* curl = handle.get();
    if (!curl)
        throw Error("There is no way into the network");
    curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, ConnectSeconds);
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);    // a name server that is silent keeps nobody waiting
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, TellProgress);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &stop);
    return handle;
}

std::string Joined(const Web::Fields& fields)
{
    std::string text;
    for (const auto& [name, value] : fields)
        text += (text.empty() ? "" : "&") + Web::Escaped(name) + "=" + Web::Escaped(value);
    return text;
}

WebReply Perform(const std::string& url, const std::optional<std::string>& form, const std::stop_token& stop)
{
    WebReply reply;
    const auto handle = Prepare(url, stop);
    CURL* curl = handle.get();
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    // What was asked in private is never repeated in the open.
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, url.starts_with("https:") ? "https" : "http,https");
    curl_easy_setopt(curl, CURLOPT_TIMEOUT, LimitSeconds);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, TakeBody);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &reply);
    if (form)
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, form->c_str());
    if (curl_easy_perform(curl) != CURLE_OK)
        return {};
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    reply.Status = static_cast<int>(status);
    reply.HasAnswer = true;
    return reply;
}

Answer<WebReply> Begin(std::string url, std::optional<std::string> form)
{
    if (url.starts_with("http://") || url.starts_with("https://")) {
        return Background::Run(
            [url = std::move(url), form = std::move(form)](const std::stop_token& stop) { return Perform(url, form, stop); });
    }
    const Answer<WebReply> none;
    none.Give({});
    return none;
}
}

SocketOwner OwnSocket(int socket)
{
    return {new int(socket), [](const int* owned) {
                close(*owned);
                delete owned;
            }};
}

Answer<WebReply> Web::Get(const std::string& url, const Fields& query)
{
    return Begin(query.empty() ? url : url + "?" + Joined(query), std::nullopt);
}

Answer<WebReply> Web::Post(const std::string& url, const Fields& form) { return Begin(url, Joined(form)); }

std::string Web::Escaped(std::string_view text)
{
    if (text.empty())
        return {};    // the library would look for its end
    const std::unique_ptr<char, decltype(&curl_free)> escaped(curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size())),
                                                              curl_free);
    return escaped.get();
}

Answer<Dialled> Web::Dial(const std::string& host, const std::string& port)
{
    const std::string url = "http://" + (host.find(':') == host.npos ? host : "[" + host + "]") + ":" + port;
    return Background::Run([url](const std::stop_token& stop) -> Dialled {
        char trouble[CURL_ERROR_SIZE] = "";    // the library may write there until the handle has gone
        const auto handle = Prepare(url, stop);
        CURL* curl = handle.get();
        curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, trouble);
        curl_easy_setopt(curl, CURLOPT_PROXY, "");
        curl_easy_setopt(curl, CURLOPT_CONNECT_ONLY, 1L);
        if (const auto result = curl_easy_perform(curl); result != CURLE_OK)
            return {nullptr, *trouble ? trouble : curl_easy_strerror(result)};
        curl_socket_t socket = CURL_SOCKET_BAD;
        curl_easy_getinfo(curl, CURLINFO_ACTIVESOCKET, &socket);
        return {OwnSocket(fcntl(socket, F_DUPFD_CLOEXEC, 0)), {}};    // the library closes its own
    });
}
