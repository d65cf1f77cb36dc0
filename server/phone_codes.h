#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>

namespace server {

bool isPhoneNumber(std::string_view text);

// The codes by which an account proves that it holds a phone. No text message leaves this machine:
// the latest one is written to a file, which stands in for the phone.
class PhoneCodes {
public:
    enum class Verdict { Right, Wrong, Expired };

    explicit PhoneCodes(std::filesystem::path phone) : mPhone(std::move(phone)) {}

    bool send(std::int64_t accountId, const std::string& telno);

    // A code works once, for ten minutes, and not after five wrong guesses.
    Verdict check(std::int64_t accountId, std::string_view telno, std::string_view code);

private:
    struct Sent {
        std::string telno;
        std::string code;
        std::int64_t expiry = 0;
        int guessesLeft = 0;
    };

    std::filesystem::path mPhone;
    std::map<std::int64_t, Sent> mSent;
};

} // namespace server
