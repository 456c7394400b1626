// What everybody sees and hears of a weapon. Nothing here changes the match.

#include "engine/core/random.h"
#include "engine/drawing/particles.h"
#include "engine/drawing/streak.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/sound_set.h"
#include "game/battle/distance_audio_fade.h"
#include "game/battle/in_game_decal_manager.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/vfx_generator.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/frame/game_setting_manager.h"
#include "game/weapons/weapon_base.h"

namespace Korvane::Weapon {
namespace {
constexpr float FlashSeconds = 0.03f;
constexpr float TracerSeconds = 0.1f;
constexpr float SpentLauncherSeconds = 5;
constexpr float MoveSeconds = 0.01f;    // into a weapon's own motion
}

// Stays silent if the weapon has no pooled source or the sound is none, so callers needn't check
// either.
void WeaponBase::Play(const Sound& sound) const
{
    const auto player = Get<PooledAudioSource>();
    if (player && !sound.IsNone())
        player->Play(sound);
}

void WeaponBase::MoveParts(std::string_view state) const
{
    if (const auto animator = Get<Animator>())
        animator->CrossFade(state, MoveSeconds);
}

// Shows and sounds one shot on this machine. It takes `m_CurrentAmmoInClip` as the count after the
// shot, so 0 means that the last round has just left. Melee weapons stop after the motions.
// Weapons with a looped sound stop after casings and flash, so they skip the single shot sound,
// the pump, the empty-clip effects and the hiding of the magazine.
void WeaponBase::PlayFireVFX()
{
    // A built-in suppressor counts here, but the choice of the shot sound below looks only at the
    // attachment.
    const bool isSilent = m_IntegratedSuppressor || IsAttached(WeaponAttachmentType::Silencer);
    if (IsMaster() && !isSilent && Owner() && InGameEnvironmentManager::HasInstance())
        InGameEnvironmentManager::Instance().OnGunShotResonated().Raise(*Owner());
    if (const auto* humanoid = OwnerHumanoid())
        humanoid->HumanoidAnimationController().PlayFireAnimationLocally(*this);
    if (m_HasLastFireAnimation && m_CurrentAmmoInClip == 0)
        MoveParts("FireLast");
    else if (m_HasFireAnimation)
        MoveParts("Fire");
    if (m_WeaponType == WeaponType::Melee)
        return;
    if (m_EjectingCaseOnFire)
        EjectCasings();
    if (m_PlayContinousFireSound)
        return DisplayMuzzleflash();
    // A silencer with sounds of its own also hides the flash. If its list is empty, the normal
    // sound and flash are used.
    if (IsAttached(WeaponAttachmentType::Silencer) && !m_SilencerFireSounds.empty()) {
        Play(PickSound(m_SilencerFireSounds));
    } else {
        Play(PickSound(m_FireSounds));
        DisplayMuzzleflash();
    }
    // The counter rises only for pump-action weapons, since the type is tested first. With
    // `m_LoadedBulletsBeforePump` at 2, the first shot raises it to 1 and nothing happens; the
    // second raises it to 2, resets it to 0 and pumps.
    if (m_WeaponFireType == WeaponFireType::PumpAction && ++m_FiredBeforePump >= m_LoadedBulletsBeforePump) {
        m_FiredBeforePump = 0;
        PlayPump(true, true, true);
    }
    // The casing type is looked at only if there is a sound, so a weapon without `m_AmmoOutSound`
    // throws nothing here.
    if (m_CurrentAmmoInClip == 0 && !m_AmmoOutSound.IsNone()) {
        Play(m_AmmoOutSound);
        if (m_AmmoOutCasingType != WeaponCasingType::None)
            VFXGenerator::Instance().CreateEjectingCaseInternal(m_AmmoOutCasingType, CasePoint(), GetEjectingCasingForce(), m_EjectingCaseScale);
    }
    // The magazine stays hidden until `OnMagIn` shows it again.
    if (m_HideMagazineOnFire)
        ShowPart("Magazine", false);
}

void WeaponBase::DisplayMuzzleflash()
{
    // Ends the previous flash first. If shots came 0.02 seconds apart, the old routine would
    // otherwise switch the new flash off after 0.01 seconds instead of 0.03.
    m_CoDisplayMuzzleflash.Stop();
    if (m_DisplayMuzzleflash && Object().IsActive())
        m_CoDisplayMuzzleflash = Start(CoDisplayMuzzleflash());
}

Routine WeaponBase::CoDisplayMuzzleflash()
{
    const auto flash = Object().Find("Sprite/Muzzleflash");
    if (!flash)
        co_return;
    const auto variants = flash->Children();
    const int chosen = Random::Int(0, static_cast<int>(variants.size()));
    // A single variant is left as it is; with several, exactly the chosen one is active.
    for (int i = 0; i < static_cast<int>(variants.size()) && variants.size() > 1; ++i)
        variants[static_cast<size_t>(i)]->SetActive(i == chosen);
    flash->SetActive(true);
    co_await Seconds(FlashSeconds);
    flash->SetActive(false);
}

// Falls back to the muzzle if the weapon has no "Sprite/CasePoint".
Vec2 WeaponBase::CasePoint() const
{
    const auto point = Object().Find("Sprite/CasePoint");
    return (point ? *point : ShootPoint()).Position().xy();
}

/// Up, and back over the shooter's shoulder.
Vec2 WeaponBase::GetEjectingCasingForce() const
{
    const auto& from = ShootPoint();
    // With up at (0, 1), right at (1, 0) and draws of 5 and 2.2, the result is (-2.2, 5).
    return from.Up().xy() * static_cast<float>(Random::Int(4, 6)) - from.Right().xy() * Random::Float(2, 2.5f);
}

void WeaponBase::EjectCasings()
{
    if (GameSettingManager::HasInstance() && GameSettingManager::Instance().m_CaseEjection == VFX::CaseEjection::Off)
        return;
    const auto type = [this] {
        // An override wins over the weapon's type. Types that the switch doesn't list throw
        // nothing unless they have one.
        if (m_OverrideCasingType != WeaponCasingType::None)
            return m_OverrideCasingType;
        switch (m_WeaponType) {
        case WeaponType::Pistol:
        case WeaponType::Revolver:
        case WeaponType::MachinePistol:
        case WeaponType::SMG: return WeaponCasingType::Pistol;
        case WeaponType::AssaultRifle:
        case WeaponType::LMG:
        case WeaponType::DMR:
        case WeaponType::SniperRifle: return WeaponCasingType::Rifle;
        case WeaponType::Shotgun: return WeaponCasingType::Shotgun;
        case WeaponType::GrenadeLauncher: return WeaponCasingType::Grenade;
        default: return WeaponCasingType::None;
        }
    }();
    if (type == WeaponCasingType::None || !VFXGenerator::HasInstance())
        return;
    // Drawn once per call, so all casings and linkers of this shot get the same force. Two casings
    // with linkers make four objects.
    const Vec2 force = GetEjectingCasingForce();
    for (int i = 0; i < m_EjectingCases; ++i) {
        VFXGenerator::Instance().CreateEjectingCaseInternal(type, CasePoint(), force, m_EjectingCaseScale);
        if (m_EjectAmmoLinkers)
            VFXGenerator::Instance().CreateEjectingCaseInternal(WeaponCasingType::AmmoLinker, CasePoint(), force, m_EjectingCaseScale);
    }
}

void WeaponBase::CreateBulletTracer(Vec2 from, Vec2 to) const
{
    if (!InGamePoolManager::HasInstance())
        return;
    auto& tracer = InGamePoolManager::Instance().Get("BulletTracer", from);
    tracer.Get<Streak>()->Show(from, to, TracerSeconds);
    // The delay equals the time for which the streak is shown, so the tracer isn't handed back
    // while it is still visible.
    InGamePoolManager::Instance().Return(tracer, TracerSeconds);
}

void WeaponBase::CreateBloods(const std::vector<Vec2>& positions)
{
    // Without a settings manager, both blood and its plentiful form count as switched on.
    const bool isWanted = !GameSettingManager::HasInstance() || GameSettingManager::Instance().m_BloodControl == VFX::BloodControl::On;
    const bool isPlenty = !GameSettingManager::HasInstance() || GameSettingManager::Instance().m_BloodLevel == VFX::BloodLevel::Plenty;
    for (const Vec2 position : positions) {
        if (!isWanted)
            return;
        // Only the decals are scattered around the hit; the splatter appears exactly at it.
        const Vec2 beside = position + Vec2{Random::Float(-0.5f, 0.5f), Random::Float(-0.25f, 0.25f)};
        if (isPlenty && InGameDecalManager::HasInstance()) {
            InGameDecalManager::Instance().CreateWallBloodDecal(beside, {});
            InGameDecalManager::Instance().CreateFloorBloodDecalCreator(beside);
        }
        VFXGenerator::Instance().CreateBloodSplatter(position);
    }
}

void WeaponBase::CreateHealImpacts(const std::vector<Vec2>& positions)
{
    for (const Vec2 position : positions)
        VFXGenerator::Instance().CreateHealImpact(position);
}

/// A flame or a roar for as long as the trigger is held.
void WeaponBase::HandleContinuousFire()
{
    if (!m_ContinuousFireWeapon && !m_PlayContinousFireSound)
        return;
    const bool fires = !m_Reloading && m_CurrentAmmoInClip > 0 && m_TryingFire;
    // Goes on only when the state changes, so holding the trigger sends one message at the start
    // and one at the end instead of one per call.
    if (fires == m_ContinousFiring)
        return;
    SwitchContinuousFire(fires);
    Send(fires ? "StartContinuousFire" : "StopContinuousFire", To::Others);
}

// Flame and roar are independent: a weapon can have either or both. The state is stored first,
// because `HandleContinuousFire` compares against it.
void WeaponBase::SwitchContinuousFire(bool on)
{
    m_ContinousFiring = on;
    if (const auto flame = Object().Find("Sprite/ContinuousFire"); flame && m_ContinuousFireWeapon)
        flame->SetActive(on);
    if (!m_PlayContinousFireSound)
        return;
    const auto roar = Object().GetOrAdd<AudioSource>();
    roar->SetLoops(true);
    roar->SetClip(Sound(m_FireSounds));
    if (on)
        roar->Play();
    else
        roar->Stop();
}

void WeaponBase::CreateUsedLauncher()
{
    // Replaces the prefix "Weapon_" with "Used", so "Weapon_X" asks the pool for "UsedX". The name
    // must have at least the prefix's seven characters, or `substr` throws.
    const std::string name = "Used" + EnumName(m_EquipmentType).substr(std::string_view("Weapon_").size());
    auto& tube = InGamePoolManager::Instance().Get(name, Object().Position(), Object().Rotation());
    const auto body = tube.Get<Body>();
    body->AddImpulse(ShootPoint().Right().xy() * static_cast<float>(Random::Int(3, 5)));
    body->AddTorque(static_cast<float>(Random::Int(-2, 2)));
    InGamePoolManager::Instance().Return(tube, SpentLauncherSeconds);
}

// The moments of a reload.

void WeaponBase::OnCylinderOpened()
{
    Play(m_CylinderOpenSound);
    // A mounted weapon plays its own sound, then leaves the motion to its parent, which also plays
    // its own opening sound.
    if (m_ParentWeapon)
        return m_ParentWeapon->OnCylinderOpened();
    MoveParts("Open");
}

void WeaponBase::OnCylinderClosed()
{
    Play(m_CylinderCloseSound);
    if (m_ParentWeapon)
        return m_ParentWeapon->OnCylinderClosed();
    MoveParts("Close");
}

// Unlike `OnCylinderOpened`, this never passes the event on to a parent; the weapon's own parts
// move.
void WeaponBase::OnSubWeaponCylinderOpened()
{
    Play(m_CylinderOpenSound);
    MoveParts("Open");
}

void WeaponBase::OnSubWeaponCylinderClosed()
{
    Play(m_CylinderCloseSound);
    MoveParts("Close");
}

void WeaponBase::OnCaseEject()
{
    if (m_CharacterWeaponReloadAnimationType == CharacterWeaponReloadAnimationType::RocketLauncherDisposable)
        CreateUsedLauncher();
    else
        EjectCasings();
}

void WeaponBase::OnMagIn()
{
    Play(m_MagInSound);
    if (m_HideMagazineOnFire)
        ShowPart("Magazine", true);
}

void WeaponBase::OnBoltPulled()
{
    if (m_HasBoltAnimation)
        MoveParts("BoltPull");
    // The sound doesn't depend on the bolt animation, so weapons without one are still heard.
    Play(m_BoltPulledSound);
}

void WeaponBase::OnBoltForwarded()
{
    if (m_HasBoltAnimation)
        MoveParts("BoltForward");
    Play(m_BoltForwardedSound);
}

// Moves the parts without throwing casings. The last argument is false, unlike after a shot,
// because this pump belongs to a reload and mustn't be stopped by it.
void WeaponBase::OnPumped() { PlayPump(true, false, false); }
}
