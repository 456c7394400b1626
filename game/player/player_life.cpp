// The player's death and respawn, and the rewards for kills.

#include "engine/core/random.h"
#include "engine/core/text_format.h"
#include "engine/core/time.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "game/battle/display_effects.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/armor.h"
#include "game/frame/audio_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/online/multiplayer_manager.h"
#include "game/online/rate_limiter.h"
#include "game/player/agility.h"
#include "game/player/emotes.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"
#include "game/player/protections.h"
#include "game/player/shield_ability.h"
#include "game/player/take_down.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
using namespace GameSettings;
using Multiplayer::MultiplayerManager;
using Multiplayer::Chat::QuickMessageType;
using Weapon::WeaponType;

namespace {
constexpr float RespawnInvulnerability = 5;    // seconds
constexpr float PointsPerKill = 5;             // hit points or armor points that a skill restores after a kill
constexpr float ScavengedShare = 0.1f;         // for a kill, `Scavenger` gives this share of a normal ammo pick-up
constexpr size_t MaxKillsPerCall = 500;        // a limit for the list of kills that the master's machine sends
constexpr double MinDeathInterval = 1;         // seconds; if another player's character dies more often, the deaths are ignored

bool CanRespawn()
{
    const auto mode = GameModeBase::Instance();
    return !mode || mode->MayRespawn();
}

/// Decides at random whether a skill with a base chance works this time. `percent`: what the player's levels of the skill add to this
/// chance. It is 0 if the player hasn't learned the skill, which then never works.
bool RollSkillChance(float percent)
{
    constexpr int baseChance = 1;    // percent
    return percent > 0 && Random::Percent(baseChance + static_cast<int>(percent));
}

/// Adds `ScavengedShare` of a normal ammo pick-up to the reserve ammo, but at least one round.
void ScavengeAmmo(Weapon::WeaponBase& weapon)
{
    const int rounds = Weapon::ShareOfRounds(weapon.m_PickupAmmo, ScavengedShare);
    weapon.AddReserveAmmo(std::max(rounds, 1));
    AudioManager::PlaySoundOneShot(Sound("PickupAmmoSound"));
}
}

void PlayerController::SetInvulnerable(float seconds)
{
    if (seconds > 0)
        m_InvulnerableUntil = std::max(m_InvulnerableUntil, Time::Now() + static_cast<double>(seconds));
    else
        m_InvulnerableUntil = 0;
}

/// Destroys both weapons of the dying player. This must happen before the character drops the weapon in hand: the master accepts the
/// request to destroy a weapon only from its holder.
void PlayerController::OnBeforeDead()
{
    StopReload();
    const auto heldWeapon = m_CurrentWeapon;
    m_CurrentWeapon = nullptr;
    if (heldWeapon) {
        heldWeapon->RemoveAllListeners();    // the second weapon has none
        heldWeapon->DestroyImmediate();
    }
    const auto secondWeapon = m_AltWeapon;
    m_AltWeapon = nullptr;
    if (secondWeapon)
        secondWeapon->DestroyImmediate();
}

/// Handles the death of the local player.
void PlayerController::OnDead(Weapon::DamageType damageType, float damageGiverDistance)
{
    auto& ui = InGameUIManager::Instance();
    const bool isMultiplayer = MultiplayerManager::IsMultiplayer();
    if (isMultiplayer)
        InGameManager::Instance().SendQuickMessage(QuickMessageType::PlayerDead);
    Base::OnDead(damageType, damageGiverDistance);
    ui.Effects().ShowDamageImpact();
    SetUncontrollable();
    EndLife();
    if (isMultiplayer)    // otherwise, the mode decides whether the player respawns or has lost
        AwaitRespawn();
}

/// In a multiplayer match: starts the time until the respawn, and lets the player watch a teammate.
void PlayerController::AwaitRespawn()
{
    auto& ui = InGameUIManager::Instance();
    const int respawnSeconds = GameModeBase::Instance()->GetPlayerRespawnTime();
    if (CanRespawn())
        ui.ShowRespawnIndicator(static_cast<float>(respawnSeconds));
    ui.HideCharacterControls();
    ui.ShowSpectatorControls();
    // Respawns the player after this time if the mode allows it then, even if it doesn't allow it now.
    m_CoStartRespawnTimer = Start(CoStartRespawnTimer(respawnSeconds));
    Send("ShowRespawnTimer", To::All, respawnSeconds);    // shows the remaining seconds above the character
    const auto alivePlayers = InGameManager::Instance().GetAlivePlayers();
    if (!alivePlayers.empty())    // the camera follows any living teammate
        PlayerCameraController::Instance().m_Target = alivePlayers.back()->Object().Find("CameraFollowTarget");
}

/// Ends all actions and effects of the dead character, so that they don't continue in its next life.
void PlayerController::EndLife()
{
    m_Supplies->StopThrow();
    m_Agility->StopLeap();
    m_Movement = 0;
    m_Emotes->Stop();
    m_TakeDown->Stop();
    m_Protections->EndLife();
    StopRegeneration();
    UpdateGameSettings();    // hides the crosshair
    RemoveInvulnerability();
    // `BindLocalPlayer` adds these listeners again for the next life.
    Health().OnHit().Remove(this, &PlayerController::HandleHit);
    Health().OnHeal().Remove(this, &PlayerController::HandleHeal);
    Armor()->OnHit().Remove(this, &PlayerController::HandleArmorHit);
    Armor()->OnRepair().Remove(this, &PlayerController::HandleArmorRepair);
}

/// Shows the death of the character. Runs on all machines. `carnage`: an explosion close by has torn the body apart.
void PlayerController::SyncDead(bool carnage, std::string amputatedPartName)
{
    // Another player's machine could report any number of deaths, and each death leaves body parts on the ground.
    static std::map<int, RateLimiter> deathLimiters;    // one for each player, by the player's number
    const bool isAccepted = IsMine() || deathLimiters[OwnerNumber()].TryAcquire(MinDeathInterval);
    if (!isAccepted)
        return;
    Base::SyncDead(carnage, std::move(amputatedPartName));
    constexpr bool isShieldInHand = false;    // the dead character has the shield on its back
    Get<ShieldAbility>()->SetBallisticShieldVisibility(isShieldInHand);
    // Forgets the weapons: the player's machine has destroyed them, and the pool may give their objects to other characters.
    m_CurrentWeapon = nullptr;
    m_AltWeapon = nullptr;
    InGameUnitManager::Instance().Remove(this);
    InGameManager::Instance().SetPlayerDead(*this);
}

Routine PlayerController::CoStartRespawnTimer(int seconds)
{
    co_await Seconds(static_cast<float>(seconds));
    if (!CanRespawn())
        co_return;
    Respawn(GameModeBase::Instance()->GetPlayerRespawnPoint(MultiplayerManager::PlayerID));
    InGameManager::Instance().SendQuickMessage(QuickMessageType::PlayerRespawn);
}

void PlayerController::ShowRespawnTimer(int seconds)
{
    m_CoShowRespawnTimer.Stop();
    m_CoShowRespawnTimer = Start(CoShowRespawnTimer(seconds));
}

/// Shows the seconds until the respawn above the dead player. Stops early if the mode no longer allows a respawn.
Routine PlayerController::CoShowRespawnTimer(int seconds)
{
    m_RespawningText->SetVisible(true);
    for (int remaining = seconds; remaining > 0 && CanRespawn(); --remaining) {
        m_RespawningText->SetText(FormatText(LanguageManager::Data().game.RespawnMultiplayer, remaining));
        const double nextSecond = Time::Now() + 1;
        co_await Until([nextSecond] { return Time::Now() >= nextSecond || !CanRespawn(); });
    }
    m_RespawningText->SetVisible(false);
}

/// Revives the player at this position, with full health and armor, new weapons, and a few seconds of invulnerability.
void PlayerController::Respawn(Vec2 place)
{
    m_CoStartRespawnTimer.Stop();
    Teleport(place);
    PlayerCameraController::Instance().m_Target = Object().Child("CameraFollowTarget");
    Health().Initialize(this, Health().MaxValue());
    Armor()->SetValue(Armor()->MaxValue());
    SetControllable();
    Send("HandlePlayerRespawn", To::All);    // starts the next life on all machines; on this one, `m_Kit` is new as soon as `Send` returns

    const bool hasMode = GameModeBase::Instance() != nullptr;    // false in test scenes
    if (hasMode) {
        EquipLoadout();
        if (!m_Kit.HasRandomAttachments)    // the weapons that some modes hand out with random attachments get no bonus ammo
            AddBonusAmmo();
    }
    SetInvulnerable(RespawnInvulnerability);
}

/// Starts the next life of the character. Runs on all machines.
void PlayerController::HandlePlayerRespawn()
{
    if (IsMine())
        RenewKit();
    BeginNewLife();    // resets what all kinds of characters have
    Bind();            // prepares what only players have
}

/// Rewards the player, if still alive, for the characters that one shot, explosion or fire has killed. `killed`: their ids.
void PlayerController::ProcessKill(int weaponViewID, WeaponType type, std::vector<int> killed)
{
    const bool isListPlausible = killed.size() <= MaxKillsPerCall;    // the master's machine could send a list of any length
    if (Health().Dead() || !isListPlausible)
        return;
    const auto identity = NetworkIdentity::Find(weaponViewID);
    const auto weapon = identity ? identity->Get<Weapon::WeaponBase>() : nullptr;
    const int killsAtOnce = static_cast<int>(killed.size());
    if (weapon && weapon->IsPerkWeapon())
        InGameManager::Instance().m_PerkBonusEXP += killsAtOnce;    // at the end of the match, a factor for the difficulty multiplies it
    InGameManager::IncreaseKillCount(type, killsAtOnce);
    for (const int victim : killed)
        RewardKill(type, victim, killsAtOnce);    // one skill gives more for each victim if several die at once
}

/// Rewards the player for one killed character. `killsAtOnce`: how many characters the same shot, explosion or fire has killed.
void PlayerController::RewardKill(WeaponType weaponType, int killedViewID, int killsAtOnce)
{
    const int explosionChance = static_cast<int>(m_Kit.PrivilegeBonus(PerkStat::InfernoChance));
    const bool mayExplode = weaponType == WeaponType::FlameWeapon && explosionChance > 0;
    if (mayExplode && Random::Percent(explosionChance))
        Send("CreateInfernoExplosion", To::Master, ViewId(), killedViewID, m_Kit.FireDamage(GrenadeFlameBurningDamage));

    // These two skills have a base chance, `Scavenger` below has none.
    if (RollSkillChance(m_Kit.Bonus(Skill::Vampire)))
        Health().Heal(ViewId(), PointsPerKill, HealthHealType::SkillVampire);
    if (RollSkillChance(m_Kit.Bonus(Skill::ArmorSteal)))
        Armor()->Repair(ViewId(), PointsPerKill, ArmorRepairType::SkillArmorSteal);
    const bool hasRoomForAmmo = CurrentWeapon() && CurrentWeapon()->CanPickupAmmo();
    const auto scavengeChance = static_cast<int>(m_Kit.Bonus(Skill::Scavenger));
    if (hasRoomForAmmo && Random::Percent(scavengeChance))
        ScavengeAmmo(*CurrentWeapon());
    if (weaponType == WeaponType::HandGrenade)
        HealForGrenadeKill(killsAtOnce);

    // The same privilege gives both health and armor. It rewards close combat, so launchers don't count.
    const float privilegeHealth = m_Kit.PrivilegeBonus(PerkStat::HealthPerKill);
    if (privilegeHealth > 0 && !IsLauncher(weaponType)) {
        Health().Heal(ViewId(), privilegeHealth, HealthHealType::PrivilegeHardToKill);
        Armor()->Repair(ViewId(), m_Kit.PrivilegeBonus(PerkStat::ArmorPerKill), ArmorRepairType::PrivilegeHardToKill);
    }
}

/// Called for each victim of a grenade. Heals the player by the bonus of `EnergyAbsorption`, times the number of all its victims: so three
/// victims heal 9 times as much as one.
void PlayerController::HealForGrenadeKill(int killsAtOnce)
{
    const float healthPerKill = m_Kit.Bonus(Skill::EnergyAbsorption);
    if (healthPerKill > 0)
        Health().Heal(ViewId(), healthPerKill * static_cast<float>(killsAtOnce), HealthHealType::SkillEnergyAbsorption);
}
}
