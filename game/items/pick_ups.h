#pragma once

#include "game/items/item_base.h"
#include "game/kinds/equipment.h"
#include "game/kinds/items.h"

namespace Korvane::Item {
/// For both weapons of the player.
class ItemAmmo : public ItemBase {
    bool OnPickup() override;
};

/// Less of it helps on harder difficulties, and nothing on the last.
class ItemArmor : public ItemBase {
public:
    float m_Amount = 100;

private:
    bool OnPickup() override;
};

class ItemMedikit : public ItemBase {
public:
    float m_Amount = 25;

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

/// A day brings ten; there are no more to find.
class ItemChristmasGiftbox : public ItemBase {
    void OnPooledObjectAfterActive() override;
    bool OnPickup() override;
};
}
