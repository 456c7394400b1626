#pragma once

#include "engine/room/wire.h"
#include "engine/web/web.h"

#include <functional>
#include <list>
#include <map>
#include <memory>
#include <string>

/// Where a server is: "HOST:PORT", with "#FINGERPRINT" behind it if its certificate was made by itself.
struct ServerAddress {
    static constexpr int UsualPort = 28100;

    std::string Host;
    std::string Port;
    std::string Fingerprint;    // empty: the machine's authorities must vouch for the certificate

    /// What is wrong with one, as an error of `Link::Receive`.
    static constexpr const char* Incomplete = "The address isn't the whole line that the server shows, HOST:PORT#DIGITS";

    /// A missing port is the usual one; "[::1]:28100" names an IPv6 host.
    explicit ServerAddress(std::string_view text);
};

/// Compares in a time that doesn't tell how much of it was right.
bool IsSameSecret(const std::string& a, const std::string& b);

/// What a server shows to be known again. The file holds its certificate and its key.
class Certificate {
public:
    /// A missing file is written, readable by its owner only.
    static Certificate Open(const std::string& file);
    /// The first digits of its SHA-256: enough that nobody makes another like it, and few enough to be typed.
    const std::string& Fingerprint() const { return m_Fingerprint; }

private:
    friend class Link;
    std::shared_ptr<void> m_Context;
    std::string m_Fingerprint;
};

/// One end of an encrypted connection that carries frames. Nothing here waits for the network.
class Link {
public:
    /// Frames are shared: a server sends one to many.
    using Frame = std::shared_ptr<const std::string>;

    /// Begins to connect. What goes wrong is an error of `Receive`.
    static std::unique_ptr<Link> Connect(const ServerAddress& address, size_t longestFrame);
    /// Takes over an accepted socket.
    static std::unique_ptr<Link> Accept(int socket, const Certificate& certificate, size_t longestFrame);
    Link(const Link&) = delete;

    /// Queues a frame. One with a topic drops what still waits of the same topic.
    void Send(Frame frame, int topic = 0);
    /// Reads what has come and calls `take` with each whole frame's body. What fails, or what `take` raises, is an error
    /// that ends this connection.
    void Receive(const std::function<void(std::string_view)>& take);
    /// Writes as much as the network takes.
    void Flush();
    /// Says goodbye, if that is possible without waiting.
    void Close();

    bool IsReady() const { return m_IsReady; }
    bool HasWaiting() const { return !m_Record.empty() || !m_Waiting.empty(); }
    size_t WaitingBytes() const { return m_WaitingBytes; }
    int Socket() const { return *m_Socket; }

private:
    struct Waiting {
        Frame Bytes;
        int Topic;
    };
    using Queue = std::list<Waiting>;

    void Unqueue(Queue::iterator waiting);
    Link(void* context, size_t longestFrame);
    void Use(SocketOwner socket);
    bool Greet();
    void CheckServer() const;
    /// What a call of the library came to: true if it shall be tried again later.
    bool MustWait(int result) const;

    Answer<Dialled> m_Dialled;    // a client's
    SocketOwner m_Socket;         // none until then
    std::shared_ptr<void> m_Tls;
    std::string m_Fingerprint;
    bool m_IsServer = false;
    bool m_IsReady = false;
    int m_Greetings = 0;    // heard
    FrameCutter m_Frames;
    Queue m_Waiting;
    std::map<int, Queue::iterator> m_Topics;    // in the queue, which grows long for who doesn't read
    size_t m_WaitingBytes = 0;
    std::string m_Record;    // taken from the queue and on its way
};
