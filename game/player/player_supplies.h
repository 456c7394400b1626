#pragma once

#include "engine/room/network_component.h"
#include "game/kinds/equipment.h"
#include "game/online/quota.h"

class Sprite;

namespace Korvane {
class PlayerController;
struct PlayerKit;

/// What a player carries to throw, to lay down and to heal himself, on his object. The first of each is used first.
class PlayerSupplies : public NetworkComponent {
public:
    PlayerSupplies();

    Ref<Sprite> m_GrenadeSprite;    // in his hand while he throws; set by the template
    int m_MaxGrenades = 2, m_MaxHealItems = 2;
    bool m_ConsumeGrenade = true;

    const std::vector<Equipment>& Grenades() const { return m_Grenades; }
    const std::vector<Equipment>& HealItems() const { return m_HealItems; }
    void AddGrenade(Equipment grenade) { m_Grenades.push_back(grenade); }
    void AddHealItem(Equipment item) { m_HealItems.push_back(item); }
    void DropAll() { m_Grenades.clear(), m_HealItems.clear(); }
    /// Full, for a new life.
    void Reset(const PlayerKit& kit);

    void ThrowGrenade();
    /// Swings his arm, also for a grenade that he doesn't carry in his list.
    void StartThrow(Equipment grenade, Vec2 direction, float damage, float radius);
    void StopThrow();
    bool IsThrowingGrenade() const { return m_CoThrowGrenade.IsRunning(); }
    /// Not the dead, nor who throws already, nor who has no weapon yet: it sets how his arm swings.
    bool CanThrow() const;
    void UseHealItem();

private:
    void OnCreate() override;
    Routine CoThrowGrenade(Equipment grenade, Vec2 direction, float damage, float radius);
    void CreateGrenade(int16_t grenade, Vec2 from, Vec2 force, float damage, float radius, float effect);
    void HearThrow(Vec2 from);
    void ProcessOverHeal();

    Ref<PlayerController> m_Player;
    std::vector<Equipment> m_Grenades, m_HealItems;
    RoutineHandle m_CoThrowGrenade;
    Quota m_Thrown, m_Mines;    // on the master
};
}
