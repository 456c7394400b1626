#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

/// A web server that stands in for the game's web services during trials: date and time, accounts, bans, reports, reward codes and support
/// tickets. Only programs on this machine can connect to it.
///
/// The text that the player types chooses the response. A code, ticket, e-mail address or name that ends in a number, such as "coins-502",
/// gets a response with this HTTP status. `trial_web.cpp` lists other words that have an effect.
class TrialWeb {
public:
    /// Starts the server. It works on its own threads until it is destroyed. With port 0, it uses any free port. Throws an `Error` if the
    /// port is taken.
    explicit TrialWeb(int port);
    ~TrialWeb();
    TrialWeb(const TrialWeb&) = delete;

    std::string Address() const { return "http://127.0.0.1:" + std::to_string(m_Port); }
    /// Returns the fields of the last request with this method and path, for example "POST /report/public". Returns an empty map if
    /// there was none.
    std::map<std::string, std::string> LastFieldsOf(const std::string& request) const;

private:
    class Listener;
    struct Request {
        std::string Method, Path;
        std::map<std::string, std::string> Fields;    // the parameters in the URL and in the form
    };
    struct Reply {
        int Status = 200;
        std::string Body{};
    };
    /// A support ticket, with which the player restores a lost profile. Its status advances each time the game asks for it.
    struct Ticket {
        int Status = 0;
        std::map<std::string, std::string> Device;    // what the game has sent about the device and its user
    };

    Reply Answer(const Request& request);
    static Reply AnswerRewardCode(const std::string& code);
    static Reply AnswerByPlayerName(const std::string& name);
    Reply AnswerAccount(const Request& request, const std::string& email);
    Reply FindAccount(const std::string& email);
    Reply Register(const std::string& email);
    Reply AnswerTicket(const Request& request, const std::string& name);
    Reply ReviewTicket(const std::string& name);
    Reply CloseTicket(const std::string& name, int status);

    int m_Port = 0;
    mutable std::mutex m_Lock;                                                 // protects the following three members
    std::map<std::string, Ticket> m_Tickets;                                   // by name
    std::map<std::string, std::string> m_Accounts;                             // user ids by e-mail address
    std::map<std::string, std::map<std::string, std::string>> m_LastFields;    // of the last request, by method and path
    std::unique_ptr<Listener> m_Listener;
    std::thread m_Thread;
};
