#pragma once

#include <array>
#include <string_view>
#include <vector>

/// Pitches are MIDI's: 60 is the middle C, 12 are an octave.
struct Tonality {
    int Tonic = 62;                                       // the first degree, near the middle of a piano
    std::array<int, 7> Steps = {0, 2, 3, 5, 7, 8, 10};    // of the scale, above the tonic

    /// "D minor"; the modes are minor, major, dorian, phrygian and harmonic.
    static Tonality Named(std::string_view tonic, std::string_view mode);
    /// The pitch of a degree from 1 on; 8 is the tonic an octave higher.
    int PitchOf(int degree) const;
};

/// A chord by its roman numeral: "i", "VI", "bII", "V7", "iio", "IVsus4", "i5" without its third, "iv/1" over the
/// first degree. Small letters are minor.
struct Chord {
    struct Tone {
        int Degree;    // 0 to 6, the step of the scale that it stands on
        int Pitch;     // 0 to 11, above the tonic
    };
    std::vector<Tone> Tones;
    int Bass = 0;    // 0 to 11, above the tonic

    static Chord Named(std::string_view name, const Tonality& key);
    /// The pitch that a degree has over this chord: a raised seventh, say, where the chord raises it.
    int PitchOf(int degree, const Tonality& key) const;
    /// The pitch a number of steps above the bass: 1 is the bass itself, 8 its octave.
    int StepAboveBass(int step, const Tonality& key) const;
    /// The chord within the octave around a pitch, from below. As the octave stays, its voices move little from chord
    /// to chord. Without its third it stands on its root, as a guitar plays it.
    std::vector<int> Around(int pitch, const Tonality& key) const;
};
