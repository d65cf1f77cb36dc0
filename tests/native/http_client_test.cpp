/*
 * Checks the HTTP client against services that run in the same thread: a canned plain one, and one
 * over TLS whose certificate is made on the spot. fetch sends a request and then polls client and
 * service in turn until the reply has come, so neither may block while it waits for the other. A
 * request that gets no usable answer, whether through silence, an oversized body or a refused
 * address, ends with status 0, while codes such as 404 and 307 are passed on as they came.
 */
#include "base/log.h"
#include "native/http_client.h"
#include "support/files/temp_folder.h"
#include "support/peers/canned_http.h"

#include <gmock/gmock.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>

#include <fcntl.h>

#include <csignal>

namespace {

using namespace native;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

// Sends one request and pumps both ends until the callback has stored a copy of the reply. Works
// with any service that has a poll method. If no reply comes in time, value() throws, which ends
// the test there.
template <class Service>
HttpReply fetch(HttpClient& http, Service& service, const HttpRequest& request)
{
    std::optional<HttpReply> reply;
    http.send(request, [&](const HttpReply& arrived) { reply = arrived; });
    EXPECT_FALSE(reply) << "completed before the next frame";
    const auto step = [&] {
        http.poll();
        service.poll();
    };
    EXPECT_TRUE(pumpUntil(step, [&] { return reply.has_value(); }));
    return reply.value();
}

// Answers "ok" over TLS, with a certificate that it has signed itself.
class TlsService {
public:
    // The host becomes the common name, which the client compares with the host in the address.
    // Subject and issuer are the same name, so the written certificate can also serve the client
    // as the authority to trust.
    explicit TlsService(const char* host)
    {
        // A client that rejects the certificate hangs up, and writing to it afterwards would
        // otherwise end the whole test process by signal.
        std::signal(SIGPIPE, SIG_IGN);
        EVP_PKEY* key = EVP_EC_gen("P-256");
        X509* certificate = X509_new();
        X509_NAME* name = X509_get_subject_name(certificate);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC,
                                   reinterpret_cast<const unsigned char*>(host), -1, -1, 0);
        X509_set_issuer_name(certificate, name);
        // Valid from a minute ago for an hour from now.
        X509_gmtime_adj(X509_getm_notBefore(certificate), -60);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
        X509_set_pubkey(certificate, key);
        X509_sign(certificate, key, EVP_sha256());
        SSL_CTX_use_certificate(mContext.get(), certificate);
        SSL_CTX_use_PrivateKey(mContext.get(), key);

        BIO* file = BIO_new_file(certificateFile().c_str(), "w");
        PEM_write_bio_X509(file, certificate);
        BIO_free(file);
        // The context holds its own references to the certificate and the key, so only those of
        // this constructor are dropped here. The name belongs to the certificate and is not freed
        // separately.
        X509_free(certificate);
        EVP_PKEY_free(key);
    }

    std::string address() const { return "https://localhost:" + std::to_string(mListener.port()); }
    std::filesystem::path certificateFile() const { return mFolder.path() / "service.pem"; }

    // Takes a waiting caller, who replaces the one before, then tries to read and answer a
    // request. Returns at once if there is nothing to do.
    void poll()
    {
        if (Socket caller = mListener.accept(); caller.isOpen()) {
            mCaller = std::move(caller);
            // A blocking read would wait for bytes that the client can send only after this method
            // has returned.
            fcntl(mCaller.descriptor(), F_SETFL, O_NONBLOCK);
            mTls.reset(SSL_new(mContext.get()));
            SSL_set_fd(mTls.get(), mCaller.descriptor());
            SSL_set_accept_state(mTls.get());
        }
        constexpr std::string_view kAnswer = "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok";
        char request[4096];
        // SSL_read also carries the handshake forward, and gives a positive count only for
        // decrypted request data. Thus `requests` stays 0 if the client breaks off during the
        // handshake.
        if (mTls && SSL_read(mTls.get(), request, sizeof request) > 0) {
            ++requests;
            SSL_write(mTls.get(), kAnswer.data(), kAnswer.size());
        }
    }

    int requests = 0;

private:
    TempFolder mFolder;
    Socket mListener = Socket::listen();
    Socket mCaller;
    std::unique_ptr<SSL_CTX, void (*)(SSL_CTX*)> mContext{SSL_CTX_new(TLS_server_method()),
                                                          SSL_CTX_free};
    std::unique_ptr<SSL, void (*)(SSL*)> mTls{nullptr, SSL_free};
};

TEST(Http, GetsAndPostsForms)
{
    HttpClient http;
    CannedHttp service;
    service.answerWith(200, "{}");
    EXPECT_EQ(fetch(http, service, {.url = service.address() + "/a?t=1"}).body, "{}");
    service.answerWith(404, "gone");
    // A form turns the request into a POST; the one above, without a form, went out as a GET.
    const HttpReply reply = fetch(http, service,
                                  {.url = service.address() + "/b",
                                   .form = encodeForm({{"p", "a&b=ก +"}, {"none", {}}}),
                                   .bearerToken = "t0ken"});

    EXPECT_EQ(reply.status, 404);
    ASSERT_EQ(service.requests.size(), 2u);
    EXPECT_THAT(service.requests[0].head,
                AllOf(StartsWith("GET /a?t=1 "), Not(HasSubstr("Authorization"))));
    EXPECT_THAT(service.requests[1].head,
                AllOf(StartsWith("POST /b "), HasSubstr("Authorization: Bearer t0ken\r\n"),
                      HasSubstr("application/x-www-form-urlencoded")));
    // Separators inside a value are escaped: & becomes %26, = becomes %3D and + becomes %2B. The
    // Thai letter gives its three UTF-8 bytes, the space %20, and an empty value keeps its equals
    // sign.
    EXPECT_EQ(service.requests[1].body, "p=a%26b%3D%E0%B8%81%20%2B&none=");
    EXPECT_TRUE(http.isIdle());
}

TEST(Http, GivesUpOnSilenceAndOnTooMuch)
{
    HttpClient http;
    CannedHttp service;
    const auto briefly = std::chrono::milliseconds(50);
    // No answer has been set yet, so the service stays silent and the 50 ms run out.
    EXPECT_EQ(fetch(http, service, {.url = service.address(), .timeOut = briefly}).status, 0);

    // The limit is inclusive: 100 bytes pass a limit of 100 and fail one of 99, and then no part
    // of the body is handed on.
    service.answerWith(200, std::string(100, 'x'));
    EXPECT_TRUE(fetch(http, service, {.url = service.address(), .maxReplyBytes = 100}).ok());
    const HttpReply tooLong = fetch(http, service, {.url = service.address(), .maxReplyBytes = 99});
    EXPECT_EQ(tooLong.status, 0);
    EXPECT_EQ(tooLong.body, "");
}

TEST(Http, KeepsTheTokenFromOtherHostsHeadersAndTheLog)
{
    const LogCapture log;
    HttpClient http;
    CannedHttp service;
    CannedHttp stranger;
    // Following this redirect would take the token to another host, so the client has to hand back
    // the 307 itself.
    service.answerWith(307, "", "Location: " + stranger.address() + "/\r\n");
    // The stranger is offered as a proxy too, which the client must ignore. The two variables
    // below could exempt the loopback address and so hide a client that does use the proxy.
    setenv("http_proxy", stranger.address().c_str(), 1);
    unsetenv("no_proxy");
    unsetenv("NO_PROXY");

    EXPECT_EQ(fetch(http, service, {.url = service.address(), .bearerToken = "secret"}).status,
              307);
    // The line break in this token would add a header of its own, so the request must fail before
    // it is sent.
    EXPECT_EQ(
        fetch(http, service, {.url = service.address(), .bearerToken = "secret\r\nX: 1"}).status,
        0);
    // The word stands in the address here, so the log may report the refusal but not the full
    // address.
    EXPECT_EQ(fetch(http, service, {.url = "http://example.invalid/?secret"}).status, 0);
    // Only the first of the three requests has reached the service.
    EXPECT_EQ(service.requests.size(), 1u);
    EXPECT_TRUE(log.contains("needs https"));
    EXPECT_FALSE(log.contains("secret"));
}

TEST(Http, PlainAddressesMustBeLoopback)
{
    // Plain http passes for the 127.x.x.x block, ::1 and localhost, whereas https passes for any
    // host.
    for (const char* url : {"http://127.0.0.1:80/x", "http://127.8.0.1", "http://localhost:1",
                            "http://[::1]:1", "https://example.invalid"})
        EXPECT_TRUE(isSafeAddress(url)) << url;
    // Several of these only look local: a loopback address or localhost as the start of a longer
    // name, or localhost as the user before the @.
    for (const char* url :
         {"http://example.invalid", "http://127.0.0.1.example.invalid", "http://10.0.0.1",
          "http://localhost@example.invalid", "http://localhost.example.invalid",
          "file:///etc/passwd", "ftp://127.0.0.1", "127.0.0.1", ""})
        EXPECT_FALSE(isSafeAddress(url)) << url;
}

TEST(Http, ChecksTheCertificateBeforeItSends)
{
    const struct {
        const char* certifiedHost;
        bool isTrusted;
        // The address always says localhost, so a trusted certificate for "elsewhere" has to fail
        // just like an untrusted one for the right host.
        int status;
    } cases[] = {{"localhost", true, 200}, {"localhost", false, 0}, {"elsewhere", true, 0}};
    for (const auto& [certifiedHost, isTrusted, status] : cases) {
        TlsService service(certifiedHost);
        HttpClient http(isTrusted ? service.certificateFile() : "");
        EXPECT_EQ(fetch(http, service, {.url = service.address()}).status, status) << certifiedHost;
        // The comparison yields 1 or 0: a rejected service must not have seen the request at all.
        EXPECT_EQ(service.requests, status == 200);
    }
}

} // namespace
