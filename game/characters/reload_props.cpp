#include "game/characters/reload_props.h"

#include "engine/core/log.h"
#include "engine/motion/animator.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/frame/utils.h"
#include "game/weapons/weapon_base.h"
#include "game/weapons/weapon_effects.h"

#include <functional>

namespace Korvane {
using Weapon::OverrideAmmoType;
using Weapon::WeaponBase;
using Weapon::WeaponEffects;
using Weapon::WeaponType;
using Style = CharacterWeaponReloadAnimationType;

namespace {
/// What a hand holds during a reload. All but `LeftMagazine` are in the right hand. `Round` is a single cartridge, shell or grenade.
enum class Prop { None, Magazine, LeftMagazine, Speedloader, Round };

/// The moments of a reload that change the props.
enum class Moment { TakeProp, InsertProp, HandMovesAway };

/// When a `Round` is hidden: when it is inserted, when the hand moves away from the weapon, or at both moments.
enum class HideRound { AtBoth, OnInsert, WhenHandMovesAway };

/// The prop of all reload styles from `First` to `Last`.
struct StyleProps {
    Style First, Last;
    Prop Kind;
    const char* RoundName = "";    // name of the object in the hand, for `Prop::Round`
    HideRound HideAt = HideRound::AtBoth;
};

constexpr StyleProps PropsByStyle[] = {
    {Style::Revolver, Style::Revolver, Prop::Speedloader},
    {Style::RevolverAmmoInsert, Style::RevolverAmmoEjectAndInsert, Prop::Round, "InsertPistolRound"},
    {Style::RevolverBreakAction, Style::RevolverRifle, Prop::Speedloader},
    {Style::ShotgunAmmoInsert, Style::ShotgunAmmoEjectAndInsert, Prop::Round, "InsertShotgunShell"},
    {Style::ShotgunBullpupAmmoInsert, Style::ShotgunBullpupAmmoInsert, Prop::Round, "InsertShotgunShell", HideRound::OnInsert},
    {Style::ShotgunBreakAction, Style::ShotgunBreakActionTripleBarrel, Prop::Round, "InsertShotgunShell"},
    {Style::ShotgunBreakActionRifle, Style::ShotgunBreakActionRifle, Prop::Round, "InsertRifleRound"},
    {Style::ShotgunLeverActionAmmoInsert, Style::ShotgunLeverActionAmmoInsert, Prop::Round, "InsertShotgunShell", HideRound::OnInsert},
    {Style::ShotgunNS2000, Style::ShotgunNS2000, Prop::Round, "InsertShotgunShell", HideRound::OnInsert},
    {Style::RifleLeverActionAmmoInsert, Style::RifleLeverActionAmmoInsert, Prop::Round, "InsertRifleRound", HideRound::OnInsert},
    {Style::RifleM1Garand, Style::RifleM1Garand, Prop::LeftMagazine},
    {Style::RifleBreakAction, Style::RifleBreakActionDoubleBarrel, Prop::Round, "InsertRifleRound"},
    {Style::RifleBreakActionShotgun, Style::RifleBreakActionShotgun, Prop::Round, "InsertShotgunShell"},
    {Style::GrenadeLauncherBreakAction, Style::GrenadeLauncherGM94, Prop::Round, "InsertGrenade", HideRound::OnInsert},
    {Style::HeavyWeaponTankCannon, Style::HeavyWeaponTankCannon, Prop::Round, "InsertTankShell", HideRound::WhenHandMovesAway},
    {Style::UnderBarrelM203, Style::UnderBarrelM203, Prop::Round, "InsertGrenade", HideRound::OnInsert},
    {Style::UnderBarrelGP25, Style::UnderBarrelGP25, Prop::Round, "InsertGrenadeVOG25", HideRound::OnInsert},
    {Style::UnderBarrelMasterKey, Style::UnderBarrelMasterKey, Prop::Round, "InsertShotgunShell", HideRound::WhenHandMovesAway},
    {Style::None, Style::None, Prop::None},
    {Style::RocketLauncherDisposable, Style::RocketLauncherDisposable, Prop::None},
    {Style::ShotgunSpas12, Style::ShotgunSpas12, Prop::None},    // its shells are in the left hand: see `HandProps::Update`
};

/// Returns what the hand holds when a weapon with this reload style is reloaded: a magazine, unless `PropsByStyle` contains the style.
StyleProps PropsOf(Style style)
{
    for (const auto& row : PropsByStyle) {
        if (style >= row.First && style <= row.Last)
            return row;
    }
    return {style, style, Prop::Magazine};
}

/// Shows and hides the props in the hands of a figure that is reloading.
class HandProps {
public:
    explicit HandProps(HumanoidBaseController& humanoid) : m_Humanoid(humanoid), m_Weapon(*humanoid.m_ReloadWeapon) {}

    /// Shows or hides the prop that belongs to the weapon's reload style.
    void Update(Moment moment) const
    {
        const auto& leftHand = m_Humanoid.m_LeftHandReloadItemsTransform;
        const auto& rightHand = m_Humanoid.m_RightHandReloadItemsTransform;
        const bool isVisible = moment == Moment::TakeProp;
        const Style style = m_Weapon.m_CharacterWeaponReloadAnimationType;
        if (style == Style::ShotgunSpas12) {    // the only style with shells in the left hand
            if (moment != Moment::HandMovesAway)
                SetPropVisible(leftHand, "InsertShotgunShell", isVisible);
            return;
        }
        // A pump-action grenade launcher is reloaded like a shotgun, but the hand holds a grenade.
        if (m_Weapon.m_OverrideAmmoType == OverrideAmmoType::Grenade && moment != Moment::HandMovesAway) {
            SetPropVisible(rightHand, "InsertGrenade", isVisible);
            return;
        }
        const auto props = PropsOf(style);
        switch (props.Kind) {
        case Prop::None: break;
        case Prop::Round:
            if (ChangesRound(moment, props.HideAt))
                SetPropVisible(rightHand, props.RoundName, isVisible);
            break;
        case Prop::Speedloader: UpdateSpeedloader(moment); break;
        case Prop::Magazine: UpdateMagazine(m_Humanoid.m_RightHandReloadItemsMags, moment); break;
        case Prop::LeftMagazine: UpdateMagazine(m_Humanoid.m_LeftHandReloadItemsMags, moment); break;
        }
    }

private:
    static bool ChangesRound(Moment moment, HideRound hideAt)
    {
        switch (moment) {
        case Moment::TakeProp: return true;
        case Moment::InsertProp: return hideAt != HideRound::WhenHandMovesAway;
        case Moment::HandMovesAway: return hideAt != HideRound::OnInsert;
        }
        return false;
    }

    static void SetPropVisible(const Ref<SceneObject>& hand, std::string_view propName, bool isVisible)
    {
        if (!hand)
            return;
        if (const auto prop = hand->Find(propName))
            prop->SetActive(isVisible);
        if (isVisible)
            hand->SetActive(true);
    }

    /// The rounds disappear when they are inserted, the empty speedloader when the hand moves away from the weapon.
    void UpdateSpeedloader(Moment moment) const
    {
        const auto* weapon = m_Humanoid.CurrentWeapon();
        if (!weapon)
            return;
        const char* roundsName = nullptr;
        if (weapon->m_WeaponType == WeaponType::Shotgun)
            roundsName = "Speedloader/Shells";
        else if (weapon->m_WeaponType == WeaponType::Revolver)
            roundsName = "Speedloader/PistolRounds";
        else
            return;
        const auto& rightHand = m_Humanoid.m_RightHandReloadItemsTransform;
        const bool isVisible = moment == Moment::TakeProp;
        if (moment != Moment::InsertProp)
            SetPropVisible(rightHand, "Speedloader", isVisible);
        SetPropVisible(rightHand, roundsName, isVisible);
    }

    /// Shows or hides the magazine in a hand. `magazines`: the parent of the magazines of all weapons, which are named after their weapons.
    void UpdateMagazine(const Ref<SceneObject>& magazines, Moment moment) const
    {
        if (!magazines || moment == Moment::InsertProp)
            return;
        const bool isVisible = moment == Moment::TakeProp;
        if (isVisible) {
            Utils::HideAllChildren(*magazines);
            if (const auto magazine = magazines->Find(m_Weapon.m_WeaponName))
                magazine->SetActive(true);
            else
                Log::Error("Invalid Weapon Name: " + m_Weapon.m_WeaponName);
        }
        magazines->SetActive(isVisible);
    }

    HumanoidBaseController& m_Humanoid;
    const WeaponBase& m_Weapon;
};

/// Shows or hides the rocket in the hand, if the weapon is a Carl Gustaf launcher.
void SetCarlGustafRocketVisible(HumanoidBaseController& humanoid, bool isVisible)
{
    const auto& weapon = *humanoid.m_ReloadWeapon;
    const auto& magazines = humanoid.m_RightHandReloadItemsMags;
    if (weapon.m_CharacterWeaponReloadAnimationType != Style::RocketLauncherCarlGustaf || !magazines)
        return;
    if (const auto rocket = magazines->Find(weapon.m_WeaponName + "/Picture"))
        rocket->SetActive(isVisible);
}

/// Most events are ignored unless the weapon is reloading, because an animation may still raise them after its reload was cancelled.
enum class Handled { WhileReloading, Always };

/// An event of the reload animations, and the function that handles it on the weapon.
struct ReloadEvent {
    const char* Name;
    void (WeaponEffects::*WeaponHandler)();    // null: the event only changes the props in the hands
    Handled When = Handled::WhileReloading;
};

constexpr ReloadEvent ReloadEvents[] = {
    {"OnWeaponCylinderOpened", &WeaponEffects::OnCylinderOpened},
    {"OnSubWeaponCylinderOpened", &WeaponEffects::OnCylinderOpened},
    {"OnWeaponCaseEjected", &WeaponEffects::OnCaseEject},
    {"OnWeaponCylinderRotated", &WeaponEffects::OnCylinderRotated},
    {"OnWeaponMagOut", &WeaponEffects::OnMagOut},
    {"OnWeaponMagIn", &WeaponEffects::OnMagIn},
    {"OnWeaponCylinderClosed", &WeaponEffects::OnCylinderClosed, Handled::Always},
    {"OnSubWeaponCylinderClosed", &WeaponEffects::OnCylinderClosed, Handled::Always},
    {"OnWeaponMagShow", nullptr},
    {"OnWeaponMagHide", nullptr},
    {"OnWeaponMagAttached", &WeaponEffects::OnMagAttached},
    {"OnWeaponMagDetached", &WeaponEffects::OnMagDetached},
    {"OnWeaponBoltPulled", &WeaponEffects::OnBoltPulled},
    {"OnWeaponBoltForwarded", &WeaponEffects::OnBoltForwarded},
    {"OnWeaponPumped", &WeaponEffects::OnPumped},
    {"OnWeaponShow", &WeaponEffects::OnWeaponShow, Handled::Always},
    {"OnWeaponHide", &WeaponEffects::OnWeaponHide, Handled::Always},
    {"OnWeaponBulletsShow", &WeaponEffects::OnBulletsShow},
    {"OnWeaponBulletsHide", &WeaponEffects::OnBulletsHide},
};

/// Handles an event of a reload animation: shows or hides the prop in the hand, then passes the event on to the weapon.
void HandleReloadEvent(HumanoidBaseController& humanoid, const ReloadEvent& event)
{
    const auto& weapon = humanoid.m_ReloadWeapon;
    if (!weapon)
        return;
    const bool wasReloadCancelled = !weapon->m_Reloading;
    if (wasReloadCancelled && event.When == Handled::WhileReloading)
        return;
    const std::string_view name = event.Name;
    if (name == "OnWeaponMagShow")
        HandProps(humanoid).Update(Moment::TakeProp);
    else if (name == "OnWeaponMagIn")
        HandProps(humanoid).Update(Moment::InsertProp);
    else if (name == "OnWeaponMagHide")
        HandProps(humanoid).Update(Moment::HandMovesAway);
    else if (name == "OnWeaponBulletsShow")
        SetCarlGustafRocketVisible(humanoid, true);    // does nothing for other weapons
    else if (name == "OnWeaponBulletsHide")
        SetCarlGustafRocketVisible(humanoid, false);
    if (event.WeaponHandler)
        std::invoke(event.WeaponHandler, weapon->Effects());    // `WeaponHandler` is a member function of `WeaponEffects`
}
}

void ReloadProps::SubscribeToReloadEvents(HumanoidBaseController& humanoid)
{
    const auto animator = humanoid.GetInChildren<Animator>();
    if (!animator)
        return;
    for (const auto& event : ReloadEvents)
        animator->OnEvent(event.Name).Add(&humanoid, [&humanoid, &event] { HandleReloadEvent(humanoid, event); });
}

/// Hides the props in the hands and shows all parts of the weapon again. Doesn't change the reload itself.
void ReloadProps::Cancel(HumanoidBaseController& humanoid)
{
    const auto weapon = humanoid.m_ReloadWeapon;
    if (!weapon)
        return;
    humanoid.m_ReloadWeapon = nullptr;
    humanoid.HideReloadItems();
    weapon->Effects().OnWeaponShow();
    weapon->Effects().ResetMagazine();
}
}
