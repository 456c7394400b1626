#pragma once

#include "engine/room/wire.h"
#include "engine/web/web.h"

#include <functional>
#include <list>
#include <map>
#include <memory>
#include <string>

/// The address of a server: "HOST:PORT", followed by "#FINGERPRINT" if the server has a self-signed certificate.
struct ServerAddress {
    static constexpr int DefaultPort = 28100;

    std::string Host;
    std::string Port;
    std::string Fingerprint;    // of the certificate; empty: an authority that this machine trusts must have signed it

    /// The text of the error if the address lacks a part, or if the server's certificate can't be trusted.
    static constexpr const char* Incomplete = "The address isn't the whole line that the server shows, HOST:PORT#DIGITS";

    /// The port may be missing in `text`. An IPv6 host stands in brackets: "[::1]:28100". Raises an error if there is no host.
    explicit ServerAddress(std::string_view text);
};

/// Compares in constant time. Otherwise somebody who guesses the secret could measure how many of the first characters are right.
bool IsSameSecret(const std::string& a, const std::string& b);

/// The TLS certificate by which clients recognize a server.
class Certificate {
public:
    /// Reads the certificate and its private key from a file. If the file doesn't exist, creates both and writes them into it.
    static Certificate Open(const std::string& file);
    /// The first hexadecimal digits of the certificate's SHA-256. There are enough of them that nobody can create another certificate with
    /// the same fingerprint, and few enough that players can type them.
    const std::string& Fingerprint() const { return m_Fingerprint; }

private:
    friend class Link;
    std::shared_ptr<void> m_Context;    // the TLS library's `SSL_CTX`
    std::string m_Fingerprint;
};

/// One end of an encrypted connection that sends and receives frames. No function blocks.
class Link {
public:
    /// Shared, because a server sends the same frame to many clients.
    using Frame = std::shared_ptr<const std::string>;

    /// Begins to connect to a server. If that fails, `Receive` raises the error.
    static std::unique_ptr<Link> Connect(const ServerAddress& address, size_t maxFrameBytes);
    /// Creates the server's end of a connection. The link owns `socket` and closes it when the link is destroyed.
    static std::unique_ptr<Link> Accept(int socket, const Certificate& certificate, size_t maxFrameBytes);
    Link(const Link&) = delete;

    static constexpr int NoTopic = 0;
    /// Puts a frame into the queue; `Flush` sends it. Removes an older frame with the same topic from the queue, unless
    /// `topic` is `NoTopic`.
    void Send(Frame frame, int topic = NoTopic);
    /// Calls `handle` with the body of each frame that has arrived. Raises an error if the connection fails or if `handle` raises one; the
    /// connection can't be used afterwards.
    void Receive(const std::function<void(std::string_view body)>& handle);
    /// Sends as many queued frames as the network accepts now.
    void Flush();
    /// Tells the other end that the connection ends, if this is possible without blocking. The socket stays open until the link is
    /// destroyed.
    void Close();

    /// Whether frames can be sent and received, because the TLS handshake is complete.
    bool IsReady() const { return m_IsReady; }
    bool HasUnsentBytes() const { return !m_BytesToSend.empty() || !m_Queue.empty(); }
    /// The size of the frames in the queue, without those that `Flush` is sending already.
    size_t QueuedBytes() const { return m_QueuedBytes; }
    int Socket() const { return *m_Socket; }

private:
    struct QueuedFrame {
        Frame Bytes;
        int Topic;
    };
    using Queue = std::list<QueuedFrame>;

    Link(void* context, size_t maxFrameBytes);
    void SetSocket(SocketOwner socket);
    bool TryFinishHandshake();
    void CheckServerCertificate() const;
    void RaiseIfBroken(int result) const;
    void RemoveFromQueue(Queue::iterator queued);

    AsyncResult<ConnectResult> m_ConnectResult;    // only used by clients
    SocketOwner m_Socket;                          // null while a client is still connecting
    std::shared_ptr<void> m_Tls;                   // the TLS library's `SSL`
    std::string m_ExpectedFingerprint;             // only used by clients: the fingerprint in the server's address; may be empty
    bool m_IsServer = false;
    bool m_IsReady = false;
    int m_HandshakeMessages = 0;    // received so far
    FrameSplitter m_Frames;
    Queue m_Queue;
    std::map<int, Queue::iterator> m_QueuedTopics;    // finds the queued frame of a topic quickly, however long the queue is
    size_t m_QueuedBytes = 0;
    std::string m_BytesToSend;    // of frames that have left the queue
};
