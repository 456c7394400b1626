#pragma once

#include "engine/room/network_component.h"
#include "engine/sound/sound.h"

class AudioSource;

namespace Korvane::Weapon {
class WeaponBase;

/// What everybody sees and hears of a weapon, on the same object. Nothing here changes the match.
class WeaponEffects : public NetworkComponent {
public:
    void Play(const Sound& sound, float level = 1) const;
    /// What hands do to it: the player's own are heard in a fight, those of others hardly.
    void PlayHandling(const Sound& sound) const;
    /// One of its own motions.
    void MoveParts(std::string_view state) const;
    /// A part of its drawing, if it has it; without a name, all of it.
    void ShowPart(std::string_view part, bool visible) const;
    /// For the next user: nothing is fitted.
    void Renew();
    void ResetMagazine();
    /// Back from the holster into the hand.
    void ResetSpritePosition();

    void ShowShot();
    void CreateBulletTracer(Vec2 from, Vec2 to) const;
    /// A flame or a roar for as long as the trigger is held; in each frame, where it is decided.
    void FireContinuously(bool fires);
    void PlayReloadSound();
    /// `isFiringPump`: parts move, not only sound. A pump between two shots is left out while it reloads.
    void PlayPump(bool isFiringPump, bool ejectCasings, bool stopOnReload);

    // The moments of a reload, told by the holder's motion.
    void OnCylinderOpened();
    void OnCylinderClosed();
    void OnCaseEject();
    void OnCylinderRotated();
    void OnMagOut();
    void OnMagIn();
    void OnMagAttached() { ShowPart("Magazine", true); }
    void OnMagDetached() { ShowPart("Magazine", false); }
    void OnBoltPulled();
    void OnBoltForwarded();
    void OnPumped() { PlayPump(true, false, false); }
    void OnWeaponShow() { ShowPart("", true); }
    void OnWeaponHide() { ShowPart("", false); }
    void OnBulletsShow() { ShowPart("Bullets", true); }
    void OnBulletsHide() { ShowPart("Bullets", false); }

private:
    void OnCreate() override;
    SceneObject& Seen() const;
    void DisplayMuzzleflash();
    Routine CoDisplayMuzzleflash();
    void EjectCasings();
    Vec2 GetEjectingCasingForce() const;
    Vec2 CasePoint() const;
    void CreateBloods(const std::vector<Vec2>& positions);
    void CreateHealImpacts(const std::vector<Vec2>& positions);
    void SwitchContinuousFire(bool on);
    void StartContinuousFire() { SwitchContinuousFire(true); }
    void StopContinuousFire() { SwitchContinuousFire(false); }
    void CreateUsedLauncher();
    Routine CoPlayPumpSound(bool isFiringPump, bool ejectCasings, bool stopOnReload);
    void PlayWeaponPumpAnimation();

    Ref<WeaponBase> m_Weapon;
    int m_FiredBeforePump = 0;
    bool m_ContinuousFiring = false;
    Ref<AudioSource> m_Roar;    // of its own: the others play whatever comes next
    RoutineHandle m_CoDisplayMuzzleflash;
};
}
