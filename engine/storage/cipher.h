#pragma once

#include <optional>
#include <string>
#include <string_view>

/// Keeps curious eyes and quick edits out of a saved file: text becomes one line that only the same passphrase opens.
///
/// The line is Base64 of the text under Triple DES (ECB, PKCS#7), whose key is the passphrase's MD5: what stored profiles
/// have. It is no protection against somebody who owns the machine.
class Cipher {
public:
    explicit Cipher(std::string_view passphrase);

    std::string Close(std::string_view text) const;
    /// None if the line is damaged or was closed with another passphrase. A text that isn't even Base64 was never closed.
    std::optional<std::string> Open(std::string_view line) const;

private:
    std::string m_Key;
};

namespace Base64 {
std::string Encode(std::string_view bytes);
/// White space doesn't count. None if anything else is wrong.
std::optional<std::string> Decode(std::string_view text);
}
