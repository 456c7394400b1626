#pragma once

#include "tools/sound/song.h"

/// A song as a list of single notes.
struct Score {
    struct Note {
        std::string InstrumentName;    // one of `Song::Instruments`
        double Start, Length;          // beats
        int Pitch, Velocity;           // MIDI values from 0 to 127
    };
    /// A change of the volume of all instruments.
    struct VolumeChange {
        double Start;    // beats
        int Volume;      // 0 to 127
    };
    std::vector<Note> Notes;
    std::vector<VolumeChange> VolumeChanges;
};

Score Compose(const Song& song);
