#include "game/player/perk_ability_base.h"

#include "game/battle/in_game_ui_manager.h"
#include "game/player/player_controller.h"

#include <algorithm>

namespace Korvane {
void PerkAbilityBase::OnStart()
{
    auto& player = *Get<PlayerController>();
    player.ForceInitialize();    // first of all he gets his kit
    if (player.m_Kit.Has(m_Perk))
        SetUp(player.m_Kit);
}

/// Not while he waits for his friends: what he sets up would stay behind when he is flown to the fight. It begins with his weapons.
void PerkAbilityBase::UsePerkAbility()
{
    const auto& player = *Get<PlayerController>();
    if (player.CurrentWeapon() && !IsResting() && (m_MaxHave == 0 || m_Have > 0))
        Use(player.m_Kit);
}

void PerkAbilityBase::Rest(float seconds)
{
    InGameUIManager::Instance().DisplayPerkAbilityCooldown(seconds);
    m_CoRest.Stop();
    m_CoRest = Start(CoRest(seconds));
}

Routine PerkAbilityBase::CoRest(float seconds) { co_await Seconds(seconds); }

void PerkAbilityBase::SetStock(int count, float replenishSeconds)
{
    m_Have = m_MaxHave = count;
    m_ReplenishTime = replenishSeconds;
    InGameUIManager::Instance().SetPerkAbilityButtonCount(count);
}

void PerkAbilityBase::TakeOne()
{
    InGameUIManager::Instance().SetPerkAbilityButtonCount(--m_Have);
    CallLater(m_ReplenishTime, [this] {
        m_Have = std::min(m_Have + 1, m_MaxHave);
        InGameUIManager::Instance().SetPerkAbilityButtonCount(m_Have);
    });
}
}
