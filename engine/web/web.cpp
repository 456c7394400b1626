#include "engine/web/web.h"

#include "engine/core/log.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <list>
#include <memory>
#include <thread>

namespace {
constexpr long LimitSeconds = 10, ConnectSeconds = 5;
constexpr size_t MostBytes = 16u << 20;    // of a reply

/// One request on its own thread.
struct Request {
    Answer<WebReply> Result;
    WebReply Reply;
    std::atomic<bool> IsDone = false;
    std::thread Thread;
};

std::list<std::unique_ptr<Request>> g_Requests;
std::atomic<bool> g_Stops = false;

size_t TakeBody(char* data, size_t size, size_t count, void* to)
{
    auto& body = static_cast<WebReply*>(to)->Body;
    if (body.size() + size * count > MostBytes)
        return 0;    // breaks off
    body.append(data, size * count);
    return size * count;
}

size_t TakeHeader(char* data, size_t size, size_t count, void* to)
{
    std::string line(data, size * count);
    while (!line.empty() && (line.back() == '\r' || line.back() == '\n'))
        line.pop_back();
    auto& headers = static_cast<WebReply*>(to)->Headers;
    const auto colon = line.find(": ");
    if (line.starts_with("HTTP/"))
        headers = {{"STATUS", line}};    // the last answer counts, after all forwarding
    else if (colon != line.npos)
        headers[line.substr(0, colon)] = line.substr(colon + 2);
    return size * count;
}

int TellProgress(void*, curl_off_t, curl_off_t, curl_off_t, curl_off_t) { return g_Stops; }

std::string Encoded(CURL* curl, const Web::Form& form)
{
    std::string text;
    for (const auto& [name, value] : form) {
        for (const auto* part : {&name, &value}) {
            char* escaped = curl_easy_escape(curl, part->data(), static_cast<int>(part->size()));
            text += escaped;
            text += part == &name ? "=" : "&";
            curl_free(escaped);
        }
    }
    if (!text.empty())
        text.pop_back();
    return text;
}

void Run(Request& request, const std::string& url, const Web::Form* form)
{
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> curl(curl_easy_init(), curl_easy_cleanup);
    if (!curl)
        return;
    const std::string fields = form ? Encoded(curl.get(), *form) : "";
    curl_easy_setopt(curl.get(), CURLOPT_URL, url.c_str());
    curl_easy_setopt(curl.get(), CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl.get(), CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl.get(), CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl.get(), CURLOPT_TIMEOUT, LimitSeconds);
    curl_easy_setopt(curl.get(), CURLOPT_CONNECTTIMEOUT, ConnectSeconds);
    curl_easy_setopt(curl.get(), CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl.get(), CURLOPT_WRITEFUNCTION, TakeBody);
    curl_easy_setopt(curl.get(), CURLOPT_WRITEDATA, &request.Reply);
    curl_easy_setopt(curl.get(), CURLOPT_HEADERFUNCTION, TakeHeader);
    curl_easy_setopt(curl.get(), CURLOPT_HEADERDATA, &request.Reply);
    curl_easy_setopt(curl.get(), CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl.get(), CURLOPT_XFERINFOFUNCTION, TellProgress);
    if (form)
        curl_easy_setopt(curl.get(), CURLOPT_POSTFIELDS, fields.c_str());
    if (curl_easy_perform(curl.get()) != CURLE_OK) {
        request.Reply = {};
        return;
    }
    long status = 0;
    curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &status);
    request.Reply.Status = static_cast<int>(status);
    request.Reply.HasAnswer = true;
}

Answer<WebReply> Begin(const std::string& url, std::optional<Web::Form> form)
{
    static const bool isReady = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
    const Answer<WebReply> result;
    if (url.empty() || !isReady) {
        result.Give({});
        return result;
    }
    auto& request = *g_Requests.emplace_back(std::make_unique<Request>());
    request.Result = result;
    request.Thread = std::thread([&request, url, form = std::move(form)] {
        Run(request, url, form ? &*form : nullptr);
        request.IsDone = true;
    });
    return result;
}
}

Answer<WebReply> Web::Get(const std::string& url) { return Begin(url, std::nullopt); }
Answer<WebReply> Web::Post(const std::string& url, const Form& form) { return Begin(url, form); }

void Web::Deliver()
{
    std::erase_if(g_Requests, [](const auto& request) {
        if (!request->IsDone)
            return false;
        request->Thread.join();
        request->Result.Give(std::move(request->Reply));
        return true;
    });
}

void Web::Stop()
{
    g_Stops = true;
    for (const auto& request : g_Requests)
        request->Thread.join();
    g_Requests.clear();
    g_Stops = false;
}
