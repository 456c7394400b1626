#include "game/player/shield_ability.h"

#include "engine/drawing/sprite.h"
#include "engine/physics/layers.h"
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

namespace Korvane {
namespace {
constexpr float StunDistance = 10;        // units
constexpr float MaxStunSeconds = 5;       // stun of an enemy right in front of the shield
constexpr float MinStunSeconds = 0.5f;    // stun of an enemy at `StunDistance`
constexpr float BlindingDistance = 8;     // units; if the shield flashes nearer to the camera, it blinds the local player for a moment

float StunCooldown() { return GearBonusOf(Equipment::Shield_StunShield, GearStat::StunShieldCooldown); }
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

/// Shows the picture of this kind of shield, in the hand and on the back. `serializedShieldType`: the number of an `Equipment`.
void ShieldAbility::SetBallisticShieldType(int serializedShieldType)
{
    const auto drawing = SpriteManager::GetShieldSprite(static_cast<Equipment>(serializedShieldType));
    const auto player = Get<PlayerController>();
    for (const auto& shield : {player->m_BallisticShield, player->m_HolsteredBallisticShield}) {
        if (const auto sprite = shield ? shield->GetInChildren<Sprite>() : nullptr)
            sprite->SetPicture(drawing);
    }
}

void ShieldAbility::MoveShield(bool toHand)
{
    m_CoMoveToHand.Stop();
    Send("SetBallisticShieldVisibility", To::All, toHand);
}

void ShieldAbility::MoveToBackFor(float seconds)
{
    if (!Get<PlayerController>()->HasBallisticShield())
        return;
    MoveToBack();
    m_CoMoveToHand = Start(CoMoveToHand(seconds));
}

Routine ShieldAbility::CoMoveToHand(float delay)
{
    constexpr bool inHand = true;
    co_await Seconds(delay);
    if (Get<PlayerController>()->Health().Alive())
        Send("SetBallisticShieldVisibility", To::All, inHand);
}

void ShieldAbility::SetBallisticShieldVisibility(bool visible)
{
    const auto& player = *Get<PlayerController>();
    const bool hasShield = player.HasBallisticShield();
    player.m_BallisticShield->SetActive(hasShield && visible);
    player.m_HolsteredBallisticShield->SetActive(hasShield && !visible);
}

/// Stuns all enemies in front of a stun shield: the nearer they are, the longer. Other kinds of shields have no ability.
void ShieldAbility::Use(const PlayerKit& kit)
{
    if (kit.Loadout.DedicatedEquipment != Equipment::Shield_StunShield)
        return;
    const auto& player = *Get<PlayerController>();
    const auto& muzzle = *player.m_ShootPoint;
    std::vector<int> viewIDs;
    std::vector<float> durations;
    // The stun also goes through walls: `RayAll` returns what is behind them, too.
    const uint32_t enemyLayer = Layers::Mask({"Enemy"});
    for (const auto& hit : Physics::RayAll(muzzle.Position(), muzzle.Right(), StunDistance, enemyLayer)) {
        const auto identity = hit.Object->Get<NetworkIdentity>();
        const bool canBeStunned = identity && hit.Object->Get<AI::IStunnable>();
        if (!canBeStunned)
            continue;
        const bool isKnown = std::ranges::find(viewIDs, identity->Id()) != viewIDs.end();    // another of its colliders was hit before
        if (isKnown)
            continue;
        const float distance = player.GetDistance(hit.Object->Position());
        viewIDs.push_back(identity->Id());
        durations.push_back(Utils::Remap(distance, 0, StunDistance, MaxStunSeconds, MinStunSeconds));
    }
    Send("ProcessStunShieldAbility", To::Master, viewIDs, durations);
    StartCooldown(StunCooldown());
    Send("CreateFlashBurstVFX", To::All, muzzle.Position());
}

/// Stuns the enemies that the player's machine has hit, each for its own duration. Runs on the master, which enforces the cooldown.
void ShieldAbility::ProcessStunShieldAbility(std::vector<int> viewIDs, std::vector<float> stunDurations)
{
    if (!m_StunLimiter.TryAcquire(StunCooldown()))
        return;
    for (size_t i = 0; i < std::min(viewIDs.size(), stunDurations.size()); ++i) {
        const auto identity = NetworkIdentity::Find(viewIDs[i]);
        const auto unit = identity ? identity->Get<BaseCharacterController>() : nullptr;
        const bool isEnemy = unit && unit->m_UnitTeam == UnitTeam::Enemy;
        const auto stunnable = isEnemy ? unit->Get<AI::IStunnable>() : nullptr;
        if (stunnable)
            stunnable->Stun(std::min(stunDurations[i], MaxStunSeconds));
    }
}

/// Shows the flash of a stun shield. A flash near the camera blinds this machine's player for a moment.
void ShieldAbility::CreateFlashBurstVFX(Vec2 position)
{
    // Without this limit, one player's machine could blind all other players during the whole match.
    if (!m_FlashLimiter.TryAcquire(StunCooldown()))
        return;
    Weapon::ShowFlash(position);
    const float distance = Distance(PlayerCameraController::Instance().Object().Position(), position);
    if (distance <= BlindingDistance)
        InGameUIManager::Instance().Effects().PlayShortStunEffect();
}
}
