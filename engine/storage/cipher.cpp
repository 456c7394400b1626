#include "engine/storage/cipher.h"

#include "engine/core/error.h"

#include <openssl/evp.h>

#include <cctype>
#include <memory>

namespace {
const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

/// One pass through the cipher; none if the padding is wrong.
std::optional<std::string> Pass(std::string_view key, std::string_view text, bool closes)
{
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    if (!context || EVP_CipherInit_ex(context.get(), EVP_des_ede_ecb(), nullptr, Bytes(key), nullptr, closes) != 1)
        throw Error("There is no Triple DES here");
    std::string result(text.size() + 16, '\0');
    int length = 0, rest = 0;
    if (EVP_CipherUpdate(context.get(), Bytes(result), &length, Bytes(text), static_cast<int>(text.size())) != 1 ||
        EVP_CipherFinal_ex(context.get(), Bytes(result) + length, &rest) != 1)
        return std::nullopt;
    result.resize(static_cast<size_t>(length + rest));
    return result;
}
}

Cipher::Cipher(std::string_view passphrase) : m_Key(16, '\0')
{
    unsigned int length = 0;
    if (EVP_Digest(passphrase.data(), passphrase.size(), Bytes(m_Key), &length, EVP_md5(), nullptr) != 1)
        throw Error("There is no MD5 here");
}

std::string Cipher::Close(std::string_view text) const { return Base64::Encode(Pass(m_Key, text, true).value()); }

std::optional<std::string> Cipher::Open(std::string_view line) const
{
    const auto bytes = Base64::Decode(line);
    return bytes ? Pass(m_Key, *bytes, false) : std::nullopt;
}

namespace {
constexpr std::string_view Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
}

std::string Base64::Encode(std::string_view bytes)
{
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(static_cast<size_t>(EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size()))));
    return text;
}

std::optional<std::string> Base64::Decode(std::string_view text)
{
    std::string digits(text);
    std::erase_if(digits, [](unsigned char c) { return std::isspace(c); });
    const size_t padding = digits.ends_with("==") ? 2 : digits.ends_with("=") ? 1 : 0;
    // The library's decoder is lenient: it takes "=" for a zero, wherever it stands.
    if (digits.size() % 4 != 0 || digits.find_first_not_of(Digits) < digits.size() - padding)
        return std::nullopt;
    std::string bytes(digits.size() / 4 * 3, '\0');
    EVP_DecodeBlock(Bytes(bytes), Bytes(digits), static_cast<int>(digits.size()));
    bytes.resize(bytes.size() - padding);
    return bytes;
}
