#include "engine/sound/audio_source.h"

#include "engine/sound/sound_device.h"

namespace {
constexpr float FullyHeard = 10, Unheard = 50;    // units from who listens

std::vector<Ref<AudioSource>> g_Followed;    // those with a place that have begun to sound
}

Ref<AudioListener> AudioListener::s_Main;

AudioSource::Playing AudioSource::Start(const Sound& sound, float level, bool loops)
{
    if (m_IsPlaced) {
        LookWhere();
        if (!std::ranges::count(g_Followed, this))
            g_Followed.emplace_back(*this);
    }
    return {SoundDevice::Start(sound, m_Group, m_Volume * m_Nearness * level, loops, m_Side), level};
}

void AudioSource::LookWhere()
{
    const auto listener = AudioListener::Main();
    if (!listener)
        return;
    const Vec2 way = Object().Position() - listener->Object().Position();
    m_Nearness = std::clamp((Unheard - way.Length()) / (Unheard - FullyHeard), 0.0f, 1.0f);
    m_Side = way.x;
}

void AudioSource::FollowAll()
{
    std::erase_if(g_Followed, [](const Ref<AudioSource>& source) {
        if (!source)
            return true;
        bool sounds = false;
        source->LookWhere();
        source->EachPlaying([&](const Playing& playing) {
            SoundDevice::SetVolume(playing.Voice, source->m_Volume * source->m_Nearness * playing.Level);
            if (source->m_Side)
                SoundDevice::SetSide(playing.Voice, *source->m_Side);
            sounds |= SoundDevice::IsPlaying(playing.Voice);
        });
        return !sounds;
    });
}

template <class Action>
void AudioSource::EachPlaying(Action action) const
{
    action(m_PlayingClip);
    for (const auto& playing : m_OneShots)
        action(playing);
}

void AudioSource::Play(float level)
{
    SoundDevice::Stop(m_PlayingClip.Voice);
    m_PlayingClip = m_Clip.IsNone() || !Object().IsActive() ? Playing{} : Start(m_Clip, level, m_Loops);
}

void AudioSource::Stop()
{
    EachPlaying([](const Playing& playing) { SoundDevice::Stop(playing.Voice); });
    m_OneShots.clear();
}

bool AudioSource::IsPlaying() const { return SoundDevice::IsPlaying(m_PlayingClip.Voice); }

void AudioSource::PlayOneShot(const Sound& sound, float level)
{
    if (sound.IsNone() || !Object().IsActive())
        return;
    std::erase_if(m_OneShots, [](const Playing& playing) { return !SoundDevice::IsPlaying(playing.Voice); });
    m_OneShots.push_back(Start(sound, level, false));
}

void AudioSource::SetVolume(float volume)
{
    if (m_Volume == volume)
        return;
    m_Volume = volume;
    EachPlaying([&](const Playing& playing) { SoundDevice::SetVolume(playing.Voice, volume * m_Nearness * playing.Level); });
}

void AudioSource::OnEnable()
{
    if (m_PlaysOnEnable)
        Play();
}

void AudioSource::OnDisable() { Stop(); }
