#pragma once

#include <span>
#include <string>
#include <string_view>

/// Returns the SHA-256 hash of a text as hexadecimal digits.
std::string Digest(std::string_view text);

/// Returns two hexadecimal digits for each byte, in lower case.
std::string HexDigits(std::span<const unsigned char> bytes);
