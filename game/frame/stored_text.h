#pragma once

#include "engine/storage/cipher.h"
#include "engine/storage/record.h"
#include "game/frame/service_settings.h"

#include <optional>

/// Converts records to the text that files and the cloud contain: encrypted JSON on one line.
namespace Korvane::StoredText {
inline const Cipher& TheCipher()
{
    static const Cipher cipher(ServiceSettings::Instance().Passphrase);
    return cipher;
}

template <class T>
std::string Encrypt(const T& record)
{
    return TheCipher().Encrypt(Records::ToText(record));
}

/// Decrypts a record. Returns nullopt if the text is damaged. Also reads plain JSON, which older versions stored in the cloud.
template <class T>
std::optional<T> Decrypt(const std::string& line)
{
    const bool isEncrypted = Base64::Decode(line).has_value();
    const auto text = isEncrypted ? TheCipher().Decrypt(line) : line;
    T record;
    if (!text || !Records::FromText(*text, record))
        return std::nullopt;
    return record;
}
}
