#include "game/player/perk_ability_base.h"

#include "game/battle/in_game_ui_manager.h"
#include "game/player/player_controller.h"

#include <algorithm>

namespace Korvane {
void PerkAbilityBase::OnStart()
{
    auto& player = *Get<PlayerController>();
    player.ForceInitialize();    // sets `m_Kit`
    if (player.m_Kit.Has(m_Perk))
        SetUp(player.m_Kit);
}

/// Uses the ability. Does nothing before the match has begun for the player, during the cooldown, or if the stock is empty.
void PerkAbilityBase::UsePerkAbility()
{
    const auto& player = *Get<PlayerController>();
    const bool hasMatchBegun = player.CurrentWeapon() != nullptr;    // players get their weapons at the beginning
    const bool isOutOfStock = m_MaxStock > 0 && m_Stock <= 0;
    if (hasMatchBegun && !IsOnCooldown() && !isOutOfStock)
        Use(player.m_Kit);
}

void PerkAbilityBase::StartCooldown(float seconds)
{
    InGameUIManager::Instance().DisplayPerkAbilityCooldown(seconds);
    m_CoCooldown.Stop();
    m_CoCooldown = Start(CoCooldown(seconds));
}

Routine PerkAbilityBase::CoCooldown(float seconds) { co_await Seconds(seconds); }

void PerkAbilityBase::SetStock(int count, float replenishSeconds)
{
    m_Stock = count;
    m_MaxStock = count;
    m_ReplenishTime = replenishSeconds;
    InGameUIManager::Instance().SetPerkAbilityButtonCount(count);
}

/// Takes one item from the stock, and replaces it after some time.
void PerkAbilityBase::ConsumeOne()
{
    --m_Stock;
    InGameUIManager::Instance().SetPerkAbilityButtonCount(m_Stock);
    CallLater(m_ReplenishTime, [this] {
        m_Stock = std::min(m_Stock + 1, m_MaxStock);
        InGameUIManager::Instance().SetPerkAbilityButtonCount(m_Stock);
    });
}
}
