#pragma once

#include "engine/scene/component.h"
#include "engine/sound/sound.h"

#include <optional>
#include <vector>

/// What the player hears from: the object that carries this, the last one if there are several.
class AudioListener : public Component {
public:
    static Ref<AudioListener> Main() { return s_Main; }

private:
    void OnEnable() override { s_Main = *this; }
    static Ref<AudioListener> s_Main;
};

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
    /// Its sounds come from where its object is: from that side, and fainter with the distance. Otherwise they are everywhere.
    void SetPlaced(bool placed) { m_IsPlaced = placed; }
    SoundGroup Group() const { return m_Group; }

    /// For the frame loop: what sounds goes with its object.
    static void FollowAll();

private:
    struct Playing {
        int Voice = 0;    // its number in the device; 0 means none
        float Level = 1;
    };

    void OnEnable() override;
    void OnDisable() override;
    Playing Start(const Sound& sound, float level, bool loops);
    void LookWhere();
    template <class Action>
    void EachPlaying(Action action) const;

    Sound m_Clip;
    SoundGroup m_Group;
    float m_Volume = 1;
    bool m_Loops = false;
    bool m_PlaysOnEnable = false;
    bool m_IsPlaced = false;
    float m_Nearness = 1;           // a share of its volume
    std::optional<float> m_Side;    // units to the right of who listens
    Playing m_PlayingClip;
    std::vector<Playing> m_OneShots;
};
