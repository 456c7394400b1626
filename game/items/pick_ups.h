#pragma once

#include "game/items/item_base.h"
#include "game/kinds/equipment.h"
#include "game/kinds/items.h"

namespace Korvane::Item {
/// Gives the local player ammo for both weapons.
class ItemAmmo : public ItemBase {
    bool OnPickup() override;
};

/// Repairs the player's armor: less on higher difficulties, and not at all on the highest.
class ItemArmor : public ItemBase {
public:
    float m_Amount = 100;    // points of armor on the difficulty `Normal`

private:
    bool OnPickup() override;
};

/// Heals the player: less on higher difficulties, and not at all on the highest.
class ItemMedikit : public ItemBase {
public:
    float m_Amount = 25;    // points of health on the difficulty `Normal`

private:
    bool OnPickup() override;
};

class ItemFullMedikit : public ItemBase {
    bool OnPickup() override;
};

class ItemGrenade : public ItemBase {
public:
    Equipment m_GrenadeType = Equipment::Grenade_Frag;

private:
    bool OnPickup() override;
};

class ItemCash : public ItemBase {
    bool OnPickup() override;
};

class ItemHalloweenSoul : public ItemBase {
    bool OnPickup() override;
};

/// A gift of the Christmas event. It vanishes as soon as it appears if the player already has all gifts that one day allows.
class ItemChristmasGiftbox : public ItemBase {
    void OnPooledObjectAfterActive() override;
    bool OnPickup() override;
};
}
