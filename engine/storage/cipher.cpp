#include "engine/storage/cipher.h"

#include "engine/core/error.h"

#include <openssl/evp.h>

#include <cctype>
#include <memory>

namespace {
const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

enum class Action : int { Decrypt = 0, Encrypt = 1 };    // the numbers that the library expects

/// Encrypts or decrypts a text. Returns nothing if the text can't be decrypted, because its length or its padding is wrong.
std::optional<std::string> Apply(Action action, std::string_view key, std::string_view text)
{
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    // Triple DES is outdated, but older versions of the game must be able to read the same saves from the cloud.
    // The null pointers: the library's usual implementation, and no initialization vector, because ECB has none.
    if (!context || EVP_CipherInit_ex(context.get(), EVP_des_ede_ecb(), nullptr, Bytes(key), nullptr, static_cast<int>(action)) != 1)
        throw Error("The encryption library has no Triple DES");
    constexpr size_t SpaceForPadding = 16;    // more than enough: Triple DES adds at most 8 bytes
    std::string result(text.size() + SpaceForPadding, '\0');
    int length = 0;
    if (EVP_CipherUpdate(context.get(), Bytes(result), &length, Bytes(text), static_cast<int>(text.size())) != 1)
        return std::nullopt;
    int lastLength = 0;
    if (EVP_CipherFinal_ex(context.get(), Bytes(result) + length, &lastLength) != 1)
        return std::nullopt;
    result.resize(static_cast<size_t>(length + lastLength));
    return result;
}
}

Cipher::Cipher(std::string_view passphrase) : m_Key(16, '\0')
{
    unsigned int length = 0;
    if (EVP_Digest(passphrase.data(), passphrase.size(), Bytes(m_Key), &length, EVP_md5(), nullptr) != 1)
        throw Error("The encryption library has no MD5");
}

std::string Cipher::Encrypt(std::string_view text) const { return Base64::Encode(Apply(Action::Encrypt, m_Key, text).value()); }

std::optional<std::string> Cipher::Decrypt(std::string_view line) const
{
    const auto bytes = Base64::Decode(line);
    return bytes ? Apply(Action::Decrypt, m_Key, *bytes) : std::nullopt;
}

namespace {
constexpr std::string_view Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
}

std::string Base64::Encode(std::string_view bytes)
{
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');    // one more, because the library writes a final zero
    text.resize(static_cast<size_t>(EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size()))));
    return text;
}

/// Returns the bytes that a Base64 text stands for, or nothing if the text is invalid. Blanks and line breaks in it are ignored.
std::optional<std::string> Base64::Decode(std::string_view text)
{
    std::string digits(text);
    std::erase_if(digits, [](unsigned char c) { return std::isspace(c); });
    size_t padding = 0;
    if (digits.ends_with("=="))
        padding = 2;
    else if (digits.ends_with("="))
        padding = 1;
    const auto withoutPadding = std::string_view(digits).substr(0, digits.size() - padding);
    const bool hasWrongDigit = withoutPadding.find_first_not_of(Digits) != text.npos;    // such as an "=" in the middle
    if (digits.size() % 4 != 0 || hasWrongDigit)
        return std::nullopt;
    std::string bytes(digits.size() / 4 * 3, '\0');
    EVP_DecodeBlock(Bytes(bytes), Bytes(digits), static_cast<int>(digits.size()));
    bytes.resize(bytes.size() - padding);    // without the zeros that the library has written for the padding
    return bytes;
}
