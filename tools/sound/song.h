#pragma once

#include "tools/sound/harmony.h"
#include "tools/sound/signal.h"

#include <map>
#include <string>

/// One place of a bar: a note, the hold of the one before, or a rest.
struct Step {
    enum class Kind : unsigned char { Note, Hold, Rest };
    Kind What = Kind::Rest;
    int Degree = 1;      // what it counts from is the pattern's affair
    int Raised = 0;      // half tones
    float Accent = 0;    // -1 soft, 1 strong
};
using Bar = std::vector<Step>;    // its steps share the bar evenly

struct Pattern {
    enum class Kind : unsigned char {
        Melody,    // degrees of the key
        Bass,      // steps above the bass of the chord
        Broken,    // tones of the chord, from below
        Chords,    // the whole chord at once
        Drums,     // a line for each drum
    };
    struct Line {
        int Drum = 0;
        std::vector<Bar> Bars;
    };
    Kind What = Kind::Melody;
    std::vector<Line> Lines;
};

struct Instrument {
    int Program = 0;
    bool IsKit = false;
    float Level = 90, Pan = 0, Room = 40;    // 0 to 127, -64 to 63, 0 to 127
    float Octave = 0;
    float Gain = 0;    // decibels
    float Late = 0;    // seconds until a note is heard; it is played that much earlier
};

/// What one instrument plays in a section: its pattern, over and over.
struct Part {
    std::string Player;
    Pattern Plays;
    float Level = 1, Octave = 0;
    float Short = 1;              // share of its length that a note sounds
    float From = 1, To = 1000;    // bars of the section, both included
    float Harmony = 0;            // 1 adds the tone of the chord beneath
};

struct Section {
    std::vector<std::vector<Chord>> Bars;
    std::vector<Part> Parts;
    float LevelFrom = 1, LevelTo = 1;
    int Up = 0;    // half tones
};

/// A piece of music that repeats without end, or with the line "once" a short signal. A `.song` file, with the patterns
/// of the `.patterns` files beside it:
///
///     key D minor
///     tempo 96
///     instrument horn french_horn level 100 pan -20 room 60
///     instrument kit orchestra_kit
///
///     melody call | 1 . . 5 . . 6 5 | 4 . 3 - |    // "." holds, "-" rests; 1' is an octave up, 1, down, 1! strong
///     drums march                                  // and x soft o, strong X
///         kick  x...x...
///
///     section theme
///         chords i VI | VII | i | V7
///         level 0.6>1
///         horn call harmony 1
///         kit march from 3
///     section higher like theme without kit up 2
///     form theme higher theme
struct Song {
    std::string Name;
    Tonality Tones;
    float Tempo = 100;    // beats a minute
    float Beats = 4;      // of a bar
    float Swing = 0;      // share of an eighth by which every second one is late
    float Loud = -24;     // decibels on average, or of the loudest moment of what plays once
    bool Once = false;    // has an end, as a signal has
    std::map<std::string, Instrument> Instruments;
    std::vector<Section> Sections;    // in the order in which they are heard

    float BarSeconds() const { return Beats * 60 / Tempo; }
    int BarCount() const;
};

/// Errors are logged with the file's name and line.
Song ReadSong(const std::string& fileName, const std::string& patterns, const std::string& text);

/// Of a piece that repeats, one round as it sounds between two others.
Stereo Render(const Song& song);
