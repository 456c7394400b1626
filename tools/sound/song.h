#pragma once

#include "tools/sound/harmony.h"
#include "tools/sound/signal.h"

#include <map>
#include <string>

/// One step of a bar: a note begins, the note before goes on, or there is a rest.
struct Step {
    enum class Kind : unsigned char { Note, Hold, Rest };
    Kind What = Kind::Rest;
    int Degree = 1;      // counted from 1; `Pattern::Kind` says what it counts
    int Raised = 0;      // semitones
    float Accent = 0;    // -1: soft, 0: normal, 1: strong
};
using Bar = std::vector<Step>;    // all steps have the same length

struct Pattern {
    /// What the degrees of the steps count.
    enum class Kind : unsigned char {
        Melody,    // degrees of the key
        Bass,      // steps of the scale above the bass of the chord
        Broken,    // tones of the chord one after the other; 1 is the lowest
        Chords,    // all tones of the chord together
        Drums,     // one line for each drum
    };
    struct Line {
        int Drum = 0;    // MIDI note number of the drum, only for `Drums`
        std::vector<Bar> Bars;
    };
    Kind What = Kind::Melody;
    std::vector<Line> Lines;
};

struct Instrument {
    int Program = 0;    // MIDI program number
    bool IsDrumKit = false;
    float Level = 90;               // volume, 0 to 127
    float Pan = 0;                  // -64: left, 63: right
    float Room = 40;                // amount of reverb, 0 to 127
    float Octave = 0;               // octaves by which all notes are higher
    float Gain = 0;                 // decibels; corrects an instrument that is louder or quieter than others at the same `Level`
    float SecondsUntilHeard = 0;    // from the start of a note; notes are played earlier by this time
};

/// One instrument in a section of a song. It repeats its pattern until the section ends.
struct Part {
    std::string InstrumentName;    // a key of `Song::Instruments`
    Pattern Plays;
    float Level = 1;              // multiplies the strength of the notes
    float Octave = 0;             // octaves by which the notes are higher
    float Short = 1;              // multiplies the length of the notes
    float From = 1, To = 1000;    // first and last bar of the section in which the instrument plays, counted from 1
    float Harmony = 0;            // 1: adds a second voice, the next tone of the chord at least a third below; 0: one voice
};

struct Section {
    std::vector<std::vector<Chord>> Bars;    // the chords of each bar
    std::vector<Part> Parts;
    float LevelFrom = 1, LevelTo = 1;    // volume at the start and at the end, 0 to 1
    int Up = 0;                          // semitones by which all notes are higher
};

/// A piece of music. It repeats without end, or plays once if it contains the line "once". It is read from a `.song` file. Songs can also
/// use the instruments and patterns of the `.patterns` files in the same folder:
///
///     key D minor
///     tempo 96
///     instrument horn english_horn level 100 pan -20 room 60    // its name in this song, then in `instruments.cpp`
///     instrument kit orchestra_kit
///
///     melody call | 1 . . 5 . . 6 5 | 4 . 3 - |    // ".": the note goes on, "-": rest; 1': an octave higher, 1,: lower, 1!: strong
///     drums march
///         kick  x...x...                           // x: a hit, o: a soft one, X: a strong one
///
///     section theme
///         chords i VI | VII | i | V7
///         level 0.6>1                              // grows louder
///         horn call harmony 1
///         kit march from 3
///     section higher like theme without kit up 2
///     form theme higher theme                      // the order of the sections
struct Song {
    std::string Name;
    Tonality Key;
    float Tempo = 100;             // beats a minute
    float Beats = 4;               // beats in a bar
    float Swing = 0;               // delay of every second eighth note, as a share of an eighth note
    float TargetLoudness = -24;    // decibels: the average loudness, or that of the loudest moment if the song plays once
    bool PlaysOnce = false;        // otherwise it repeats without end
    std::map<std::string, Instrument> Instruments;
    std::vector<Section> Sections;    // in the order in which they are played

    float BarSeconds() const { return Beats * 60 / Tempo; }
    int BarCount() const;
};

/// Reads a song. `patterns` is the text of the shared `.patterns` files, `text` that of the song. Errors are logged with the file's
/// name and line.
Song ReadSong(const std::string& fileName, const std::string& patterns, const std::string& text);

/// Renders a song. If it repeats, the result can be played in a loop without an audible seam.
Stereo Render(const Song& song);
