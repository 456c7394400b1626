#include "engine/room/link.h"

#include "engine/core/log.h"
#include "engine/core/whole_file.h"
#include "engine/storage/digest.h"

#include <openssl/err.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

#include <csignal>
#include <filesystem>

namespace {
constexpr size_t RecordBytes = 16 * 1024;                    // the most that TLS encrypts as one piece
constexpr size_t FingerprintBytes = 10;                      // of the certificate's SHA-256; each byte is shown as two digits
constexpr long CertificateSeconds = 60L * 60 * 24 * 3650;    // a new certificate is valid for ten years

// A client reads at least this much in one call of `Receive`, if so much has arrived. It calls `Receive` only once in each frame of the
// game, and must keep up with everything that the other players are allowed to send.
constexpr size_t ClientReadBytes = 256 * 1024;

// The operating system buffers at most this much unsent data. The rest stays in the queue, where a newer frame can replace an older one
// with the same topic.
constexpr int MaxSystemBufferBytes = 32 * 1024;

// An honest peer sends about ten handshake messages. One that sends more only wants to keep this program busy.
constexpr int MaxHandshakeMessages = 32;

template <class T, void (*Free)(T*)>
struct Deleter {
    void operator()(T* object) const { Free(object); }
};
using CertificateOwner = std::unique_ptr<X509, Deleter<X509, X509_free>>;
using KeyOwner = std::unique_ptr<EVP_PKEY, Deleter<EVP_PKEY, EVP_PKEY_free>>;

Error TlsError(const std::string& what)
{
    char text[256] = "no details";
    if (const auto code = ERR_get_error())
        ERR_error_string_n(code, text, sizeof text);
    ERR_clear_error();
    return Error(what + ": " + text);
}

/// Creates the TLS settings that connections share, the library's `SSL_CTX`. `method` says whether they are for a server or for clients.
std::shared_ptr<void> NewContext(const SSL_METHOD* method)
{
    std::signal(SIGPIPE, SIG_IGN);    // otherwise writing to a closed connection would end the program
    auto* context = SSL_CTX_new(method);
    if (!context)
        throw TlsError("Can't set up TLS");
    SSL_CTX_set_min_proto_version(context, TLS1_3_VERSION);
    // With this mode, `SSL_read` wouldn't return as long as the other end keeps sending key updates.
    SSL_CTX_clear_mode(context, SSL_MODE_AUTO_RETRY);
    SSL_CTX_set_mode(context, SSL_MODE_ENABLE_PARTIAL_WRITE);          // `SSL_write` may send only a part of its buffer
    SSL_CTX_set_mode(context, SSL_MODE_ACCEPT_MOVING_WRITE_BUFFER);    // the rest may be at another address when it is sent
    SSL_CTX_set_mode(context, SSL_MODE_RELEASE_BUFFERS);               // saves memory
    return {context, [](void* toFree) { SSL_CTX_free(static_cast<SSL_CTX*>(toFree)); }};
}

std::string FingerprintOf(const X509& certificate)
{
    unsigned char digest[EVP_MAX_MD_SIZE]{};
    X509_digest(&certificate, EVP_sha256(), digest, nullptr);
    return HexDigits({digest, FingerprintBytes});
}

/// Writes a certificate and its private key into a file. The key isn't encrypted, but `WriteFileAtomically` lets only this user read the
/// file.
void WriteCertificate(const std::string& file, const X509& certificate, const EVP_PKEY& key)
{
    const std::unique_ptr<BIO, Deleter<BIO, BIO_free_all>> text(BIO_new(BIO_s_mem()));
    PEM_write_bio_X509(text.get(), &certificate);
    PEM_write_bio_PrivateKey(text.get(), &key, nullptr, nullptr, 0, nullptr, nullptr);
    char* start = nullptr;
    const auto length = BIO_get_mem_data(text.get(), &start);
    WriteFileAtomically(file, {start, static_cast<size_t>(length)});
}

/// Creates a self-signed certificate and its private key, and writes both into a file.
void CreateCertificate(const std::string& file)
{
    const KeyOwner key(EVP_EC_gen("P-256"));
    const CertificateOwner certificate(X509_new());
    ASN1_INTEGER_set(X509_get_serialNumber(certificate.get()), 1);
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), 0);    // valid from now on
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), CertificateSeconds);
    X509_set_pubkey(certificate.get(), key.get());
    auto* name = X509_get_subject_name(certificate.get());
    constexpr int WholeText = -1, AtTheEnd = -1, NewSet = 0;
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("Korvane rooms"), WholeText, AtTheEnd,
                               NewSet);
    X509_set_issuer_name(certificate.get(), name);    // its own name, because it is self-signed
    if (!X509_sign(certificate.get(), key.get(), EVP_sha256()))
        throw TlsError("Can't sign the certificate");
    WriteCertificate(file, *certificate, *key);
}

SSL* Tls(const std::shared_ptr<void>& tls) { return static_cast<SSL*>(tls.get()); }

/// Returns the TLS settings of all connections to servers. They trust the authorities that this machine trusts.
void* ClientContext()
{
    static const auto context = [] {
        auto newContext = NewContext(TLS_client_method());
        SSL_CTX_set_default_verify_paths(static_cast<SSL_CTX*>(newContext.get()));
        return newContext;
    }();
    return context.get();
}

/// Lets the handshake check whether the server's certificate belongs to this host, which is an IP address or a name.
void ExpectHost(SSL* tls, const std::string& host)
{
    const bool isIpAddress = X509_VERIFY_PARAM_set1_ip_asc(SSL_get0_param(tls), host.c_str()) == 1;
    if (!isIpAddress) {
        SSL_set1_host(tls, host.c_str());               // the name that the certificate must have
        SSL_set_tlsext_host_name(tls, host.c_str());    // asks the server for this certificate: it may have several
    }
    ERR_clear_error();    // the test for an IP address leaves an error if the host is a name
}
}

/// Reads a text such as "192.168.0.5:28100#FINGERPRINT". The port and the fingerprint may be missing.
ServerAddress::ServerAddress(std::string_view text)
{
    const auto hash = text.find('#');
    if (hash != text.npos) {
        for (const unsigned char digit : text.substr(hash + 1))
            Fingerprint += static_cast<char>(std::tolower(digit));
    }

    const auto hostAndPort = text.substr(0, hash);
    const auto bracket = hostAndPort.rfind(']');    // the end of an IPv6 address, which contains colons itself
    const auto colon = hostAndPort.find(':', bracket == text.npos ? 0 : bracket);
    Port = colon == text.npos ? std::to_string(DefaultPort) : hostAndPort.substr(colon + 1);
    Host = hostAndPort.substr(0, colon);
    if (Host.starts_with('[') && Host.ends_with(']'))
        Host = Host.substr(1, Host.size() - 2);
    if (Host.empty() || Port.empty())
        throw Error(Incomplete);
}

bool IsSameSecret(const std::string& a, const std::string& b)
{
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

/// Reads the certificate and its private key from a file. Creates the file if it doesn't exist.
Certificate Certificate::Open(const std::string& file)
{
    if (!std::filesystem::exists(file))
        CreateCertificate(file);
    Certificate opened;
    opened.m_Context = NewContext(TLS_server_method());
    auto* context = static_cast<SSL_CTX*>(opened.m_Context.get());
    if (SSL_CTX_use_certificate_chain_file(context, file.c_str()) != 1 ||
        SSL_CTX_use_PrivateKey_file(context, file.c_str(), SSL_FILETYPE_PEM) != 1)
        throw TlsError("Can't read a certificate and its key from " + file);
    opened.m_Fingerprint = FingerprintOf(*SSL_CTX_get0_certificate(context));
    return opened;
}

Link::Link(void* context, size_t maxFrameBytes)
    : m_Tls(SSL_new(static_cast<SSL_CTX*>(context)), [](void* tls) { SSL_free(static_cast<SSL*>(tls)); }), m_Frames(maxFrameBytes)
{
    constexpr int yes = 1;
    SSL_set_read_ahead(Tls(m_Tls), yes);
    // Counts the handshake messages that arrive, because `Receive` limits their number.
    SSL_set_msg_callback(Tls(m_Tls), [](int isWritten, int, int kind, const void*, size_t, SSL*, void* counter) {
        if (!isWritten && kind == SSL3_RT_HANDSHAKE)
            ++*static_cast<int*>(counter);
    });
    SSL_set_msg_callback_arg(Tls(m_Tls), &m_HandshakeMessages);
}

void Link::SetSocket(SocketOwner socket)
{
    m_Socket = std::move(socket);
    const int yes = 1;
    setsockopt(*m_Socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    setsockopt(*m_Socket, IPPROTO_TCP, TCP_NOTSENT_LOWAT, &MaxSystemBufferBytes, sizeof MaxSystemBufferBytes);
    SSL_set_fd(Tls(m_Tls), *m_Socket);
}

/// Begins to connect to a server, but doesn't wait until the connection is open. `TryFinishHandshake` does the rest.
std::unique_ptr<Link> Link::Connect(const ServerAddress& address, size_t maxFrameBytes)
{
    std::unique_ptr<Link> link(new Link(ClientContext(), maxFrameBytes));
    link->m_ConnectResult = Web::Connect(address.Host, address.Port);    // a background thread opens the connection
    link->m_ExpectedFingerprint = address.Fingerprint;
    SSL_set_connect_state(Tls(link->m_Tls));
    ExpectHost(Tls(link->m_Tls), address.Host);
    return link;
}

std::unique_ptr<Link> Link::Accept(int socket, const Certificate& certificate, size_t maxFrameBytes)
{
    std::unique_ptr<Link> link(new Link(certificate.m_Context.get(), maxFrameBytes));
    link->SetSocket(OwnSocket(socket));
    link->m_IsServer = true;
    SSL_set_accept_state(Tls(link->m_Tls));
    return link;
}

/// Finds out why a TLS function has failed; `result` is what it returned. Raises an error if the connection has ended. Otherwise the
/// TLS function only has to be called again when the network is ready.
void Link::RaiseIfBroken(int result) const
{
    const int cause = SSL_get_error(Tls(m_Tls), result);
    if (cause == SSL_ERROR_WANT_READ || cause == SSL_ERROR_WANT_WRITE)
        return;
    if (cause == SSL_ERROR_ZERO_RETURN)
        throw Error("The other side has left");
    const auto details = ERR_peek_error();
    if ((cause == SSL_ERROR_SYSCALL && !details) || ERR_GET_REASON(details) == SSL_R_UNEXPECTED_EOF_WHILE_READING)
        throw Error("The connection is lost");    // the other end hasn't closed it properly
    throw TlsError("The connection broke");
}

/// Continues the connection's set-up and the TLS handshake as far as possible now. Returns whether both are complete.
bool Link::TryFinishHandshake()
{
    if (m_IsReady)
        return true;
    if (!m_Socket) {
        if (!m_ConnectResult.IsGiven())
            return false;
        if (!m_ConnectResult.Value().Socket) {
            Log::Line("Can't connect to the room server: " + m_ConnectResult.Value().Error);
            throw Error("Nobody answers at this address");
        }
        SetSocket(m_ConnectResult.Value().Socket);
    }
    ERR_clear_error();
    const int result = SSL_do_handshake(Tls(m_Tls));
    if (result != 1) {
        RaiseIfBroken(result);
        return false;
    }
    if (!m_IsServer)
        CheckServerCertificate();
    m_IsReady = true;
    return true;
}

/// Raises an error if the server isn't the one that the address names.
void Link::CheckServerCertificate() const
{
    const CertificateOwner certificate(SSL_get1_peer_certificate(Tls(m_Tls)));
    bool isTrusted = false;
    if (certificate && m_ExpectedFingerprint.empty())
        isTrusted = SSL_get_verify_result(Tls(m_Tls)) == X509_V_OK;    // signed by an authority that this machine trusts
    else if (certificate)
        isTrusted = m_ExpectedFingerprint.starts_with(FingerprintOf(*certificate));    // old addresses contain more digits
    if (!isTrusted)
        throw Error(ServerAddress::Incomplete);    // the usual cause: the player hasn't entered the fingerprint at the end of the address
}

/// Adds the frame to the queue. It replaces an older frame with the same topic, unless the topic is `NoTopic`.
void Link::Send(Frame frame, int topic)
{
    const auto older = m_QueuedTopics.find(topic);    // finds nothing for `NoTopic`, which is never added below
    if (older != m_QueuedTopics.end())
        RemoveFromQueue(older->second);
    m_QueuedBytes += frame->size();
    m_Queue.push_back({std::move(frame), topic});
    if (topic != NoTopic)
        m_QueuedTopics[topic] = std::prev(m_Queue.end());
}

void Link::RemoveFromQueue(Queue::iterator queued)
{
    m_QueuedBytes -= queued->Bytes->size();
    m_QueuedTopics.erase(queued->Topic);
    m_Queue.erase(queued);
}

/// Calls `handle` with the body of each frame that has arrived. If very much has arrived, leaves the rest for the next call.
void Link::Receive(const std::function<void(std::string_view body)>& handle)
{
    if (!TryFinishHandshake())
        return;
    char bytes[RecordBytes];
    size_t readBytes = 0;
    for (;;) {
        ERR_clear_error();
        const int count = SSL_read(Tls(m_Tls), bytes, sizeof bytes);
        if (m_HandshakeMessages > MaxHandshakeMessages)    // `SSL_read` also receives these messages; a callback counts them
            throw Error("The other side sends too many handshake messages");
        if (count <= 0) {
            RaiseIfBroken(count);
            return;    // no more bytes have arrived
        }
        m_Frames.Add({bytes, static_cast<size_t>(count)});
        while (const auto body = m_Frames.Next())
            handle(*body);
        m_Frames.DiscardRead();
        readBytes += static_cast<size_t>(count);

        // A server reads as little as possible in one call, so that one client can't hold up the others.
        const bool hasReadEnough = m_IsServer || readBytes >= ClientReadBytes;
        // OpenSSL may have taken more bytes from the socket already. They must be read now: the system only reports bytes that are still in
        // the socket, so the server wouldn't know of them.
        const bool hasBufferedBytes = SSL_has_pending(Tls(m_Tls));
        if (hasReadEnough && !hasBufferedBytes)
            return;
    }
}

/// Sends queued frames until the network accepts no more.
void Link::Flush()
{
    if (!HasUnsentBytes() || !TryFinishHandshake())
        return;
    while (HasUnsentBytes()) {
        // Several frames are sent as one TLS record, because each call of `SSL_write` costs time and bytes.
        while (!m_Queue.empty() && m_BytesToSend.size() < RecordBytes) {
            m_BytesToSend += *m_Queue.front().Bytes;
            RemoveFromQueue(m_Queue.begin());
        }
        ERR_clear_error();    // otherwise, `RaiseIfBroken` would see an older error
        const int count = SSL_write(Tls(m_Tls), m_BytesToSend.data(), static_cast<int>(m_BytesToSend.size()));
        if (count <= 0) {
            RaiseIfBroken(count);
            return;    // the network accepts no more bytes now
        }
        m_BytesToSend.erase(0, static_cast<size_t>(count));    // perhaps only a part was sent
    }
}

void Link::Close()
{
    if (m_IsReady)
        SSL_shutdown(Tls(m_Tls));
    ERR_clear_error();
}
