#include "game/frame/audio_manager.h"

#include "engine/sound/sound_device.h"
#include "engine/storage/preferences.h"
#include "game/battle/in_game_pool_manager.h"

#include <algorithm>
#include <cmath>

namespace Korvane {
namespace {
constexpr float Quietest = 0.0001f;          // -80 dB
constexpr float FadeStep = 0.2f;             // of the volume, and seconds
constexpr float MusicInBattle = 0.65f;       // so that even a pistol stands out
constexpr float DistanceSoundSeconds = 2;    // until its object is free again

void Play(AudioSource& channel, const Sound& music, bool loops)
{
    const bool isFight = InGamePoolManager::HasInstance() && music != Sound("GameResultMusic");
    channel.SetVolume(isFight ? MusicInBattle : 1);
    channel.SetClip(music);
    channel.SetLoops(loops);
    channel.Play();
}
}

void AudioManager::OnSetUp()
{
    m_SFXChannel = Object().Add<AudioSource>(SoundGroup::Effects);
    m_MusicChannel = Object().Add<AudioSource>(SoundGroup::Music);
    Load();
}

void AudioManager::PlaySound(const Sound& clip)
{
    auto& channel = Instance().SFXChannel();
    channel.SetClip(clip);
    channel.Play();
}

void AudioManager::PlaySoundOneShot(const Sound& clip) { Instance().SFXChannel().PlayOneShot(clip); }

void AudioManager::PlayMusic(const Sound& music)
{
    Play(Instance().MusicChannel(), music, true);
    Instance().m_OnMusicChanged.Raise(music);
}

void AudioManager::StopMusic() { Instance().MusicChannel().Stop(); }

void AudioManager::StopMusicWithFadeOut()
{
    auto& manager = Instance();
    manager.m_CoStopMusicWithFadeOut.Stop();
    manager.m_CoStopMusicWithFadeOut = manager.Start(manager.CoStopMusicWithFadeOut());
}

Routine AudioManager::CoStopMusicWithFadeOut()
{
    for (float volume = m_MusicVolume; m_MusicVolume > 0;) {
        volume -= FadeStep;
        SetMusicVolume(volume);
        co_await Seconds(FadeStep);
    }
    SetMusicVolume(0);
}

float AudioManager::Apply(SoundGroup group, float volume)
{
    const float level = Quietest + volume * (1 - Quietest);
    SoundDevice::SetGroupVolume(group, 20 * std::log10(std::max(level, Quietest)));
    return std::clamp(level, 0.0f, 1.0f);
}

void AudioManager::SetMusicVolume(float volume) { Instance().m_MusicVolume = Apply(SoundGroup::Music, volume); }
void AudioManager::SetSFXVolume(float volume) { Instance().m_SFXVolume = Apply(SoundGroup::Effects, volume); }

void AudioManager::Save()
{
    Preferences::SetFloat("MusicVolume", GetMusicVolume());
    Preferences::SetFloat("SFXVolume", GetSFXVolume());
}

void AudioManager::Load()
{
    ResetFadedMusicVolume();
    SetSFXVolume(Preferences::GetFloat("SFXVolume", 1));
}

void AudioManager::ResetFadedMusicVolume()
{
    Instance().m_CoStopMusicWithFadeOut.Stop();    // he may not have waited for its end
    SetMusicVolume(Preferences::GetFloat("MusicVolume", 1));
}

void AudioManager::PlayDistanceSound(Vec2 position, const Sound& sound)
{
    auto& object = InGamePoolManager::Instance().Get("DistanceSound", position);
    const auto source = object.Get<AudioSource>();
    source->SetClip(sound);
    source->Play();
    InGamePoolManager::Instance().Return(object, DistanceSoundSeconds);
}
}
