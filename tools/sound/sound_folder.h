#pragma once

#include <string>

/// Makes the sound files that the game plays from the recipes, songs and recordings in the folder `sounds`. A recording replaces the recipe
/// or song with the same name. Writes the files to the folder `output` and deletes all other files there. Returns whether there were no
/// errors; errors are logged.
bool RenderSounds(const std::string& sounds, const std::string& output);
