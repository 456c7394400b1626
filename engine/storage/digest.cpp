#include "engine/storage/digest.h"

#include "engine/core/error.h"

#include <openssl/evp.h>

std::string Digest(std::string_view text)
{
    constexpr std::string_view Digits = "0123456789abcdef";
    unsigned char bytes[EVP_MAX_MD_SIZE];
    unsigned int length = 0;
    if (EVP_Digest(text.data(), text.size(), bytes, &length, EVP_sha256(), nullptr) != 1)
        throw Error("There is no SHA-256 here");
    std::string digits;
    for (unsigned int i = 0; i < length; ++i)
        digits += {Digits[bytes[i] >> 4], Digits[bytes[i] & 15]};
    return digits;
}
