#include "engine/web/web.h"

#include <curl/curl.h>

#include <atomic>
#include <list>
#include <thread>

namespace {
constexpr long LimitSeconds = 10, ConnectSeconds = 5;
constexpr size_t MostBytes = 16u << 20;    // of a reply

/// One request on its own thread, which breaks off when the request goes.
struct Request {
    Answer<WebReply> Result;
    WebReply Reply;
    std::atomic<bool> IsDone = false;
    std::jthread Thread;
};

std::list<Request> g_Requests;

size_t TakeBody(char* data, size_t size, size_t count, void* to)
{
    auto& body = static_cast<WebReply*>(to)->Body;
    if (body.size() + size * count > MostBytes)
        return 0;    // breaks off
    body.append(data, size * count);
    return size * count;
}

std::string Trimmed(std::string_view text)
{
    constexpr const char* Space = " \t\r\n";
    const size_t first = std::min(text.find_first_not_of(Space), text.size());
    return std::string(text.substr(first, text.find_last_not_of(Space) + 1 - first));
}

size_t TakeHeader(char* data, size_t size, size_t count, void* to)
{
    const std::string_view line(data, size * count);
    auto& headers = static_cast<WebReply*>(to)->Headers;
    const auto colon = line.find(':');
    if (line.starts_with("HTTP/"))
        headers = {{"STATUS", Trimmed(line)}};    // the last answer counts, after all forwarding
    else if (colon != line.npos)
        headers[Trimmed(line.substr(0, colon))] = Trimmed(line.substr(colon + 1));
    return size * count;
}

int TellProgress(void* stop, curl_off_t, curl_off_t, curl_off_t, curl_off_t)
{
    return static_cast<std::stop_token*>(stop)->stop_requested();
}

std::string Joined(const Web::Fields& fields)
{
    std::string text;
    for (const auto& [name, value] : fields)
        text += (text.empty() ? "" : "&") + Web::Escaped(name) + "=" + Web::Escaped(value);
    return text;
}

WebReply Perform(const std::string& url, const std::optional<std::string>& form, std::stop_token stop)
{
    WebReply reply;
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> handle(curl_easy_init(), curl_easy_cleanup);
    CURL* curl = handle.get();
    if (!curl)
        return reply;
    curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    // What was asked in private is never repeated in the open.
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, url.starts_with("https:") ? "https" : "http,https");
    curl_easy_setopt(curl, CURLOPT_TIMEOUT, LimitSeconds);
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, ConnectSeconds);
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, TakeBody);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &reply);
    curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, TakeHeader);
    curl_easy_setopt(curl, CURLOPT_HEADERDATA, &reply);
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, TellProgress);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &stop);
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
    static const bool isReady = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
    if (!isReady || !(url.starts_with("http://") || url.starts_with("https://"))) {
        const Answer<WebReply> none;
        none.Give({});
        return none;
    }
    auto& request = g_Requests.emplace_back();
    request.Thread = std::jthread([&request, url = std::move(url), form = std::move(form)](std::stop_token stop) {
        request.Reply = Perform(url, form, std::move(stop));
        request.IsDone = true;
    });
    return request.Result;
}
}

Answer<WebReply> Web::Get(const std::string& url, const Fields& query)
{
    return Begin(query.empty() ? url : url + "?" + Joined(query), std::nullopt);
}

Answer<WebReply> Web::Post(const std::string& url, const Fields& form) { return Begin(url, Joined(form)); }

std::string Web::Escaped(std::string_view text)
{
    constexpr std::string_view Plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.~";
    constexpr std::string_view Digits = "0123456789ABCDEF";
    std::string escaped;
    for (const char letter : text) {
        const auto byte = static_cast<unsigned char>(letter);
        if (Plain.find(letter) != Plain.npos)
            escaped += letter;
        else
            escaped += {'%', Digits[byte / 16], Digits[byte % 16]};
    }
    return escaped;
}

void Web::Deliver()
{
    std::erase_if(g_Requests, [](auto& request) {
        if (!request.IsDone)
            return false;
        request.Result.Give(std::move(request.Reply));
        return true;
    });
}

void Web::Stop()
{
    for (auto& request : g_Requests)
        request.Thread.request_stop();    // all at once, then each is awaited
    g_Requests.clear();
}
