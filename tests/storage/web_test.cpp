#include "engine/web/web.h"

#include <gtest/gtest.h>

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

namespace {
/// Answers one request with a fixed text, and keeps what it was asked.
class OneAnswer {
public:
    explicit OneAnswer(std::string reply) : m_Socket(socket(AF_INET, SOCK_STREAM, 0))
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        bind(m_Socket, reinterpret_cast<sockaddr*>(&address), sizeof address);
        listen(m_Socket, 1);
        socklen_t size = sizeof address;
        getsockname(m_Socket, reinterpret_cast<sockaddr*>(&address), &size);
        m_Url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/registered_users/public/";
        m_Thread = std::thread([this, reply = std::move(reply)] {
            const int peer = accept(m_Socket, nullptr, nullptr);
            char buffer[4096];
            m_Asked.assign(buffer, static_cast<size_t>(std::max<ssize_t>(read(peer, buffer, sizeof buffer), 0)));
            EXPECT_EQ(write(peer, reply.data(), reply.size()), static_cast<ssize_t>(reply.size()));
            close(peer);
        });
    }
    ~OneAnswer()
    {
        close(m_Socket);
        m_Thread.join();
    }
    std::string m_Url, m_Asked;

private:
    int m_Socket;
    std::thread m_Thread;
};

WebReply Await(const Answer<WebReply>& answer)
{
    for (int i = 0; i < 500 && !answer.IsGiven(); ++i) {
        Web::Deliver();
        usleep(10000);
    }
    return answer.IsGiven() ? answer.Value() : WebReply{};
}
}

TEST(Web, AnAnswerBringsItsStatusHeadersAndText)
{
    OneAnswer server("HTTP/1.1 409 Conflict\r\nX-Reason: known\r\nContent-Length: 5\r\n\r\nagain");
    const auto reply = Await(Web::Post(server.m_Url, {{"email", "mira+1@example.org"}, {"name", "M & I"}}));
    EXPECT_TRUE(reply.HasAnswer);
    EXPECT_EQ(reply.Status, 409);
    EXPECT_EQ(reply.Body, "again");
    EXPECT_EQ(reply.Headers.at("STATUS"), "HTTP/1.1 409 Conflict");
    EXPECT_EQ(reply.Headers.at("X-Reason"), "known");
    EXPECT_NE(server.m_Asked.find("email=mira%2B1%40example.org&name=M%20%26%20I"), std::string::npos) << server.m_Asked;
}

TEST(Web, NobodyThereIsNoAnswer)
{
    EXPECT_TRUE(Web::Get("").IsGiven());    // no address is set
    EXPECT_FALSE(Await(Web::Get("http://127.0.0.1:1/")).HasAnswer);
    EXPECT_FALSE(Await(Web::Get("file:///etc/hostname")).HasAnswer);
}
