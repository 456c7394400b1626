#pragma once

#include "engine/sound/sound.h"
#include "engine/sound/sound_file.h"

/// One sound that plays, whether it is heard or not.
struct Voice {
    std::shared_ptr<SoundFile> File;
    SoundGroup Group;
    float Volume;
    bool Loops;
    double StartedAt;             // real seconds
    std::optional<float> Side;    // units to the right of the listener; without it, it is everywhere
    float Ahead = 0;              // seconds that a loop is ahead of one from the same moment
    float Share = 1;              // of its volume, that others leave it

    // As the device has it.
    unsigned Source = 0;    // 0 while nobody hears it
    float HeardGain = NAN, HeardSide = NAN;
};

/// How loud each sound is beside the others. The more effects sound at once, the softer each of them: a battle of tanks is
/// hardly louder than one of pistols. In a fight the music steps back a little, and is never lost.
class Mix {
public:
    void SetGroupVolume(SoundGroup group, float decibels);
    /// Keeps a sound that has just been started apart from those of the same moment.
    static void Admit(Voice& newest, std::map<int, Voice>& voices);
    /// Once a frame, with all that is heard, first what would be missed most.
    void Balance(std::span<Voice* const> heard);
    float GainOf(const Voice& voice) const;
    void Forget() { m_Noise = 0; }

private:
    float m_GroupGain[2] = {1, 1};
    float m_Noise = 0;    // power of all effects, as an ear has got used to it
};
