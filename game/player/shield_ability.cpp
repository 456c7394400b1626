#include "game/player/shield_ability.h"

#include "engine/drawing/sprite.h"
#include "engine/physics/physics.h"
#include "game/battle/display_effects.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/utils.h"
#include "game/kinds/items.h"
#include "game/kinds/unit_interfaces.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"
#include "game/weapons/throwing_grenade.h"
#include "game/weapons/weapon_mask.h"

namespace Korvane {
namespace {
constexpr float StunDistance = 10;                       // units
constexpr float LongestStun = 5, ShortestStun = 0.5f;    // seconds, close by and at the end of its reach
constexpr float BlindingDistance = 8;                    // units from the camera

float RestSeconds() { return GearChange(Equipment::Shield_StunShield, GearStat::ShieldRests); }
}

void ShieldAbility::OnCreate()
{
    Receive("SetBallisticShieldType", &ShieldAbility::SetBallisticShieldType, From::Owner);
    Receive("SetBallisticShieldVisibility", &ShieldAbility::SetBallisticShieldVisibility, From::Owner);
    ReceiveOnMaster("ProcessStunShieldAbility", &ShieldAbility::ProcessStunShieldAbility, From::Owner);
    Receive("CreateFlashBurstVFX", &ShieldAbility::CreateFlashBurstVFX, From::Owner);
}

void ShieldAbility::SetUp(const PlayerKit& kit)
{
    Get<PlayerController>()->SetHasBallisticShield(true);
    Send("SetBallisticShieldType", To::All, static_cast<int>(kit.Loadout.DedicatedEquipment));
}

void ShieldAbility::SetBallisticShieldType(int serializedShieldType)
{
    const auto drawing = SpriteManager::GetShieldSprite(static_cast<Equipment>(serializedShieldType));
    const auto player = Get<PlayerController>();
    for (const auto& shield : {player->m_BallisticShield, player->m_HolsteredBallisticShield}) {
        if (const auto sprite = shield ? shield->GetInChildren<Sprite>() : nullptr)
            sprite->SetPicture(drawing);
    }
}

void ShieldAbility::CarryInHand(bool inHand)
{
    m_CoTakeUp.Stop();
    Send("SetBallisticShieldVisibility", To::All, inHand);
}

void ShieldAbility::FreeHand(float seconds)
{
    if (!Get<PlayerController>()->HasBallisticShield())
        return;
    CarryInHand(false);
    m_CoTakeUp = Start(CoTakeUp(seconds));
}

Routine ShieldAbility::CoTakeUp(float seconds)
{
    co_await Seconds(seconds);
    if (Get<PlayerController>()->Health().Alive())
        Send("SetBallisticShieldVisibility", To::All, true);
}

void ShieldAbility::SetBallisticShieldVisibility(bool visible)
{
    const auto& player = *Get<PlayerController>();
    player.m_BallisticShield->SetActive(visible && player.HasBallisticShield());
    player.m_HolsteredBallisticShield->SetActive(!visible && player.HasBallisticShield());
}

/// Only one kind of shield can do more than protect.
void ShieldAbility::Use(const PlayerKit& kit)
{
    if (kit.Loadout.DedicatedEquipment != Equipment::Shield_StunShield)
        return;
    const auto& player = *Get<PlayerController>();
    const auto& hand = *player.m_ShootPoint;
    std::vector<int> viewIDs;
    std::vector<float> durations;
    for (const auto& hit : Physics::RayAll(hand.Position(), hand.Right(), StunDistance, Weapon::WeaponMask::AllyMask())) {
        const auto identity = hit.Object->Get<NetworkIdentity>();
        if (!identity || !hit.Object->Get<AI::IStunnable>() || std::ranges::find(viewIDs, identity->Id()) != viewIDs.end())
            continue;    // no soldier, or another part of one
        viewIDs.push_back(identity->Id());
        durations.push_back(Utils::Remap(player.GetDistance(hit.Object->Position()), 0, StunDistance, LongestStun, ShortestStun));
    }
    Send("ProcessStunShieldAbility", To::Master, viewIDs, durations);
    Rest(RestSeconds());
    Send("CreateFlashBurstVFX", To::All, hand.Position());
}

/// A friend's machine, too, has to let the shield rest.
void ShieldAbility::ProcessStunShieldAbility(std::vector<int> viewIDs, std::vector<float> stunDurations)
{
    if (!m_Stuns.TryAcquire(RestSeconds()))
        return;
    for (size_t i = 0; i < std::min(viewIDs.size(), stunDurations.size()); ++i) {
        const auto identity = NetworkIdentity::Find(viewIDs[i]);
        const auto unit = identity ? identity->Get<BaseCharacterController>() : nullptr;
        if (const auto stunnable = unit && unit->m_UnitTeam == UnitTeam::Enemy ? unit->Get<AI::IStunnable>() : nullptr)
            stunnable->Stun(std::min(stunDurations[i], LongestStun));
    }
}

void ShieldAbility::CreateFlashBurstVFX(Vec2 position)
{
    if (!m_Flashes.TryAcquire(RestSeconds()))
        return;    // or one friend could blind all others for a whole match
    Weapon::ShowFlash(position);
    if (Distance(PlayerCameraController::Instance().Object().Position(), position) <= BlindingDistance)
        InGameUIManager::Instance().Effects().PlayShortStunEffect();
}
}
