#pragma once

#include "engine/sound/sound.h"
#include "engine/sound/sound_file.h"

/// A sound that is playing, audible or not.
struct Voice {
    std::shared_ptr<SoundFile> File;
    SoundGroup Group;
    float Volume;
    bool Loops;
    double StartedAt;             // real seconds
    std::optional<float> Side;    // units to the right of the listener; empty: the sound comes from everywhere
    float LoopOffset = 0;         // seconds by which a loop is ahead, so that equal loops don't play in step
    float VolumeFactor = 1;       // below 1 if another sound is more important; 0: a duplicate, which isn't heard

    unsigned Source = 0;                         // the OpenAL source that plays the voice; 0: none, so it isn't heard
    float SourceGain = NAN, SourceSide = NAN;    // the values that `Source` has now
};

/// Balances the volumes of all sounds. The more effects play at the same time, the softer each of them is: a battle of tanks is
/// hardly louder than one with pistols. During a fight, the music is a little softer, too.
class Mix {
public:
    void SetGroupVolume(SoundGroup group, float decibels);
    /// Compares a new voice with those that play the same file since the same frame. Played in step, they would only sound like one loud
    /// voice. So of one-shot sounds, only the loudest is heard. Loops are all heard, but start at different places in the file.
    static void SeparateDuplicates(Voice& newest, std::map<int, Voice>& voices);
    /// Adapts the volumes to each other. `audible` must be sorted by importance, the most important voice first. Called once per frame.
    void Update(std::span<Voice* const> audible);
    /// Returns the factor with which the voice's samples are multiplied.
    float GainOf(const Voice& voice) const;
    /// Forgets how loud the effects were.
    void Reset() { m_EffectsPower = 0; }

private:
    float m_GroupGain[2] = {1, 1};
    float m_EffectsPower = 0;    // of all effects together, averaged over `PowerSmoothingSeconds`
};
