#pragma once

#include "tools/sound/layer.h"

#include <string>

/// Describes how a sound effect is made: several layers are mixed, then reverb is added.
///
/// A `.sound` file contains any number of recipes. Most lines of a recipe are layers: the kind of the layer, then pairs of a name and a
/// value, which set fields of `Layer`. `3000>400` lets a value glide from 3000 to 400:
///
///     sound ClickSound                  // "sound ClickSounds 3" makes ClickSounds_1 to _3, which differ a little at random
///         struck 2400 5100 decay 0.04   // "struck" is followed by its pitches, here two
///         room 0.2 0.1 4000             // reverb: seconds, level, frequency above which it is damped
///         loud -24                      // decibels of the loudest moment
///
///     family Door pitch                 // one recipe for several sounds, with the names of its parameters
///         sine pitch $pitch decay 0.2   // `$pitch*0.5` would be half of the parameter `pitch`
///     Door OakDoorSound 2  180          // a sound of the family: its name, the number of variants, the values of the parameters
struct Recipe {
    std::string Name;
    std::string Source;     // name, parameters and lines of the recipe; the sound is rendered again if they change
    bool Varies = false;    // one of several variants, which differ a little at random
    std::vector<Layer> Layers;
    float ReverbSeconds = 0, ReverbLevel = 0, ReverbCutoff = 6000;
    float Saturation = 0;          // factor before the saturation of the mixed layers: higher is denser and more distorted; 0: off
    float TargetLoudness = -18;    // decibels of the loudest moment
    float LoopSeconds = 0;         // seconds after which the sound repeats; 0: it plays once
};

/// Reads all recipes of a file. Errors are logged with the file's name and line.
std::vector<Recipe> ReadRecipes(const std::string& fileName, const std::string& text);

Stereo Render(const Recipe& recipe);
