#pragma once

#include <string>
#include <string_view>

namespace native {

// MD5 of `text` in lower-case hexadecimal: the form in which the gate wants a password. It is
// worth as much as the password, so it travels only inside the encrypted connection.
std::string md5sum(std::string_view text);

} // namespace native
