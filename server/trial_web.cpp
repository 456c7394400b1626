#include "server/trial_web.h"

#include "engine/core/error.h"
#include "engine/storage/record.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <charconv>
#include <ctime>
#include <optional>

namespace {
using Fields = std::map<std::string, std::string>;

constexpr int Backlog = 16;
constexpr time_t PatienceSeconds = 3;      // with a peer who falls silent
constexpr size_t MostBytes = 16u << 20;    // of a request; a profile takes some kilobytes

// What the typed words do.
struct {
    const char* Code;
    const char* Reward;
} constexpr Rewards[] = {{"coins", R"({"cash": 500, "gold": 5, "itemId": 0})"},
                         {"socom", R"({"cash": 0, "gold": 0, "itemId": 2000})"},
                         {"nothing", R"({"cash": 0, "gold": 0, "itemId": 0})"},
                         {"broken", "{"}};

/// In the player's name. `USER=developer ./play` is enough.
struct {
    const char* Word;
    const char* Verdict;
} constexpr Players[] = {{"cheat", R"({"blacklisted": true, "reason": 0})"},
                         {"outdated", R"({"versionStatus": 1})"},
                         {"maintenance", R"({"status": 1})"},
                         {"taskforce", R"({"playerType": 1})"},
                         {"developer", R"({"playerType": 2})"}};

// "rejected" in a ticket: so it ends. "stolen": it belongs to another device. All others go the whole way.
enum TicketStatus { Waiting, Reviewing, Rejected, Confirmed, Completed };
constexpr const char* Restored = R"({"cash": 12345, "gold": 67, "skills": [{"skill": 0, "level": 5}],)"
                                 R"( "perks": [{"perkType": 2, "level": 20, "tier": 1}],)"
                                 R"( "characterUpgrades": [{"upgradeType": 1, "level": 3}], "ownedEquipment": [],)"
                                 R"( "weaponUpgrades": []})";

std::string Decoded(std::string_view text)
{
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        unsigned value = 0;
        const char* digits = text.data() + i + 1;
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, value, 16).ptr == digits + 2) {
            plain += static_cast<char>(value);
            i += 2;
        } else {
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}

void ReadFields(std::string_view text, Fields& into)
{
    while (!text.empty()) {
        const auto one = text.substr(0, text.find('&'));
        text.remove_prefix(std::min(one.size() + 1, text.size()));
        const auto sign = one.find('=');
        if (sign != one.npos)
            into[Decoded(one.substr(0, sign))] = Decoded(one.substr(sign + 1));
    }
}

/// The 502 of "coins-502".
std::optional<int> WantedStatus(std::string_view typed)
{
    constexpr size_t Digits = 3;
    int status = 0;
    if (typed.size() <= Digits || typed[typed.size() - Digits - 1] != '-')
        return std::nullopt;
    const char* end = typed.data() + typed.size();
    return std::from_chars(end - Digits, end, status).ptr == end && status >= 100 ? std::optional(status) : std::nullopt;
}

/// What follows `start`, if the path begins so.
std::optional<std::string> After(std::string_view path, std::string_view start)
{
    return path.starts_with(start) ? std::optional(Decoded(path.substr(start.size()))) : std::nullopt;
}

std::string Now()
{
    const std::time_t now = std::time(nullptr);
    std::tm parts{};
    localtime_r(&now, &parts);
    char text[32];
    std::strftime(text, sizeof text, "%Y-%m-%dT%H:%M:%S", &parts);
    return text;
}

void Send(int peer, std::string_view text)
{
    while (!text.empty()) {
        const auto sent = send(peer, text.data(), text.size(), MSG_NOSIGNAL);
        if (sent <= 0)
            return;
        text.remove_prefix(static_cast<size_t>(sent));
    }
}

/// Reads on until the text holds this many bytes; false if they don't come.
bool ReadUpTo(int peer, std::string& text, size_t bytes)
{
    char part[16384];
    while (text.size() < bytes) {
        const auto read = recv(peer, part, sizeof part, 0);
        if (read <= 0)
            return false;
        text.append(part, static_cast<size_t>(read));
    }
    return true;
}
}

TrialWeb::TrialWeb(int port) : m_Listener(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0))
{
    const int yes = 1;
    setsockopt(m_Listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<uint16_t>(port));
    auto* place = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    if (bind(m_Listener, place, size) != 0 || listen(m_Listener, Backlog) != 0) {
        close(m_Listener);
        throw Error("Port " + std::to_string(port) + " is taken");
    }
    getsockname(m_Listener, place, &size);
    m_Port = ntohs(address.sin_port);
    m_Thread = std::thread([this] { Serve(); });
}

TrialWeb::~TrialWeb()
{
    shutdown(m_Listener, SHUT_RDWR);    // wakes the thread
    m_Thread.join();
    close(m_Listener);
}

Fields TrialWeb::Asked(const std::string& request) const
{
    const std::lock_guard lock(m_AskedLock);
    const auto asked = m_Asked.find(request);
    return asked == m_Asked.end() ? Fields() : asked->second;
}

void TrialWeb::Serve()
{
    for (;;) {
        const int peer = accept4(m_Listener, nullptr, nullptr, SOCK_CLOEXEC);
        if (peer < 0 && (errno == EINTR || errno == ECONNABORTED))
            continue;
        if (peer < 0)
            return;    // shut down
        const timeval patience{PatienceSeconds, 0};
        setsockopt(peer, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        setsockopt(peer, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
        Hear(peer);
        close(peer);
    }
}

void TrialWeb::Hear(int peer)
{
    std::string text;
    size_t head = text.npos;
    while ((head = text.find("\r\n\r\n")) == text.npos) {
        if (text.size() > MostBytes || !ReadUpTo(peer, text, text.size() + 1))
            return;
    }
    head += 4;
    size_t length = 0;
    constexpr std::string_view LengthName = "Content-Length: ";
    if (const auto at = text.find(LengthName); at < head)
        std::from_chars(text.data() + at + LengthName.size(), text.data() + head, length);
    if (text.find("Expect: 100-continue") < head)
        Send(peer, "HTTP/1.1 100 Continue\r\n\r\n");
    if (length > MostBytes || !ReadUpTo(peer, text, head + length))
        return;

    const std::string_view line(text.data(), text.find("\r\n"));
    const auto methodEnd = line.find(' '), targetEnd = line.rfind(' ');
    if (methodEnd == line.npos || targetEnd <= methodEnd)
        return;
    const auto target = line.substr(methodEnd + 1, targetEnd - methodEnd - 1);
    const auto query = target.find('?');
    Request request{std::string(line.substr(0, methodEnd)), std::string(target.substr(0, query)), {}};
    if (query != target.npos)
        ReadFields(target.substr(query + 1), request.Fields);
    ReadFields(std::string_view(text).substr(head, length), request.Fields);
    {
        const std::lock_guard lock(m_AskedLock);
        m_Asked[request.Method + " " + request.Path] = request.Fields;
    }
    const Reply reply = Answer(request);
    Send(peer, "HTTP/1.1 " + std::to_string(reply.Status) +
                   " Answer\r\nContent-Type: " + (reply.Body.starts_with('<') ? "text/html" : "application/json") +
                   "\r\nContent-Length: " + std::to_string(reply.Body.size()) + "\r\nConnection: close\r\n\r\n" + reply.Body);
}

TrialWeb::Reply TrialWeb::Answer(const Request& request)
{
    const auto field = [&](const char* name) {
        const auto found = request.Fields.find(name);
        return found == request.Fields.end() ? std::string() : found->second;
    };
    if (request.Path == "/api/ip")
        return {200, Records::ToText(Fields{{"datetime", Now()}})};
    for (const char* page : {"/store", "/sharer/sharer.php", "/intent/tweet"}) {
        if (request.Path == page)
            return {200, "<h1>Korvane</h1><p>The settings of a release lead to the real page.</p>"};
    }
    if (request.Path == "/korvaneer/public/reward") {
        const std::string code = field("code");
        for (const auto& known : Rewards) {
            if (code == known.Code)
                return {200, known.Reward};
        }
        return {WantedStatus(code).value_or(400)};
    }
    if (request.Path == "/blacklist/public" || request.Path == "/report/public") {
        const std::string player = field(request.Path == "/report/public" ? "targetNickname" : "userNickname");
        if (const auto status = WantedStatus(player))
            return {*status};
        for (const auto& known : Players) {
            if (player.find(known.Word) != player.npos)
                return {200, known.Verdict};
        }
        return {200, "{}"};
    }
    if (const auto email = After(request.Path, "/registered_users/public/"))
        return AnswerAccount(request, *email);
    if (const auto closed = After(request.Path, "/restoration/public/close/")) {
        if (!WantedStatus(*closed))
            m_Tickets[*closed].Status = field("invalid") == "true" ? Rejected : Completed;
        return {WantedStatus(*closed).value_or(200)};
    }
    if (const auto ticket = After(request.Path, "/restoration/public/"))
        return AnswerTicket(request, *ticket);
    return {404};
}

/// "banned" and "closed" can't be registered, "unverified" and "reset" not used.
TrialWeb::Reply TrialWeb::AnswerAccount(const Request& request, const std::string& email)
{
    const auto has = [&](const char* word) { return email.find(word) != email.npos; };
    if (const auto status = WantedStatus(email.substr(0, email.find('@'))))
        return {*status};
    const bool isKnown = m_Accounts.contains(email);
    if (request.Method == "GET") {
        return {200, !isKnown ? R"({"result": 1})"
                              : R"({"result": 0, "userId": ")" + m_Accounts[email] + R"(", "status": )" +
                                    (has("unverified") ? "0}"
                                     : has("reset")    ? "2}"
                                                       : "1}")};
    }
    if (has("banned") || has("closed") || isKnown)
        return {200, has("banned") ? R"({"result": 1})" : has("closed") ? R"({"result": 3})" : R"({"result": 2})"};
    const std::string id = m_Accounts[email] = "player-" + std::to_string(m_Accounts.size());
    return {200, R"({"result": 0, "userId": ")" + id + "\"}"};
}

TrialWeb::Reply TrialWeb::AnswerTicket(const Request& request, const std::string& name)
{
    if (const auto status = WantedStatus(name))
        return {*status};
    if (!name.starts_with("ticket"))
        return {400};
    auto& ticket = m_Tickets[name];
    if (request.Method == "POST") {
        ticket = {Reviewing, request.Fields};
        if (name.find("stolen") != name.npos)
            ticket.Device["deviceUID"] = "another";
        return {};
    }
    Json::Members answer = {{"status", {int64_t{ticket.Status}}}};
    if (ticket.Status == Rejected)
        answer.emplace_back("rejectedReason", Json{int64_t{5}});
    if (ticket.Status == Confirmed) {
        answer.emplace_back("restorationData", Json{std::string(Restored)});
        for (const char* fact : {"deviceModel", "deviceType", "deviceUID", "userId", "userEmail", "userName", "operatingSystem"})
            answer.emplace_back(fact, Json{ticket.Device[fact]});
    }
    if (ticket.Status == Reviewing)
        ticket.Status = name.find("rejected") != name.npos ? Rejected : Confirmed;    // for whoever asks again
    return {200, Json{std::move(answer)}.Write()};
}
