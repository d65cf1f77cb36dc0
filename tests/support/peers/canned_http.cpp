#include "support/peers/canned_http.h"

#include <fmt/core.h>

#include <optional>

namespace {

std::optional<CannedHttp::Request> wholeRequest(const std::string& received)
{
    constexpr std::string_view kLength = "Content-Length: ";
    const std::size_t end = received.find("\r\n\r\n");
    if (end == received.npos)
        return std::nullopt;
    CannedHttp::Request request{received.substr(0, end + 2), received.substr(end + 4)};
    const std::size_t at = request.head.find(kLength);
    if (at != received.npos &&
        request.body.size() < std::stoul(received.substr(at + kLength.size())))
        return std::nullopt;
    return request;
}

} // namespace

void CannedHttp::answerWith(int status, std::string_view body, std::string_view headerLines)
{
    mAnswer = fmt::format("HTTP/1.1 {} -\r\nConnection: close\r\nContent-Length: {}\r\n{}\r\n{}",
                          status, body.size(), headerLines, body);
}

void CannedHttp::poll()
{
    if (Socket caller = mListener.accept(); caller.isOpen())
        mCallers.push_back({std::move(caller), {}});
    for (Caller& caller : mCallers) {
        caller.received += caller.socket.read();
        if (const auto request = wholeRequest(caller.received); request && !mAnswer.empty()) {
            requests.push_back(*request);
            caller.socket.write(mAnswer);
            caller.socket.close();
        }
    }
    mCallers.remove_if([](const Caller& caller) { return !caller.socket.isOpen(); });
}
