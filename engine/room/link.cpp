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
constexpr size_t RecordBytes = 16 * 1024;    // as much as the protocol encrypts at once
constexpr size_t FrameBytes = 256 * 1024;    // a client looks once a frame, and has to keep up with all that guests may send him
constexpr int UnsentBytes = 32 * 1024;       // the rest waits here, where a newer state can replace it
constexpr int MostGreetings = 32;            // messages about the encryption itself; an honest peer sends some ten
constexpr size_t FingerprintBytes = 10;      // each is two digits
constexpr long CertificateSeconds = 60L * 60 * 24 * 3650;

template <class T, void (*Free)(T*)>
struct Freeing {
    void operator()(T* thing) const { Free(thing); }
};
using CertificateOwner = std::unique_ptr<X509, Freeing<X509, X509_free>>;
using KeyOwner = std::unique_ptr<EVP_PKEY, Freeing<EVP_PKEY, EVP_PKEY_free>>;

Error TlsError(const std::string& what)
{
    char text[256] = "no details";
    if (const auto code = ERR_get_error())
        ERR_error_string_n(code, text, sizeof text);
    ERR_clear_error();
    return Error(what + ": " + text);
}

std::shared_ptr<void> NewContext(const SSL_METHOD* method)
{
    std::signal(SIGPIPE, SIG_IGN);    // a peer that has gone is an error of its connection only
    auto* context = SSL_CTX_new(method);
    if (!context)
        throw TlsError("No encryption");
    SSL_CTX_set_min_proto_version(context, TLS1_3_VERSION);
    SSL_CTX_clear_mode(context, SSL_MODE_AUTO_RETRY);    // or whoever only renews his keys is read for ever
    SSL_CTX_set_mode(context, SSL_MODE_ENABLE_PARTIAL_WRITE | SSL_MODE_ACCEPT_MOVING_WRITE_BUFFER | SSL_MODE_RELEASE_BUFFERS);
    return {context, [](void* made) { SSL_CTX_free(static_cast<SSL_CTX*>(made)); }};
}

std::string FingerprintOf(const X509& certificate)
{
    unsigned char digest[EVP_MAX_MD_SIZE]{};
    X509_digest(&certificate, EVP_sha256(), digest, nullptr);
    return HexDigits({digest, FingerprintBytes});
}

void MakeCertificate(const std::string& file)
{
    const KeyOwner key(EVP_EC_gen("P-256"));
    const CertificateOwner certificate(X509_new());
    ASN1_INTEGER_set(X509_get_serialNumber(certificate.get()), 1);
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), 0);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), CertificateSeconds);
    X509_set_pubkey(certificate.get(), key.get());
    auto* name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("Korvane rooms"), -1, -1, 0);
    X509_set_issuer_name(certificate.get(), name);
    if (!X509_sign(certificate.get(), key.get(), EVP_sha256()))
        throw TlsError("The certificate can't be signed");

    const std::unique_ptr<BIO, Freeing<BIO, BIO_free_all>> text(BIO_new(BIO_s_mem()));
    PEM_write_bio_X509(text.get(), certificate.get());
    PEM_write_bio_PrivateKey(text.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    char* start = nullptr;
    const auto length = BIO_get_mem_data(text.get(), &start);
    WriteWhole(file, {start, static_cast<size_t>(length)});
}

SSL* Tls(const std::shared_ptr<void>& tls) { return static_cast<SSL*>(tls.get()); }
}

ServerAddress::ServerAddress(std::string_view text)
{
    const auto mark = text.find('#');
    if (mark != text.npos)
        std::ranges::transform(text.substr(mark + 1), std::back_inserter(Fingerprint),
                               [](unsigned char digit) { return std::tolower(digit); });
    text = text.substr(0, mark);
    const auto bracket = text.rfind(']');
    const auto colon = text.find(':', bracket == text.npos ? 0 : bracket);
    Port = colon == text.npos ? std::to_string(UsualPort) : text.substr(colon + 1);
    Host = text.substr(0, colon);
    if (Host.starts_with('[') && Host.ends_with(']'))
        Host = Host.substr(1, Host.size() - 2);
    if (Host.empty() || Port.empty())
        throw Error(Incomplete);
}

bool IsSameSecret(const std::string& a, const std::string& b)
{
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

Certificate Certificate::Open(const std::string& file)
{
    if (!std::filesystem::exists(file))
        MakeCertificate(file);
    Certificate opened;
    opened.m_Context = NewContext(TLS_server_method());
    auto* context = static_cast<SSL_CTX*>(opened.m_Context.get());
    if (SSL_CTX_use_certificate_chain_file(context, file.c_str()) != 1 ||
        SSL_CTX_use_PrivateKey_file(context, file.c_str(), SSL_FILETYPE_PEM) != 1)
        throw TlsError("No certificate with its key in " + file);
    opened.m_Fingerprint = FingerprintOf(*SSL_CTX_get0_certificate(context));
    return opened;
}

Link::Link(void* context, size_t longestFrame)
    : m_Tls(SSL_new(static_cast<SSL_CTX*>(context)), [](void* tls) { SSL_free(static_cast<SSL*>(tls)); }), m_Frames(longestFrame)
{
    SSL_set_read_ahead(Tls(m_Tls), 1);
    SSL_set_msg_callback(Tls(m_Tls), [](int isWritten, int, int kind, const void*, size_t, SSL*, void* count) {
        if (!isWritten && kind == SSL3_RT_HANDSHAKE)
            ++*static_cast<int*>(count);
    });
    SSL_set_msg_callback_arg(Tls(m_Tls), &m_Greetings);
}

void Link::Use(SocketOwner socket)
{
    m_Socket = std::move(socket);
    const int yes = 1;
    setsockopt(*m_Socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    setsockopt(*m_Socket, IPPROTO_TCP, TCP_NOTSENT_LOWAT, &UnsentBytes, sizeof UnsentBytes);
    SSL_set_fd(Tls(m_Tls), *m_Socket);
}

std::unique_ptr<Link> Link::Connect(const ServerAddress& address, size_t longestFrame)
{
    static const auto context = [] {
        auto made = NewContext(TLS_client_method());
        SSL_CTX_set_default_verify_paths(static_cast<SSL_CTX*>(made.get()));
        return made;
    }();
    std::unique_ptr<Link> link(new Link(context.get(), longestFrame));
    link->m_Dialled = Web::Dial(address.Host, address.Port);
    link->m_Fingerprint = address.Fingerprint;
    SSL_set_connect_state(Tls(link->m_Tls));
    // The result is looked at once the server has shown its certificate, and before anything is sent.
    if (X509_VERIFY_PARAM_set1_ip_asc(SSL_get0_param(Tls(link->m_Tls)), address.Host.c_str()) != 1) {
        SSL_set1_host(Tls(link->m_Tls), address.Host.c_str());
        SSL_set_tlsext_host_name(Tls(link->m_Tls), address.Host.c_str());
    }
    ERR_clear_error();
    return link;
}

std::unique_ptr<Link> Link::Accept(int socket, const Certificate& certificate, size_t longestFrame)
{
    std::unique_ptr<Link> link(new Link(certificate.m_Context.get(), longestFrame));
    link->Use(OwnSocket(socket));
    link->m_IsServer = true;
    SSL_set_accept_state(Tls(link->m_Tls));
    return link;
}

bool Link::MustWait(int result) const
{
    const int cause = SSL_get_error(Tls(m_Tls), result);
    if (cause == SSL_ERROR_WANT_READ || cause == SSL_ERROR_WANT_WRITE)
        return true;
    if (cause == SSL_ERROR_ZERO_RETURN)
        throw Error("The other side has left");
    const auto details = ERR_peek_error();
    if ((cause == SSL_ERROR_SYSCALL && !details) || ERR_GET_REASON(details) == SSL_R_UNEXPECTED_EOF_WHILE_READING)
        throw Error("The connection is lost");    // the other program ended without a word
    throw TlsError("The connection broke");
}

/// Goes on with the greeting; true once it is over.
bool Link::Greet()
{
    if (m_IsReady)
        return true;
    if (!m_Socket) {
        if (!m_Dialled.IsGiven())
            return false;
        if (!m_Dialled.Value().Socket) {
            Log::Line("The room server: " + m_Dialled.Value().Trouble);
            throw Error("Nobody answers at this address");
        }
        Use(m_Dialled.Value().Socket);
    }
    ERR_clear_error();
    if (const int result = SSL_do_handshake(Tls(m_Tls)); result != 1 && MustWait(result))
        return false;
    if (!m_IsServer)
        CheckServer();
    return m_IsReady = true;
}

void Link::CheckServer() const
{
    const CertificateOwner shown(SSL_get1_peer_certificate(Tls(m_Tls)));
    const bool isKnown = shown && (m_Fingerprint.empty() ? SSL_get_verify_result(Tls(m_Tls)) == X509_V_OK
                                                         : m_Fingerprint.starts_with(FingerprintOf(*shown)));    // older ones are longer
    if (!isKnown)
        throw Error(ServerAddress::Incomplete);
}

void Link::Send(Frame frame, int topic)
{
    if (const auto old = m_Topics.find(topic); old != m_Topics.end())
        Unqueue(old->second);
    m_WaitingBytes += frame->size();
    m_Waiting.push_back({std::move(frame), topic});
    if (topic)
        m_Topics[topic] = std::prev(m_Waiting.end());
}

void Link::Unqueue(Queue::iterator waiting)
{
    m_WaitingBytes -= waiting->Bytes->size();
    m_Topics.erase(waiting->Topic);
    m_Waiting.erase(waiting);
}

void Link::Receive(const std::function<void(std::string_view)>& take)
{
    if (!Greet())
        return;
    char bytes[RecordBytes];
    for (size_t total = 0;;) {
        ERR_clear_error();
        const int count = SSL_read(Tls(m_Tls), bytes, sizeof bytes);
        if (m_Greetings > MostGreetings)
            throw Error("Greets without end");
        if (count <= 0 && MustWait(count))
            return;
        m_Frames.Add({bytes, static_cast<size_t>(count)});
        while (const auto frame = m_Frames.Next())
            take(*frame);
        m_Frames.ForgetRead();
        total += static_cast<size_t>(count);
        if (!SSL_has_pending(Tls(m_Tls)) && (m_IsServer || total >= FrameBytes))
            return;    // saves asking the system in vain; what comes now is read the next time
    }
}

void Link::Flush()
{
    if (!HasWaiting() || !Greet())
        return;
    while (HasWaiting()) {
        while (!m_Waiting.empty() && m_Record.size() < RecordBytes) {
            m_Record += *m_Waiting.front().Bytes;
            Unqueue(m_Waiting.begin());
        }
        ERR_clear_error();
        const int count = SSL_write(Tls(m_Tls), m_Record.data(), static_cast<int>(m_Record.size()));
        if (count <= 0 && MustWait(count))
            return;
        m_Record.erase(0, static_cast<size_t>(count));
    }
}

void Link::Close()
{
    if (m_IsReady)
        SSL_shutdown(Tls(m_Tls));
    ERR_clear_error();
}
