#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace native {

struct HttpRequest {
    std::string url;
    std::optional<std::string> form{}; // present, even if empty: a POST with this form body
    std::optional<std::string> bearerToken{};
    std::chrono::milliseconds timeOut{10'000};
    std::size_t maxReplyBytes = 1 << 20;
};

struct HttpReply {
    int status = 0; // 0 when the request was refused here or no complete reply came
    std::string body;

    bool ok() const { return status == 200; }
};

// HTTP that never blocks a frame. Requests carry passwords and tokens, so an address that is not
// on this machine needs TLS with a checked certificate, and no redirect is ever followed.
class HttpClient {
public:
    using Completion = std::function<void(const HttpReply&)>;

    // `trustedCertificates` names a PEM file to trust in place of the system's authorities.
    explicit HttpClient(std::filesystem::path trustedCertificates = {});
    ~HttpClient();

    // `completion` runs exactly once, from a later `poll`, unless the client is destroyed first.
    void send(const HttpRequest& request, Completion completion);

    // Once a frame: moves the transfers on and completes those that have ended.
    void poll();

    bool isIdle() const;

private:
    struct State;
    std::unique_ptr<State> mState;
};

// Whether a request may go to `url`: https anywhere, plain http only to loopback.
bool isSafeAddress(const std::string& url);

using FormFields = std::vector<std::pair<std::string_view, std::string_view>>;

// The fields in the given order as application/x-www-form-urlencoded.
std::string encodeForm(const FormFields& fields);

} // namespace native
