#pragma once

#include "server/features.h"

namespace server {

// What a deed does to the achievements of one `funcType`.
struct Count {
    int funcType = 0;
    std::int64_t amount = 1;
    bool isRecord = false; // the highest amount holds, where otherwise they add up
};

std::vector<Count> countsOf(const cfg::Config& config, const role::RoleInfo& info,
                            const Deed& deed);

} // namespace server
