#pragma once

#include "engine/drawing/drawing.h"
#include "game/frame/singletons.h"
#include "game/kinds/ability_type.h"
#include "game/kinds/equipment.h"
#include "game/kinds/perk_type.h"

/// The small pictures that stand for a kind of thing: perks, abilities, a thrown grenade, a quick or slow network.
class SpriteManager : public PersistentManager<SpriteManager> {
public:
    Drawing GetPerkIcon(Korvane::PerkType type) const;
    Drawing GetInGamePerkIcon(Korvane::PerkType type) const;
    Drawing GetAbilityIcon(Korvane::AbilityType type) const;
    Drawing GetInGameAbilityIcon(Korvane::AbilityType type) const;

    /// As it lies in the hand; none for the two explosions that nobody throws.
    Drawing GetGrenadeSprite(Korvane::Equipment grenadeType) const;
    /// As it is carried. What is no shield is logged and shows the ballistic one.
    Drawing GetShieldSprite(Korvane::Equipment shieldType) const;

    /// How good a network delay is; in milliseconds.
    Drawing GetPingIcon(int ping) const;

    // What a guard's mood looks like above his head.
    Drawing StealthStatusIconLook() const { return Drawing("icons/stealth_look"); }
    Drawing StealthStatusIconFound() const { return Drawing("icons/stealth_found"); }
};
