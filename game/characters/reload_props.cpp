#include "game/characters/reload_props.h"

#include "engine/core/log.h"
#include "engine/motion/animator.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/frame/utils.h"
#include "game/weapons/weapon_effects.h"

namespace Korvane {
using Weapon::OverrideAmmoType;
using Weapon::WeaponBase;
using Weapon::WeaponEffects;
using Weapon::WeaponType;
using Style = CharacterWeaponReloadAnimationType;

namespace {
/// What a reload puts into the hand.
enum class Prop { None, Magazine, LeftMagazine, Speedloader, One };

struct StyleProps {
    Style First, Last;    // of a run of styles
    Prop What;
    const char* Name = "";    // the child of the right hand's holder, for `One`
    bool GoesIn = true;       // hidden when it is in the weapon
    bool IsPutAway = true;    // hidden when the hand leaves
};

constexpr StyleProps Table[] = {
    {Style::Revolver, Style::Revolver, Prop::Speedloader},
    {Style::RevolverAmmoInsert, Style::RevolverAmmoEjectAndInsert, Prop::One, "InsertPistolRound"},
    {Style::RevolverBreakAction, Style::RevolverRifle, Prop::Speedloader},
    {Style::ShotgunAmmoInsert, Style::ShotgunAmmoEjectAndInsert, Prop::One, "InsertShotgunShell"},
    {Style::ShotgunBullpupAmmoInsert, Style::ShotgunBullpupAmmoInsert, Prop::One, "InsertShotgunShell", true, false},
    {Style::ShotgunBreakAction, Style::ShotgunBreakActionTripleBarrel, Prop::One, "InsertShotgunShell"},
    {Style::ShotgunBreakActionRifle, Style::ShotgunBreakActionRifle, Prop::One, "InsertRifleRound"},
    {Style::ShotgunLeverActionAmmoInsert, Style::ShotgunLeverActionAmmoInsert, Prop::One, "InsertShotgunShell", true, false},
    {Style::ShotgunNS2000, Style::ShotgunNS2000, Prop::One, "InsertShotgunShell", true, false},
    {Style::RifleLeverActionAmmoInsert, Style::RifleLeverActionAmmoInsert, Prop::One, "InsertRifleRound", true, false},
    {Style::RifleM1Garand, Style::RifleM1Garand, Prop::LeftMagazine},
    {Style::RifleBreakAction, Style::RifleBreakActionDoubleBarrel, Prop::One, "InsertRifleRound"},
    {Style::RifleBreakActionShotgun, Style::RifleBreakActionShotgun, Prop::One, "InsertShotgunShell"},
    {Style::GrenadeLauncherBreakAction, Style::GrenadeLauncherGM94, Prop::One, "InsertGrenade", true, false},
    {Style::HeavyWeaponTankCannon, Style::HeavyWeaponTankCannon, Prop::One, "InsertTankShell", false, true},
    {Style::UnderBarrelM203, Style::UnderBarrelM203, Prop::One, "InsertGrenade", true, false},
    {Style::UnderBarrelGP25, Style::UnderBarrelGP25, Prop::One, "InsertGrenadeVOG25", true, false},
    {Style::UnderBarrelMasterKey, Style::UnderBarrelMasterKey, Prop::One, "InsertShotgunShell", false, true},
    {Style::None, Style::None, Prop::None},
    {Style::RocketLauncherDisposable, Style::RocketLauncherDisposable, Prop::None},
    {Style::ShotgunSpas12, Style::ShotgunSpas12, Prop::None},    // loaded with the left hand, below
};

/// All other styles change a magazine.
StyleProps PropsOf(Style style)
{
    for (const auto& row : Table) {
        if (style >= row.First && style <= row.Last)
            return row;
    }
    return {style, style, Prop::Magazine};
}

enum class Moment { Show, GoesIn, PutAway };

class Hands {
public:
    explicit Hands(HumanoidBaseController& humanoid) : m_Humanoid(humanoid), m_Weapon(*humanoid.m_ReloadWeapon) {}

    void At(Moment moment) const
    {
        const Style style = m_Weapon.m_CharacterWeaponReloadAnimationType;
        if (style == Style::ShotgunSpas12) {
            if (moment != Moment::PutAway)
                Switch(m_Humanoid.m_LeftHandReloadItemsTransform, "InsertShotgunShell", moment == Moment::Show);
            return;
        }
        if (m_Weapon.m_OverrideAmmoType != OverrideAmmoType::None && moment != Moment::PutAway) {    // whatever its hands do
            if (m_Weapon.m_OverrideAmmoType == OverrideAmmoType::Grenade)
                Switch(m_Humanoid.m_RightHandReloadItemsTransform, "InsertGrenade", moment == Moment::Show);
            return;
        }
        const auto props = PropsOf(style);
        if ((moment == Moment::GoesIn && !props.GoesIn) || (moment == Moment::PutAway && !props.IsPutAway))
            return;
        const bool shows = moment == Moment::Show;
        switch (props.What) {
        case Prop::None: return;
        case Prop::One: return Switch(m_Humanoid.m_RightHandReloadItemsTransform, props.Name, shows);
        case Prop::Speedloader: return SwitchSpeedloader(moment);
        case Prop::Magazine: return SwitchMagazine(m_Humanoid.m_RightHandReloadItemsMags, moment);
        case Prop::LeftMagazine: return SwitchMagazine(m_Humanoid.m_LeftHandReloadItemsMags, moment);
        }
    }

private:
    static void Switch(const Ref<SceneObject>& holder, std::string_view prop, bool shows)
    {
        if (const auto found = holder ? holder->Find(prop) : nullptr)
            found->SetActive(shows);
        if (holder && shows)
            holder->SetActive(true);
    }

    void SwitchSpeedloader(Moment moment) const
    {
        const auto* held = m_Humanoid.CurrentWeapon();
        const char* rounds = held && held->m_WeaponType == WeaponType::Shotgun    ? "Speedloader/Shells"
                             : held && held->m_WeaponType == WeaponType::Revolver ? "Speedloader/PistolRounds"
                                                                                  : nullptr;
        if (!rounds)
            return;
        if (moment != Moment::GoesIn)
            Switch(m_Humanoid.m_RightHandReloadItemsTransform, "Speedloader", moment == Moment::Show);
        Switch(m_Humanoid.m_RightHandReloadItemsTransform, rounds, moment == Moment::Show);
    }

    void SwitchMagazine(const Ref<SceneObject>& holder, Moment moment) const
    {
        if (!holder || moment == Moment::GoesIn)
            return;
        if (moment == Moment::Show) {
            Utils::HideAllChildren(*holder);
            if (const auto magazine = holder->Find(m_Weapon.m_WeaponName))
                magazine->SetActive(true);
            else
                Log::Error("Invalid Weapon Name: " + m_Weapon.m_WeaponName);
        }
        holder->SetActive(moment == Moment::Show);
    }

    HumanoidBaseController& m_Humanoid;
    const WeaponBase& m_Weapon;
};

/// One moment of a reload: what the weapon does, and whether only while it is reloading. A late moment of a reload that
/// was broken off must not change anything.
struct Step {
    const char* Event;
    void (WeaponEffects::*Tell)();    // none: only the hand moves
    bool NeedsReload = true;
};

constexpr Step Steps[] = {
    {"OnWeaponCylinderOpened", &WeaponEffects::OnCylinderOpened},
    {"OnSubWeaponCylinderOpened", &WeaponEffects::OnCylinderOpened},
    {"OnWeaponCaseEjected", &WeaponEffects::OnCaseEject},
    {"OnWeaponCylinderRotated", &WeaponEffects::OnCylinderRotated},
    {"OnWeaponMagOut", &WeaponEffects::OnMagOut},
    {"OnWeaponMagIn", &WeaponEffects::OnMagIn},
    {"OnWeaponCylinderClosed", &WeaponEffects::OnCylinderClosed, false},
    {"OnSubWeaponCylinderClosed", &WeaponEffects::OnCylinderClosed, false},
    {"OnWeaponMagShow", nullptr},
    {"OnWeaponMagHide", nullptr},
    {"OnWeaponMagAttached", &WeaponEffects::OnMagAttached},
    {"OnWeaponMagDetached", &WeaponEffects::OnMagDetached},
    {"OnWeaponBoltPulled", &WeaponEffects::OnBoltPulled},
    {"OnWeaponBoltForwarded", &WeaponEffects::OnBoltForwarded},
    {"OnWeaponPumped", &WeaponEffects::OnPumped},
    {"OnWeaponShow", &WeaponEffects::OnWeaponShow, false},
    {"OnWeaponHide", &WeaponEffects::OnWeaponHide, false},
    {"OnWeaponBulletsShow", &WeaponEffects::OnBulletsShow},
    {"OnWeaponBulletsHide", &WeaponEffects::OnBulletsHide},
};
}

void ReloadProps::Listen(HumanoidBaseController& humanoid)
{
    const auto animator = humanoid.GetInChildren<Animator>();
    if (!animator)
        return;
    for (const auto& step : Steps) {
        animator->OnEvent(step.Event).Add(&humanoid, [&humanoid, &step] {
            if (!humanoid.m_ReloadWeapon || (step.NeedsReload && !humanoid.m_ReloadWeapon->m_Reloading))
                return;
            const std::string_view event = step.Event;
            if (event == "OnWeaponMagShow")
                Hands(humanoid).At(Moment::Show);
            else if (event == "OnWeaponMagIn")
                Hands(humanoid).At(Moment::GoesIn);
            else if (event == "OnWeaponMagHide")
                Hands(humanoid).At(Moment::PutAway);
            if (step.Tell)
                (humanoid.m_ReloadWeapon->Effects().*step.Tell)();
        });
    }
}

void ReloadProps::BreakOff(HumanoidBaseController& humanoid)
{
    const auto weapon = std::exchange(humanoid.m_ReloadWeapon, nullptr);
    if (!weapon)
        return;
    humanoid.HideReloadItems();
    weapon->Effects().OnWeaponShow();
    weapon->Effects().ResetMagazine();
}
}
