#include "game/weapons/weapon_effects.h"

#include "engine/core/random.h"
#include "engine/drawing/particles.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/streak.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/sound_set.h"
#include "game/battle/in_game_decal_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/pooled_audio_source.h"
#include "game/battle/vfx_generator.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/utils.h"
#include "game/weapons/attachment.h"
#include "game/weapons/weapon_base.h"

#include <ranges>

namespace Korvane::Weapon {
namespace {
constexpr float MuzzleflashSeconds = 0.03f;
constexpr float PumpDelay = 0.15f;    // seconds after the shot
constexpr float TracerSeconds = 0.1f;
constexpr float UsedLauncherSeconds = 5;         // how long a disposable launcher lies on the ground
constexpr float RemoteHandlingVolume = 0.65f;    // of reloading and pumping, for weapons that the local player doesn't hold
constexpr size_t MaxImpacts = 50;    // blood or healing effects shown for one shot; if another machine sends more, the rest is ignored

/// Returns the kind of casing that flies out of the weapon when it fires. `None`: it has no casings.
WeaponCasingType CasingTypeOf(const WeaponBase& weapon)
{
    if (weapon.m_OverrideCasingType != WeaponCasingType::None)
        return weapon.m_OverrideCasingType;
    switch (weapon.m_WeaponType) {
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
}
}

void WeaponEffects::OnCreate()
{
    m_Weapon = Get<WeaponBase>();
    // These calls are only accepted from the player who controls the holder of the weapon.
    const auto isFromHolder = [this](int sender) { return m_Weapon->IsControlledBy(sender); };
    Receive("CreateBloods", &WeaponEffects::CreateBloods, isFromHolder);
    Receive("CreateHealImpacts", &WeaponEffects::CreateHealImpacts, isFromHolder);
    Receive("PlayReloadSound", &WeaponEffects::PlayReloadSound, isFromHolder);
    Receive("OnMagAttached", &WeaponEffects::OnMagAttached, isFromHolder);
    Receive("PlayPump", &WeaponEffects::PlayPump, isFromHolder);
    Receive("StartContinuousFire", &WeaponEffects::StartContinuousFire, isFromHolder);
    Receive("StopContinuousFire", &WeaponEffects::StopContinuousFire, isFromHolder);
}

void WeaponEffects::Play(const Sound& sound, float level) const
{
    const auto source = Get<PooledAudioSource>();
    if (source && !sound.IsNone())
        source->Play(sound, level);
}

void WeaponEffects::PlayHandling(const Sound& sound) const { Play(sound, m_Weapon->IsOwnedByLocalPlayer() ? 1 : RemoteHandlingVolume); }

/// Returns the object that contains the visible parts. A sub-weapon is visible as an attachment of its parent weapon.
SceneObject& WeaponEffects::ObjectWithParts() const
{
    if (!m_Weapon->m_ParentWeapon)
        return Object();
    auto& parent = m_Weapon->m_ParentWeapon->Object();
    const auto attachment = parent.Find("Sprite/" + GadgetPath(m_Weapon->m_EquipmentType));
    return attachment ? *attachment : parent;
}

void WeaponEffects::AnimateParts(std::string_view state) const
{
    if (const auto animator = ObjectWithParts().Get<Animator>())
        animator->CrossFade(state, Animator::WithinOneFrame);
}

/// Shows and plays the effects of a shot on this machine.
void WeaponEffects::ShowShot()
{
    auto& weapon = *m_Weapon;
    if (const auto* humanoid = weapon.OwnerHumanoid())
        humanoid->HumanoidAnimationController().PlayFireAnimationLocally(weapon);
    const bool wasLastRound = weapon.m_CurrentAmmoInClip == 0;    // the shot has already been subtracted
    if (wasLastRound && weapon.m_HasLastFireAnimation)
        AnimateParts("FireLast");
    else if (weapon.m_HasFireAnimation)
        AnimateParts("Fire");
    if (weapon.m_WeaponType == WeaponType::Melee)
        return;
    if (weapon.m_EjectingCaseOnFire)
        EjectCasings();
    // Miniguns and flamethrowers, which have none of the effects below. `SetContinuousFire` plays their sound.
    const bool hasLoopedSound = weapon.m_PlayContinuousFireSound;
    if (hasLoopedSound) {
        DisplayMuzzleflash();
        return;
    }
    PlayShotSoundAndFlash();
    if (weapon.m_WeaponFireType == WeaponFireType::PumpAction)
        PumpIfDue();
    if (wasLastRound)
        ShowMagazineEmptied();
    if (weapon.m_HideMagazineOnFire)
        SetPartVisible("Magazine", false);
}

/// Plays the sound of a shot and shows the muzzle flash, unless a silencer hides it.
void WeaponEffects::PlayShotSoundAndFlash()
{
    const bool isSilenced = m_Weapon->IsAttached(WeaponAttachmentType::Silencer) && !m_Weapon->m_SilencerFireSounds.empty();
    Play(PickSound(isSilenced ? m_Weapon->m_SilencerFireSounds : m_Weapon->m_FireSounds));
    if (!isSilenced)
        DisplayMuzzleflash();
}

/// Counts the shot. Pumps the weapon each time that it has fired `m_LoadedBulletsBeforePump` shots.
void WeaponEffects::PumpIfDue()
{
    ++m_FiredBeforePump;
    if (m_FiredBeforePump < m_Weapon->m_LoadedBulletsBeforePump)
        return;
    m_FiredBeforePump = 0;
    constexpr bool movesParts = true, ejectsCasings = true, stopsOnReload = true;
    PlayPump(movesParts, ejectsCasings, stopsOnReload);
}

/// Called after the last round of a magazine. Some weapons then have a sound of their own, and some throw out the empty clip.
void WeaponEffects::ShowMagazineEmptied()
{
    const auto& weapon = *m_Weapon;
    PlayHandling(weapon.m_AmmoOutSound);
    if (weapon.m_AmmoOutCasingType != WeaponCasingType::None)
        VFXGenerator::Instance().CreateEjectingCaseInternal(weapon.m_AmmoOutCasingType, CasePoint(), GetEjectingCasingForce(),
                                                            weapon.m_EjectingCaseScale);
}

void WeaponEffects::DisplayMuzzleflash()
{
    m_CoDisplayMuzzleflash.Stop();
    if (m_Weapon->m_DisplayMuzzleflash && Object().IsActive())
        m_CoDisplayMuzzleflash = Start(CoDisplayMuzzleflash());
}

/// Shows one of the drawings of the muzzle flash for a moment.
Routine WeaponEffects::CoDisplayMuzzleflash()
{
    const auto flash = Object().Find("Sprite/Muzzleflash");
    if (!flash)
        co_return;
    const auto variants = flash->Children();
    const int variantCount = static_cast<int>(variants.size());
    const int chosen = EffectRandom::Int(0, variantCount);    // at most `variantCount - 1`
    if (variantCount > 1) {                                   // a single drawing is always visible
        for (int i = 0; i < variantCount; ++i)
            variants[static_cast<size_t>(i)]->SetActive(i == chosen);
    }
    flash->SetActive(true);
    co_await Seconds(MuzzleflashSeconds);
    flash->SetActive(false);
}

/// Returns where casings leave the weapon.
Vec2 WeaponEffects::CasePoint() const
{
    const auto point = Object().Find("Sprite/CasePoint");
    return (point ? *point : m_Weapon->ShootPoint()).Position();
}

/// Returns an impulse that throws a casing up and backwards, over the shooter's shoulder.
Vec2 WeaponEffects::GetEjectingCasingForce() const
{
    const auto& from = m_Weapon->ShootPoint();
    return from.Up() * static_cast<float>(EffectRandom::Int(4, 6)) - from.Right() * EffectRandom::Float(2, 2.5f);
}

/// Throws casings out of the weapon, unless it has none or the player has switched them off.
void WeaponEffects::EjectCasings()
{
    const auto& weapon = *m_Weapon;
    if (GameSettingManager::Instance().m_CaseEjection == VFX::CaseEjection::Off)
        return;
    const auto type = CasingTypeOf(weapon);
    if (type == WeaponCasingType::None)
        return;
    const Vec2 force = GetEjectingCasingForce();
    for (int i = 0; i < weapon.m_EjectingCases; ++i) {
        VFXGenerator::Instance().CreateEjectingCaseInternal(type, CasePoint(), force, weapon.m_EjectingCaseScale);
        if (weapon.m_EjectAmmoLinkers)    // the links of an ammo belt
            VFXGenerator::Instance().CreateEjectingCaseInternal(WeaponCasingType::AmmoLinker, CasePoint(), force,
                                                                weapon.m_EjectingCaseScale);
    }
}

void WeaponEffects::CreateBulletTracer(Vec2 from, Vec2 to) const
{
    auto& tracer = InGamePoolManager::Instance().Get("BulletTracer", from);
    tracer.Get<Streak>()->Show(from, to, TracerSeconds);
    InGamePoolManager::Instance().Return(tracer, TracerSeconds);
}

/// Shows blood where the shots of this weapon have hit, as far as the player's settings allow it.
void WeaponEffects::CreateBloods(const std::vector<Vec2>& positions)
{
    const auto& options = GameSettingManager::Instance();
    const bool showsBlood = options.m_BloodControl == VFX::BloodControl::On;
    if (!showsBlood)
        return;
    const bool leavesStains = options.m_BloodLevel == VFX::BloodLevel::Plenty;
    for (const Vec2 position : positions | std::views::take(MaxImpacts)) {
        const Vec2 decalPosition = position + Vec2{EffectRandom::Float(-0.5f, 0.5f), EffectRandom::Float(-0.25f, 0.25f)};
        if (leavesStains) {
            InGameDecalManager::Instance().CreateWallBloodDecal(decalPosition, {});
            InGameDecalManager::Instance().CreateFloorBloodDecalCreator(decalPosition);    // a drop that falls to the floor
        }
        VFXGenerator::Instance().CreateBloodSplatter(position);
    }
}

void WeaponEffects::CreateHealImpacts(const std::vector<Vec2>& positions)
{
    for (const Vec2 position : positions | std::views::take(MaxImpacts))
        VFXGenerator::Instance().CreateHealImpact(position);
}

void WeaponEffects::SetContinuousFire(bool fires)
{
    const bool hasContinuousEffects = m_Weapon->m_ContinuousFireWeapon || m_Weapon->m_PlayContinuousFireSound;
    if (!hasContinuousEffects || fires == m_ContinuousFiring)
        return;
    SetContinuousEffects(fires);
    Send(fires ? "StartContinuousFire" : "StopContinuousFire", To::Others);
}

/// Starts or stops the flame and the looped sound on this machine.
void WeaponEffects::SetContinuousEffects(bool areActive)
{
    m_ContinuousFiring = areActive;
    const auto flame = Object().Find("Sprite/ContinuousFire");
    const bool hasFlame = flame && m_Weapon->m_ContinuousFireWeapon;
    if (hasFlame)
        flame->SetActive(areActive);
    if (!m_Weapon->m_PlayContinuousFireSound)
        return;
    if (!m_ContinuousFireSource) {
        m_ContinuousFireSource = Object().Add<AudioSource>();
        m_ContinuousFireSource->SetLoops(true);
        m_ContinuousFireSource->SetClip(Sound(m_Weapon->m_FireSounds));    // the name of a single sound, which is looped
        m_ContinuousFireSource->SetPositional(true);
    }
    if (areActive)
        m_ContinuousFireSource->Play();
    else
        m_ContinuousFireSource->Stop();
}

/// Throws away the empty tube of a disposable launcher.
void WeaponEffects::CreateUsedLauncher()
{
    // For example "UsedM72" for `Weapon_M72`.
    const std::string name = "Used" + EnumName(m_Weapon->m_EquipmentType).substr(std::string_view("Weapon_").size());
    auto& tube = InGamePoolManager::Instance().Get(name, Object().Position(), Object().Rotation());
    const auto body = tube.Get<Body>();
    const Vec2 forward = m_Weapon->ShootPoint().Right();    // the direction in which the weapon fires
    body->AddImpulse(forward * static_cast<float>(EffectRandom::Int(3, 5)));
    body->AddTorque(static_cast<float>(EffectRandom::Int(-2, 2)));
    InGamePoolManager::Instance().Return(tube, UsedLauncherSeconds);
}

/// Removes the traces of the last user: shows the weapon without attachments, and stops its continuous fire.
void WeaponEffects::Reset()
{
    m_FiredBeforePump = 0;
    if (m_ContinuousFiring)
        SetContinuousEffects(false);
    if (const auto gadgets = Object().Find("Sprite/Gadgets"))
        Utils::HideAllChildren(*gadgets);
    SetPartVisible("Sight", true);       // the weapon's own sight, which a mounted one replaces
    SetPartVisible("Magazine", true);    // hidden if the last user has fired the rocket
    // An explosion that tore the last holder apart has hidden the sprites of the weapon, too.
    for (const auto& sprite : Object().AllInChildren<Sprite>())
        sprite->SetVisible(true);
}

void WeaponEffects::SetPartVisible(std::string_view part, bool isVisible) const
{
    const auto sprite = ObjectWithParts().Find("Sprite");
    if (const auto found = sprite ? sprite->Find(part) : nullptr)
        found->SetActive(isVisible);
}

void WeaponEffects::ResetMagazine()
{
    const bool isMagazineOnWeapon = !m_Weapon->m_HideMagazineOnFire || m_Weapon->m_CurrentAmmoInClip > 0;
    SetPartVisible("Magazine", isMagazineOnWeapon);
}

void WeaponEffects::ResetSpritePosition()
{
    if (const auto sprite = Object().Find("Sprite"))
        sprite->SetLocalPosition({});
}

void WeaponEffects::PlayReloadSound()
{
    if (!m_Weapon->m_ReloadSounds.empty())
        PlayHandling(PickSound(m_Weapon->m_ReloadSounds));
    if (m_Weapon->m_EjectingCaseOnReload)
        EjectCasings();
}

void WeaponEffects::PlayPump(bool movesParts, bool ejectsCasings, bool stopsOnReload)
{
    if (Object().IsActive())
        Start(CoPlayPumpSound(movesParts, ejectsCasings, stopsOnReload));
}

/// Pumps the weapon after a short delay. `movesParts`: false plays only the sound. `ejectsCasings`: false after a reload, when the weapon
/// contains no empty case. `stopsOnReload`: whether a reload prevents the pumping.
Routine WeaponEffects::CoPlayPumpSound(bool movesParts, bool ejectsCasings, bool stopsOnReload)
{
    co_await Seconds(PumpDelay);
    if (stopsOnReload && m_Weapon->m_Reloading)
        co_return;
    if (!m_Weapon->m_PumpSounds.empty())
        PlayHandling(PickSound(m_Weapon->m_PumpSounds));
    if (!movesParts)
        co_return;
    if (ejectsCasings && m_Weapon->m_EjectingCaseOnPump)
        EjectCasings();
    PlayWeaponPumpAnimation();
}

/// Moves the holder's hands and the parts of the weapon. If a sub-weapon is pumped, the hands move as for its parent weapon.
void WeaponEffects::PlayWeaponPumpAnimation()
{
    const auto& weapon = m_Weapon->m_ParentWeapon ? *m_Weapon->m_ParentWeapon : *m_Weapon;
    const bool isPistol = weapon.m_WeaponAnimationType == WeaponAnimationType::Pistol;
    const char* state = "Pump";
    switch (weapon.m_WeaponPumpType) {
    case WeaponPumpType::Backward:
        if (isPistol)
            state = weapon.HasOwnerBallisticShield() ? "PumpBoltPistolShield" : "PumpBoltPistol";
        break;
    case WeaponPumpType::Forward: state = "PumpReverse"; break;
    case WeaponPumpType::LeverAction:
        state = weapon.m_WeaponAnimationType == WeaponAnimationType::Shotgun ? "PumpLeverShotgun" : "PumpLeverRifle";
        break;
    case WeaponPumpType::BoltAction: state = "PumpBoltRifle"; break;
    case WeaponPumpType::BoltActionBullpup: state = "PumpBoltBullpupRifle"; break;
    }
    if (const auto* humanoid = weapon.OwnerHumanoid())
        humanoid->HumanoidAnimationController().Animator().CrossFade(state, Animator::WithinOneFrame);
    AnimateParts("Pump");
}

void WeaponEffects::OnCylinderOpened()
{
    PlayHandling(m_Weapon->m_CylinderOpenSound);
    AnimateParts("Open");
}

void WeaponEffects::OnCylinderClosed()
{
    PlayHandling(m_Weapon->m_CylinderCloseSound);
    AnimateParts("Close");
}

void WeaponEffects::OnCaseEject()
{
    if (m_Weapon->m_CharacterWeaponReloadAnimationType == CharacterWeaponReloadAnimationType::RocketLauncherDisposable)
        CreateUsedLauncher();
    else
        EjectCasings();
}

void WeaponEffects::OnCylinderRotated() { PlayHandling(m_Weapon->m_CylinderRotateSound); }
void WeaponEffects::OnMagOut() { PlayHandling(m_Weapon->m_MagOutSound); }

void WeaponEffects::OnMagIn()
{
    PlayHandling(m_Weapon->m_MagInSound);
    if (m_Weapon->m_HideMagazineOnFire)
        SetPartVisible("Magazine", true);
}

void WeaponEffects::OnPumped()
{
    constexpr bool movesParts = true, ejectsCasings = false, stopsOnReload = false;
    PlayPump(movesParts, ejectsCasings, stopsOnReload);
}

void WeaponEffects::OnBoltPulled()
{
    if (m_Weapon->m_HasBoltAnimation)
        AnimateParts("BoltPull");
    PlayHandling(m_Weapon->m_BoltPulledSound);
}

void WeaponEffects::OnBoltForwarded()
{
    if (m_Weapon->m_HasBoltAnimation)
        AnimateParts("BoltForward");
    PlayHandling(m_Weapon->m_BoltForwardedSound);
}
}
