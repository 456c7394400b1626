#pragma once

#include <string>

/// Turns the recipes, songs and recordings of a folder into the files that the game plays. A recording takes the place
/// of the recipe or song of its name. Returns whether all went well; what didn't is in the log.
bool RenderSounds(const std::string& sounds, const std::string& output);
