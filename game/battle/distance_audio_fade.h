#pragma once

#include "engine/sound/audio_source.h"

/// What the player hears from: the object that carries this, the last one if there are several.
class AudioListener : public Component {
public:
    static Ref<AudioListener> Main() { return s_Main; }

private:
    void OnEnable() override { s_Main = *this; }
    inline static Ref<AudioListener> s_Main;
};

/// Lets the sounds of its object come from where it is: from its side, and fainter with the distance from the listener.
class DistanceAudioFade : public Component {
public:
    float m_MinDistance = 10;    // units up to which they are at full volume
    float m_MaxDistance = 50;    // units from which they are silent

    /// Besides those that its object had at the start.
    void Add(AudioSource& source);

private:
    void OnCreate() override;
    void OnEnable() override { OnFrame(); }
    void OnFrame() override;

    std::vector<Ref<AudioSource>> m_AudioSources;
};

/// Plays short sounds in turn on a few sources, so that quick shots overlap.
class PooledAudioSource : public Component {
public:
    int m_Length = 3;

    void Play(const Sound& sound, float level = 1);

private:
    void OnStart() override;

    std::vector<Ref<AudioSource>> m_AudioSources;
    size_t m_PlayIndex = 0;
};
