#pragma once

#include "tools/sound/song.h"

/// A song as single notes, the way a player reads it.
struct Score {
    struct Note {
        std::string Player;
        double Start, Length;    // beats
        int Pitch, Force;        // 0 to 127
    };
    struct Swell {
        double Start;    // beats
        int Level;       // of all players, 0 to 127
    };
    std::vector<Note> Notes;
    std::vector<Swell> Swells;
};

Score Compose(const Song& song);
