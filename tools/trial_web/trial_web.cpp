#include "tools/trial_web/trial_web.h"

#include "engine/core/error.h"
#include "engine/storage/record.h"

#include <httplib.h>
#include <poll.h>

#include <charconv>
#include <chrono>
#include <ctime>
#include <optional>

namespace {
using Fields = std::map<std::string, std::string>;

constexpr int RequestSeconds = 5;
constexpr size_t MostBytes = 1u << 20;    // of a request; a profile takes some kilobytes
constexpr size_t MostKept = 100;          // of a kind: any page in a browser on this machine can ask, too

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
    return path.starts_with(start) ? std::optional(httplib::detail::decode_url(std::string(path.substr(start.size())), false))
                                   : std::nullopt;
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

/// A connection that gets so many seconds for all it has to say and hear.
class TimedStream : public httplib::Stream {
public:
    TimedStream(int peer, const std::atomic<bool>& ends) : m_Peer(peer), m_Ends(ends) {}

    bool is_readable() const override { return IsReady(POLLIN); }
    bool is_writable() const override { return IsReady(POLLOUT); }
    ssize_t read(char* to, size_t size) override { return is_readable() ? recv(m_Peer, to, size, 0) : -1; }
    ssize_t write(const char* from, size_t size) override { return is_writable() ? send(m_Peer, from, size, MSG_NOSIGNAL) : -1; }
    void get_remote_ip_and_port(std::string&, int&) const override {}
    void get_local_ip_and_port(std::string&, int&) const override {}
    socket_t socket() const override { return m_Peer; }

private:
    bool IsReady(short wanted) const
    {
        constexpr int LookMilliseconds = 50;
        pollfd peer{m_Peer, wanted, 0};
        while (!m_Ends && Clock::now() < m_Deadline) {
            if (poll(&peer, 1, LookMilliseconds) > 0)
                return true;
        }
        return false;
    }

    using Clock = std::chrono::steady_clock;
    const int m_Peer;
    const std::atomic<bool>& m_Ends;
    const Clock::time_point m_Deadline = Clock::now() + std::chrono::seconds(RequestSeconds);
};
}

class TrialWeb::Listener : public httplib::Server {
public:
    std::atomic<bool> m_Ends = false;

private:
    bool process_and_close_socket(socket_t peer) override
    {
        TimedStream stream(peer, m_Ends);
        bool isClosed = false;
        const bool isAnswered = process_request(stream, true, isClosed, {});
        shutdown(peer, SHUT_RDWR);
        close(peer);
        return isAnswered;
    }
};

TrialWeb::TrialWeb(int port) : m_Listener(std::make_unique<Listener>())
{
    const auto answer = [this](const httplib::Request& asked, const httplib::Params& params, httplib::Response& response) {
        const Request request{asked.method, asked.target.substr(0, asked.target.find('?')), {params.begin(), params.end()}};
        const std::lock_guard lock(m_Lock);
        const auto makeRoom = [](auto& kept) {
            if (kept.size() >= MostKept)
                kept.clear();
        };
        makeRoom(m_Asked);
        makeRoom(m_Tickets);
        makeRoom(m_Accounts);
        m_Asked[request.Method + " " + request.Path] = request.Fields;
        const Reply reply = Answer(request);
        response.status = reply.Status;
        response.set_content(reply.Body, reply.Body.starts_with('<') ? "text/html" : "application/json");
    };
    m_Listener->Get(".*", [answer](const auto& asked, auto& response) { answer(asked, asked.params, response); });
    // The library itself reads no form as long as a profile.
    m_Listener->Post(".*", [answer](const auto& asked, auto& response, const httplib::ContentReader& read) {
        std::string form;
        read([&form](const char* part, size_t size) {
            form.append(part, size);
            return true;
        });
        httplib::Params params = asked.params;    // of the address
        httplib::detail::parse_query_text(form, params);
        answer(asked, params, response);
    });
    m_Listener->set_payload_max_length(MostBytes);
    m_Listener->set_socket_options([](socket_t listener) {    // by default two programs may share a port
        const int yes = 1;
        setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    constexpr const char* ThisMachine = "127.0.0.1";
    m_Port = port == 0 ? m_Listener->bind_to_any_port(ThisMachine) : m_Listener->bind_to_port(ThisMachine, port) ? port : -1;
    if (m_Port <= 0)
        throw Error("Port " + std::to_string(port) + " is taken");
    m_Thread = std::thread([this] { m_Listener->listen_after_bind(); });
    while (!m_Listener->is_running())    // else it couldn't be stopped
        std::this_thread::yield();
}

TrialWeb::~TrialWeb()
{
    m_Listener->m_Ends = true;
    m_Listener->stop();
    m_Thread.join();
}

Fields TrialWeb::Asked(const std::string& request) const
{
    const std::lock_guard lock(m_Lock);
    const auto asked = m_Asked.find(request);
    return asked == m_Asked.end() ? Fields() : asked->second;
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
