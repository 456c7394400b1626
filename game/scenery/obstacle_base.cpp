#include "game/scenery/obstacle_base.h"

#include "engine/physics/layers.h"
#include "engine/room/network_objects.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/game_settings.h"
#include "game/player/room_kits.h"

namespace Korvane {
namespace {
constexpr BaseCharacterController* NoCharacter = nullptr;

/// Returns the hit points with the bonuses of skills and abilities. Cover gets these bonuses, explosive barrels don't.
float AddHealthBonuses(const SceneObject& obstacle, float points)
{
    const bool isExplosiveBarrel = obstacle.Layer() == Layers::Index("AllyObstacle");    // no other obstacles are on this layer
    if (isExplosiveBarrel)
        return points;
    const float skillBonus = MaxOfAllPlayers([](const PlayerKit& kit) { return kit.Bonus(Skill::ReinforcedObstacle); });
    points += points * skillBonus;
    if (InGameManager::Instance().HasAbility(AbilityType::TakeCover))
        points += points * GameSettings::AbilityTakeCoverBonusValue;
    return points;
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

/// Sets the hit points and starts to listen for the destruction. Works once, and only on the master.
void ObstacleBase::ForceInitialize()
{
    if (!IsMaster() || m_Initialized)
        return;
    m_Initialized = true;
    const float pointsOfTemplate = Health().Value();
    SetHealthBeforeBonuses(pointsOfTemplate);    // adds the bonuses of the players' skills and abilities
    Health().OnDead().Add(this, &ObstacleBase::HandleDead);
}

void ObstacleBase::SetHealthBeforeBonuses(float points)
{
    m_OriginalHealth = AddHealthBonuses(Object(), points);
    Health().Initialize(NoCharacter, m_OriginalHealth);
}

/// Gives the obstacle its full health, when it is new and whenever it comes back from its pool.
void ObstacleBase::OnEnable()
{
    // On the master, `ForceInitialize` sets `m_Initialized` and `m_OriginalHealth` once the match has begun, and adds `HandleDead` for the
    // first time. Other machines never do this.
    const float fullHealth = m_Initialized ? m_OriginalHealth : Health().MaxValue();
    Health().Initialize(NoCharacter, fullHealth);
    if (m_Initialized) {
        Health().OnDead().Remove(this, &ObstacleBase::HandleDead);    // so that the listener is never added twice
        Health().OnDead().Add(this, &ObstacleBase::HandleDead);
    }
    OnReinitialize();
}

/// Runs on the master when the hit points are used up.
void ObstacleBase::HandleDead(Korvane::Health& health, int attackerViewID, Weapon::DamageType, float)
{
    health.OnDead().Remove(this, &ObstacleBase::HandleDead);    // added again when the pool reuses the obstacle
    OnDead(attackerViewID);                                     // what the derived class does, such as exploding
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
