#include "server/phone_codes.h"

#include "base/files.h"

#include <fmt/core.h>
#include <sodium.h>

namespace server {

constexpr int kLifetimeSeconds = 600;
constexpr int kSecondsBetweenCodes = 8; // within the ten for which the client's button rests
constexpr int kGuesses = 5;

bool isPhoneNumber(std::string_view text)
{
    return text.size() == 11 && text.find_first_not_of("0123456789") == text.npos;
}

bool PhoneCodes::send(std::int64_t accountId, const std::string& telno)
{
    const std::int64_t now = mClock.now();
    std::erase_if(mSent,
                  [&](const auto& entry) { return now > entry.second.time + kLifetimeSeconds; });
    if (const auto last = mSent.find(telno);
        last != mSent.end() && now < last->second.time + kSecondsBetweenCodes)
        return last->second.accountId == accountId;

    const std::string code = fmt::format("{:06}", randombytes_uniform(1'000'000));
    mSent[telno] = {accountId, code, now, kGuesses};
    return writePrivateFile(mPhone, fmt::format("{} {}\n", telno, code));
}

PhoneCodes::Verdict PhoneCodes::check(std::int64_t accountId, std::string_view telno,
                                      std::string_view code)
{
    const auto found = mSent.find(telno);
    if (found == mSent.end() || found->second.accountId != accountId)
        return Verdict::Wrong;
    Sent& sent = found->second;
    if (sent.guessesLeft == 0 || mClock.now() > sent.time + kLifetimeSeconds)
        return Verdict::Expired;
    sent.guessesLeft = sent.code == code ? 0 : sent.guessesLeft - 1;
    return sent.code == code ? Verdict::Right : Verdict::Wrong;
}

} // namespace server
