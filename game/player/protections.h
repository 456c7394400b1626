#pragma once

#include "engine/room/network_component.h"
#include "game/kinds/skill.h"

#include <set>

namespace Korvane {
class PlayerController;
namespace Weapon {
struct DamageInfo;
}

/// What saves the player when things go badly: two devices that work once a match, a blast around him, and the skills of
/// survival. He says when he was hurt.
class Protections : public NetworkComponent {
public:
    void HandleHit(const Weapon::DamageInfo& damageInfo);
    void HandleArmorHit(float damage);
    /// With his life ends what was under way. What works once a match stays used.
    void EndLife();

    /// Heals him in place of the hit that would have killed him. False: he has no device, or it is used.
    bool ActivateRealityBackupDevice();
    bool IsTitaniumVestActive() const;
    bool IsMorphineAdministered() const;
    /// From 0 to 10: more with each hit, one less with each second without.
    int AdaptationTokens() const;

    /// A fire where he has burnt somebody. The master makes it.
    void CreateInfernoExplosion(int attackedViewID, int killedViewID, float burningDamage);

private:
    void OnCreate() override;
    float UseOnce(Skill skill);
    void ActivateTitaniumVest();
    void ApplyAdaptationSkill();
    void SetAdrenalineHealTrigger();
    void SetAutoRepairTrigger();
    void CreateReactiveArmorExplosion(Vec2 position);

    Ref<PlayerController> m_Player;
    std::set<Skill> m_UsedSkills;
    bool m_RealityBackupDeviceUsed = false, m_TitaniumVestUsed = false;
    // On the master: each blast has its one cause.
    bool m_ReactiveArmorUsed = false;
    std::set<int> m_Burst;                              // whom he has burnt, by their ids
    double m_TitaniumVestEnd = 0, m_MorphineEnd = 0;    // on the game's clock
    int m_AdaptationTokens = 0;                         // after the last hit ...
    double m_AdaptationTime = 0;                        // ... which was then
    int m_AdrenalineHeal = 0, m_AutoRepair = 0;         // delayed calls
};
}
