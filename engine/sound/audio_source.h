#pragma once

#include "engine/scene/component.h"
#include "engine/sound/sound.h"

#include <optional>
#include <vector>

/// Marks the object at whose position the player hears. If there are several, the one that was activated last counts.
class AudioListener : public Component {
public:
    static Ref<AudioListener> Main() { return s_Main; }

private:
    void OnEnable() override { s_Main = *this; }
    static Ref<AudioListener> s_Main;
};

/// Plays sounds for its object: one clip, and any number of one-shot sounds at the same time. They go on while the game is
/// paused, and stop when the object is deactivated. Sounds that nobody can hear cost almost no time.
class AudioSource : public Component {
public:
    explicit AudioSource(SoundGroup group = SoundGroup::Effects) : m_Group(group) {}

    const Sound& Clip() const { return m_Clip; }
    void SetClip(Sound clip) { m_Clip = std::move(clip); }
    /// Plays the clip from its start, also if it is already playing. `level` multiplies the source's volume.
    void Play(float level = 1);
    /// Stops the clip and all one-shot sounds.
    void Stop();
    /// Whether the clip is playing. One-shot sounds don't count.
    bool IsPlaying() const;
    void PlayOneShot(const Sound& sound, float level = 1);

    bool Loops() const { return m_Loops; }
    void SetLoops(bool loops) { m_Loops = loops; }
    /// With true, the clip starts each time the object is activated.
    void SetPlayOnEnable(bool plays) { m_PlaysOnEnable = plays; }
    float Volume() const { return m_Volume; }
    /// Sets the volume, 0 to 1, also of sounds that are already playing.
    void SetVolume(float volume);
    /// With true, sounds come from the object's position: from the left or the right, and fainter with the distance. With false, they are
    /// equally loud everywhere.
    void SetPositional(bool isPositional) { m_IsPositional = isPositional; }
    SoundGroup Group() const { return m_Group; }

    /// For the frame loop: lets playing sounds follow the positions of their objects.
    static void UpdatePositions();

private:
    struct Playing {
        int Voice = 0;    // number of the voice in `SoundDevice`; 0: none
        float Level = 1;
    };

    void OnEnable() override;
    void OnDisable() override;
    Playing Start(const Sound& sound, float level, bool loops);
    void UpdatePosition();
    void UpdateVoices() const;
    bool HasPlayingVoice() const;
    template <class Action>
    void ForEachVoice(Action action) const;

    Sound m_Clip;
    SoundGroup m_Group;
    float m_Volume = 1;
    bool m_Loops = false;
    bool m_PlaysOnEnable = false;
    bool m_IsPositional = false;
    float m_DistanceFactor = 1;     // multiplies the volume: 1 near the listener, 0 too far away to be heard
    std::optional<float> m_Side;    // units to the right of the listener; empty: the sound comes from everywhere
    Playing m_PlayingClip;
    std::vector<Playing> m_OneShots;
};
