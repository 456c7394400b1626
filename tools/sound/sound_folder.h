#pragma once

#include <string>

/// Renders the recipes, songs and recordings in the folder `sounds` to the sound files that the game plays. A recording replaces the recipe
/// or song with the same name. Returns whether there were no errors; errors are logged.
bool RenderSounds(const std::string& sounds, const std::string& output);
