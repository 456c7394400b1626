#include "engine/sound/audio_source.h"

#include "engine/sound/sound_device.h"

namespace {
constexpr float FullVolumeDistance = 10;    // units from the listener: sounds that are nearer have their full volume
constexpr float MaxDistance = 50;           // units from the listener: sounds that are farther away are silent

std::vector<Ref<AudioSource>> g_PositionalSources;    // those that play sounds at the positions of their objects
}

Ref<AudioListener> AudioListener::s_Main;

/// Starts a sound and returns its voice. `level` multiplies the volume of the source.
AudioSource::Playing AudioSource::Start(const Sound& sound, float level, bool loops)
{
    if (m_IsPositional) {
        UpdatePosition();
        if (!std::ranges::count(g_PositionalSources, this))
            g_PositionalSources.emplace_back(*this);    // from now on, `UpdatePositions` adapts the volume and the side in each frame
    }
    const int voice = SoundDevice::Start(sound, m_Group, m_Volume * m_DistanceFactor * level, loops, m_Side);
    return {.Voice = voice, .Level = level};
}

/// Updates how loud and from which side the listener hears this source.
void AudioSource::UpdatePosition()
{
    const auto listener = AudioListener::Main();
    if (!listener)
        return;
    const Vec2 offset = Object().Position() - listener->Object().Position();
    // Between the two distances, the factor falls evenly from 1 to 0.
    m_DistanceFactor = std::clamp((MaxDistance - offset.Length()) / (MaxDistance - FullVolumeDistance), 0.0f, 1.0f);
    m_Side = offset.x;
}

void AudioSource::UpdateVoices() const
{
    ForEachVoice([this](const Playing& playing) {
        SoundDevice::SetVolume(playing.Voice, m_Volume * m_DistanceFactor * playing.Level);
        if (m_Side)
            SoundDevice::SetSide(playing.Voice, *m_Side);
    });
}

bool AudioSource::HasPlayingVoice() const
{
    bool isPlaying = false;
    ForEachVoice([&](const Playing& playing) { isPlaying |= SoundDevice::IsPlaying(playing.Voice); });
    return isPlaying;
}

/// Lets playing sounds follow the positions of their objects, and forgets the sources whose sounds have all ended.
void AudioSource::UpdatePositions()
{
    for (const auto& source : g_PositionalSources) {
        if (source) {
            source->UpdatePosition();
            source->UpdateVoices();
        }
    }
    std::erase_if(g_PositionalSources, [](const Ref<AudioSource>& source) { return !source || !source->HasPlayingVoice(); });
}

template <class Action>
void AudioSource::ForEachVoice(Action action) const
{
    action(m_PlayingClip);
    for (const auto& playing : m_OneShots)
        action(playing);
}

void AudioSource::Play(float level)
{
    SoundDevice::Stop(m_PlayingClip.Voice);
    m_PlayingClip = {};
    if (!m_Clip.IsNone() && Object().IsActive())
        m_PlayingClip = Start(m_Clip, level, m_Loops);
}

void AudioSource::Stop()
{
    ForEachVoice([](const Playing& playing) { SoundDevice::Stop(playing.Voice); });
    m_OneShots.clear();
}

bool AudioSource::IsPlaying() const { return SoundDevice::IsPlaying(m_PlayingClip.Voice); }

void AudioSource::PlayOneShot(const Sound& sound, float level)
{
    constexpr bool loops = false;
    if (sound.IsNone() || !Object().IsActive())
        return;
    std::erase_if(m_OneShots, [](const Playing& playing) { return !SoundDevice::IsPlaying(playing.Voice); });
    m_OneShots.push_back(Start(sound, level, loops));
}

void AudioSource::SetVolume(float volume)
{
    if (m_Volume == volume)
        return;
    m_Volume = volume;
    ForEachVoice([&](const Playing& playing) { SoundDevice::SetVolume(playing.Voice, volume * m_DistanceFactor * playing.Level); });
}

void AudioSource::OnEnable()
{
    if (m_PlaysOnEnable)
        Play();
}

void AudioSource::OnDisable() { Stop(); }
