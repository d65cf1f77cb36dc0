/*
 * Holds the received numbers by kind and hands them out in order; a draw only moves `next` and
 * erases nothing, so a non-empty vector means that the kind has had numbers.
 */
#include "battle/logic/number_queues.h"

#include <algorithm>
#include <iterator>

namespace battle {
namespace {

// An unknown type gives kRandTypes.size(), the index of the spare last queue, so callers can index
// without a test.
std::size_t indexOf(fight::RandType type)
{
    return std::ranges::find(kRandTypes, type) - kRandTypes.begin();
}

} // namespace

void NumberQueues::addRandNum(fight::RandType type, std::vector<int> numbers)
{
    const std::size_t index = indexOf(type);
    if (index == kRandTypes.size())
        return;
    std::vector<int>& queued = mQueues[index].numbers;
    if (queued.empty())
        queued = std::move(numbers);
    else // g++ 14 sees an overflow in insert() where there is none
        std::ranges::copy(numbers, std::back_inserter(queued));
}

std::size_t NumberQueues::size(fight::RandType type) const
{
    const Queue& queue = mQueues[indexOf(type)];
    return queue.numbers.size() - queue.next;
}

std::optional<int> NumberQueues::take(fight::RandType type)
{
    Queue& queue = mQueues[indexOf(type)];
    if (queue.next == queue.numbers.size())
        return std::nullopt;
    return queue.numbers[queue.next++];
}

std::vector<fight::RandType> NumberQueues::shortKinds() const
{
    std::vector<fight::RandType> kinds;
    for (const fight::RandType type : kRandTypes) {
        // With 12 numbers received, the third draw leaves 9 and the kind is reported.
        if (!mQueues[indexOf(type)].numbers.empty() && size(type) < kRefillMark)
            kinds.push_back(type);
    }
    return kinds;
}

} // namespace battle
