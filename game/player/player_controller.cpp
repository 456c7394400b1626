#include "game/player/player_controller.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/drawing/world_label.h"
#include "engine/physics/body.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/armor.h"
#include "game/frame/dependency_controller.h"
#include "game/frame/global_data.h"

namespace Korvane {
namespace {
constexpr float RespawnInvulnerability = 5, LongestLeap = 0.8f, ShortestLeap = 0.3f;    // seconds
constexpr float BunnyHopStep = 0.01f;                                                  // seconds a level
constexpr float FugitiveStep = 0.015f, SurvivalInstinctStep = 0.025f;                  // of his speed, a level
constexpr float LastQuarter = 0.25f;                                                   // of his health
constexpr float MoonSlowness = 0.8f;
constexpr float KillRecovery = 5, EnergyAbsorptionStep = 2.5f;                         // points
constexpr float ScavengedShare = 0.1f;                                                 // of a pick-up

int SkillLevel(Skill skill) { return InGameManager::Instance().GetSkillLevel(skill); }
}

void PlayerController::OnCreate()
{
    Base::OnCreate();
    Receive("SetFlipped", &PlayerController::SetFlipped, From::Owner);
    Receive("SyncAltWeapon", &PlayerController::SyncAltWeapon, From::Owner);
    Receive("CreateGrenade", &PlayerController::CreateGrenade, From::Owner);
    Receive("SetGrenadeExploded", &PlayerController::SetGrenadeExploded, From::Master);
    Receive("GiveAmmo", &PlayerController::GiveAmmo, From::Master);
    Receive("ProcessKill", &PlayerController::ProcessKill, From::Master);
}

void PlayerController::OnInitialize()
{
    if (IsMine())
        s_Instance = *this;
    Base::OnInitialize();
    Start(CoWaitDependencies());
}

Routine PlayerController::CoWaitDependencies()
{
    co_await DependencyController::WaitUntilLoaded<InGameInputManager, InGameUIManager, InGameUnitManager>();
    if (IsMine()) {
        DependencyController::SetLoaded("PlayerController", DependencyType::Local);
        m_DependenciesLoaded = true;
    }
    co_await DependencyController::WaitUntilLoaded<InGameManager>();
    Bind();
}

/// Makes him ready to fight, at the start and after each death.
void PlayerController::Bind()
{
    if (IsMine()) {
        m_Stamina = m_MaxStamina;
        m_LeapingEndTime = std::max(LongestLeap - BunnyHopStep * static_cast<float>(SkillLevel(Skill::BunnyHop)), ShortestLeap);
    }
    Body().SetKinematic(!IsMine());
    Body().SetGravityScale(IsMine() ? 1 : 0);
    m_IsThrowingGrenade = m_Leaping = false;
    if (m_WeaponName)
        m_WeaponName->SetVisible(false);
    auto& allies = InGameUnitManager::Instance().SpawnedAllies();
    if (std::find(allies.begin(), allies.end(), this) == allies.end())
        allies.emplace_back(*this);
    InGameManager::Instance().AddPlayer(OwnerNumber(), *this);
}

void PlayerController::SetControllable()
{
    if (Health().Dead())
        throw Error("Can't control the dead.");
    m_Control = true;
}

void PlayerController::OnFrame()
{
    if (!IsMine() || !m_DependenciesLoaded || !m_Control)
        return;
    auto& input = InGameInputManager::Instance();
    HandleLeapInput();
    m_Leaping ? HandleLeapMovement() : Walk();
    if (input.Is(BattleInput::Reload))
        CheckReload();
    if (input.Is(BattleInput::SwitchWeapon))
        SwitchWeapon();
    if (input.Is(BattleInput::Grenade))
        ThrowGrenade();
    if (input.Is(BattleInput::Heal))
        UseHealItem();
    if (input.Is(BattleInput::SwapWeapon))
        SwapWeapon();
    m_Crouching = !input.Is(BattleInput::Sprint) && input.Is(BattleInput::Crouch);
    HumanoidAnimationController().SetCrouching(m_Crouching);
    UpdateStamina();
}

void PlayerController::OnPhysicsStep()
{
    if (!IsMine() || !CurrentWeapon() || !InGameManager::HasInstance())
        return;
    float speed = m_Movement;
    if (IsReloading()) {
        speed += speed * static_cast<float>(SkillLevel(Skill::Fugitive)) * FugitiveStep;
        if (Health().Value() <= Health().MaxValue() * LastQuarter)
            speed += speed * static_cast<float>(SkillLevel(Skill::SurvivalInstinct)) * SurvivalInstinctStep;
    }
    CharacterController().Move(InGameEnvironmentManager::IsMoon() ? speed * MoonSlowness : speed, false);
}

void PlayerController::OnLateFrame()
{
    if (Health().Dead())
        return;
    if (IsMine() && m_DependenciesLoaded)
        HandleFireInput();
    ShowFacing();
}

void PlayerController::SetInvulnerable(float seconds) { m_InvulnerableUntil = Time::Now() + static_cast<double>(seconds); }

float PlayerController::CalculateHealthDamage(const NetworkIdentity* attacker, float value, Weapon::DamageType damageType)
{
    return Time::Now() < m_InvulnerableUntil ? 0 : Base::CalculateHealthDamage(attacker, value, damageType);
}

void PlayerController::OnBeforeDead()
{
    if (const Ref held = CurrentWeapon()) {
        DropCurrentWeapon();
        held->DestroyImmediate();
    }
    if (const auto holstered = std::exchange(m_AltWeapon, nullptr))
        holstered->DestroyImmediate();
}

void PlayerController::OnDead(Weapon::DamageType damageType, float damageGiverDistance)
{
    Base::OnDead(damageType, damageGiverDistance);
    SetUncontrollable();
}

void PlayerController::SyncDead(bool carnage, std::string amputatedPartName)
{
    Base::SyncDead(carnage, std::move(amputatedPartName));
    std::erase(InGameUnitManager::Instance().SpawnedAllies(), this);
}

void PlayerController::RespawnSinglePlayer(Vec3 place)
{
    Teleport(place);
    Health().Initialize(this, Health().MaxValue());
    BeginNewLife();
    Bind();
    if (Armor())
        Armor()->SetValue(Armor()->MaxValue());
    SetControllable();
    SetInvulnerable(RespawnInvulnerability);
}

void PlayerController::Teleport(Vec3 position)
{
    Object().SetPosition(position);
    SyncTransform()->Teleport(position);
    m_OnTeleport.Raise(position);
}

/// He has killed: his perk learns from it, and his skills pay.
void PlayerController::ProcessKill(int weaponViewID, uint8_t weaponType, std::vector<int> killed)
{
    if (Health().Dead())
        return;
    const auto identity = NetworkIdentity::Find(weaponViewID);
    const auto weapon = identity ? identity->Get<Weapon::WeaponBase>() : nullptr;
    const int count = static_cast<int>(killed.size());
    if (weapon && weapon->IsPerkWeapon())
        InGameManager::Instance().m_PerkBonusEXP += count;
    InGameManager::IncreaseKillCount(static_cast<Weapon::WeaponType>(weaponType), count);
    const int vampire = SkillLevel(Skill::Vampire), armorSteal = SkillLevel(Skill::ArmorSteal);
    const int scavenger = SkillLevel(Skill::Scavenger), absorption = SkillLevel(Skill::EnergyAbsorption);
    const bool isGrenade = static_cast<Weapon::WeaponType>(weaponType) == Weapon::WeaponType::HandGrenade;
    for (int i = 0; i < count; ++i) {
        if (vampire > 0 && Random::Int(0, 100) <= vampire)
            Health().Heal(ViewId(), KillRecovery, HealthHealType::SkillVampire);
        if (armorSteal > 0 && Armor() && Random::Int(0, 100) <= armorSteal)
            Armor()->Repair(ViewId(), KillRecovery, ArmorRepairType::SkillArmorSteal);
        if (auto* held = CurrentWeapon(); held && held->CanPickupAmmo() && Random::Int(0, 100) < scavenger)
            held->m_CurrentAmmo += static_cast<int>(static_cast<float>(held->m_PickupAmmo) * ScavengedShare);
        if (isGrenade && absorption > 0)
            Health().Heal(ViewId(), EnergyAbsorptionStep * static_cast<float>(absorption * count), HealthHealType::SkillEnergyAbsorption);
    }
}
}
