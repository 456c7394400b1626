#pragma once

#include "engine/storage/json.h"

#include <string>
#include <string_view>

/// Small values that the game remembers between two runs: options, the language, which hints were shown. Changes are saved within
/// the next frames.
namespace Preferences {
bool Has(std::string_view key);
/// The next three functions return `fallback` if nothing is stored under this key, or a value of another type.
int GetInt(std::string_view key, int fallback = 0);
float GetFloat(std::string_view key, float fallback = 0);
std::string GetText(std::string_view key, std::string fallback = {});

void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string value);
void Remove(std::string_view key);
void RemoveAll();

/// Starts to save changes, unless the last save is still running. The frame loop calls it.
void Advance();
/// Starts to save changes even if the last save is still running. Called when the program ends.
void SaveChanges();
/// Saves changes and forgets all values, so that the next access reads the file again. Only tests need this. If
/// `Files::SetFolder` has changed the folder, unsaved changes are written to the new one.
void Reload();
}
