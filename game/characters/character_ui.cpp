#include "game/characters/character_ui.h"

#include "game/weapons/weapon_base.h"

namespace Korvane {
using Weapon::WeaponBase;
using Weapon::WeaponType;

void CharacterUI::OnCreate()
{
    Receive("DisplayReloadUIInternal", &CharacterUI::DisplayReloadUIInternal, From::Owner);
    Receive("HideReloadUIInternal", &CharacterUI::HideReloadUIInternal, From::Owner);
}

void CharacterUI::Show()
{
    if (m_Canvas)
        m_Canvas->SetActive(true);
}

void CharacterUI::Hide()
{
    if (m_Canvas)
        m_Canvas->SetActive(false);
}

/// Returns the rounds in the magazine, for example "30". With `All`, the reserve follows: "30 / 90".
std::string CharacterUI::GetAmmoText(const WeaponBase& weapon, AmmoTextFormat format)
{
    const auto magazine = std::to_string(weapon.m_CurrentAmmoInClip);
    const auto reserve = std::to_string(weapon.m_CurrentAmmo);    // the ammo that isn't in the magazine
    switch (format) {
    case AmmoTextFormat::All: return magazine + " / " + reserve;
    case AmmoTextFormat::CurrentAmmoOnly: return magazine;
    }
    throw Error("Invalid AmmoTextFormat: " + std::to_string(static_cast<int>(format)));
}

/// Returns the ammo of the weapon and of the one under its barrel, if it has one, for example "30 / 90 | GRN: 1 / 5".
std::string CharacterUI::GetAmmoTextWithSubWeapon(const WeaponBase& weapon, AmmoTextFormat format)
{
    const std::string text = GetAmmoText(weapon, format);
    const auto* subWeapon = weapon.m_SubWeapon.Get();
    if (!subWeapon)
        return text;
    const char* label = "SUB";
    if (subWeapon->m_WeaponType == WeaponType::GrenadeLauncher)
        label = "GRN";
    else if (subWeapon->m_WeaponType == WeaponType::Shotgun)
        label = "SHT";
    return text + " | " + label + ": " + GetAmmoText(*subWeapon, format);
}

void CharacterUI::SetAmmoText(const WeaponBase& weapon, AmmoTextFormat format)
{
    const std::string text = GetAmmoTextWithSubWeapon(weapon, format);
    if (m_AmmoText && text != m_AmmoText->Text())
        m_AmmoText->SetText(text);
}

void CharacterUI::DisplayReloadUI(float reloadTime)
{
    DisplayReloadUIInternal(reloadTime);
    Send("DisplayReloadUIInternal", To::Others, reloadTime);
}

void CharacterUI::HideReloadUI()
{
    HideReloadUIInternal();
    Send("HideReloadUIInternal", To::Others);
}

void CharacterUI::DisplayReloadUIInternal(float reloadTime)
{
    m_CoAnimateReloadUI.Stop();
    if (m_ReloadProgress && Object().IsActive())
        m_CoAnimateReloadUI = Start(CoAnimateReloadUI(reloadTime));
}

void CharacterUI::HideReloadUIInternal()
{
    m_CoAnimateReloadUI.Stop();
    if (m_ReloadProgress)
        m_ReloadProgress->SetVisible(false);
}

/// Fills the reload bar within `reloadTime` seconds, then hides it.
Routine CharacterUI::CoAnimateReloadUI(float reloadTime)
{
    const double start = Time::Now();
    m_ReloadProgress->SetVisible(true);
    float progress = 0;
    while (progress < 1) {
        m_ReloadProgress->m_Fill = progress;
        co_await NextFrame();
        progress = static_cast<float>(Time::Now() - start) / reloadTime;
    }
    m_ReloadProgress->SetVisible(false);
}
}
