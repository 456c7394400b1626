#include "tools/sound/harmony.h"

#include "tools/sound/entry_of.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <string>

namespace {
// Pitches as MIDI note numbers: from F# below middle C to F above it.
const std::map<std::string_view, int> Tonics = {{"C", 60},  {"C#", 61}, {"D", 62},  {"Eb", 63}, {"E", 64},  {"F", 65},
                                                {"F#", 54}, {"G", 55},  {"Ab", 56}, {"A", 57},  {"Bb", 58}, {"B", 59}};
// The notes of each scale in semitones above the tonic.
const std::map<std::string_view, std::array<int, 7>> Modes = {
    {"major", {0, 2, 4, 5, 7, 9, 11}},    {"minor", {0, 2, 3, 5, 7, 8, 10}},    {"dorian", {0, 2, 3, 5, 7, 9, 10}},
    {"phrygian", {0, 1, 3, 5, 7, 8, 10}}, {"harmonic", {0, 2, 3, 5, 7, 8, 11}},
};
const std::map<std::string_view, int> Numerals = {{"I", 0}, {"II", 1}, {"III", 2}, {"IV", 3}, {"V", 4}, {"VI", 5}, {"VII", 6}};

/// The tones of one type of chord. Here, `Degree` and `Pitch` count from the root of the chord, not from the tonic of the key.
struct ChordType {
    std::vector<Chord::Tone> Tones;
};
const std::map<std::string_view, ChordType> MajorChords = {
    {"", {{{0, 0}, {2, 4}, {4, 7}}}},
    {"7", {{{0, 0}, {2, 4}, {4, 7}, {6, 10}}}},
    {"maj7", {{{0, 0}, {2, 4}, {4, 7}, {6, 11}}}},
    {"add9", {{{0, 0}, {1, 2}, {2, 4}, {4, 7}}}},
    {"sus4", {{{0, 0}, {3, 5}, {4, 7}}}},
    {"sus2", {{{0, 0}, {1, 2}, {4, 7}}}},
    {"5", {{{0, 0}, {4, 7}}}},
    {"+", {{{0, 0}, {2, 4}, {4, 8}}}},
    {"6", {{{0, 0}, {2, 4}, {4, 7}, {5, 9}}}},
    {"9", {{{0, 0}, {1, 2}, {2, 4}, {6, 10}}}},
};
const std::map<std::string_view, ChordType> MinorChords = {
    {"", {{{0, 0}, {2, 3}, {4, 7}}}},
    {"7", {{{0, 0}, {2, 3}, {4, 7}, {6, 10}}}},
    {"add9", {{{0, 0}, {1, 2}, {2, 3}, {4, 7}}}},
    {"o", {{{0, 0}, {2, 3}, {4, 6}}}},
    {"o7", {{{0, 0}, {2, 3}, {4, 6}, {6, 9}}}},
    {"maj7", {{{0, 0}, {2, 3}, {4, 7}, {6, 11}}}},
    {"6", {{{0, 0}, {2, 3}, {4, 7}, {5, 9}}}},
    {"5", {{{0, 0}, {4, 7}}}},
    {"9", {{{0, 0}, {1, 2}, {2, 3}, {6, 10}}}},
};

/// Returns `value % divisor`, but from 0 to `divisor - 1` also for negative values.
int Modulo(int value, int divisor) { return ((value % divisor) + divisor) % divisor; }

/// Moves a pitch by whole octaves into the octave that begins at `lowest`.
int MoveToOctave(int pitch, int lowest) { return lowest + Modulo(pitch - lowest, 12); }
/// Moves a pitch by whole octaves, as near to `target` as possible.
int MoveNear(int pitch, int target) { return MoveToOctave(pitch, target - 6); }

/// Returns the tones of the chord on `root`. Both `root` and the tones count from the tonic of the key.
std::vector<Chord::Tone> TonesOf(const ChordType& type, Chord::Tone root)
{
    std::vector<Chord::Tone> tones;
    for (const auto& tone : type.Tones)
        tones.push_back({(root.Degree + tone.Degree) % 7, Modulo(root.Pitch + tone.Pitch, 12)});
    return tones;
}

/// Returns the degree of the scale that the chord has as its bass. Between two degrees, the lower one counts.
int DegreeOfBass(const Chord& chord, const Tonality& key)
{
    int degree = 1;
    while (degree < 7 && key.Steps[static_cast<size_t>(degree)] <= chord.Bass)
        ++degree;
    return degree;
}

/// Removes the accidental at the start of the text, if there is one, and returns it in semitones: -1 for "b", 1 for "#", otherwise 0.
int TakeAccidental(std::string_view& text)
{
    const bool isFlat = text.starts_with('b'), isSharp = text.starts_with('#');
    if (!isFlat && !isSharp)
        return 0;
    text.remove_prefix(1);
    return isFlat ? -1 : 1;
}
}

Tonality Tonality::Named(std::string_view tonic, std::string_view mode)
{
    return {EntryOf(Tonics, tonic, "tonic"), EntryOf(Modes, mode, "mode")};
}

int Tonality::PitchOf(int degree) const
{
    const int step = Modulo(degree - 1, 7);
    return Tonic + Steps[static_cast<size_t>(step)] + 12 * ((degree - 1 - step) / 7);
}

/// Reads a name such as "bVI7/1": an accidental, a roman numeral, the type of the chord and the degree of the key that is its bass.
Chord Chord::Named(std::string_view name, const Tonality& key)
{
    const auto slash = name.find('/');
    std::string_view rest = name.substr(0, slash);    // without the bass
    const int accidental = TakeAccidental(rest);
    const size_t numeralLength = std::min(rest.find_first_not_of("IViv"), rest.size());
    std::string numeral(rest.substr(0, numeralLength));
    const auto type = rest.substr(numeralLength);
    const bool isMinor = numeral.starts_with('i') || numeral.starts_with('v');
    std::transform(numeral.begin(), numeral.end(), numeral.begin(), [](char letter) { return static_cast<char>(std::toupper(letter)); });

    Tone root{};
    root.Degree = EntryOf(Numerals, numeral, "chord");
    root.Pitch = key.Steps[static_cast<size_t>(root.Degree)] + accidental;
    Chord chord;
    chord.Tones = TonesOf(EntryOf(isMinor ? MinorChords : MajorChords, type, "type of chord"), root);
    chord.Bass = Modulo(root.Pitch, 12);    // both count from the tonic
    if (slash != name.npos) {
        const int bassDegree = name[slash + 1] - '0';           // 1 is the tonic
        const int bassNote = chord.PitchOf(bassDegree, key);    // not `key.PitchOf`: the chord may raise or lower the degree
        chord.Bass = Modulo(bassNote - key.Tonic, 12);
    }
    return chord;
}

/// Returns the pitch of a degree of the key while this chord sounds. The chord may raise or lower the degree.
int Chord::PitchOf(int degree, const Tonality& key) const
{
    const int pitch = key.PitchOf(degree);
    const int degreeOfTone = Modulo(degree - 1, 7);    // tones count their degrees from 0, and without octaves
    for (const auto& tone : Tones) {
        if (tone.Degree == degreeOfTone)
            return MoveNear(key.Tonic + tone.Pitch, pitch);    // usually `pitch` itself, or a semitone higher or lower
    }
    return pitch;
}

/// Returns a pitch above the bass of the chord, counted in steps of the scale: 1 is the bass itself, 2 the next tone above it, 8 the
/// octave.
int Chord::PitchFromBass(int step, const Tonality& key) const
{
    const int lowestBass = key.Tonic - 5;    // the basses of all chords lie in the octave that begins here
    const int bass = MoveToOctave(key.Tonic + Bass, lowestBass);
    const int stepInOctave = Modulo(step - 1, 7);    // 0 is the bass
    const int octaves = (step - 1 - stepInOctave) / 7;
    if (stepInOctave == 0)    // the bass itself, which may lie between two degrees of the scale
        return bass + 12 * octaves;
    const int degree = DegreeOfBass(*this, key) + stepInOctave;
    const int firstPitchAboveBass = MoveToOctave(PitchOf(degree, key), bass);    // in the octave that begins with the bass
    return firstPitchAboveBass + 12 * octaves;
}

/// Returns the tones of the chord from low to high, each as near to `pitch` as possible. For a power chord, returns root, fifth and octave,
/// as a guitar plays it.
std::vector<int> Chord::TonesAround(int pitch, const Tonality& key) const
{
    std::vector<int> pitches;
    for (const auto& tone : Tones)
        pitches.push_back(MoveNear(key.Tonic + tone.Pitch, pitch));
    const bool isPowerChord = Tones.size() == 2;    // root and fifth
    if (isPowerChord) {
        const int root = pitches[0], fifth = root + 7, octave = root + 12;
        return {root, fifth, octave};
    }
    std::sort(pitches.begin(), pitches.end());
    return pitches;
}
