#pragma once

#include <span>

namespace server {

// The SQL that takes a save from each version to the next. A save's version is the number of steps
// that it has been through.
std::span<const char* const> schemaSteps();

} // namespace server
