#pragma once

#include "engine/core/event.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/sound_set.h"
#include "game/frame/singletons.h"

namespace Korvane {
using SoundEvent = Event<const Sound&>;

/// Music, and the sounds that have no place in the world. Clips go by the names of their files.
class AudioManager : public PersistentManager<AudioManager> {
public:
    AudioSource& SFXChannel() const { return *m_SFXChannel; }
    AudioSource& MusicChannel() const { return *m_MusicChannel; }
    SoundEvent& OnMusicChanged() { return m_OnMusicChanged; }

    /// Replaces what the effects channel plays.
    static void PlaySound(const Sound& clip);
    /// Over whatever plays.
    static void PlaySoundOneShot(const Sound& clip);
    static void PlayMusic(const Sound& music);
    static void StopMusic();
    static void StopMusicWithFadeOut();

    /// 0 to 1. Stored a little above 0, so that silence is a level, too.
    static void SetMusicVolume(float volume);
    static void SetSFXVolume(float volume);
    static float GetMusicVolume() { return Instance().m_MusicVolume; }
    static float GetSFXVolume() { return Instance().m_SFXVolume; }
    /// Keeps both volumes for the next run.
    static void Save();
    static void Load();
    /// After a fade-out, back to what the player has chosen.
    static void ResetFadedMusicVolume();

    static void PlayClickSound() { PlaySound(Sound("ClickSound")); }
    static void PlayCancelSound() { PlaySound(Sound("CancelSound")); }
    static void PlayErrorSound() { PlaySound(Sound("ErrorSound")); }
    static void PlayPurchasedSound() { PlaySound(Sound("PurchasedSound")); }
    static void PlayExplosionSound() { PlaySoundOneShot(PickSound("ExplosionSounds")); }
    static void PlayMetalImpactSound() { PlaySoundOneShot(PickSound("MetalImpactSounds")); }
    static void PlayIncomingMortarSound() { PlaySoundOneShot(PickSound("IncomingMortarSounds")); }
    /// At a place in the battle: fainter from farther away.
    static void PlayDistanceSound(Vec2 position, const Sound& sound);
    static void PlayDistanceExplosionSound(Vec2 position) { PlayDistanceSound(position, PickSound("ExplosionSounds")); }

private:
    void OnSetUp() override;
    static float Apply(SoundGroup group, float volume);
    Routine CoStopMusicWithFadeOut();

    Ref<AudioSource> m_SFXChannel;
    Ref<AudioSource> m_MusicChannel;
    float m_MusicVolume = 1;
    float m_SFXVolume = 1;
    SoundEvent m_OnMusicChanged;
    RoutineHandle m_CoStopMusicWithFadeOut;
};
}
