#pragma once

#include "server/clock.h"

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

    PhoneCodes(std::filesystem::path phone, const Clock& clock)
        : mPhone(std::move(phone)), mClock(clock)
    {
    }

    // Each code brings new guesses, so a number gets none while its last is only seconds old.
    bool send(std::int64_t accountId, const std::string& telno);

    // A code works once, for ten minutes, and not after five wrong guesses.
    Verdict check(std::int64_t accountId, std::string_view telno, std::string_view code);

private:
    struct Sent {
        std::int64_t accountId = 0;
        std::string code;
        std::int64_t time = 0;
        int guessesLeft = 0;
    };

    std::filesystem::path mPhone;
    const Clock& mClock;
    std::map<std::string, Sent, std::less<>> mSent; // by phone number
};

} // namespace server
