#include "tools/sound/harmony.h"

#include "engine/core/error.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <string>

namespace {
// Pitches as MIDI note numbers.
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

/// Returns the remainder of a division, which is never negative.
int Modulo(int value, int divisor) { return ((value % divisor) + divisor) % divisor; }

template <class Table>
const typename Table::mapped_type& Find(const Table& table, std::string_view name, const char* what)
{
    const auto found = table.find(name);
    if (found == table.end())
        throw Error("There is no " + std::string(what) + " \"" + std::string(name) + "\"");
    return found->second;
}
}

Tonality Tonality::Named(std::string_view tonic, std::string_view mode)
{
    return {Find(Tonics, tonic, "tonic"), Find(Modes, mode, "mode")};
}

int Tonality::PitchOf(int degree) const
{
    const int step = Modulo(degree - 1, 7);
    return Tonic + Steps[static_cast<size_t>(step)] + 12 * ((degree - 1 - step) / 7);
}

Chord Chord::Named(std::string_view name, const Tonality& key)
{
    // A name consists of an accidental, a roman numeral, the type of the chord and its bass. "bVI7/1" is the chord VI, a semitone lower,
    // of the type "7", with the first degree of the key as its bass.
    const auto slash = name.find('/');
    std::string_view rest = name.substr(0, slash);
    int accidental = 0;    // semitones
    if (rest.starts_with('b') || rest.starts_with('#')) {
        accidental = rest.starts_with('b') ? -1 : 1;
        rest.remove_prefix(1);
    }
    const size_t numeralLength = std::min(rest.find_first_not_of("IViv"), rest.size());    // the whole `rest` if only the numeral is left
    std::string numeral(rest.substr(0, numeralLength));
    const auto type = rest.substr(numeralLength);
    const bool isMinor = numeral.starts_with('i') || numeral.starts_with('v');
    std::transform(numeral.begin(), numeral.end(), numeral.begin(), [](char letter) { return static_cast<char>(std::toupper(letter)); });
    const int degree = Find(Numerals, numeral, "chord");    // from 0; `PitchOf` counts from 1
    const int root = key.Steps[static_cast<size_t>(degree)] + accidental;

    Chord chord;
    // The tones of a type count from the root of the chord, those of a chord from the tonic of the key.
    for (const auto& tone : Find(isMinor ? MinorChords : MajorChords, type, "type of chord").Tones)
        chord.Tones.push_back({(degree + tone.Degree) % 7, Modulo(root + tone.Pitch, 12)});
    chord.Bass = Modulo(root, 12);
    if (slash != name.npos) {
        const int bassDegree = name[slash + 1] - '0';
        chord.Bass = Modulo(chord.PitchOf(bassDegree, key) - key.Tonic, 12);
    }
    return chord;
}

/// Returns the pitch of a degree of the key while this chord sounds. The chord may raise or lower the degree.
int Chord::PitchOf(int degree, const Tonality& key) const
{
    const int pitch = key.PitchOf(degree);
    for (const auto& tone : Tones) {
        if (tone.Degree != Modulo(degree - 1, 7))
            continue;
        // The shortest way from the degree's usual pitch to that of the chord's tone, whatever their octaves.
        const int alteration = Modulo(tone.Pitch - (pitch - key.Tonic) + 6, 12) - 6;    // -6 to 5 semitones; usually -1, 0 or 1
        return pitch + alteration;
    }
    return pitch;    // the chord doesn't contain this degree
}

/// Returns the pitch of a tone of the scale, counted from the bass of the chord: `step` 1 is the bass itself, 2 the next tone above it, 8
/// the octave. Where the chord raises or lowers a degree of the scale, so does the result.
int Chord::PitchFromBass(int step, const Tonality& key) const
{
    // The degree of the bass. If the bass is between two degrees of the scale, the lower one counts.
    int degree = 1;
    while (degree < 7 && key.Steps[static_cast<size_t>(degree)] <= Bass)
        ++degree;
    const int bass = key.Tonic + Modulo(Bass + 5, 12) - 5;    // in the octave around the tonic
    const int stepInOctave = Modulo(step - 1, 7);
    const int octaves = (step - 1 - stepInOctave) / 7;
    // Step 1 is always the bass itself, even if the bass lies between two degrees.
    const int interval = stepInOctave == 0 ? 0 : Modulo(PitchOf(degree + stepInOctave, key) - bass, 12);
    return bass + interval + 12 * octaves;
}

/// Returns the tones of the chord from low to high. They lie in the octave around `pitch`, except for a chord without a third.
std::vector<int> Chord::TonesAround(int pitch, const Tonality& key) const
{
    const int lowest = pitch - 6;    // of the octave around `pitch`
    // Returns the pitch that a tone has in this octave.
    const auto pitchInOctave = [&](const Tone& tone) { return lowest + Modulo(key.Tonic + tone.Pitch - lowest, 12); };
    if (Tones.size() == 2) {    // a chord without a third: root, fifth and octave, as a guitar plays them
        const int root = pitchInOctave(Tones[0]);
        return {root, root + 7, root + 12};
    }
    std::vector<int> pitches;
    for (const auto& tone : Tones)
        pitches.push_back(pitchInOctave(tone));
    std::sort(pitches.begin(), pitches.end());
    return pitches;
}
