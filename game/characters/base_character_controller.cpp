#include "game/characters/base_character_controller.h"

#include "engine/core/random.h"
#include "engine/drawing/limb.h"
#include "engine/drawing/sprite.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/sound/audio_source.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/armor.h"
#include "game/characters/authority.h"
#include "game/characters/character_ui.h"
#include "game/characters/hit_vfx.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"
#include "game/weapons/weapon_effects.h"
#include "game/weapons/weapon_mask.h"

namespace Korvane {
namespace {
constexpr float DroppedWeaponSeconds = 10;    // how long the weapon of a dead character lies on the ground
constexpr float MaxItemOffset = 1;            // units to the left or right, at random
constexpr float ItemJumpImpulse = 5;          // upwards

/// Whether `object` is `ancestor` itself or somewhere below it.
bool IsWithin(const SceneObject& object, const SceneObject* ancestor)
{
    for (const SceneObject* current = &object; current; current = current->Parent()) {
        if (current == ancestor)
            return true;
    }
    return false;
}
}

Health& BaseCharacterController::Health() const { return *Cached(m_Health); }
Armor* BaseCharacterController::Armor() const { return Cached(m_Armor).Get(); }
::Body& BaseCharacterController::Body() const { return *Cached(m_Body); }
CharacterUI& BaseCharacterController::CharacterUI() const { return *Cached(m_CharacterUI); }
HitVFX& BaseCharacterController::HitVFX() const { return *Cached(m_HitVFX); }
::AudioSource& BaseCharacterController::AudioSource() const { return *Cached(m_AudioSource); }

bool BaseCharacterController::IsReloading() const { return m_CurrentWeapon && m_CurrentWeapon->m_Reloading; }

void BaseCharacterController::OnCreate()
{
    Receive("GiveBoost", &BaseCharacterController::GiveBoost,
            [this](int sender) { return IsMine() && Authority::IsOwnerOrMaster(*this, sender); });
    Receive("SyncBleedingEdge", &BaseCharacterController::SyncBleedingEdge, From::Owner);
    Receive("SpawnItem", &BaseCharacterController::SpawnItem, From::Master);
}

/// Prepares the character for its first life. Later calls do nothing.
void BaseCharacterController::ForceInitialize()
{
    if (m_Initialized)
        return;
    m_Initialized = true;
    if (HasControl()) {    // this machine owns the character; the master owns all that no player controls
        if (m_DeadCollider)
            m_DeadCollider->SetEnabled(false);    // the collider of the corpse
        SubscribeToHealth();
        if (Armor()) {
            // `Armor` calls this function to find out how many points a hit costs.
            Armor()->m_ArmorParameterFunction = [this](const Weapon::DamageInfo& hit) { return CalculateArmorDamage(hit); };
        }
    }
    OnInitialize();
}

void BaseCharacterController::OnEnable()
{
    // A character that is enabled again begins a new life. It may not be initialized yet: on a slow machine, the message of its death can
    // arrive before its first frame.
    if (m_Initialized || Health().Dead())
        BeginNewLife();
}

/// Resets the character when it is taken from the pool again, or when a player respawns.
void BaseCharacterController::BeginNewLife()
{
    CharacterUI().Show();
    EnableColliders();
    Health().Initialize(this, Health().MaxValue());
    if (HasControl()) {
        SubscribeToHealth();
        m_Boosts.clear();
    }
    m_BleedingEdgeHit = false;    // removes the mark through which some players do more damage
    OnReinitialize();             // derived classes reset their own state
    OnAfterReinitialize();        // for what needs the state of all derived classes
}

/// Subscribes to hits, death and healing. Removes its own listeners first, because a character that returned to its pool alive is still
/// subscribed.
void BaseCharacterController::SubscribeToHealth()
{
    auto& health = Health();
    health.OnHit().Remove(this, &BaseCharacterController::HandleHit);
    health.OnDead().Remove(this, &BaseCharacterController::HandleDead);
    health.OnHeal().Remove(this, &BaseCharacterController::HandleHeal);
    health.OnHit().Add(this, &BaseCharacterController::HandleHit);
    health.OnDead().Add(this, &BaseCharacterController::HandleDead);
    health.OnHeal().Add(this, &BaseCharacterController::HandleHeal);
    // `Health` calls this function to reduce the damage of a hit by the character's protections.
    health.m_HealthParameterFunction = [this](const Weapon::DamageInfo& hit) { return CalculateHealthDamage(hit); };
}

/// Starts boosts, which are bonuses for some seconds. The lists are parallel: the type, the amount and the duration of each boost.
void BaseCharacterController::GiveBoost(std::vector<uint8_t> types, std::vector<float> amounts, std::vector<float> times)
{
    if (types.size() != amounts.size() || types.size() != times.size()) {
        Log::Warning("Ignored boosts: the lists of types, amounts and times differ in length");
        return;
    }
    if (Authority::TryForwardToOwner(*this, "GiveBoost", types, amounts, times))
        return;
    for (size_t i = 0; i < types.size(); ++i) {
        auto& boost = m_Boosts[types[i]];
        boost.Expiry.Stop();    // the new boost replaces one of the same type
        boost.Amount = amounts[i];
        boost.Expiry = Start(CoRemoveBoostAfter(types[i], times[i]));
    }
}

Routine BaseCharacterController::CoRemoveBoostAfter(uint8_t type, float seconds)
{
    co_await Seconds(seconds);
    m_Boosts.erase(type);
}

float BaseCharacterController::GetBoost(BoostType type) const
{
    const auto boost = m_Boosts.find(static_cast<uint8_t>(type));
    return boost == m_Boosts.end() ? 0 : boost->second.Amount;
}

/// Makes the weapon the current one, attaches it to the hand and prepares it for use, on this machine only.
void BaseCharacterController::PickupWeapon(Weapon::WeaponBase& weapon)
{
    weapon.Initialize();    // does nothing unless the weapon has just come from its pool
    m_CurrentWeapon = weapon;
    weapon.CancelDestroy();              // otherwise, a weapon picked up from the ground would disappear after some seconds
    weapon.Effects().ResetMagazine();    // shows the magazine, which a cancelled reload may have hidden
    weapon.TurnOnGadgets();              // shows the beam of a laser sight
    if (auto* humanoid = As<HumanoidBaseController>())
        humanoid->HideReloadItems();
    weapon.Effects().ResetSpritePosition();
    // The mask says which layers the shots hit. The shots of a healing weapon hit the character's own side.
    const bool isHealingWeapon = weapon.m_WeaponType == Weapon::WeaponType::HealingWeapon;
    weapon.SetShootingMask(isHealingWeapon ? Weapon::WeaponMask::GetHealingMask(*this) : Weapon::WeaponMask::GetShootingMask(*this));
    weapon.SetOwner(Object());
    AttachWeapon(weapon);
    OnWeaponPickUp(weapon);
}

void BaseCharacterController::AttachWeapon(Weapon::WeaponBase& weapon)
{
    weapon.DisablePhysics();
    weapon.Object().SetParent(m_WeaponHolder.Get());
    weapon.m_ShootPoint = m_ShootPoint;
    weapon.Object().SetLocalPose({});
}

/// Lets go of the weapon in the hand and ends its reload. Must only be called while the character holds a weapon.
void BaseCharacterController::DropCurrentWeapon()
{
    auto& weapon = *m_CurrentWeapon;
    OnWeaponDrop(weapon);
    m_OnWeaponDropped.Raise(weapon);
    if (const auto animator = weapon.Get<Animator>())
        animator->SetTrigger("Reset");    // the moving parts of the weapon go back to their places
    if (weapon.Object().IsActive())       // false if the weapon has already returned to its pool
        weapon.DetachFromOwner();
    weapon.StopReload();
    weapon.RemoveAllListeners();    // also those of others; only `OnBeforeDestroy` keeps its listeners
    m_CurrentWeapon = nullptr;
}

void BaseCharacterController::FireCurrentWeapon()
{
    if (m_CurrentWeapon)
        m_CurrentWeapon->Fire();
}

void BaseCharacterController::FireCurrentGadgetWeapon()
{
    if (m_CurrentWeapon && m_CurrentWeapon->m_SubWeapon)
        m_CurrentWeapon->m_SubWeapon->Fire();
}

void BaseCharacterController::ReloadCurrentWeapon()
{
    if (m_CurrentWeapon)
        m_CurrentWeapon->Reload();
}

/// Handles a hit on a computer-controlled character. Ignores damage without an attacker.
void BaseCharacterController::HandleHit(Korvane::Health&, const Weapon::DamageInfo& damageInfo)
{
    const bool isComputerControlled = As<PlayerController>() == nullptr;
    const bool hasAttacker = damageInfo.AttackerViewID != 0;
    if (!isComputerControlled || !hasAttacker)
        return;
    TryMarkForMoreDamage(damageInfo.AttackerViewID);
    const float distanceFromMuzzleOrExplosion = damageInfo.DamageGiverDistance;
    OnHit(damageInfo.DamageType, damageInfo.Damage, distanceFromMuzzleOrExplosion);
}

/// Marks this character if the attacker is a player with a marksman's rifle and the privilege `MarkedDamage`, which a perk gives at its
/// highest level and tier. Players with this privilege do more damage to marked characters.
void BaseCharacterController::TryMarkForMoreDamage(int attackerViewID)
{
    const auto identity = NetworkIdentity::Find(attackerViewID);
    const auto attacker = identity ? identity->Get<PlayerController>() : nullptr;
    const auto* weapon = attacker ? attacker->CurrentWeapon() : nullptr;
    const bool usesMarksmansRifle = weapon && weapon->m_WeaponType == Weapon::WeaponType::DMR;
    if (usesMarksmansRifle && PrivilegeBonusOf(identity->Owner(), PerkStat::MarkedDamage) > 0)
        Send("SyncBleedingEdge", To::All);    // sets the mark on all machines
}

void BaseCharacterController::HandleHeal(Korvane::Health&, int healerViewID, HealthHealType healType, float amount)
{
    OnHeal(healerViewID, healType, amount);
}

/// Called on the owner's machine when the character has died. Removes its listeners and drops its weapon.
void BaseCharacterController::HandleDead(Korvane::Health& health, int, Weapon::DamageType damageType, float damageGiverDistance)
{
    OnBeforeDead();
    health.OnHit().Remove(this, &BaseCharacterController::HandleHit);
    health.OnDead().RemoveAll();    // all listeners still hear of this death, but not of the next one
    health.OnHeal().Remove(this, &BaseCharacterController::HandleHeal);
    CharacterUI().Hide();
    DisableColliders();
    if (m_CurrentWeapon) {
        const bool disappearsAfterDrop = m_CurrentWeapon->m_DestroyOnThrow;
        if (disappearsAfterDrop)
            m_CurrentWeapon->QueueDestroy(DroppedWeaponSeconds);
        DropCurrentWeapon();
    }
    OnDead(damageType, damageGiverDistance);    // the derived class also sends the death to the other machines
}

/// Returns the colliders of the living character, without those of its corpse (`m_DeadCollider`) and of the weapon in its hand. Looks them
/// up only once.
const std::vector<Ref<Collider>>& BaseCharacterController::Colliders()
{
    if (!m_Colliders.empty())
        return m_Colliders;
    const SceneObject* weapon = m_CurrentWeapon ? &m_CurrentWeapon->Object() : nullptr;
    for (const auto& collider : Object().AllInChildren<Collider>()) {
        if (collider != m_DeadCollider && !IsWithin(collider->Object(), weapon))
            m_Colliders.push_back(collider);
    }
    return m_Colliders;
}

void BaseCharacterController::EnableColliders()
{
    for (const auto& collider : Colliders())
        collider->SetEnabled(true);
    if (m_DeadCollider)
        m_DeadCollider->SetEnabled(false);
}

void BaseCharacterController::DisableColliders()
{
    for (const auto& collider : Colliders())
        collider->SetEnabled(false);
    if (m_DeadCollider)
        m_DeadCollider->SetEnabled(true);
}

void BaseCharacterController::ShowSprites(bool visible)
{
    for (const auto& drawing : Object().AllInChildren<Visible>()) {
        if (drawing->As<Sprite>() || drawing->As<Limb>())
            drawing->SetVisible(visible);
    }
}

float BaseCharacterController::GetDistance(Vec2 position) const { return Distance(Object().Position(), position); }

void BaseCharacterController::SpawnItem(std::string itemName, Vec2 position)
{
    const Vec2 offset{Random::Float(-MaxItemOffset, MaxItemOffset), 0};
    auto& item = InGamePoolManager::Instance().Get(itemName, position + offset);
    if (const auto body = item.Get<::Body>())
        body->AddImpulse({0, ItemJumpImpulse});
}

void BaseCharacterController::OnPooledObjectReturn()
{
    m_OnWeaponDropped.RemoveAll();
    Object().SetParent(nullptr);
    // Usually its death has removed the character from this list. But another player's machine can take a living one out of the match, and
    // enemies would gather where it was.
    if (InGameUnitManager::HasInstance())
        InGameUnitManager::Instance().Remove(this);
}

void WhenDead(BaseCharacterController& unit, const Component& listener, std::function<void()> callback)
{
    unit.Health().OnDead().Add(&listener, [callback = std::move(callback)](Health&, int, Weapon::DamageType, float) { callback(); });
}
}
