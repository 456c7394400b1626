#pragma once

#include "game/characters/base_character_controller.h"
#include "game/characters/character_movement_controller.h"
#include "game/characters/cosmetic_controller.h"
#include "game/characters/humanoid_animation_controller.h"
#include "game/online/sync_transform.h"

#include <optional>

namespace Korvane {
class HumanoidBaseController;

/// Who was hit, on which part, and the way of the shot.
using HumanoidBodyHitEvent = Event<HumanoidBaseController&, Collider&, Vec2>;
using BodyAmputationEvent = Event<const std::string&>;

/// How one limb comes off.
struct AmputateMap {
    std::string Part;            // the limb's joint, and its collider
    std::string Redirect;        // or the part that comes off instead
    std::string BodyPartName;    // the pool of the piece that flies away; may be empty
    std::string ReplaceName;     // the pool of what is left on the joint; may be empty
};

/// The jointed figure: it turns, carries a shield, shows what its hands hold, dies and loses limbs.
class HumanoidBaseController : public BaseCharacterController {
public:
    // Set by the template.
    Ref<SceneObject> m_MeshRoot;    // the figure; its parent turns
    Ref<SceneObject> m_ExplosionPoint;
    std::vector<AmputateMap> m_AmputatedMaps;
    Ref<SceneObject> m_BallisticShield;
    Ref<SceneObject> m_HolsteredBallisticShield;
    Ref<SceneObject> m_LeftHandReloadItemsTransform, m_RightHandReloadItemsTransform;    // cartridges, a speedloader
    Ref<SceneObject> m_LeftHandReloadItemsMags, m_RightHandReloadItemsMags;              // a magazine for each weapon

    CharacterMovementController& CharacterController() const { return *Cached(m_MovementController); }
    Korvane::HumanoidAnimationController& HumanoidAnimationController() const { return *Cached(m_AnimationController); }
    /// None on a figure without gear.
    Ref<Korvane::CosmeticController> CosmeticController() const { return Get<Korvane::CosmeticController>(); }
    Ref<Multiplayer::SyncTransform> SyncTransform() const { return Get<Multiplayer::SyncTransform>(); }

    /// Faces left, and right again.
    void Flip();
    void Unflip();

    bool HasBallisticShield() const { return m_HasBallisticShield; }
    void SetHasBallisticShield(bool hasShield) { Send("SyncBallisticShield", To::All, hasShield); }

    /// The hands and the muzzle of a figure go where this weapon has them.
    static void PlaceHands(SceneObject& weaponHolder, const Weapon::WeaponBase& weapon);

    /// Moves him there for everybody.
    virtual void Teleport(Vec2 position) = 0;

    HumanoidBodyHitEvent& OnBodyHit() { return m_OnBodyHit; }
    /// Once in a life at most, with the part's name.
    BodyAmputationEvent& OnBodyAmputated() { return m_OnBodyAmputated; }

    void HideReloadItems();

protected:
    void OnCreate() override;
    void OnInitialize() override;
    void OnReinitialize() override;
    void OnAfterReinitialize() override;
    void OnWeaponPickUp(Weapon::WeaponBase& weapon) override;
    void OnHeal(int healerViewID, HealthHealType healType, float amount) override;
    void OnDead(Weapon::DamageType damageType, float damageGiverDistance) override;
    float CalculateHealthDamage(const Weapon::DamageInfo& hit) override;
    virtual void SyncDead(bool carnage, std::string amputatedPartName);
    virtual void SyncBallisticShield(bool hasShield);

private:
    void HandleBodyHit(HumanoidBaseController& humanoid, Collider& part, Vec2 direction);
    void RecordHit(std::string name, Vec2 direction);
    void HearOfHit(std::string name, Vec2 direction);
    void ExplodeBody();
    void PlayDead(const std::string& amputatedPartName);
    void Amputate(const AmputateMap& map);
    SceneObject& GenerateAmputatedBodyPart(const std::string& partName, Vec2 position, Turn rotation, Vec2 force);
    const AmputateMap* FindAmputateMap(std::string_view part) const;
    void ShowLimb(std::string_view part, bool visible);

    std::optional<std::string> m_LastHitPart;    // the limb that may come off; "" if the hit was elsewhere, none before the first hit
    Vec2 m_LastHitDirection;
    bool m_WasHitByFriend = false;    // last, as far as the master has heard
    std::vector<Ref<SceneObject>> m_ReplacedBodyParts;
    bool m_HasBallisticShield = false;
    HumanoidBodyHitEvent m_OnBodyHit;
    BodyAmputationEvent m_OnBodyAmputated;
    mutable Ref<CharacterMovementController> m_MovementController;
    mutable Ref<Korvane::HumanoidAnimationController> m_AnimationController;
};
}
