#pragma once

#include "engine/core/math.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// A motion clip is a text file. Each line is a track, an event, or a property of the clip:
//
//     length 1.2                                           // seconds
//     loops                                                // repeats the clip; without this line, its last pose stays
//     Hips        move   0: 0 0 | 0.6: 0 -0.03 | 1.2: 0 0   // units, added to the rest position
//     Torso       turn   0: 5 | 0.2 snap: 12 | 1.2: 5       // degrees, added to the rest rotation
//     Glow        tint   0: #ffffff | 0.3: #ffffff00        // multiplies the colors
//     Glow        scale  0: 1 | 0.3: 1.4 1.2                // multiplies the rest size; two numbers: width and height
//     Magazine    show   0: on | 0.4: off
//     event 0.4   OnWeaponMagOut
//
// A track begins with its target: the path of a child below the animator's object, or "." for that object itself. Then come
// the property and its keys, each of them "time: value". A word after the time says how the value changes from the key before
// to this one: `even` (at a constant speed), `in` (slow at first), `out` (slow at the end), `snap` (suddenly, at this
// key's time). Without a word, it is slow at both ends.

enum class MotionProperty : uint8_t { Turn, Move, Scale, Tint, Show };

struct MotionKey {
    enum class Ease : uint8_t { Smooth, Even, In, Out, Snap };

    float Time;
    Ease Easing;       // how the value changes from the key before to this one
    float Value[4];    // as many numbers as the property has
};

struct MotionTrack {
    std::string Target;    // path below the animator's object; empty for that object itself
    MotionProperty Property;
    std::vector<MotionKey> Keys;    // never empty

    /// Returns how many numbers a value of the property has.
    static int NumberCount(MotionProperty property);
    /// Writes the value at this time, in seconds, into `values`: as many numbers as `NumberCount` returns.
    void Sample(float time, float* values) const;
};

struct MotionEvent {
    float Time;    // seconds from the clip's start
    std::string Name;
};

struct MotionClip {
    std::string Name;
    float Length = 1;    // seconds
    bool Loops = false;
    std::vector<MotionTrack> Tracks;
    std::vector<MotionEvent> Events;

    /// Returns the clip in the file `motion/NAME.motion`, which is read only once. A missing file is logged and gives a
    /// clip that moves nothing.
    static std::shared_ptr<const MotionClip> Named(std::string_view name);
    /// Reads a clip from the text of its file. Invalid lines are logged with the file's name and line number, and left out.
    static MotionClip Parse(std::string_view name, std::string_view text);
};
