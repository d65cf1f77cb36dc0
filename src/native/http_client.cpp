/*
 * Runs HTTP requests side by side through libcurl's multi interface. send checks the address and
 * the token and puts a transfer into the running list; poll drives that list, finish moves what
 * has ended to the second list, and poll then calls the completions. A refused request goes
 * straight to the second list, so its completion waits for a poll too. libcurl keeps a pointer to
 * each running transfer, so they live in a std::list, whose elements never change their address.
 */
#include "native/http_client.h"

#include "base/log.h"

#include <algorithm>
#include <arpa/inet.h>
#include <curl/curl.h>
#include <list>

namespace native {
namespace {

// The release function is part of the type, so a handle needs no function pointer of its own.
template <auto release>
struct Releaser {
    template <class T>
    void operator()(T* handle) const
    {
        release(handle);
    }
};
template <class T, auto release>
using Handle = std::unique_ptr<T, Releaser<release>>;

// An address as libcurl itself reads it, so that what is checked is what is connected to.
class Address {
public:
    explicit Address(const std::string& url) : mUrl(curl_url())
    {
        // c_str() would end at a null character, and a shorter address than the given one would be
        // checked. Such a URL leaves the handle empty: each part reads as "" and isSafe is false.
        if (url.find('\0') == std::string::npos)
            curl_url_set(mUrl.get(), CURLUPART_URL, url.c_str(), 0);
    }

    std::string part(CURLUPart which) const
    {
        char* text = nullptr;
        curl_url_get(mUrl.get(), which, &text, 0);
        // libcurl allocates the text, so it must go back through curl_free. It stays null when the
        // address lacks the part.
        const Handle<char, curl_free> owner(text);
        return text ? text : "";
    }

    bool isLoopback() const
    {
        const std::string host = part(CURLUPART_HOST);
        in_addr ipv4{};
        if (inet_pton(AF_INET, host.c_str(), &ipv4) == 1)
            return ntohl(ipv4.s_addr) >> 24 == IN_LOOPBACKNET;
        // libcurl returns an IPv6 host with its brackets.
        return host == "localhost" || host == "[::1]";
    }

    bool isSafe() const
    {
        const std::string scheme = part(CURLUPART_SCHEME);
        return scheme == "https" || (scheme == "http" && isLoopback());
    }

    // Without user, password and query, which may hold secrets.
    std::string forLog() const { return part(CURLUPART_HOST) + part(CURLUPART_PATH); }

private:
    Handle<CURLU, curl_url_cleanup> mUrl;
};

// Members are destroyed in reverse order, so the easy handle goes before the header list it still
// points to.
struct Transfer {
    Handle<curl_slist, curl_slist_free_all> headers;
    Handle<CURL, curl_easy_cleanup> easy; // none once the transfer has ended
    std::string name;
    std::size_t maxReplyBytes = 0;
    HttpReply reply;
    HttpClient::Completion completion;

    void addHeader(const std::string& line)
    {
        // Appending returns the head of the same list. Without the release, reset would free the
        // list it has just been handed.
        headers.reset(curl_slist_append(headers.release(), line.c_str()));
    }
};

std::size_t receiveBody(char* data, std::size_t, std::size_t size, void* context)
{
    auto& transfer = *static_cast<Transfer*>(context);
    // The limit itself is still allowed: with the default of 1 << 20, a body of 1048576 bytes
    // passes and one byte more fails the transfer.
    if (transfer.reply.body.size() + size > transfer.maxReplyBytes)
        return 0; // a short count makes libcurl give up
    transfer.reply.body.append(data, size);
    return size;
}

// A token comes from outside, and a line break in it would start a header of its own.
bool fitsInHeader(std::string_view value)
{
    // As a signed char, bytes from 0x80 up would be negative and count as control characters.
    return std::ranges::none_of(value, [](unsigned char c) { return c < ' ' || c == 0x7f; });
}

void describe(Transfer& transfer, const HttpRequest& request)
{
    CURL* easy = transfer.easy.get();
    curl_easy_setopt(easy, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeOut.count()));
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, receiveBody);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, &transfer);
    // Without this, giving up a transfer waits for a name look-up that hangs.
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);

    transfer.addHeader("Accept: application/json");
    if (request.bearerToken)
        transfer.addHeader("Authorization: Bearer " + *request.bearerToken);
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, transfer.headers.get());
    if (request.form) {
        // The size must be set before the copy, since libcurl copies that many bytes at once.
        // Setting the fields also turns the request into a POST.
        curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE, static_cast<long>(request.form->size()));
        curl_easy_setopt(easy, CURLOPT_COPYPOSTFIELDS, request.form->c_str());
    }
}

} // namespace

struct HttpClient::State {
    std::filesystem::path trustedCertificates;
    Handle<CURLM, curl_multi_cleanup> multi;
    std::list<Transfer> running;
    std::list<Transfer> ended;

    void finish(CURL* easy, CURLcode result)
    {
        const auto transfer =
            std::ranges::find(running, easy, [](const Transfer& t) { return t.easy.get(); });
        // This means a complete reply of any status, so a 404 arrives here as well. After a
        // failure the part of the body already received is dropped and the status is 0.
        if (result == CURLE_OK) {
            long status = 0;
            curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
            transfer->reply.status = static_cast<int>(status);
        } else {
            logWarning("http {}: {}", transfer->name, curl_easy_strerror(result));
            transfer->reply = {};
        }
        curl_multi_remove_handle(multi.get(), easy);
        transfer->easy.reset();
        // Splicing relinks the element without copying it.
        ended.splice(ended.end(), running, transfer);
    }
};

HttpClient::HttpClient(std::filesystem::path trustedCertificates)
    : mState(std::make_unique<State>())
{
    curl_global_init(CURL_GLOBAL_DEFAULT);
    mState->trustedCertificates = std::move(trustedCertificates);
    mState->multi.reset(curl_multi_init());
}

HttpClient::~HttpClient()
{
    // Easy handles must leave the multi handle before either is cleaned up, and the state must be
    // gone before the global cleanup. Completions still waiting are dropped.
    for (Transfer& transfer : mState->running)
        curl_multi_remove_handle(mState->multi.get(), transfer.easy.get());
    mState.reset();
    curl_global_cleanup();
}

void HttpClient::send(const HttpRequest& request, Completion completion)
{
    const Address address(request.url);
    if (!address.isSafe() || !fitsInHeader(request.bearerToken.value_or(""))) {
        logWarning("http {}: not sent, {}", address.forLog(),
                   address.isSafe() ? "the token is malformed" : "the address needs https");
        mState->ended.emplace_back().completion = std::move(completion);
        return;
    }

    Transfer& transfer = mState->running.emplace_back();
    transfer.easy.reset(curl_easy_init());
    transfer.name = address.forLog();
    transfer.maxReplyBytes = request.maxReplyBytes;
    transfer.completion = std::move(completion);
    describe(transfer, request);

    CURL* easy = transfer.easy.get();
    // A proxy named in the environment would carry plain loopback traffic off this machine.
    if (address.isLoopback())
        curl_easy_setopt(easy, CURLOPT_PROXY, "");
    if (!mState->trustedCertificates.empty()) {
        curl_easy_setopt(easy, CURLOPT_CAINFO, mState->trustedCertificates.c_str());
        // A certificate directory built into libcurl would otherwise be trusted beside the given
        // file.
        curl_easy_setopt(easy, CURLOPT_CAPATH, nullptr);
    }
    // A transfer that cannot start ends like a failed one, so its completion still comes from a
    // later poll.
    if (curl_multi_add_handle(mState->multi.get(), easy) != CURLM_OK)
        mState->finish(easy, CURLE_FAILED_INIT);
}

void HttpClient::poll()
{
    if (!mState->running.empty()) {
        int count = 0;
        curl_multi_perform(mState->multi.get(), &count);
        // finish removes the handle, which invalidates the message, so both values are passed by
        // copy.
        while (const CURLMsg* news = curl_multi_info_read(mState->multi.get(), &count))
            mState->finish(news->easy_handle, news->data.result);
    }
    // A completion may send the next request.
    for (const Transfer& transfer : std::exchange(mState->ended, {}))
        transfer.completion(transfer.reply);
}

bool HttpClient::isIdle() const
{
    // Ended transfers count too, because their completions have yet to run.
    return mState->running.empty() && mState->ended.empty();
}

bool isSafeAddress(const std::string& url)
{
    return Address(url).isSafe();
}

std::string encodeForm(const FormFields& fields)
{
    std::string form;
    for (const auto& [name, value] : fields) {
        // Only values are escaped, so names must need no escaping. The fields a = "1 2" and b = ""
        // give "a=1%202&b=".
        form.append(form.empty() ? "" : "&").append(name).append("=");
        if (value.empty())
            continue; // libcurl takes a length of 0 as "measure it yourself"
        const Handle<char, curl_free> escaped(
            curl_easy_escape(nullptr, value.data(), static_cast<int>(value.size())));
        form += escaped.get();
    }
    return form;
}

} // namespace native
