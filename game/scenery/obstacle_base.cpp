#include "game/scenery/obstacle_base.h"

#include "engine/physics/layers.h"
#include "engine/room/network_objects.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/game_settings.h"
#include "game/player/friends_kit.h"

namespace Korvane {
namespace {
/// Only what covers the players is made stronger.
float Reinforced(const SceneObject& obstacle, float points)
{
    if (obstacle.Layer() == Layers::Index("AllyObstacle"))
        return points;
    points += points * MostOfAll([](const PlayerKit& kit) { return kit.Of(Skill::ReinforcedObstacle); });
    const bool isSturdier = InGameManager::Instance().HasAbility(AbilityType::TakeCover);
    return isSturdier ? points + points * GameSettings::AbilityTakeCoverBonusValue : points;
}
}

Health& ObstacleBase::Health() const
{
    if (!m_Health)
        m_Health = Get<Korvane::Health>();
    return *m_Health;
}

void ObstacleBase::OnCreate()
{
    Receive("SetLayer", &ObstacleBase::SetLayerInternal, From::Master);
    Receive("SyncDead", &ObstacleBase::SyncDead, From::Master);
}

void ObstacleBase::OnStart() { Start(CoInitialize()); }

Routine ObstacleBase::CoInitialize()
{
    co_await InGameManager::CoAwaitBegin();
    ForceInitialize();
}

void ObstacleBase::ForceInitialize()
{
    if (!IsMaster() || std::exchange(m_Initialized, true))
        return;
    OverrideHealth(Health().Value());
    Health().OnDead().Add(this, &ObstacleBase::HandleDead);
}

void ObstacleBase::OverrideHealth(float points)
{
    m_OriginalHealth = Reinforced(Object(), points);
    Health().Initialize(nullptr, m_OriginalHealth);
}

/// Back from its pool.
void ObstacleBase::OnEnable()
{
    if (m_Initialized) {
        Health().OnDead().Remove(this, &ObstacleBase::HandleDead);    // one that went unbroken still listens
        Health().OnDead().Add(this, &ObstacleBase::HandleDead);
    }
    Health().Initialize(nullptr, m_Initialized ? m_OriginalHealth : Health().MaxValue());
    OnReinitialize();
}

void ObstacleBase::HandleDead(Korvane::Health& health, int attackerViewID, Weapon::DamageType, float)
{
    health.OnDead().Remove(this, &ObstacleBase::HandleDead);
    OnDead(attackerViewID);
    if (m_DestroyOnDead)
        NetworkObjects::Destroy(Object());
    else
        Send("SyncDead", To::All);
}

void ObstacleBase::SetLayer(int layer)
{
    if (IsMaster())
        Send("SetLayer", To::All, layer);
}

void ObstacleBase::SetLayerInternal(int layer) { Object().SetLayer(layer); }
}
