#include "camp/rules/rules.h"

#include "cfg/enums.h"
#include "cfg/vip.h"

#include <algorithm>
#include <cmath>

namespace camp {
namespace {

constexpr int kPlainRate = 100;
constexpr double kSharesOfATraining = 240;
constexpr double kFullRoomBonus = 1.2;

// In this order and in doubles: level 11 at the rate 205 makes 491 in a training, not 492.
double share(int level, int rate)
{
    return (level - 10.0) * rate / 100;
}

// A rate or a time from a damaged message must not overflow the conversion.
std::int64_t roundedDown(double exp)
{
    return static_cast<std::int64_t>(std::floor(std::clamp(exp, -1e15, 1e15)));
}

} // namespace

std::int64_t trainingExp(int level, int rate, bool isFull)
{
    const double exp = share(level, rate) * kSharesOfATraining;
    return roundedDown(isFull ? exp * kFullRoomBonus : exp);
}

std::int64_t expSince(int level, int rate, std::int64_t enterTime, std::int64_t now)
{
    const double minutes = std::floor((double(now) - double(enterTime)) / 60);
    return enterTime == 0 || minutes <= 0 ? 0 : roundedDown(share(level, rate) * minutes);
}

int vipIncome(const cfg::Config& config, int vipLevel)
{
    return cfg::vipBonus(config, vipLevel, cfg::CAchvType::CAMP_VIP_INCOME).value_or(kPlainRate);
}

} // namespace camp
