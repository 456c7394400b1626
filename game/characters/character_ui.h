#pragma once

#include "engine/drawing/world_label.h"
#include "engine/room/network_component.h"

#include <string>

namespace Korvane::Weapon {
class WeaponBase;
}

namespace Korvane {
/// `All` shows the rounds in the magazine and the reserve ammo, `CurrentAmmoOnly` only the magazine.
enum class AmmoTextFormat : int { All = 0, CurrentAmmoOnly = 1 };

/// The display that follows a character: the ammo of the weapon, and a progress bar while it reloads.
class CharacterUI : public NetworkComponent {
public:
    // Set in `content/templates`. All of them may be missing.
    Ref<SceneObject> m_Canvas;
    Ref<WorldBar> m_ReloadProgress;
    Ref<WorldLabel> m_AmmoText;

    void Show();
    void Hide();
    void SetAmmoText(const Weapon::WeaponBase& weapon, AmmoTextFormat format);
    static std::string GetAmmoText(const Weapon::WeaponBase& weapon, AmmoTextFormat format);
    static std::string GetAmmoTextWithSubWeapon(const Weapon::WeaponBase& weapon, AmmoTextFormat format);

    /// Starts the reload bar on all machines. It fills in `reloadTime` seconds and then disappears.
    void DisplayReloadUI(float reloadTime);
    /// Hides the reload bar on all machines.
    void HideReloadUI();

private:
    void OnCreate() override;
    void OnEnable() override { HideReloadUIInternal(); }
    void DisplayReloadUIInternal(float reloadTime);
    void HideReloadUIInternal();
    Routine CoAnimateReloadUI(float reloadTime);

    RoutineHandle m_CoAnimateReloadUI;
};
}
