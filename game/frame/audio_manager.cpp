#include "game/frame/audio_manager.h"

#include "engine/sound/sound_device.h"
#include "engine/storage/preferences.h"
#include "game/battle/in_game_pool_manager.h"

#include <algorithm>
#include <cmath>

namespace Korvane {
namespace {
constexpr float SilentVolume = 0.0001f;    // -80 dB, which nobody can hear
constexpr float FadeOutVolumeStep = 0.2f;
constexpr float FadeOutStepSeconds = 0.2f;
constexpr float BattleMusicVolume = 0.65f;    // quieter than elsewhere, so that players also hear quiet weapons
constexpr float DistanceSoundSeconds = 2;     // after this time, the object that plays the sound returns to its pool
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
    auto& channel = Instance().MusicChannel();
    const bool isInBattleScene = InGamePoolManager::HasInstance();
    const bool isResultMusic = music == Sound("GameResultMusic");    // begins while the battle scene still exists
    channel.SetVolume(isInBattleScene && !isResultMusic ? BattleMusicVolume : 1);
    channel.SetClip(music);
    channel.SetLoops(true);
    channel.Play();
    Instance().m_OnMusicChanged.Raise(music);
}

void AudioManager::StopMusic() { Instance().MusicChannel().Stop(); }

void AudioManager::StopMusicWithFadeOut()
{
    auto& manager = Instance();
    manager.m_CoStopMusicWithFadeOut.Stop();
    manager.m_CoStopMusicWithFadeOut = manager.Start(manager.CoStopMusicWithFadeOut());
}

/// Lowers the volume of the music step by step to 0. The music goes on silently until `ResetFadedMusicVolume` restores the volume.
Routine AudioManager::CoStopMusicWithFadeOut()
{
    float volume = m_MusicVolume;
    while (volume > 0) {
        volume = std::max(volume - FadeOutVolumeStep, 0.0f);
        SetMusicVolume(volume);
        co_await Seconds(FadeOutStepSeconds);
    }
}

float AudioManager::ApplyVolume(SoundGroup group, float volume)
{
    // Decibels can't express silence, so the volumes 0 to 1 become `SilentVolume` to 1.
    const float scaled = SilentVolume + volume * (1 - SilentVolume);
    const float decibels = 20 * std::log10(std::max(scaled, SilentVolume));
    SoundDevice::SetGroupVolume(group, decibels);
    return std::clamp(scaled, 0.0f, 1.0f);
}

void AudioManager::SetMusicVolume(float volume) { Instance().m_MusicVolume = ApplyVolume(SoundGroup::Music, volume); }
void AudioManager::SetSFXVolume(float volume) { Instance().m_SFXVolume = ApplyVolume(SoundGroup::Effects, volume); }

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
    Instance().m_CoStopMusicWithFadeOut.Stop();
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
