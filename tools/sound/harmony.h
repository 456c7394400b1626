#pragma once

#include <array>
#include <string_view>
#include <vector>

/// A key. Pitches are MIDI note numbers: 60 is middle C, and an octave is 12 semitones.
struct Tonality {
    int Tonic = 62;                                       // pitch of the first degree, near middle C
    std::array<int, 7> Steps = {0, 2, 3, 5, 7, 8, 10};    // the notes of the scale in semitones above the tonic

    /// Returns a key such as "D" "minor". The modes are minor, major, dorian, phrygian and harmonic.
    static Tonality Named(std::string_view tonic, std::string_view mode);
    /// Returns the pitch of a degree of the scale: 1 is the tonic, 8 the tonic one octave higher.
    int PitchOf(int degree) const;
};

/// A chord of a key. Its name is a roman numeral, in small letters for minor chords: "i", "VI", "bII", "V7", "iio", "IVsus4". "iio" is
/// diminished, "i5" has no third, and "iv/1" has the first degree of the key as its bass.
struct Chord {
    struct Tone {
        int Degree;    // 0 to 6; the degree of the scale that it belongs to (`PitchOf` counts degrees from 1)
        int Pitch;     // 0 to 11; semitones above the tonic
    };
    std::vector<Tone> Tones;
    int Bass = 0;    // 0 to 11; semitones above the tonic

    static Chord Named(std::string_view name, const Tonality& key);
    /// Returns the pitch of a degree of the scale while this chord sounds. It may differ by a semitone from the scale: a fifth-degree major
    /// chord in a minor key raises the seventh degree.
    int PitchOf(int degree, const Tonality& key) const;
    /// Returns a pitch above the bass, counted in steps of the scale: 1 is the bass itself, 8 its octave.
    int PitchFromBass(int step, const Tonality& key) const;
    /// Returns the tones of the chord within the octave around `pitch`, from low to high. If a song uses the same `pitch` for all its
    /// chords, the voices move little from one chord to the next. For a chord without a third, returns root, fifth and octave, as a
    /// guitar plays them.
    std::vector<int> TonesAround(int pitch, const Tonality& key) const;
};
