#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

/// Answers what the game asks over HTTP, for trials: the world's time, accounts, bans, reports, codes and tickets. Only this
/// machine reaches it.
///
/// Whoever tries the game chooses the answer by what he types. A code, ticket, address or name that ends in a number, like
/// "coins-502", gets that status; `trial_web.cpp` tells which words do more.
class TrialWeb {
public:
    /// Answers on threads of its own for as long as it lives. Port 0 is any free one; an error if it is taken.
    explicit TrialWeb(int port);
    ~TrialWeb();
    TrialWeb(const TrialWeb&) = delete;

    std::string Address() const { return "http://127.0.0.1:" + std::to_string(m_Port); }
    /// What the last request of this kind brought: "POST /report/public".
    std::map<std::string, std::string> Asked(const std::string& request) const;

private:
    class Listener;
    struct Request {
        std::string Method, Path;
        std::map<std::string, std::string> Fields;    // of the query or the form
    };
    struct Reply {
        int Status = 200;
        std::string Body{};
    };
    /// A ticket goes its way from one question to the next.
    struct Ticket {
        int Status = 0;
        std::map<std::string, std::string> Device;
    };

    Reply Answer(const Request& request);
    Reply AnswerTicket(const Request& request, const std::string& name);
    Reply AnswerAccount(const Request& request, const std::string& email);

    int m_Port = 0;
    mutable std::mutex m_Lock;    // of what follows
    std::map<std::string, Ticket> m_Tickets;
    std::map<std::string, std::string> m_Accounts;    // ids by address
    std::map<std::string, std::map<std::string, std::string>> m_Asked;
    std::unique_ptr<Listener> m_Listener;
    std::thread m_Thread;
};
