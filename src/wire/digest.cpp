/*
 * Runs MD5 in one OpenSSL call and joins two hexadecimal digits per byte written, so a byte of 10
 * becomes "0a".
 */
#include "wire/digest.h"

#include <array>
#include <fmt/format.h>
#include <openssl/evp.h>

namespace wire {

std::string md5sum(std::string_view text)
{
    std::array<unsigned char, EVP_MAX_MD_SIZE> digest{};
    unsigned size = 0;
    EVP_Digest(text.data(), text.size(), digest.data(), &size, EVP_md5(), nullptr);
    return fmt::format("{:02x}", fmt::join(digest.begin(), digest.begin() + size, ""));
}

} // namespace wire
