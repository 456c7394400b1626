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

namespace Korvane::WaveDefenseShop {
namespace {
constexpr float RepairDistance = 1.5f, RepairTime = 0.5f;    // units, seconds
constexpr float SentryGunReach = 13;                         // units
}

void ConstructionShop::OnCreate()
{
    SharedGoodsShop::OnCreate();
    m_Site = Get<BuildingSite>();
    m_Site->OnDestroyed().Add(this, &ConstructionShop::HandleDestroyed);
}

// What it sells.

std::string ConstructionShop::GetShopText() const
{
    const auto& texts = LanguageManager::Data().waveDefenseShop;
    if (!Construction())
        return GetOffer(GetTexts().Build);
    return GetObjection().empty() ? GetOffer(texts.upgrade) : texts.maxLevel;
}

std::string ConstructionShop::GetTagText() const
{
    return Construction() ? FormatText("Lv{0}. {1}", m_Level, GetTexts().Name) : GetShopText();
}

std::string ConstructionShop::GetObjection() const
{
    const bool isAtItsBest = Construction() && m_Level >= WaveDefense::Instance().MaxConstructionLevel();
    return isAtItsBest ? LanguageManager::Data().waveDefenseShop.maxLevel : "";
}

// Building, on the master.

void ConstructionShop::Provide()
{
    if (Construction())
        return Raise();
    auto& construction = Build(Object().Position());
    m_Site->Put(construction, m_LeftDirection);
    SetCost(2 * InitialCost);
    while (m_Level < m_PreviousLevel)    // it comes back as good as it was
        Raise();
}

void ConstructionShop::Raise()
{
    ++m_Level;
    SetCost((m_Level + 1) * InitialCost);
    auto& health = Construction()->Health();
    health.SetMaxValue(health.MaxValue() + GetUpgradeHealth());
    health.Heal(PlayerController::Instance()->ViewId(), GetUpgradeHealth(), HealthHealType::Unknown);
    Upgrade(*Construction());
}

void ConstructionShop::HandleDestroyed()
{
    m_PreviousLevel = std::exchange(m_Level, 1);
    SetCost(InitialCost);
}

// Mending.

void ConstructionShop::OnFrame()
{
    SharedGoodsShop::OnFrame();
    if (IsMaster())
        Repair();
}

void ConstructionShop::Repair()
{
    const auto players = InGameManager::Instance().GetAlivePlayers();
    const auto helper =
        std::ranges::find_if(players, [this](const auto& player) { return player->GetDistance(Object().Position()) <= RepairDistance; });
    const bool isRepairing = Construction() && !Construction()->Health().FullHealth() && helper != players.end();
    m_Site->ShowRepair(isRepairing);
    m_RepairTimeCounter = isRepairing ? m_RepairTimeCounter + Time::Delta() : 0;
    if (m_RepairTimeCounter < RepairTime)
        return;
    m_RepairTimeCounter = 0;
    Construction()->Health().Heal((*helper)->ViewId(), m_RepairAmount * static_cast<float>(m_Level), HealthHealType::Unknown);
}

void ConstructionShop::WriteState(StateWriter& state)
{
    state.Write(m_Level);
    state.Write(m_PreviousLevel);
    state.Write(Cost());
}

void ConstructionShop::ReadState(StateReader& state)
{
    m_Level = state.Read<int>();
    m_PreviousLevel = state.Read<int>();
    SetCost(state.Read<int>());
}

// A barricade.

ConstructionShop::Texts WaveDefenseBarricadeShop::GetTexts() const
{
    const auto& texts = LanguageManager::Data().waveDefenseShop;
    return {texts.buildBarricade, texts.barricade};
}

BaseCharacterController& WaveDefenseBarricadeShop::Build(Vec2 place)
{
    auto& barricade = InGameUnitManager::Instance().SpawnAlly("AllyBarricade", place);
    barricade.Health().Initialize(&barricade, WaveDefense::Instance().GetSetup().BarricadeHealth);
    return barricade;
}

float WaveDefenseBarricadeShop::GetUpgradeHealth() const { return WaveDefense::Instance().GetSetup().BarricadeUpgradeHealth; }

// A sentry gun.

ConstructionShop::Texts WaveDefenseSentryGunShop::GetTexts() const
{
    const auto& texts = LanguageManager::Data().waveDefenseShop;
    return {texts.buildSentryGun, texts.sentryGun};
}

BaseCharacterController& WaveDefenseSentryGunShop::Build(Vec2 place)
{
    const auto& setup = WaveDefense::Instance().GetSetup();
    auto unit = Units::Vehicle(UnitTeam::Ally, "SentryGun", place, setup.SentryGunHealth, Scaled::AttackDistance(SentryGunReach));
    unit.Damage = setup.SentryGunDamage;
    auto& gun = Units::SpawnVehicle(unit);
    gun.CurrentWeapon()->ResetFireLock();
    return gun;
}

void WaveDefenseSentryGunShop::Upgrade(BaseCharacterController& construction)
{
    construction.CurrentWeapon()->m_Damage += WaveDefense::Instance().GetSetup().SentryGunUpgradeDamage;
}

float WaveDefenseSentryGunShop::GetUpgradeHealth() const { return WaveDefense::Instance().GetSetup().SentryGunUpgradeHealth; }
}
