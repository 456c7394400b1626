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
constexpr size_t MaxRequestSize = 1u << 20;    // bytes; a profile has some kilobytes
constexpr size_t MaxStoredItems = 100;    // requests, tickets or accounts; when one kind reaches this number, all of that kind are deleted

/// The responses to reward codes.
struct {
    const char* Code;
    const char* Response;
} constexpr Rewards[] = {{"coins", R"({"cash": 500, "gold": 5, "itemId": 0})"},
                         {"socom", R"({"cash": 0, "gold": 0, "itemId": 2000})"},
                         {"nothing", R"({"cash": 0, "gold": 0, "itemId": 0})"},
                         {"broken", "{"}};

/// Responses for players whose name contains one of these words. `USER=developer ./play` starts the game with such a name.
struct {
    const char* Word;
    const char* Response;
} constexpr Players[] = {{"cheat", R"({"blacklisted": true, "reason": 0})"},
                         {"outdated", R"({"versionStatus": 1})"},
                         {"maintenance", R"({"status": 1})"},
                         {"taskforce", R"({"playerType": 1})"},
                         {"developer", R"({"playerType": 2})"}};

/// The state of a support ticket. Testers choose it by the name of the ticket: if the name contains "rejected", the ticket is rejected
/// after the review, otherwise confirmed. With "stolen" in the name, the ticket belongs to another device, so the game must not accept it.
enum TicketStatus { Waiting, Reviewing, Rejected, Confirmed, Completed };

/// The profile that a confirmed ticket restores.
constexpr const char* RestoredProfile = R"({"cash": 12345, "gold": 67, "skills": [{"skill": 0, "level": 5}],)"
                                        R"( "perks": [{"perkType": 2, "level": 20, "tier": 1}],)"
                                        R"( "characterUpgrades": [{"upgradeType": 1, "level": 3}], "ownedEquipment": [],)"
                                        R"( "weaponUpgrades": []})";

bool Contains(const std::string& text, const char* word) { return text.find(word) != text.npos; }

/// Testers can choose the HTTP status of a response: they type it at the end of a code, a ticket or a name, such as "coins-502". Returns
/// this status, or no value if there is none.
std::optional<int> FindHttpStatusIn(std::string_view typed)
{
    constexpr size_t digits = 3;
    if (typed.size() <= digits || typed[typed.size() - digits - 1] != '-')
        return std::nullopt;
    int status = 0;
    const char* end = typed.data() + typed.size();
    const bool isNumber = std::from_chars(end - digits, end, status).ptr == end;
    if (!isNumber || status < 100)
        return std::nullopt;
    return status;
}

/// Returns the decoded rest of a path after `prefix`. Returns no value if the path doesn't begin with it.
std::optional<std::string> FindAfter(std::string_view path, std::string_view prefix)
{
    if (!path.starts_with(prefix))
        return std::nullopt;
    constexpr bool convertsPlusToBlank = false;
    return httplib::detail::decode_url(std::string(path.substr(prefix.size())), convertsPlusToBlank);
}

/// Returns the local time, for example "2030-01-31T18:05:00".
std::string Now()
{
    const std::time_t now = std::time(nullptr);
    std::tm parts{};
    localtime_r(&now, &parts);
    char text[32];
    std::strftime(text, sizeof text, "%Y-%m-%dT%H:%M:%S", &parts);
    return text;
}

/// A connection that fails if a request and its response take longer than `RequestSeconds` together, or if the server stops.
class TimedStream : public httplib::Stream {
public:
    TimedStream(int peer, const std::atomic<bool>& isStopping) : m_Peer(peer), m_IsStopping(isStopping) {}

    bool is_readable() const override { return WaitUntilReady(POLLIN); }
    bool is_writable() const override { return WaitUntilReady(POLLOUT); }
    ssize_t read(char* to, size_t size) override { return is_readable() ? recv(m_Peer, to, size, 0) : -1; }
    ssize_t write(const char* from, size_t size) override { return is_writable() ? send(m_Peer, from, size, MSG_NOSIGNAL) : -1; }
    void get_remote_ip_and_port(std::string&, int&) const override {}
    void get_local_ip_and_port(std::string&, int&) const override {}
    socket_t socket() const override { return m_Peer; }

private:
    /// Waits until the connection can be read or written. Returns false if that doesn't happen in time.
    bool WaitUntilReady(short pollEvent) const
    {
        constexpr int checkInterval = 50;    // milliseconds
        pollfd peer{.fd = m_Peer, .events = pollEvent, .revents = 0};
        while (!m_IsStopping && Clock::now() < m_Deadline) {
            if (poll(&peer, 1, checkInterval) > 0)
                return true;
        }
        return false;
    }

    using Clock = std::chrono::steady_clock;
    const int m_Peer;    // socket
    const std::atomic<bool>& m_IsStopping;
    const Clock::time_point m_Deadline = Clock::now() + std::chrono::seconds(RequestSeconds);
};
}

class TrialWeb::Listener : public httplib::Server {
public:
    std::atomic<bool> m_IsStopping = false;

private:
    bool process_and_close_socket(socket_t peer) override
    {
        TimedStream stream(peer, m_IsStopping);
        constexpr bool closesConnection = true;
        bool isClosed = false;    // an unused result
        const bool hasResponded = process_request(stream, closesConnection, isClosed, {});
        shutdown(peer, SHUT_RDWR);
        close(peer);
        return hasResponded;
    }
};

/// Starts the server on its own thread. With port 0, it uses any free port.
TrialWeb::TrialWeb(int port) : m_Listener(std::make_unique<Listener>())
{
    const auto respond = [this](const httplib::Request& received, const httplib::Params& params, httplib::Response& response) {
        const Request request{received.method, received.target.substr(0, received.target.find('?')), {params.begin(), params.end()}};
        const std::lock_guard lock(m_Lock);
        const auto clearIfFull = [](auto& items) {
            if (items.size() >= MaxStoredItems)
                items.clear();
        };
        clearIfFull(m_LastFields);
        clearIfFull(m_Tickets);
        clearIfFull(m_Accounts);
        m_LastFields[request.Method + " " + request.Path] = request.Fields;
        const Reply reply = Answer(request);
        response.status = reply.Status;
        response.set_content(reply.Body, reply.Body.starts_with('<') ? "text/html" : "application/json");
    };
    m_Listener->Get(".*", [respond](const auto& received, auto& response) { respond(received, received.params, response); });
    // The form is read here, because the library itself doesn't read forms that are as long as a profile.
    m_Listener->Post(".*", [respond](const auto& received, auto& response, const httplib::ContentReader& read) {
        std::string form;
        read([&form](const char* part, size_t size) {
            form.append(part, size);
            return true;
        });
        httplib::Params params = received.params;    // those in the URL
        httplib::detail::parse_query_text(form, params);
        respond(received, params, response);
    });
    m_Listener->set_payload_max_length(MaxRequestSize);
    // Replaces the library's default options, with which a second program could use the same port.
    m_Listener->set_socket_options([](socket_t listener) {
        const int yes = 1;
        setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    constexpr const char* thisMachine = "127.0.0.1";
    if (port == 0)
        m_Port = m_Listener->bind_to_any_port(thisMachine);
    else if (m_Listener->bind_to_port(thisMachine, port))
        m_Port = port;
    if (m_Port <= 0)
        throw Error("Port " + std::to_string(port) + " is taken");
    m_Thread = std::thread([this] { m_Listener->listen_after_bind(); });
    while (!m_Listener->is_running())    // the destructor can only stop a listener that is running
        std::this_thread::yield();
}

TrialWeb::~TrialWeb()
{
    m_Listener->m_IsStopping = true;
    m_Listener->stop();
    m_Thread.join();
}

Fields TrialWeb::LastFieldsOf(const std::string& request) const
{
    const std::lock_guard lock(m_Lock);
    const auto found = m_LastFields.find(request);
    return found == m_LastFields.end() ? Fields() : found->second;
}

/// Chooses the response to a request by its path.
TrialWeb::Reply TrialWeb::Answer(const Request& request)
{
    const auto field = [&](const char* name) {
        const auto found = request.Fields.find(name);
        return found == request.Fields.end() ? std::string() : found->second;
    };
    if (request.Path == "/api/ip")    // the game asks a time service for the date
        return {200, Records::ToText(Fields{{"datetime", Now()}})};
    if (request.Path == "/store" || request.Path == "/sharer/sharer.php" || request.Path == "/intent/tweet")
        return {200, "<h1>Korvane</h1><p>This page stands in for the real one, which a released game opens.</p>"};
    if (request.Path == "/korvaneer/public/reward")
        return AnswerRewardCode(field("code"));
    if (request.Path == "/blacklist/public")    // the game asks whether its player is banned
        return AnswerByPlayerName(field("userNickname"));
    if (request.Path == "/report/public")    // the game reports another player
        return AnswerByPlayerName(field("targetNickname"));
    if (const auto email = FindAfter(request.Path, "/registered_users/public/"))
        return AnswerAccount(request, *email);
    if (const auto ticket = FindAfter(request.Path, "/restoration/public/close/"))
        return CloseTicket(*ticket, field("invalid") == "true" ? Rejected : Completed);
    if (const auto ticket = FindAfter(request.Path, "/restoration/public/"))
        return AnswerTicket(request, *ticket);
    return {404};
}

TrialWeb::Reply TrialWeb::AnswerRewardCode(const std::string& code)
{
    for (const auto& reward : Rewards) {
        if (code == reward.Code)
            return {200, reward.Response};
    }
    constexpr int NoSuchCode = 400;
    return {FindHttpStatusIn(code).value_or(NoSuchCode)};    // testers type a code such as "coins-502" to get the status 502
}

/// Answers when the game asks whether a player is banned, or reports a player. Testers choose the response by a word in the player's name,
/// such as "cheat".
TrialWeb::Reply TrialWeb::AnswerByPlayerName(const std::string& name)
{
    if (const auto httpStatus = FindHttpStatusIn(name))
        return {*httpStatus};
    for (const auto& player : Players) {
        if (Contains(name, player.Word))
            return {200, player.Response};
    }
    return {200, "{}"};
}

/// Looks an account up (GET) or registers it (POST).
TrialWeb::Reply TrialWeb::AnswerAccount(const Request& request, const std::string& email)
{
    const std::string name = email.substr(0, email.find('@'));
    if (const auto httpStatus = FindHttpStatusIn(name))
        return {*httpStatus};
    return request.Method == "GET" ? FindAccount(email) : Register(email);
}

/// Returns the id and the status of the account with this address. Testers choose the status by a word in the address: "unverified" or
/// "reset".
TrialWeb::Reply TrialWeb::FindAccount(const std::string& email)
{
    if (!m_Accounts.contains(email))
        return {200, R"({"result": 1})"};    // there is no such account
    const char* accountStatus = "1";         // verified
    if (Contains(email, "unverified"))
        accountStatus = "0";
    else if (Contains(email, "reset"))
        accountStatus = "2";    // the account was reset, so the game must forget it
    return {200, R"({"result": 0, "userId": ")" + m_Accounts[email] + R"(", "status": )" + accountStatus + "}"};
}

/// Creates an account for the address. Testers can let this fail by a word in the address: "banned" or "closed".
TrialWeb::Reply TrialWeb::Register(const std::string& email)
{
    if (Contains(email, "banned"))
        return {200, R"({"result": 1})"};    // the address is banned
    if (Contains(email, "closed"))
        return {200, R"({"result": 3})"};    // nobody can register at present
    if (m_Accounts.contains(email))
        return {200, R"({"result": 2})"};    // the address has an account already
    const std::string id = "player-" + std::to_string(m_Accounts.size());
    m_Accounts[email] = id;
    return {200, R"({"result": 0, "userId": ")" + id + "\"}"};
}

/// Opens a support ticket (POST) or reviews it and returns its status (GET). Testers choose the result by words
/// in the ticket's name: see `TicketStatus`.
TrialWeb::Reply TrialWeb::AnswerTicket(const Request& request, const std::string& name)
{
    if (const auto httpStatus = FindHttpStatusIn(name))
        return {*httpStatus};
    if (!name.starts_with("ticket"))
        return {400};
    if (request.Method != "POST")
        return ReviewTicket(name);
    auto& ticket = m_Tickets[name];
    ticket = {Reviewing, request.Fields};    // the fields describe the device and its user
    if (Contains(name, "stolen"))
        ticket.Device["deviceUID"] = "another";    // as if another device had sent the ticket: the game must refuse it
    return {200};
}

/// Returns the status of a ticket. The first call finds it under review, the next one finds it decided.
TrialWeb::Reply TrialWeb::ReviewTicket(const std::string& name)
{
    auto& ticket = m_Tickets[name];
    Json::Members answer = {{"status", {int64_t{ticket.Status}}}};
    constexpr int64_t expired = 5;
    if (ticket.Status == Rejected)
        answer.emplace_back("rejectedReason", Json{expired});
    if (ticket.Status == Confirmed) {
        answer.emplace_back("restorationData", Json{std::string(RestoredProfile)});
        for (const char* fact : {"deviceModel", "deviceType", "deviceUID", "userId", "userEmail", "userName", "operatingSystem"})
            answer.emplace_back(fact, Json{ticket.Device[fact]});
    }
    if (ticket.Status == Reviewing)
        ticket.Status = Contains(name, "rejected") ? Rejected : Confirmed;    // for the next call
    return {200, Json{std::move(answer)}.Write()};
}

TrialWeb::Reply TrialWeb::CloseTicket(const std::string& name, int status)
{
    if (const auto httpStatus = FindHttpStatusIn(name))
        return {*httpStatus};
    m_Tickets[name].Status = status;
    return {200};
}
