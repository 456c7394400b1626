#pragma once

#include <span>
#include <string>
#include <string_view>

/// SHA-256 of a text, as hexadecimal digits: the same for the same text, and no way back.
std::string Digest(std::string_view text);

/// Two for each byte, "0" to "f".
std::string HexDigits(std::span<const unsigned char> bytes);
