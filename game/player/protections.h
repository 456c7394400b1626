#pragma once

#include "engine/room/network_component.h"
#include "game/kinds/skill.h"

#include <set>

namespace Korvane {
class PlayerController;
namespace Weapon {
struct DamageInfo;
}

/// Protects the player after hits: with two devices and the reactive armor, which all work once a match, and with skills. It also creates
/// the fire explosions of the `Inferno` privilege.
class Protections : public NetworkComponent {
public:
    // `PlayerController` calls these functions after each hit on the health or the armor.
    void HandleHit(const Weapon::DamageInfo& damageInfo);
    void HandleArmorHit(float damage);
    /// Ends all effects that still run, because the player has died. What works once a match stays used up.
    void EndLife();

    /// Uses the Reality Backup Device, which heals the player instead of a lethal hit. Returns false if there is none or it is used up.
    bool ActivateRealityBackupDevice();
    bool IsTitaniumVestActive() const;
    bool IsMorphineAdministered() const;
    /// Returns the tokens of the `Adaptation` skill, 0 to 10. Each hit that does damage adds one, and each second without
    /// such a hit removes one.
    int AdaptationTokens() const;

private:
    void OnCreate() override;
    float UseOncePerMatch(Skill skill);
    bool TryAdrenalineShot();
    void ActivateTitaniumVest();
    void ApplyAdaptationSkill();
    void SetAdrenalineHealTrigger();
    void SetAutoRepairTrigger();
    void CreateReactiveArmorExplosion(Vec2 position);
    void CreateInfernoExplosion(int attackerViewID, int killedViewID, float burningDamage);

    Ref<PlayerController> m_Player;
    std::set<Skill> m_UsedSkills;
    bool m_RealityBackupDeviceUsed = false, m_TitaniumVestUsed = false;
    // Only used on the master, so that each of these explosions happens once:
    bool m_ReactiveArmorUsed = false;    // whether the reactive armor has exploded
    std::set<int> m_InfernoVictims;      // ids of the killed characters that have exploded

    double m_TitaniumVestEnd = 0, m_MorphineEnd = 0;       // on the clock of `Time::Now`
    int m_AdaptationTokens = 0;                            // number of tokens right after the last hit
    double m_LastDamageAt = 0;                             // time of the last hit, on the clock of `Time::Now`
    int m_AdrenalineHealCall = 0, m_AutoRepairCall = 0;    // numbers of the delayed calls, for `CancelCall`
};
}
