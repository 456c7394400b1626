#include "game/scenery/resupply_cabinet.h"

#include "engine/core/text_format.h"
#include "engine/core/time.h"
#include "engine/drawing/world_label.h"
#include "game/battle/display_effects.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/characters/armor.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/kinds/items.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
constexpr float MaxTextDistance = 3.5f;    // units; the text is hidden if the player is farther away
}

/// Shows the state of the cabinet to players nearby, and resupplies the local player who comes near enough to use it.
void ResupplyCabinet::OnFrame()
{
    const auto player = PlayerController::Instance();
    if (!player)
        return;
    const float distance = player->GetDistance(Object().Position());
    m_ResupplyCabinetText->SetVisible(distance <= MaxTextDistance);
    const auto& texts = LanguageManager::Data().game;
    if (!m_IsCaptured) {
        m_ResupplyCabinetText->SetText(FormatText("<color=#FF2800>{0}</color>\n{1}", texts.captureBeforeUseCabinet, texts.resupplyCabinet));
    } else if (m_CanUse) {
        m_ResupplyCabinetText->SetText(FormatText("<color=#3CFF28>{0}</color>\n{1}", texts.readyToUse, texts.resupplyCabinet));
        if (distance <= m_UseDistance)
            Resupply();
    } else {
        UpdateCountdown();
    }
}

/// Counts down the time until the cabinet can be used again, and shows it.
void ResupplyCabinet::UpdateCountdown()
{
    m_CurrentRechargeTime -= Time::Delta();
    m_CanUse = m_CurrentRechargeTime <= 0;
    if (m_CanUse)
        return;
    const int secondsLeft = static_cast<int>(m_CurrentRechargeTime);
    const auto& texts = LanguageManager::Data().game;
    m_ResupplyCabinetText->SetText(
        FormatText("{0}: <color=#008EFF>{1}{2}</color>\n{3}", texts.timeToReuse, secondsLeft, texts.secondsShort, texts.resupplyCabinet));
}

/// Gives the local player full health, armor, ammo and supplies. Then the cabinet has to recharge.
void ResupplyCabinet::Resupply()
{
    auto& player = *PlayerController::Instance();
    if (player.Health().Dead())
        return;
    PlayResupplySounds();
    player.Health().Heal(player.ViewId(), player.Health().MaxValue(), HealthHealType::ItemPickup);
    player.Armor()->Repair(player.ViewId(), player.Armor()->MaxValue(), ArmorRepairType::ItemPickup);
    for (auto* weapon : player.Weapons())
        weapon->RefillReserve();
    RefillSupplies();
    ShowResupplyEffects();
    m_CurrentRechargeTime = GameModeBase::Instance()->ResupplyCabinetReuseTime();
    m_CanUse = false;
}

void ResupplyCabinet::PlayResupplySounds()
{
    for (const char* sound : {"PickupMedikitSound", "PickupArmorSound", "PickupAmmoSound", "PickupGrenadeSound"})
        AudioManager::PlaySoundOneShot(Sound(sound));
}

void ResupplyCabinet::ShowResupplyEffects()
{
    auto& effects = InGameUIManager::Instance().Effects();
    effects.ShowHealImpact();
    effects.ShowArmorRepairImpact();
}

Equipment ResupplyCabinet::GetGrenade(const PlayerController& player)
{
    const Equipment chosen = player.m_Kit.Loadout.Grenade;
    return chosen == Equipment::None ? Equipment::Grenade_Frag : chosen;
}

/// Gives the player as many grenades and healing items as the player can carry. A player who has chosen no healing items gets
/// none.
void ResupplyCabinet::RefillSupplies()
{
    auto& player = *PlayerController::Instance();
    auto& supplies = player.Supplies();
    supplies.DropAll();    // empties the lists, so that the full number of each can be added
    for (int i = 0; i < supplies.m_MaxGrenades; ++i)
        supplies.AddGrenade(GetGrenade(player));
    const Equipment healItem = player.m_Kit.Loadout.Med;
    if (healItem == Equipment::None)
        return;
    for (int i = 0; i < supplies.m_MaxHealItems; ++i)
        supplies.AddHealItem(healItem);
}
}
