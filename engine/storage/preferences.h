#pragma once

#include "engine/storage/json.h"

#include <string>
#include <string_view>

/// Small things to remember between two runs: options, the language, what was shown already. Written soon after a change.
namespace Preferences {
bool Has(std::string_view key);
/// The otherwise, too, if something of another kind is stored.
int GetInt(std::string_view key, int otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);
std::string GetText(std::string_view key, std::string otherwise = {});

void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string value);
void Remove(std::string_view key);
void RemoveAll();

/// For the frame loop: writes what changed, unless the last write is still under way.
void Advance();
/// At once; the program does so when it ends.
void SaveChanges();
/// Reads them anew, for another folder.
void Reload();
}
