#pragma once

#include "engine/core/assets.h"
#include "engine/core/log.h"
#include "engine/storage/record.h"

#include <string>

namespace Korvane {
/// Reads a record of settings from `content/services.json`. Settings that the file doesn't contain keep their defaults. If the file is
/// damaged, logs an error; `consequence` says what then doesn't work.
template <class Settings>
Settings ReadServicesFile(const std::string& consequence)
{
    Settings settings;
    const auto text = Assets::ReadText("services.json");
    if (text && !Records::FromText(*text, settings))
        Log::Error("services.json can't be read; " + consequence);
    return settings;
}
}
