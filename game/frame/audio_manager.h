#pragma once

#include "engine/core/event.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/sound_set.h"
#include "game/frame/singletons.h"

namespace Korvane {
using SoundEvent = Event<const Sound&>;

/// Plays the music, and sounds that don't depend on a position. Its volumes are those that the player sets in the options.
class AudioManager : public PersistentManager<AudioManager> {
public:
    AudioSource& SFXChannel() const { return *m_SFXChannel; }
    AudioSource& MusicChannel() const { return *m_MusicChannel; }
    SoundEvent& OnMusicChanged() { return m_OnMusicChanged; }

    /// Stops the previous sound of the effects channel and plays this one.
    static void PlaySound(const Sound& clip);
    /// Plays the sound without stopping others.
    static void PlaySoundOneShot(const Sound& clip);
    static void PlayMusic(const Sound& music);
    static void StopMusic();
    static void StopMusicWithFadeOut();

    // Volumes are from 0 to 1. A volume of 0 is stored as 0.0001, since decibels can't express silence.
    static void SetMusicVolume(float volume);
    static void SetSFXVolume(float volume);
    static float GetMusicVolume() { return Instance().m_MusicVolume; }
    static float GetSFXVolume() { return Instance().m_SFXVolume; }
    /// Writes both volumes to the preferences.
    static void Save();
    static void Load();
    /// Stops a running fade-out and restores the music volume from the preferences.
    static void ResetFadedMusicVolume();

    static void PlayClickSound() { PlaySound(Sound("ClickSound")); }
    static void PlayCancelSound() { PlaySound(Sound("CancelSound")); }
    static void PlayErrorSound() { PlaySound(Sound("ErrorSound")); }
    /// The sound of a question that warns the player.
    static void PlayWarningSound() { PlayErrorSound(); }
    static void PlayPurchasedSound() { PlaySound(Sound("PurchasedSound")); }
    static void PlayExplosionSound() { PlaySoundOneShot(PickSound("ExplosionSounds")); }
    static void PlayMetalImpactSound() { PlaySoundOneShot(PickSound("MetalImpactSounds")); }
    static void PlayIncomingMortarSound() { PlaySoundOneShot(PickSound("IncomingMortarSounds")); }
    /// Plays a sound at a position in the battle; the farther away, the quieter.
    static void PlayDistanceSound(Vec2 position, const Sound& sound);
    static void PlayDistanceExplosionSound(Vec2 position) { PlayDistanceSound(position, PickSound("ExplosionSounds")); }

private:
    void OnSetUp() override;
    /// Sets the volume of a group of sounds. Returns the volume to store, which is never quite 0.
    static float ApplyVolume(SoundGroup group, float volume);
    Routine CoStopMusicWithFadeOut();

    Ref<AudioSource> m_SFXChannel;
    Ref<AudioSource> m_MusicChannel;
    float m_MusicVolume = 1;
    float m_SFXVolume = 1;
    SoundEvent m_OnMusicChanged;
    RoutineHandle m_CoStopMusicWithFadeOut;
};
}
