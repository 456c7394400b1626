#include "game/modes/defense/construction_shops.h"

#include "engine/core/text_format.h"
#include "engine/core/time.h"
#include "game/ai/vehicle_base.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/language_manager.h"
#include "game/modes/defense/wave_defense.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

namespace Korvane::WaveDefenseShop {
namespace {
constexpr float RepairDistance = 1.5f;           // units
constexpr float RepairInterval = 0.5f;           // seconds
constexpr float SentryGunAttackDistance = 13;    // units
}

void ConstructionShop::OnCreate()
{
    SharedGoodsShop::OnCreate();
    m_Site = Get<BuildingSite>();
    m_Site->OnDestroyed().Add(this, &ConstructionShop::HandleDestroyed);
}

std::string ConstructionShop::GetShopText() const
{
    const auto& texts = LanguageManager::Data().waveDefenseShop;
    if (!Construction())
        return GetOffer(GetTexts().Build);
    return GetUnavailableReason().empty() ? GetOffer(texts.upgrade) : texts.maxLevel;
}

std::string ConstructionShop::GetTagText() const
{
    return Construction() ? FormatText("Lv{0}. {1}", m_Level, GetTexts().Name) : GetShopText();
}

std::string ConstructionShop::GetUnavailableReason() const
{
    const bool isMaxed = Construction() && m_Level >= WaveDefense::Instance().MaxConstructionLevel();
    return isMaxed ? LanguageManager::Data().waveDefenseShop.maxLevel : "";
}

// Building and upgrading, on the master.

/// Upgrades the building, or builds it if there is none.
void ConstructionShop::Provide()
{
    if (Construction()) {
        IncreaseLevel();
        return;
    }
    auto& construction = Build(Object().Position());
    const bool facesLeft = m_LeftDirection;
    m_Site->SetConstruction(construction, facesLeft);
    constexpr int CostOfLevel2 = 2 * InitialCost;
    SetCost(CostOfLevel2);                     // the next purchase raises the building to level 2
    while (m_Level < m_LevelOfLastBuilding)    // a rebuilt building gets its former level back, which raises the price again
        IncreaseLevel();
}

/// Raises the building's level by one, which adds health and damage. The price of the next level is higher.
void ConstructionShop::IncreaseLevel()
{
    ++m_Level;
    SetCost((m_Level + 1) * InitialCost);    // `WriteState` sends the level and the price to the other machines
    auto& health = Construction()->Health();
    health.SetMaxValue(health.MaxValue() + GetUpgradeHealth());
    const int healer = PlayerController::Instance()->ViewId();    // the master's player, whoever has bought the upgrade
    health.Heal(healer, GetUpgradeHealth(), HealthHealType::Unknown);
    RaiseDamage(*Construction());    // only sentry guns have a weapon
}

/// The next building costs as much as the first one, but `Provide` raises it to the level of the destroyed one.
void ConstructionShop::HandleDestroyed()
{
    m_LevelOfLastBuilding = m_Level;
    m_Level = 1;
    SetCost(InitialCost);
}

void ConstructionShop::OnFrame()
{
    SharedGoodsShop::OnFrame();
    if (IsMaster())
        Repair();
}

/// Restores some health of a damaged building at each interval while a player stands near it.
void ConstructionShop::Repair()
{
    const auto players = InGameManager::Instance().GetAlivePlayers();
    const auto isNear = [this](const auto& player) { return player->GetDistance(Object().Position()) <= RepairDistance; };
    const auto repairer = std::ranges::find_if(players, isNear);
    const bool isDamaged = Construction() && !Construction()->Health().IsFull();
    const bool isRepairing = isDamaged && repairer != players.end();
    m_Site->SetRepairing(isRepairing);
    if (!isRepairing) {
        m_RepairTimeCounter = 0;
        return;
    }
    m_RepairTimeCounter += Time::Delta();
    if (m_RepairTimeCounter < RepairInterval)
        return;
    m_RepairTimeCounter = 0;
    const float amount = m_RepairAmount * static_cast<float>(m_Level);
    Construction()->Health().Heal((*repairer)->ViewId(), amount, HealthHealType::Unknown);    // there is no type for repairs
}

void ConstructionShop::WriteState(StateWriter& state)
{
    state.Write(m_Level);
    state.Write(m_LevelOfLastBuilding);
    state.Write(Cost());
}

void ConstructionShop::ReadState(StateReader& state)
{
    m_Level = state.Read<int>();
    m_LevelOfLastBuilding = state.Read<int>();
    SetCost(state.Read<int>());
}

ConstructionShop::Texts WaveDefenseBarricadeShop::GetTexts() const
{
    const auto& texts = LanguageManager::Data().waveDefenseShop;
    return {texts.buildBarricade, texts.barricade};
}

BaseCharacterController& WaveDefenseBarricadeShop::Build(Vec2 position)
{
    auto& barricade = InGameUnitManager::Instance().SpawnAlly("AllyBarricade", position);
    barricade.Health().Initialize(&barricade, WaveDefense::Instance().GetSetup().BarricadeHealth);
    return barricade;
}

float WaveDefenseBarricadeShop::GetUpgradeHealth() const { return WaveDefense::Instance().GetSetup().BarricadeUpgradeHealth; }

ConstructionShop::Texts WaveDefenseSentryGunShop::GetTexts() const
{
    const auto& texts = LanguageManager::Data().waveDefenseShop;
    return {texts.buildSentryGun, texts.sentryGun};
}

BaseCharacterController& WaveDefenseSentryGunShop::Build(Vec2 position)
{
    const auto& setup = WaveDefense::Instance().GetSetup();
    const float attackDistance = Scaled::AttackDistance(SentryGunAttackDistance);
    // `Units::Vehicle` is for all units with a built-in weapon. This one never moves.
    auto unit = Units::Vehicle(UnitTeam::Ally, "SentryGun", position, setup.SentryGunHealth, attackDistance);
    unit.Damage = setup.SentryGunDamage;
    auto& gun = Units::SpawnVehicle(unit);
    gun.CurrentWeapon()->ResetFireLock();    // so that it can fire immediately
    return gun;
}

void WaveDefenseSentryGunShop::RaiseDamage(BaseCharacterController& construction)
{
    construction.CurrentWeapon()->m_Damage += WaveDefense::Instance().GetSetup().SentryGunUpgradeDamage;
}

float WaveDefenseSentryGunShop::GetUpgradeHealth() const { return WaveDefense::Instance().GetSetup().SentryGunUpgradeHealth; }
}
