#pragma once

#include <optional>
#include <string>
#include <string_view>

/// Encrypts the player's files, so that they can't be edited with a text editor. This doesn't stop a determined player, because
/// the passphrase is part of the program.
///
/// An encrypted text is one line: Base64 of the text under Triple DES (ECB, PKCS#7), with the MD5 of the passphrase as the key.
/// Stored profiles have this form, so it must stay the same.
class Cipher {
public:
    explicit Cipher(std::string_view passphrase);

    std::string Encrypt(std::string_view text) const;
    /// Returns nothing if the line is damaged. If the line was encrypted with another passphrase, returns nothing or, seldom, a text
    /// without meaning.
    std::optional<std::string> Decrypt(std::string_view line) const;

private:
    std::string m_Key;
};

namespace Base64 {
std::string Encode(std::string_view bytes);
/// Returns nothing if the text isn't Base64. Blanks and line breaks are ignored.
std::optional<std::string> Decode(std::string_view text);
}
