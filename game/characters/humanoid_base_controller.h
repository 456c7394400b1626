#pragma once

#include "game/characters/base_character_controller.h"
#include "game/characters/character_movement_controller.h"
#include "game/characters/cosmetic_controller.h"
#include "game/characters/humanoid_animation_controller.h"
#include "game/online/sync_transform.h"

#include <optional>

namespace Korvane {
class HumanoidBaseController;

using HumanoidBodyHitEvent = Event<HumanoidBaseController& /*victim*/, Collider& /*bodyPart*/, Vec2 /*shotDirection*/>;
using BodyAmputationEvent = Event<const std::string& /*bodyPart*/>;

/// A limb, and what happens when it is torn off.
struct AmputateMap {
    std::string Part;           // name of the limb's joint and of its collider
    std::string LostInstead;    // `Part` of the limb that is torn off after a hit on this one; empty if it is this one
    std::string PiecePool;      // name of the pool for the piece that flies away; empty if there is none
    std::string StumpPool;      // name of the pool for the stump that stays on the joint; empty if there is none
};

/// Base class of all characters with a human figure. Turns the figure, shows its shield and the props in its hands, and handles its death
/// and the loss of limbs.
class HumanoidBaseController : public BaseCharacterController {
public:
    // Set in `content/templates`.
    Ref<SceneObject> m_MeshRoot;    // the figure; its parent is mirrored when the figure faces left
    Ref<SceneObject> m_ExplosionPoint;
    std::vector<AmputateMap> m_AmputatedMaps;    // one for each limb that can be hit
    Ref<SceneObject> m_BallisticShield;
    Ref<SceneObject> m_HolsteredBallisticShield;
    Ref<SceneObject> m_LeftHandReloadItemsTransform, m_RightHandReloadItemsTransform;    // parents of the cartridges and the speedloader
    Ref<SceneObject> m_LeftHandReloadItemsMags, m_RightHandReloadItemsMags;    // each has one child for every weapon: its magazine

    CharacterMovementController& CharacterController() const { return *Cached(m_MovementController); }
    Korvane::HumanoidAnimationController& HumanoidAnimationController() const { return *Cached(m_AnimationController); }
    /// Null on a figure without cosmetic items.
    Ref<Korvane::CosmeticController> CosmeticController() const { return Get<Korvane::CosmeticController>(); }
    Ref<Multiplayer::SyncTransform> SyncTransform() const { return Get<Multiplayer::SyncTransform>(); }

    /// Turns the figure to the left.
    void Flip();
    /// Turns the figure to the right.
    void Unflip();

    bool HasBallisticShield() const { return m_HasBallisticShield; }
    void SetHasBallisticShield(bool hasShield) { Send("SyncBallisticShield", To::All, hasShield); }

    /// Moves the points "GripL", "GripR" (where the hands hold a weapon) and "Muzzle" of `weaponHolder` to the places where this weapon has
    /// them. `weaponHolder` is the object of a figure to which weapons are attached.
    static void AlignHandsWithWeapon(SceneObject& weaponHolder, const Weapon::WeaponBase& weapon);

    /// Moves the character to this position on all machines.
    virtual void Teleport(Vec2 position) = 0;

    HumanoidBodyHitEvent& OnBodyHit() { return m_OnBodyHit; }
    /// Raised when the character dies and loses a limb.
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
    void SendHitRecord(Vec2 direction);
    void MakeOthersForgetLastHit();
    void SendLimbDirection();
    void RecordHit(std::string name, Vec2 direction);
    void ReceiveHitRecord(std::string name, Vec2 direction);
    void ExplodeBody();
    void SpillBlood();
    void SplashBlood();
    void ThrowBodyParts(Equipment hat);
    void PlayDead(const std::string& amputatedPartName);
    void LoseLimb(const std::string& hitPart);
    void Amputate(const AmputateMap& lostLimb);
    void ThrowLimb(const AmputateMap& lostLimb, const SceneObject& joint);
    void AttachStump(const AmputateMap& lostLimb, SceneObject& joint);
    void RemoveStumps();
    SceneObject& GenerateAmputatedBodyPart(const std::string& piecePool, Vec2 position, Turn rotation, Vec2 impulse);
    const AmputateMap* FindLostLimb(std::string_view part) const;
    void HideLimb(std::string_view part);

    // The limb that was hit last and may be torn off. Empty string: the last hit was elsewhere. No value: not hit yet.
    std::optional<std::string> m_LastHitPart;
    Vec2 m_LastHitDirection;
    bool m_WasLastHitReceived = false;                    // whether another machine has sent the last hit
    std::vector<Ref<SceneObject>> m_ReplacedBodyParts;    // the stumps that have replaced lost limbs
    bool m_HasBallisticShield = false;
    HumanoidBodyHitEvent m_OnBodyHit;
    BodyAmputationEvent m_OnBodyAmputated;
    mutable Ref<CharacterMovementController> m_MovementController;
    mutable Ref<Korvane::HumanoidAnimationController> m_AnimationController;
};
}
