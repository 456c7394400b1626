#pragma once

#include "tools/sound/seeded_random.h"
#include "tools/sound/signal.h"

/// A value that changes from `From` to `To` while a layer sounds.
struct Glide {
    float From = 0, To = 0;

    /// Returns the value after a share of the time, 0 to 1. Equal times change the value by equal factors: the ear hears this as an even
    /// change of pitch.
    float At(float share) const { return From == To || From <= 0 || To <= 0 ? From : From * std::pow(To / From, share); }
};

enum class LayerKind : unsigned char {
    Noise,     // white noise
    Rumble,    // noise that is louder at low frequencies
    Sine,
    Triangle,
    Saw,
    Square,
    Blast,      // the pressure wave of an explosion: high pressure for 1 / `Pitch` seconds, then low pressure
    Struck,     // a struck body, which rings at all its `Pitches` together
    Crackle,    // separate clicks at random times, `Pitch` of them a second on average
};

/// One layer of a sound effect. Recipes set most of its fields by their names in small letters. Times are in seconds, frequencies in hertz.
/// A level of 1 is the normal level. A filter or effect whose value is 0 is off.
struct Layer {
    LayerKind Kind = LayerKind::Noise;
    std::vector<float> Pitches;    // frequencies of the tones, only for `Struck`
    Glide Pitch{440, 440};
    Glide Low, High, Band;                             // frequencies of the low-pass, high-pass and band-pass filter
    float BandSharpness = 2;                           // `sharp` in recipes: Q factor of the band-pass filter; higher is narrower
    float At = 0;                                      // when the layer starts
    float Attack = 0.0005f, Hold = 0, Decay = 0.1f;    // durations; the decay lowers the level by 60 decibels
    float GlideSeconds = 0;                            // `glides` in recipes: duration of all glides; 0: that of the layer
    float Level = 1;
    float Drive = 0;                  // factor before the saturation: higher is more distorted
    float Beat = 0, Depth = 1;        // how often a second the level falls and rises, and how far: 0 to 1
    float Vibrato = 0;                // how far the pitch goes up and down six times a second, as a share of the pitch
    float Pan = 0;                    // -1: left, 1: right
    float Times = 1, Every = 0.1f;    // how many times the layer sounds, and the time between two starts
    float Fade = 1;                   // multiplies the level at each repetition
    float Scatter = 0;                // random variation of each repetition; 1: the pitch by up to 50%, the start by up to `Every`

    /// Mixes the layer into a sound and makes the sound longer if necessary.
    void AddTo(Stereo& sound, SeededRandom& random) const;
};
