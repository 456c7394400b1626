#include "engine/storage/digest.h"

#include "engine/core/error.h"

#include <fmt/format.h>
#include <openssl/evp.h>

std::string Digest(std::string_view text)
{
    unsigned char bytes[EVP_MAX_MD_SIZE];
    unsigned int length = 0;
    if (EVP_Digest(text.data(), text.size(), bytes, &length, EVP_sha256(), nullptr) != 1)
        throw Error("The encryption library has no SHA-256");
    return HexDigits({bytes, length});
}

std::string HexDigits(std::span<const unsigned char> bytes) { return fmt::format("{:02x}", fmt::join(bytes, "")); }
