#include "engine/web/web.h"

#include "engine/core/background.h"
#include "engine/core/error.h"

#include <curl/curl.h>

#include <fcntl.h>
#include <unistd.h>

namespace {
constexpr long MaxRequestSeconds = 10;
constexpr long MaxConnectSeconds = 5;
constexpr size_t MaxBodyBytes = 16u << 20;    // 16 MB

/// Called by the library for each received part of a reply. Returns the number of bytes that were used; 0 cancels the request.
size_t AppendToBody(char* data, size_t size, size_t count, void* reply)
{
    auto& body = static_cast<WebReply*>(reply)->Body;
    if (body.size() + size * count > MaxBodyBytes)
        return 0;
    body.append(data, size * count);
    return size * count;
}

/// Called by the library again and again during a request. Returns whether it should cancel the request.
int ShouldCancel(void* stop, curl_off_t, curl_off_t, curl_off_t, curl_off_t)
{
    return static_cast<const std::stop_token*>(stop)->stop_requested();
}

using Handle = std::unique_ptr<CURL, decltype(&curl_easy_cleanup)>;

/// Prepares a request that is cancelled when `stop` is requested. `stop` must outlive the request. Raises an error if the library fails.
Handle Prepare(const std::string& url, const std::stop_token& stop)
{
    static const bool isReady = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
    Handle handle(isReady ? curl_easy_init() : nullptr, curl_easy_cleanup);
    CURL* curl = handle.get();
    if (!curl)
        throw Error("The network library can't be started");
    curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, MaxConnectSeconds);
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);      // signals would disturb the other threads
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);    // a cancelled request doesn't wait for the name server
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);    // without this, `ShouldCancel` is never called
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, ShouldCancel);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &stop);
    return handle;
}

/// Returns the fields in the form of a URL query: "name=value&other=value".
std::string QueryOf(const Web::Fields& fields)
{
    std::string text;
    for (const auto& [name, value] : fields)
        text += (text.empty() ? "" : "&") + Web::Escaped(name) + "=" + Web::Escaped(value);
    return text;
}

/// Sends a request and waits for its reply, which is empty if no server answers. With `form` it is a POST request, otherwise a GET request.
WebReply SendRequest(const std::string& url, const std::optional<std::string>& form, const std::stop_token& stop)
{
    WebReply reply;
    const auto handle = Prepare(url, stop);
    CURL* curl = handle.get();
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    // A redirect never leads from HTTPS to unencrypted HTTP.
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, url.starts_with("https:") ? "https" : "http,https");
    curl_easy_setopt(curl, CURLOPT_TIMEOUT, MaxRequestSeconds);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, AppendToBody);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &reply);
    if (form)
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, form->c_str());
    if (curl_easy_perform(curl) != CURLE_OK)    // no server has answered in time, or the request was cancelled
        return {};
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    reply.Status = static_cast<int>(status);
    reply.HasAnswer = true;    // a server has answered, even if the status is an error
    return reply;
}

/// Opens a TCP connection to the host and port of the URL, and waits until it is open. Sends nothing.
ConnectResult OpenConnection(const std::string& url, const std::stop_token& stop)
{
    char errorText[CURL_ERROR_SIZE] = "";    // must outlive the handle, which may still write to it
    const auto handle = Prepare(url, stop);
    CURL* curl = handle.get();
    curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, errorText);
    curl_easy_setopt(curl, CURLOPT_PROXY, "");    // no proxy, even if one is set for web pages
    curl_easy_setopt(curl, CURLOPT_CONNECT_ONLY, 1L);
    if (const auto result = curl_easy_perform(curl); result != CURLE_OK)
        return {.Socket = nullptr, .Error = *errorText ? errorText : curl_easy_strerror(result)};
    curl_socket_t socket = CURL_SOCKET_BAD;
    curl_easy_getinfo(curl, CURLINFO_ACTIVESOCKET, &socket);
    const int copy = fcntl(socket, F_DUPFD_CLOEXEC, 0);    // a copy, because the library closes its own socket
    return {.Socket = OwnSocket(copy), .Error = {}};
}

/// Sends a request on a background thread. If `url` is no web address, the answer is an empty reply, without any delay.
AsyncResult<WebReply> StartRequest(std::string url, std::optional<std::string> form)
{
    const bool isWebAddress = url.starts_with("http://") || url.starts_with("https://");
    if (!isWebAddress) {
        const AsyncResult<WebReply> noReply;
        noReply.Give({});
        return noReply;
    }
    return Background::Run(
        [url = std::move(url), form = std::move(form)](const std::stop_token& stop) { return SendRequest(url, form, stop); });
}
}

SocketOwner OwnSocket(int socket)
{
    return {new int(socket), [](const int* owned) {
                close(*owned);
                delete owned;
            }};
}

AsyncResult<WebReply> Web::Get(const std::string& url, const Fields& query)
{
    constexpr auto NoForm = std::nullopt;
    return StartRequest(query.empty() ? url : url + "?" + QueryOf(query), NoForm);
}

AsyncResult<WebReply> Web::Post(const std::string& url, const Fields& form) { return StartRequest(url, QueryOf(form)); }

std::string Web::Escaped(std::string_view text)
{
    if (text.empty())
        return {};    // for length 0, the library would measure the text itself
    const std::unique_ptr<char, decltype(&curl_free)> escaped(curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size())),
                                                              curl_free);
    return escaped.get();
}

/// Opens a TCP connection on a background thread, for other protocols than HTTP.
AsyncResult<ConnectResult> Web::Connect(const std::string& host, const std::string& port)
{
    const bool isIPv6 = host.find(':') != host.npos;
    const std::string url = "http://" + (isIPv6 ? "[" + host + "]" : host) + ":" + port;
    return Background::Run([url](const std::stop_token& stop) { return OpenConnection(url, stop); });
}
