#pragma once

#include "engine/room/network_component.h"
#include "game/equipment/equipment.h"

namespace Korvane {
/// The rules of the running match.
class GameModeBase : public NetworkComponent {
public:
    /// None in the menus.
    static Ref<GameModeBase> Instance() { return s_Instance; }

    // What counts in this mode.
    virtual bool AllowPerkBonuses() const { return true; }    // perks, privileges and the perk's ability
    virtual bool AllowSkills() const { return true; }
    virtual bool AllowWeaponUpgrades() const { return true; }
    virtual bool AllowCharacterUpgrades() const { return true; }
    virtual bool AllowArmor() const { return true; }
    /// A place to try things, where nothing is earned.
    virtual bool IsSandboxMode() const { return false; }

    /// What the player wears in this place, 1 to 4.
    virtual Equipment GetCharacterGadget(int place) const { return Equipment::None; }
    /// How many of his four places hold a gadget of a kind, named by its first level. Each place takes its own level.
    int CountGadgets(Equipment firstLevel) const;

    bool m_ShouldDecalStay = true;    // blood stays on the walls

protected:
    void OnCreate() override { s_Instance = *this; }

private:
    inline static Ref<GameModeBase> s_Instance;
};
}
