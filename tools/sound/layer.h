#pragma once

#include "tools/sound/chance.h"
#include "tools/sound/signal.h"

/// A value that moves from one end to the other while its layer sounds.
struct Glide {
    float From = 0, To = 0;

    /// `share` of the way, 0 to 1; even steps to the ear.
    float At(float share) const { return From == To || From <= 0 || To <= 0 ? From : From * std::pow(To / From, share); }
};

enum class LayerKind : unsigned char {
    Noise,     // all frequencies alike
    Rumble,    // noise that grows towards the deep
    Sine,
    Triangle,
    Saw,
    Square,
    Blast,      // the push and pull of air that a charge leaves; `pitch` is one through its length
    Struck,     // a body that rings in all its `pitches` at once
    Crackle,    // single clicks at chance times, `pitch` of them a second
};

/// One voice of a sound effect. Times are seconds, frequencies hertz, levels shares of 1. What is 0 has no effect.
struct Layer {
    LayerKind Kind = LayerKind::Noise;
    std::vector<float> Pitches;    // of a struck body
    Glide Pitch{440, 440};
    Glide Low, High, Band;                             // filters
    float Sharp = 2;                                   // how narrow the band is
    float At = 0;                                      // when it starts
    float Attack = 0.0005f, Hold = 0, Decay = 0.1f;    // the decay takes it down by 60 decibels
    float Glides = 0;                                  // how long the glides take; as long as the layer, if 0
    float Level = 1;
    float Drive = 0;                  // how hard it is pressed against its limit
    float Beat = 0, Depth = 1;        // swells a second, and how deep they are
    float Vibrato = 0;                // share of the pitch, six times a second
    float Pan = 0;                    // -1 left, 1 right
    float Times = 1, Every = 0.1f;    // how often it sounds, and how far apart
    float Fade = 1;                   // level of each repetition to the one before
    float Scatter = 0;                // how far chance moves the pitch and time of repetitions

    /// Adds it to the sound, which grows where needed.
    void AddTo(Stereo& sound, Chance& chance) const;
};
