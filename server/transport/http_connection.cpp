/*
 * Reads one HTTP request from a connected socket, passes it to the handler as a plain HttpRequest
 * and writes the handler's reply back as JSON. The work is a chain of asynchronous steps: start()
 * reads, onRequest() calls the handler, and answer() writes. The shared pointer held by the
 * pending step keeps the connection alive, so the object and its socket go away once the last step
 * lets go of it.
 */
#include "server/transport/connections.h"

#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http.hpp>

namespace server {
namespace {

namespace beast = boost::beast;
namespace http = beast::http;

constexpr auto kTimeLimit = std::chrono::seconds(15);
constexpr std::size_t kLargestBody = 4096;
constexpr std::size_t kLargestBuffer = 16 * 1024; // the parser has no limit for a chunk's header

HttpRequest requestOf(const http::request<http::string_body>& message)
{
    constexpr std::string_view kBearer = "Bearer ";
    // "/a?b=1" gives the path "/a". Without a '?' find() returns npos and substr() keeps the whole
    // target.
    const std::string target(message.target());
    const std::string authorization(message[http::field::authorization]);
    return {.isPost = message.method() == http::verb::post,
            .path = target.substr(0, target.find('?')),
            .token = authorization.starts_with(kBearer) ? authorization.substr(kBearer.size()) : "",
            .body = message.body()};
}

// One request, one answer.
class HttpConnection : public std::enable_shared_from_this<HttpConnection> {
public:
    HttpConnection(Socket socket, HttpHandler handler)
        : mStream(std::move(socket)), mHandler(std::move(handler))
    {
    }

    void start()
    {
        mParser.body_limit(kLargestBody);
        // Set once and not renewed, so the handler's time and the write count against the same
        // limit as the read.
        mStream.expires_after(kTimeLimit);
        http::async_read(mStream, mBuffer, mParser,
                         [self = shared_from_this()](beast::error_code error, std::size_t) {
                             // An oversized body or buffer ends here as an error too, and the
                             // handler is not called.
                             error ? self->answer({.status = 400}) : self->onRequest();
                         });
    }

private:
    void onRequest()
    {
        mHandler(requestOf(mParser.get()),
                 std::bind_front(&HttpConnection::answer, shared_from_this()));
    }

    void answer(HttpReply reply)
    {
        mResponse.result(reply.status);
        mResponse.set(http::field::content_type, "application/json; charset=utf-8");
        mResponse.keep_alive(false);
        mResponse.body() = std::move(reply.body);
        // Derives Content-Length from the body, so it has to come after the body is set.
        mResponse.prepare_payload();
        http::async_write(mStream, mResponse,
                          [self = shared_from_this()](beast::error_code, std::size_t) {});
    }

    beast::tcp_stream mStream;
    HttpHandler mHandler;
    beast::flat_buffer mBuffer{kLargestBuffer};
    http::request_parser<http::string_body> mParser;
    http::response<http::string_body> mResponse;
};

} // namespace

void serveHttpConnection(Socket socket, HttpHandler handler)
{
    // A shared pointer must own the object before start() runs, as shared_from_this() throws
    // otherwise.
    std::make_shared<HttpConnection>(std::move(socket), std::move(handler))->start();
}

} // namespace server
