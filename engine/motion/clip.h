#pragma once

#include "engine/core/math.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// A motion clip is a text file, a line a track:
//
//     length 1.2                                  seconds; without `loops` it holds its last pose
//     loops
//     Hips        move   0: 0 0 | 0.6: 0 -0.03 | 1.2: 0 0          from the rest place, units
//     Torso       turn   0: 5 | 0.2 snap: 12 | 1.2: 5              degrees, added to the rest turn
//     Glow        tint   0: #ffffff | 0.3: #ffffff00
//     Glow        scale  0: 1 | 0.3: 1.4 1.2
//     Magazine    show   0: on | 0.4: off
//     event 0.4   OnWeaponMagOut
//
// A target is a child's path below the animator; "." is the animator itself. The easing stands between a key's time
// and its colon and says how it is reached: nothing for smooth, `even`, `in`, `out`, `snap` (jumps at its time).

enum class MotionProperty : uint8_t { Turn, Move, Scale, Tint, Show };

struct MotionKey {
    enum class Ease : uint8_t { Smooth, Even, In, Out, Snap };

    float Time;
    Ease How;
    float Value[4];
};

struct MotionTrack {
    std::string Target;
    MotionProperty Property;
    std::vector<MotionKey> Keys;

    /// How many numbers the property has.
    static int Width(MotionProperty property);
    void Sample(float time, float* values) const;
};

struct MotionEvent {
    float Time;
    std::string Name;
};

struct MotionClip {
    std::string Name;
    float Length = 1;
    bool Loops = false;
    std::vector<MotionTrack> Tracks;
    std::vector<MotionEvent> Events;

    /// The clip of `motion/NAME.motion`, read once. A missing or broken one is logged and stands still.
    static std::shared_ptr<const MotionClip> Named(std::string_view name);
    /// Mistakes are logged with the file's name and line; the lines that read well still count.
    static MotionClip Parse(std::string_view name, std::string_view text);
};
