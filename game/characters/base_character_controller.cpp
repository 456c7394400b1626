#include "game/characters/base_character_controller.h"

#include "engine/core/random.h"
#include "engine/drawing/limb.h"
#include "engine/drawing/sprite.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/sound/audio_source.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/characters/armor.h"
#include "game/characters/authority.h"
#include "game/characters/character_ui.h"
#include "game/characters/hit_vfx.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_effects.h"
#include "game/weapons/weapon_mask.h"

namespace Korvane {
namespace {
constexpr float ThrownWeaponSeconds = 10;    // until a dead holder's weapon goes
constexpr float ItemSpread = 1;              // units to either side
constexpr float ItemJump = 5;                // impulse upwards
}

Health& BaseCharacterController::Health() const { return *Cached(m_Health); }
Armor* BaseCharacterController::Armor() const { return Cached(m_Armor).Get(); }
::Body& BaseCharacterController::Body() const { return *Cached(m_Body); }
CharacterUI& BaseCharacterController::CharacterUI() const { return *Cached(m_CharacterUI); }
HitVFX& BaseCharacterController::HitVFX() const { return *Cached(m_HitVFX); }
::AudioSource& BaseCharacterController::AudioSource() const { return *Cached(m_AudioSource); }

void BaseCharacterController::OnCreate()
{
    Receive("GiveBoost", &BaseCharacterController::GiveBoost,
            [this](int sender) { return IsMine() && Authority::OwnerOrMaster(*this)(sender); });
    Receive("SyncBleedingEdge", &BaseCharacterController::SyncBleedingEdge, From::Owner);
    Receive("SpawnItem", &BaseCharacterController::SpawnItem, From::Master);
}

void BaseCharacterController::ForceInitialize()
{
    if (m_Initialized)
        return;
    m_Initialized = true;
    if (HasControl()) {
        if (m_DeadCollider)
            m_DeadCollider->SetEnabled(false);
        ListenToHealth();
        if (Armor()) {
            Armor()->m_ArmorParameterFunction = [this](const Weapon::DamageInfo& hit) { return CalculateArmorDamage(hit); };
        }
        m_Boosts.clear();
    }
    OnInitialize();
}

void BaseCharacterController::OnEnable()
{
    if (m_Initialized || Health().Dead())    // a slow machine may have heard of a whole life before his first frame
        BeginNewLife();
}

void BaseCharacterController::BeginNewLife()
{
    CharacterUI().Show();
    EnableColliders();
    Health().Initialize(this, Health().MaxValue());
    if (HasControl()) {
        ListenToHealth();
        m_Boosts.clear();
    } else if (m_DeadCollider) {
        m_DeadCollider->SetEnabled(false);
    }
    m_BleedingEdgeHit = false;
    OnReinitialize();
    OnAfterReinitialize();
}

/// One that went back to its pool alive still listens: it must not hear everything twice.
void BaseCharacterController::ListenToHealth()
{
    auto& health = Health();
    health.OnHit().Remove(this, &BaseCharacterController::HandleHit);
    health.OnDead().Remove(this, &BaseCharacterController::HandleDead);
    health.OnHeal().Remove(this, &BaseCharacterController::HandleHeal);
    health.OnHit().Add(this, &BaseCharacterController::HandleHit);
    health.OnDead().Add(this, &BaseCharacterController::HandleDead);
    health.OnHeal().Add(this, &BaseCharacterController::HandleHeal);
    health.m_HealthParameterFunction = [this](const Weapon::DamageInfo& hit) { return CalculateHealthDamage(hit); };
}

void BaseCharacterController::GiveBoost(std::vector<uint8_t> types, std::vector<float> amounts, std::vector<float> times)
{
    if (types.size() != amounts.size() || types.size() != times.size()) {
        Log::Warning("Boosts without as many amounts and times were dropped");
        return;
    }
    if (Authority::Forward(*this, "GiveBoost", types, amounts, times))
        return;
    for (size_t i = 0; i < types.size(); ++i) {
        auto& boost = m_Boosts[types[i]];
        boost.Expiry.Stop();
        boost.Amount = amounts[i];
        boost.Expiry = Start(CoTakeBoost(types[i], times[i]));
    }
}

Routine BaseCharacterController::CoTakeBoost(uint8_t type, float seconds)
{
    co_await Seconds(seconds);
    m_Boosts.erase(type);    // ends with this routine, which has nothing left to do
}

float BaseCharacterController::GetBoost(BoostType type) const
{
    const auto boost = m_Boosts.find(static_cast<uint8_t>(type));
    return boost == m_Boosts.end() ? 0 : boost->second.Amount;
}

void BaseCharacterController::PickupWeapon(Weapon::WeaponBase& weapon)
{
    weapon.Initialize();
    m_CurrentWeapon = weapon;
    weapon.CancelDestroy();
    weapon.Effects().ResetMagazine();
    weapon.TurnOnGadgets();
    if (auto* humanoid = As<HumanoidBaseController>())
        humanoid->HideReloadItems();
    weapon.Effects().ResetSpritePosition();
    const bool heals = weapon.m_WeaponType == Weapon::WeaponType::HealingWeapon;
    weapon.SetShootingMask(heals ? Weapon::WeaponMask::GetHealingMask(*this) : Weapon::WeaponMask::GetShootingMask(*this));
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

void BaseCharacterController::DropCurrentWeapon()
{
    auto& weapon = *m_CurrentWeapon;
    OnWeaponDrop(weapon);
    m_OnWeaponDropped.Raise(weapon);
    if (const auto animator = weapon.Get<Animator>())
        animator->SetTrigger("Reset");
    if (weapon.Object().IsActive())
        weapon.DetachFromOwner();
    weapon.StopReload();
    weapon.RemoveAllListeners();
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

void BaseCharacterController::HandleHit(Korvane::Health&, const Weapon::DamageInfo& damageInfo)
{
    if (As<PlayerController>() || damageInfo.AttackerViewID == 0)
        return;
    MarkBleedingEdge(damageInfo.AttackerViewID);
    OnHit(damageInfo.DamageType, damageInfo.Damage, damageInfo.DamageGiverDistance);
}

/// A privileged marksman's rifle leaves a mark that everybody knows of.
void BaseCharacterController::MarkBleedingEdge(int attackerViewID)
{
    const auto identity = NetworkIdentity::Find(attackerViewID);
    const auto attacker = identity ? identity->Get<PlayerController>() : nullptr;
    const auto* weapon = attacker ? attacker->CurrentWeapon() : nullptr;
    if (weapon && weapon->m_WeaponType == Weapon::WeaponType::DMR && PrivilegeOf(identity->Owner(), PerkStat::MarkedDamage) > 0)
        Send("SyncBleedingEdge", To::All);
}

void BaseCharacterController::HandleHeal(Korvane::Health&, int healerViewID, HealthHealType healType, float amount)
{
    OnHeal(healerViewID, healType, amount);
}

void BaseCharacterController::HandleDead(Korvane::Health& health, int, Weapon::DamageType damageType, float damageGiverDistance)
{
    OnBeforeDead();
    health.OnHit().Remove(this, &BaseCharacterController::HandleHit);
    health.OnDead().RemoveAll();
    health.OnHeal().Remove(this, &BaseCharacterController::HandleHeal);
    CharacterUI().Hide();
    DisableColliders();
    if (m_CurrentWeapon) {
        if (m_CurrentWeapon->m_DestroyOnThrow)
            m_CurrentWeapon->QueueDestroy(ThrownWeaponSeconds);
        DropCurrentWeapon();
    }
    OnDead(damageType, damageGiverDistance);
}

const std::vector<Ref<Collider>>& BaseCharacterController::Colliders()
{
    if (!m_Colliders.empty())
        return m_Colliders;
    const SceneObject* held = m_CurrentWeapon ? &m_CurrentWeapon->Object() : nullptr;
    for (const auto& collider : Object().AllInChildren<Collider>()) {
        bool isWeapon = false;
        for (const SceneObject* at = &collider->Object(); at && held; at = at->Parent())
            isWeapon |= at == held;
        if (collider != m_DeadCollider && !isWeapon)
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
    for (const auto& drawn : Object().AllInChildren<Visible>()) {
        if (drawn->As<Sprite>() || drawn->As<Limb>())
            drawn->SetVisible(visible);
    }
}

float BaseCharacterController::GetDistance(Vec2 position) const { return Distance(Object().Position(), position); }

void BaseCharacterController::SpawnItem(std::string itemName, Vec2 position)
{
    auto& item = InGamePoolManager::Instance().Get(itemName, position + Vec2{Random::Float(-ItemSpread, ItemSpread), 0});
    if (const auto body = item.Get<::Body>())
        body->AddImpulse({0, ItemJump});
}

void BaseCharacterController::OnPooledObjectReturn()
{
    m_OnWeaponDropped.RemoveAll();
    Object().SetParent(nullptr);
}

void WhenDead(BaseCharacterController& unit, const Component& listener, std::function<void()> call)
{
    unit.Health().OnDead().Add(&listener, [call = std::move(call)](Health&, int, Weapon::DamageType, float) { call(); });
}
}
