#include "engine/core/background.h"
#include "engine/web/web.h"
#include "tools/trial_web/trial_web.h"

#include <gtest/gtest.h>

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

namespace {
/// Answers one request with a fixed text and stores the request. With
/// `End::BabblesOn`, it then sends blanks until the client disconnects.
class OneAnswer {
public:
    enum class End { Closes, BabblesOn };

    explicit OneAnswer(std::string reply, End end = End::Closes) : m_Socket(socket(AF_INET, SOCK_STREAM, 0))
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        bind(m_Socket, reinterpret_cast<sockaddr*>(&address), sizeof address);
        listen(m_Socket, 1);
        socklen_t size = sizeof address;
        getsockname(m_Socket, reinterpret_cast<sockaddr*>(&address), &size);
        m_Port = std::to_string(ntohs(address.sin_port));
        m_Url = "http://127.0.0.1:" + m_Port + "/registered_users/public/";
        m_Thread = std::thread([this, reply = std::move(reply), end] {
            const int peer = accept(m_Socket, nullptr, nullptr);
            char buffer[4096];
            m_Asked.assign(buffer, static_cast<size_t>(std::max<ssize_t>(read(peer, buffer, sizeof buffer), 0)));
            EXPECT_EQ(send(peer, reply.data(), reply.size(), MSG_NOSIGNAL), static_cast<ssize_t>(reply.size()));
            while (end == End::BabblesOn && send(peer, " ", 1, MSG_NOSIGNAL) == 1)
                usleep(50000);
            close(peer);
        });
    }
    ~OneAnswer()
    {
        close(m_Socket);
        m_Thread.join();
    }
    std::string m_Port, m_Url, m_Asked;

private:
    int m_Socket;
    std::thread m_Thread;
};

template <class T>
T Await(const AsyncResult<T>& answer)
{
    for (int i = 0; i < 1500 && !answer.IsGiven(); ++i) {
        Background::DeliverAnswers();
        usleep(10000);
    }
    return answer.IsGiven() ? answer.Value() : T{};
}
}

TEST(Web, AnAnswerBringsItsStatusAndText)
{
    OneAnswer server("HTTP/1.1 409 Conflict\r\nContent-Length: 5\r\n\r\nagain");
    const auto reply = Await(Web::Post(server.m_Url, {{"email", "mira+1@example.org"}, {"name", "M & I"}}));
    EXPECT_TRUE(reply.HasAnswer);
    EXPECT_EQ(reply.Status, 409);
    EXPECT_EQ(reply.Body, "again");
    EXPECT_NE(server.m_Asked.find("email=mira%2B1%40example.org&name=M%20%26%20I"), std::string::npos) << server.m_Asked;
}

TEST(Web, NobodyThereIsNoAnswer)
{
    EXPECT_TRUE(Web::Get("").IsGiven());    // no address is set
    EXPECT_FALSE(Await(Web::Get("http://127.0.0.1:1/")).HasAnswer);
    EXPECT_FALSE(Await(Web::Get("file:///etc/hostname")).HasAnswer);
}

TEST(Web, AQuestionKeepsItsOrderAndItsOddLetters)
{
    OneAnswer server("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    EXPECT_EQ(Await(Web::Get(server.m_Url + Web::Escaped("a/b?c@д"), {{"userId", ""}, {"name", "M&I=1"}, {"cv", "1.0"}})).Status, 200);
    const std::string line = server.m_Asked.substr(0, server.m_Asked.find('\r'));
    EXPECT_EQ(line, "GET /registered_users/public/a%2Fb%3Fc%40%D0%B4?userId=&name=M%26I%3D1&cv=1.0 HTTP/1.1");
}

TEST(Web, ANameIsDialledByEachOfItsAddresses)
{
    {
        OneAnswer server("hello");    // listens on IPv4 only, while "localhost" also has an IPv6 address
        const auto dialled = Await(Web::Connect("localhost", server.m_Port));
        ASSERT_TRUE(dialled.Socket) << dialled.Error;
        EXPECT_EQ(send(*dialled.Socket, "hi", 2, MSG_NOSIGNAL), 2);
    }
    const auto nobody = Await(Web::Connect("nobody.invalid", "28100"));
    EXPECT_FALSE(nobody.Socket);
    EXPECT_NE(nobody.Error.find("nobody.invalid"), std::string::npos) << nobody.Error;
}

TEST(Web, NonsenseIsNoAnswer)
{
    for (const std::string nonsense : {"", "Good day\r\n\r\n", "HTTP/1.1\r\n\r\n", "HTTP/1.1 fine OK\r\n\r\n",
                                       "HTTP/1.1 200 OK\r\nContent-Length: 50\r\n\r\nhalf of i"}) {
        OneAnswer server(nonsense);
        const auto answer = Web::Get(server.m_Url);
        EXPECT_FALSE(Await(answer).HasAnswer) << nonsense;
        EXPECT_TRUE(answer.IsGiven()) << nonsense;
    }
}

TEST(Web, NobodyIsHeardForEver)
{
    const std::string endless = "HTTP/1.1 200 OK\r\n\r\n";
    OneAnswer first(endless, OneAnswer::End::BabblesOn), second(endless, OneAnswer::End::BabblesOn);
    const auto answer = Web::Get(first.m_Url);
    EXPECT_FALSE(Await(answer).HasAnswer);
    EXPECT_TRUE(answer.IsGiven());

    const auto start = std::chrono::steady_clock::now();
    Web::Get(second.m_Url);
    usleep(200000);
    Background::Finish();
    // `Finish` must abort the request, which would otherwise run for ten seconds.
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(8));
}

TEST(TrialWeb, ForgetsWhatWasAskedLongAgo)
{
    const TrialWeb web(0);
    constexpr int Pages = 150;
    for (int i = 0; i < Pages; ++i)
        EXPECT_EQ(Await(Web::Get(web.Address() + "/page" + std::to_string(i), {{"a", "b"}})).Status, 404);
    EXPECT_TRUE(web.LastFieldsOf("GET /page0").empty());
    EXPECT_FALSE(web.LastFieldsOf("GET /page" + std::to_string(Pages - 1)).empty());
}
