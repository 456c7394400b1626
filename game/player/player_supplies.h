#pragma once

#include "engine/room/network_component.h"
#include "game/kinds/equipment.h"
#include "game/online/quota.h"

class Sprite;

namespace Korvane {
class PlayerController;
struct PlayerKit;

/// The grenades, mines and healing items that a player carries. The first item of each list is used first.
class PlayerSupplies : public NetworkComponent {
public:
    PlayerSupplies();

    Ref<Sprite> m_GrenadeSprite;    // the grenade in the hand during a throw; set in `content/templates`
    int m_MaxGrenades = 2, m_MaxHealItems = 2;
    bool m_ConsumeGrenade = true;    // false: throwing uses up no grenades

    const std::vector<Equipment>& Grenades() const { return m_Grenades; }
    const std::vector<Equipment>& HealItems() const { return m_HealItems; }
    void AddGrenade(Equipment grenade) { m_Grenades.push_back(grenade); }
    void AddHealItem(Equipment item) { m_HealItems.push_back(item); }
    void DropAll()
    {
        m_Grenades.clear();
        m_HealItems.clear();
    }
    /// Fills both lists with what the kit contains, at the start of each life.
    void Reset(const PlayerKit& kit);

    /// Throws or lays down the first grenade of the list, if possible.
    void ThrowGrenade();
    /// Starts the throw of any grenade. Takes nothing from the list.
    void StartThrow(Equipment grenade, Vec2 direction, float damage, float radius);
    void StopThrow();
    bool IsThrowingGrenade() const { return m_CoThrowGrenade.IsRunning(); }
    /// Whether the character can start a throw. It needs a weapon in hand, because the weapon decides the animation.
    bool CanThrow() const;
    /// Uses the first healing item of the list, if the health isn't full.
    void UseHealItem();

private:
    void OnCreate() override;
    Routine CoThrowGrenade(Equipment grenade, Vec2 direction, float damage, float radius);
    void CreateGrenade(int16_t grenade, Vec2 from, Vec2 force, float damage, float radius, float stunSecondsOrBurningDamage);
    void PlayThrowSound(Vec2 from);
    void ProcessOverHeal();

    Ref<PlayerController> m_Player;
    std::vector<Equipment> m_Grenades, m_HealItems;
    RoutineHandle m_CoThrowGrenade;
    Quota m_Thrown, m_Mines;    // thrown grenades and laid mines that still exist; only used on the master
};
}
