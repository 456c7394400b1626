#pragma once

#include "tools/sound/layer.h"

#include <string>

/// How a sound effect is made: layers over each other, then the room around them.
///
/// A `.sound` file holds one or many, one layer a line: its kind, then names and values of `Layer`'s fields. `3000>400`
/// glides from one value to the other, and `$name*0.5` takes a parameter of the family:
///
///     sound ClickSound                  // "sound ClickSounds 3" makes ClickSounds_1 to _3, which differ by chance
///         struck 2400 5100 decay 0.04
///         room 0.2 0.1 4000             // seconds, level, frequency above which it is swallowed
///         loud -24                      // decibels of the loudest moment
///
///     family Door pitch                 // one recipe for many sounds: then a row each, with a value a parameter
///         sine pitch $pitch decay 0.2
///     Door OakDoorSound 2  180
struct Recipe {
    std::string Name;
    std::string Source;     // the lines it was read from
    bool Varies = false;    // one of several, moved a little by chance
    std::vector<Layer> Layers;
    float RoomSeconds = 0, RoomLevel = 0, RoomDark = 6000;
    float Press = 0;     // how hard the whole is pressed against its limit, before the room
    float Loud = -18;    // decibels of the loudest moment
    float Loop = 0;      // seconds of one round; 0 for what plays once
};

/// Errors are logged with the file's name and line.
std::vector<Recipe> ReadRecipes(const std::string& fileName, const std::string& text);

Stereo Render(const Recipe& recipe);
