#pragma once

#include "engine/scene/component.h"
#include "engine/sound/sound.h"

#include <optional>
#include <vector>

/// Plays sounds for its object: one clip of its own, and any number of one-shots over it. Sounds go on while the game
/// is paused, and end when the object is deactivated. A silent or far one costs next to nothing.
class AudioSource : public Component {
public:
    explicit AudioSource(SoundGroup group = SoundGroup::Effects) : m_Group(group) {}

    const Sound& Clip() const { return m_Clip; }
    void SetClip(Sound clip) { m_Clip = std::move(clip); }
    /// From the start, also if it plays already, at a level to the source's volume.
    void Play(float level = 1);
    void Stop();
    bool IsPlaying() const;
    void PlayOneShot(const Sound& sound, float level = 1);

    bool Loops() const { return m_Loops; }
    void SetLoops(bool loops) { m_Loops = loops; }
    /// Plays whenever the object is activated.
    void SetPlayOnEnable(bool plays) { m_PlaysOnEnable = plays; }
    float Volume() const { return m_Volume; }
    /// 0 to 1; takes effect at once on all that it plays.
    void SetVolume(float volume);
    /// Units to the right of who listens; until it is set, its sounds are everywhere.
    void SetSide(float side);
    SoundGroup Group() const { return m_Group; }

private:
    struct Playing {
        int Voice = 0;    // its number in the device; 0 means none
        float Level = 1;
    };

    void OnEnable() override;
    void OnDisable() override;
    Playing Start(const Sound& sound, float level, bool loops) const;
    template <class Action>
    void EachPlaying(Action action) const;

    Sound m_Clip;
    SoundGroup m_Group;
    float m_Volume = 1;
    bool m_Loops = false;
    bool m_PlaysOnEnable = false;
    std::optional<float> m_Side;
    Playing m_PlayingClip;
    std::vector<Playing> m_OneShots;
};
