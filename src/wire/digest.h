#pragma once

#include <string>
#include <string_view>

namespace wire {

// The form in which a password reaches the gate: its MD5 in lower-case hexadecimal. Empty where the
// system offers no MD5. It is worth as much as the password, so it only travels encrypted.
std::string md5sum(std::string_view text);

} // namespace wire
