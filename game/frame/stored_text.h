#pragma once

#include "engine/storage/cipher.h"
#include "engine/storage/record.h"
#include "game/frame/service_settings.h"

#include <optional>

/// A record as it is stored, in files and in the cloud: its JSON under the game's cipher, on one line.
namespace Korvane::StoredText {
inline const Cipher& TheCipher()
{
    static const Cipher cipher(ServiceSettings::Instance().Passphrase);
    return cipher;
}

template <class T>
std::string Close(const T& record)
{
    return TheCipher().Close(Records::ToText(record));
}

/// None if the text is damaged. Old copies in the cloud were never closed.
template <class T>
std::optional<T> Open(const std::string& line)
{
    const auto text = Base64::Decode(line) ? TheCipher().Open(line) : line;
    T record;
    if (!text || !Records::FromText(*text, record))
        return std::nullopt;
    return record;
}
}
