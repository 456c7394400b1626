#pragma once

#include "engine/room/network_component.h"
#include "engine/sound/sound.h"
#include "game/kinds/perk_type.h"
#include "game/kinds/pooled_object.h"
#include "game/weapons/blast.h"

namespace Korvane::Weapon {
/// What a player leaves behind that goes off once: each grenade and each mine. The master decides when and whom it reaches;
/// everybody sees it.
class Explosive : public NetworkComponent, public IPooledObject {
public:
    Blast m_Blast;                // whom it hits is set by the template
    float m_BurningDamage = 0;    // a tick, of those kinds that set somebody on fire
    float m_StunTime = 5;         // seconds at the centre of a flash

    /// By whoever throws or lays it.
    void Arm(int attackerViewID, float damage, float radius);
    /// Does nothing on a copy, and nothing a second time.
    void Explode();

    /// An effect that lasts so long, and its sound.
    static void ShowEffect(std::string_view pool, Vec2 position, float seconds, const Sound& sound);

protected:
    void OnCreate() override;
    void OnEnable() override;

    /// What it does to those around it.
    virtual void Burst(Vec2 center) = 0;
    /// What everybody sees and hears.
    virtual void ExplodeVFX(Vec2 position) = 0;

    /// The player who threw it has reached the top of this perk, and perks count.
    bool IsThrowerPrivileged(PerkType perk) const;

    // Parts of what is seen and heard.
    static void Shake(Vec2 position);
    /// Shakes the ground, and those who listen hear it.
    void Resound(Vec2 position);

private:
    bool m_Destroyed = false;
};
}
