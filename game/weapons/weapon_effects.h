#pragma once

#include "engine/room/network_component.h"
#include "engine/sound/sound.h"

class AudioSource;

namespace Korvane::Weapon {
class WeaponBase;

/// Shows and plays everything that can be seen and heard of a weapon, without any influence on the match.
/// A component of the weapon's object.
class WeaponEffects : public NetworkComponent {
public:
    /// `level`: the volume, from 0 to 1.
    void Play(const Sound& sound, float level = 1) const;
    /// Plays a sound of the hands at the weapon, such as a new magazine. It is quieter if the local player doesn't hold the weapon.
    void PlayHandling(const Sound& sound) const;
    /// Plays an animation of the weapon's own parts. `state`: its name.
    void AnimateParts(std::string_view state) const;
    /// Shows or hides a part of the weapon, if it has this part. An empty name means the whole weapon.
    void SetPartVisible(std::string_view part, bool isVisible) const;
    /// Shows the weapon without attachments again, for its next user.
    void Reset();
    /// Shows the magazine, unless the weapon is empty and hides its magazine when it fires (`m_HideMagazineOnFire`).
    void ResetMagazine();
    void ResetSpritePosition();

    /// Shows the effects of a shot and plays its sound.
    void ShowShot();
    void CreateBulletTracer(Vec2 from, Vec2 to) const;
    /// Starts or stops the effects of weapons that fire continuously, on all machines: a flame, or a looped sound. Called in each frame on
    /// the machine that controls the holder. `fires`: whether the weapon fires in this frame.
    void SetContinuousFire(bool fires);
    void PlayReloadSound();
    /// Plays the sound of pumping the weapon, after a short delay.
    /// `movesParts`: whether the pumping is also shown.
    /// `ejectsCasings`: whether casings fly off; needs `movesParts`.
    /// `stopsOnReload`: whether nothing is played if the weapon is reloading after the delay.
    void PlayPump(bool movesParts, bool ejectsCasings, bool stopsOnReload);

    // Handlers for the events of the holder's reload animation. `ReloadProps` calls them.
    void OnCylinderOpened();
    void OnCylinderClosed();
    void OnCaseEject();
    void OnCylinderRotated();
    void OnMagOut();
    void OnMagIn();
    void OnMagAttached() { SetPartVisible("Magazine", true); }
    void OnMagDetached() { SetPartVisible("Magazine", false); }
    void OnBoltPulled();
    void OnBoltForwarded();
    void OnPumped();
    void OnWeaponShow() { SetPartVisible("", true); }
    void OnWeaponHide() { SetPartVisible("", false); }
    void OnBulletsShow() { SetPartVisible("Bullets", true); }
    void OnBulletsHide() { SetPartVisible("Bullets", false); }

private:
    void OnCreate() override;
    SceneObject& ObjectWithParts() const;
    void PlayShotSoundAndFlash();
    void PumpIfDue();
    void ShowMagazineEmptied();
    void DisplayMuzzleflash();
    Routine CoDisplayMuzzleflash();
    void EjectCasings();
    Vec2 GetEjectingCasingForce() const;
    Vec2 CasePoint() const;
    void CreateBloods(const std::vector<Vec2>& positions);
    void CreateHealImpacts(const std::vector<Vec2>& positions);
    void SetContinuousEffects(bool areActive);
    void StartContinuousFire() { SetContinuousEffects(true); }
    void StopContinuousFire() { SetContinuousEffects(false); }
    void CreateUsedLauncher();
    Routine CoPlayPumpSound(bool movesParts, bool ejectsCasings, bool stopsOnReload);
    void PlayWeaponPumpAnimation();

    Ref<WeaponBase> m_Weapon;
    int m_FiredBeforePump = 0;    // shots since the weapon was last pumped
    bool m_ContinuousFiring = false;
    Ref<AudioSource> m_ContinuousFireSource;    // plays the looped sound; all other sounds use the `PooledAudioSource`
    RoutineHandle m_CoDisplayMuzzleflash;
};
}
