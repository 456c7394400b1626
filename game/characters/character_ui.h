#pragma once

#include "engine/drawing/world_label.h"
#include "engine/room/network_component.h"

#include <string>

namespace Korvane::Weapon {
class WeaponBase;
}

namespace Korvane {
/// `All` shows the clip and the reserve.
enum class AmmoTextFormat : int { All = 0, CurrentAmmoOnly = 1 };

/// What floats with a character: the rounds of his weapon, and how far a reload has come.
class CharacterUI : public NetworkComponent {
public:
    // Set by the template. All of them may be missing.
    Ref<SceneObject> m_Canvas;
    Ref<WorldBar> m_ReloadProgress;
    Ref<WorldLabel> m_AmmoText;

    void Show();
    void Hide();
    void SetAmmoText(const Weapon::WeaponBase& weapon, AmmoTextFormat format);
    /// Of the weapon alone, and with what hangs below its barrel.
    static std::string GetAmmoText(const Weapon::WeaponBase& weapon, AmmoTextFormat format);
    static std::string GetWholeAmmoText(const Weapon::WeaponBase& weapon, AmmoTextFormat format);

    /// Here and for the other players.
    void DisplayReloadUI(float reloadTime);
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
