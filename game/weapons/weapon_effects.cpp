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
constexpr float FlashSeconds = 0.03f;
constexpr float WaitBeforePump = 0.15f;    // seconds after the shot
constexpr float TracerSeconds = 0.1f;
constexpr float SpentLauncherSeconds = 5;
constexpr float MoveSeconds = 0.01f;    // into a weapon's own motion
constexpr float OthersHands = 0.65f;    // volume of what they do to their weapons
constexpr size_t MostImpacts = 50;      // of one shot, whatever another machine says
}

void WeaponEffects::OnCreate()
{
    m_Weapon = Get<WeaponBase>();
    const auto holder = [this](int sender) { return m_Weapon->IsHolder(sender); };
    Receive("CreateBloods", &WeaponEffects::CreateBloods, holder);
    Receive("CreateHealImpacts", &WeaponEffects::CreateHealImpacts, holder);
    Receive("PlayReloadSound", &WeaponEffects::PlayReloadSound, holder);
    Receive("OnMagAttached", &WeaponEffects::OnMagAttached, holder);
    Receive("PlayPump", &WeaponEffects::PlayPump, holder);
    Receive("StartContinuousFire", &WeaponEffects::StartContinuousFire, holder);
    Receive("StopContinuousFire", &WeaponEffects::StopContinuousFire, holder);
}

void WeaponEffects::Play(const Sound& sound, float level) const
{
    const auto player = Get<PooledAudioSource>();
    if (player && !sound.IsNone())
        player->Play(sound, level);
}

void WeaponEffects::PlayHandling(const Sound& sound) const { Play(sound, m_Weapon->IsOwnedByLocalPlayer() ? 1 : OthersHands); }

/// The object with the parts that one sees: a launcher below a barrel has them on its host.
SceneObject& WeaponEffects::Seen() const
{
    if (!m_Weapon->m_ParentWeapon)
        return Object();
    auto& host = m_Weapon->m_ParentWeapon->Object();
    const auto mounted = host.Find("Sprite/" + AttachmentPath(m_Weapon->m_EquipmentType));
    return mounted ? *mounted : host;
}

void WeaponEffects::MoveParts(std::string_view state) const
{
    if (const auto animator = Seen().Get<Animator>())
        animator->CrossFade(state, MoveSeconds);
}

void WeaponEffects::ShowShot()
{
    auto& weapon = *m_Weapon;
    if (const auto* humanoid = weapon.OwnerHumanoid())
        humanoid->HumanoidAnimationController().PlayFireAnimationLocally(weapon);
    if (weapon.m_HasLastFireAnimation && weapon.m_CurrentAmmoInClip == 0)
        MoveParts("FireLast");
    else if (weapon.m_HasFireAnimation)
        MoveParts("Fire");
    if (weapon.m_WeaponType == WeaponType::Melee)
        return;
    if (weapon.m_EjectingCaseOnFire)
        EjectCasings();
    if (weapon.m_PlayContinuousFireSound)
        return DisplayMuzzleflash();
    if (weapon.IsAttached(WeaponAttachmentType::Silencer) && !weapon.m_SilencerFireSounds.empty()) {
        Play(PickSound(weapon.m_SilencerFireSounds));
    } else {
        Play(PickSound(weapon.m_FireSounds));
        DisplayMuzzleflash();
    }
    if (weapon.m_WeaponFireType == WeaponFireType::PumpAction && ++m_FiredBeforePump >= weapon.m_LoadedBulletsBeforePump) {
        m_FiredBeforePump = 0;
        PlayPump(true, true, true);
    }
    if (weapon.m_CurrentAmmoInClip == 0 && !weapon.m_AmmoOutSound.IsNone()) {
        PlayHandling(weapon.m_AmmoOutSound);
        if (weapon.m_AmmoOutCasingType != WeaponCasingType::None)
            VFXGenerator::Instance().CreateEjectingCaseInternal(weapon.m_AmmoOutCasingType, CasePoint(), GetEjectingCasingForce(),
                                                                weapon.m_EjectingCaseScale);
    }
    if (weapon.m_HideMagazineOnFire)
        ShowPart("Magazine", false);
}

void WeaponEffects::DisplayMuzzleflash()
{
    m_CoDisplayMuzzleflash.Stop();
    if (m_Weapon->m_DisplayMuzzleflash && Object().IsActive())
        m_CoDisplayMuzzleflash = Start(CoDisplayMuzzleflash());
}

Routine WeaponEffects::CoDisplayMuzzleflash()
{
    const auto flash = Object().Find("Sprite/Muzzleflash");
    if (!flash)
        co_return;
    const auto variants = flash->Children();
    const int chosen = EffectRandom::Int(0, static_cast<int>(variants.size()));
    for (int i = 0; i < static_cast<int>(variants.size()) && variants.size() > 1; ++i)
        variants[static_cast<size_t>(i)]->SetActive(i == chosen);
    flash->SetActive(true);
    co_await Seconds(FlashSeconds);
    flash->SetActive(false);
}

Vec2 WeaponEffects::CasePoint() const
{
    const auto point = Object().Find("Sprite/CasePoint");
    return (point ? *point : m_Weapon->ShootPoint()).Position();
}

/// Up, and back over the shooter's shoulder.
Vec2 WeaponEffects::GetEjectingCasingForce() const
{
    const auto& from = m_Weapon->ShootPoint();
    return from.Up() * static_cast<float>(EffectRandom::Int(4, 6)) - from.Right() * EffectRandom::Float(2, 2.5f);
}

void WeaponEffects::EjectCasings()
{
    const auto& weapon = *m_Weapon;
    if (GameSettingManager::Instance().m_CaseEjection == VFX::CaseEjection::Off)
        return;
    const auto type = [&] {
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
    }();
    if (type == WeaponCasingType::None)
        return;
    const Vec2 force = GetEjectingCasingForce();
    for (int i = 0; i < weapon.m_EjectingCases; ++i) {
        VFXGenerator::Instance().CreateEjectingCaseInternal(type, CasePoint(), force, weapon.m_EjectingCaseScale);
        if (weapon.m_EjectAmmoLinkers)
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

void WeaponEffects::CreateBloods(const std::vector<Vec2>& positions)
{
    const auto& options = GameSettingManager::Instance();
    if (options.m_BloodControl != VFX::BloodControl::On)
        return;
    for (const Vec2 position : positions | std::views::take(MostImpacts)) {
        const Vec2 beside = position + Vec2{EffectRandom::Float(-0.5f, 0.5f), EffectRandom::Float(-0.25f, 0.25f)};
        if (options.m_BloodLevel == VFX::BloodLevel::Plenty) {
            InGameDecalManager::Instance().CreateWallBloodDecal(beside, {});
            InGameDecalManager::Instance().CreateFloorBloodDecalCreator(beside);
        }
        VFXGenerator::Instance().CreateBloodSplatter(position);
    }
}

void WeaponEffects::CreateHealImpacts(const std::vector<Vec2>& positions)
{
    for (const Vec2 position : positions | std::views::take(MostImpacts))
        VFXGenerator::Instance().CreateHealImpact(position);
}

/// A flame or a roar for as long as the trigger is held.
void WeaponEffects::FireContinuously(bool fires)
{
    if ((!m_Weapon->m_ContinuousFireWeapon && !m_Weapon->m_PlayContinuousFireSound) || fires == m_ContinuousFiring)
        return;
    SwitchContinuousFire(fires);
    Send(fires ? "StartContinuousFire" : "StopContinuousFire", To::Others);
}

void WeaponEffects::SwitchContinuousFire(bool on)
{
    m_ContinuousFiring = on;
    if (const auto flame = Object().Find("Sprite/ContinuousFire"); flame && m_Weapon->m_ContinuousFireWeapon)
        flame->SetActive(on);
    if (!m_Weapon->m_PlayContinuousFireSound)
        return;
    if (!m_Roar) {
        m_Roar = Object().Add<AudioSource>();
        m_Roar->SetLoops(true);
        m_Roar->SetClip(Sound(m_Weapon->m_FireSounds));
        m_Roar->SetPlaced(true);
    }
    if (on)
        m_Roar->Play();
    else
        m_Roar->Stop();
}

void WeaponEffects::CreateUsedLauncher()
{
    const std::string name = "Used" + EnumName(m_Weapon->m_EquipmentType).substr(std::string_view("Weapon_").size());
    auto& tube = InGamePoolManager::Instance().Get(name, Object().Position(), Object().Rotation());
    const auto body = tube.Get<Body>();
    body->AddImpulse(m_Weapon->ShootPoint().Right() * static_cast<float>(EffectRandom::Int(3, 5)));
    body->AddTorque(static_cast<float>(EffectRandom::Int(-2, 2)));
    InGamePoolManager::Instance().Return(tube, SpentLauncherSeconds);
}

// Its parts.

void WeaponEffects::Renew()
{
    m_FiredBeforePump = 0;
    if (m_ContinuousFiring)
        SwitchContinuousFire(false);
    if (const auto gadgets = Object().Find("Sprite/Gadgets"))
        Utils::HideAllChildren(*gadgets);
    ShowPart("Sight", true);
    for (const auto& picture : Object().AllInChildren<Sprite>())    // the last one may have burst with it in his hand
        picture->SetVisible(true);
}

void WeaponEffects::ShowPart(std::string_view part, bool visible) const
{
    const auto sprite = Seen().Find("Sprite");
    if (const auto found = sprite ? sprite->Find(part) : nullptr)
        found->SetActive(visible);
}

void WeaponEffects::ResetMagazine() { ShowPart("Magazine", !m_Weapon->m_HideMagazineOnFire || m_Weapon->m_CurrentAmmoInClip > 0); }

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

void WeaponEffects::PlayPump(bool isFiringPump, bool ejectCasings, bool stopOnReload)
{
    if (Object().IsActive())
        Start(CoPlayPumpSound(isFiringPump, ejectCasings, stopOnReload));
}

Routine WeaponEffects::CoPlayPumpSound(bool isFiringPump, bool ejectCasings, bool stopOnReload)
{
    co_await Seconds(WaitBeforePump);
    if (stopOnReload && m_Weapon->m_Reloading)
        co_return;
    if (!m_Weapon->m_PumpSounds.empty())
        PlayHandling(PickSound(m_Weapon->m_PumpSounds));
    if (!isFiringPump)
        co_return;
    if (ejectCasings && m_Weapon->m_EjectingCaseOnPump)
        EjectCasings();
    PlayWeaponPumpAnimation();
}

void WeaponEffects::PlayWeaponPumpAnimation()
{
    // The hands move as for the whole weapon, the parts on the one that fired.
    auto& weapon = m_Weapon->m_ParentWeapon ? *m_Weapon->m_ParentWeapon : *m_Weapon;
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
        humanoid->HumanoidAnimationController().Animator().CrossFade(state, 0.01f);
    MoveParts("Pump");
}

// The moments of a reload, told by the holder's motion.

void WeaponEffects::OnCylinderOpened()
{
    PlayHandling(m_Weapon->m_CylinderOpenSound);
    MoveParts("Open");
}

void WeaponEffects::OnCylinderClosed()
{
    PlayHandling(m_Weapon->m_CylinderCloseSound);
    MoveParts("Close");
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
        ShowPart("Magazine", true);
}

void WeaponEffects::OnBoltPulled()
{
    if (m_Weapon->m_HasBoltAnimation)
        MoveParts("BoltPull");
    PlayHandling(m_Weapon->m_BoltPulledSound);
}

void WeaponEffects::OnBoltForwarded()
{
    if (m_Weapon->m_HasBoltAnimation)
        MoveParts("BoltForward");
    PlayHandling(m_Weapon->m_BoltForwardedSound);
}
}
