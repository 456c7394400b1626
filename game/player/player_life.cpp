// The player's end, his way back, and what his kills bring him.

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

namespace Korvane {
using namespace GameSettings;
using Multiplayer::MultiplayerManager;
using Multiplayer::Chat::QuickMessageType;
using Weapon::WeaponType;

namespace {
constexpr float RespawnInvulnerability = 5;    // seconds
constexpr float KillRecovery = 5;              // points
constexpr float ScavengedShare = 0.1f;         // of a pick-up
constexpr size_t MostKilledAtOnce = 500;       // by one shot or blast, whatever a host says
constexpr double ShortestLife = 1;             // seconds, whatever a friend says

bool MayRespawn()
{
    const auto mode = GameModeBase::Instance();
    return !mode || mode->MayRespawn();
}
}

/// A shorter time doesn't cut a longer one; no time ends it.
void PlayerController::SetInvulnerable(float seconds)
{
    m_InvulnerableUntil = seconds > 0 ? std::max(m_InvulnerableUntil, Time::Now() + static_cast<double>(seconds)) : 0;
}

// His end.

void PlayerController::OnBeforeDead()
{
    StopReload();
    if (const auto held = std::exchange(m_CurrentWeapon, nullptr)) {    // still his: the master listens to nobody else
        held->RemoveAllListeners();
        held->DestroyImmediate();
    }
    if (const auto holstered = std::exchange(m_AltWeapon, nullptr))
        holstered->DestroyImmediate();
}

void PlayerController::OnDead(Weapon::DamageType damageType, float damageGiverDistance)
{
    auto& display = InGameUIManager::Instance();
    const bool isMultiplayer = MultiplayerManager::IsMultiplayer();
    if (isMultiplayer)
        InGameManager::Instance().SendQuickMessage(QuickMessageType::PlayerDead);
    Base::OnDead(damageType, damageGiverDistance);
    display.Effects().ShowDamageImpact();
    SetUncontrollable();
    EndLife();
    if (!isMultiplayer)
        return;
    const int seconds = GameModeBase::Instance()->GetPlayerRespawnTime();
    if (MayRespawn())
        display.ShowRespawnIndicator(static_cast<float>(seconds));
    display.HideCharacterControls();
    display.ShowSpectatorControls();
    m_CoStartRespawnTimer = Start(CoStartRespawnTimer(seconds));
    Send("ShowRespawnTimer", To::All, seconds);
    const auto living = InGameManager::Instance().GetAlivePlayers();
    if (!living.empty())
        PlayerCameraController::Instance().m_Target = living.back()->Object().Find("CameraFollowTarget");
}

/// What he was doing stays undone: nothing of it reaches his next life.
void PlayerController::EndLife()
{
    m_Supplies->StopThrow();
    m_Agility->StopLeap();
    m_Movement = 0;
    m_Emotes->Stop();
    m_TakeDown->Stop();
    m_Protections->EndLife();
    StopRegeneration();
    RemoveInvulnerability();
    Health().OnHit().Remove(this, &PlayerController::HandleHit);
    Health().OnHeal().Remove(this, &PlayerController::HandleHeal);
    Armor()->OnHit().Remove(this, &PlayerController::HandleArmorHit);
    Armor()->OnRepair().Remove(this, &PlayerController::HandleArmorRepair);
}

void PlayerController::SyncDead(bool carnage, std::string amputatedPartName)
{
    static std::map<int, RateLimiter> deaths;    // by the players' numbers
    if (!IsMine() && !deaths[OwnerNumber()].TryAcquire(ShortestLife))
        return;    // or his remains would fill the field
    Base::SyncDead(carnage, std::move(amputatedPartName));
    Get<ShieldAbility>()->SetBallisticShieldVisibility(false);
    m_CurrentWeapon = m_AltWeapon = nullptr;    // taken away; from the pool they go into other hands
    std::erase(InGameUnitManager::Instance().SpawnedAllies(), this);
    InGameManager::Instance().SetPlayerDead(*this);
}

// His way back.

Routine PlayerController::CoStartRespawnTimer(int seconds)
{
    co_await Seconds(static_cast<float>(seconds));
    if (!MayRespawn())
        co_return;
    Respawn(GameModeBase::Instance()->GetPlayerRespawnPoint(MultiplayerManager::PlayerID));
    InGameManager::Instance().SendQuickMessage(QuickMessageType::PlayerRespawn);
}

void PlayerController::ShowRespawnTimer(int seconds)
{
    m_CoShowRespawnTimer.Stop();
    m_CoShowRespawnTimer = Start(CoShowRespawnTimer(seconds));
}

Routine PlayerController::CoShowRespawnTimer(int seconds)
{
    m_RespawningText->SetVisible(true);
    for (; seconds > 0 && MayRespawn(); --seconds) {
        m_RespawningText->SetText(FormatText(LanguageManager::Data().game.RespawnMultiplayer, seconds));
        co_await Until([end = Time::Now() + 1] { return Time::Now() >= end || !MayRespawn(); });
    }
    m_RespawningText->SetVisible(false);
}

void PlayerController::Respawn(Vec2 place)
{
    m_CoStartRespawnTimer.Stop();
    Teleport(place);
    PlayerCameraController::Instance().m_Target = Object().Child("CameraFollowTarget");
    Health().Initialize(this, Health().MaxValue());
    Armor()->SetValue(Armor()->MaxValue());
    SetControllable();
    Send("HandlePlayerRespawn", To::All);
    if (GameModeBase::Instance()) {
        TakeWeapons();
        if (!m_Kit.HasRandomAttachments)    // else they are the match's, not his own
            TakeSpareRounds();
    }
    SetInvulnerable(RespawnInvulnerability);
}

void PlayerController::HandlePlayerRespawn()
{
    Get<ShieldAbility>()->SetBallisticShieldVisibility(true);
    if (IsMine())
        RenewKit();
    BeginNewLife();
    Bind();
}

// What his kills bring him.

void PlayerController::ProcessKill(int weaponViewID, WeaponType type, std::vector<int> killed)
{
    if (Health().Dead() || killed.size() > MostKilledAtOnce)
        return;
    const auto identity = NetworkIdentity::Find(weaponViewID);
    const auto weapon = identity ? identity->Get<Weapon::WeaponBase>() : nullptr;
    const int count = static_cast<int>(killed.size());
    if (weapon && weapon->IsPerkWeapon())
        InGameManager::Instance().m_PerkBonusEXP += count;
    InGameManager::IncreaseKillCount(type, count);
    for (const int victim : killed)
        RewardKill(type, victim, count);
}

/// `count`: how many died of the same shot or blast.
void PlayerController::RewardKill(WeaponType weaponType, int killedViewID, int count)
{
    const int inferno = static_cast<int>(m_Kit.OfPrivilege(PerkStat::Inferno));
    if (weaponType == WeaponType::FlameWeapon && inferno > 0 && Random::Percent(inferno))
        Send("CreateInfernoExplosion", To::Master, ViewId(), killedViewID, m_Kit.Burning(GrenadeFlameBurningDamage));

    const auto roll = [] { return static_cast<float>(Random::Int(0, 100)); };    // 0 to 99: `<=` gives one more in a hundred than `<`
    if (const float vampire = m_Kit.Of(Skill::Vampire); vampire > 0 && roll() <= vampire)
        Health().Heal(ViewId(), KillRecovery, HealthHealType::SkillVampire);
    if (const float armorSteal = m_Kit.Of(Skill::ArmorSteal); armorSteal > 0 && roll() <= armorSteal)
        Armor()->Repair(ViewId(), KillRecovery, ArmorRepairType::SkillArmorSteal);
    if (auto* held = CurrentWeapon(); held && held->CanPickupAmmo() && roll() < m_Kit.Of(Skill::Scavenger)) {
        held->m_CurrentAmmo += std::max(static_cast<int>(static_cast<float>(held->m_PickupAmmo) * ScavengedShare), 1);
        held->SyncAmmo();
        AudioManager::PlaySoundOneShot(Sound("PickupAmmoSound"));
    }
    if (const float absorption = m_Kit.Of(Skill::EnergyAbsorption); weaponType == WeaponType::HandGrenade && absorption > 0)
        Health().Heal(ViewId(), absorption * static_cast<float>(count), HealthHealType::SkillEnergyAbsorption);

    if (const float heals = m_Kit.OfPrivilege(PerkStat::KillHeals); heals > 0 && !IsLauncher(weaponType)) {
        Health().Heal(ViewId(), heals, HealthHealType::PrivilegeHardToKill);
        Armor()->Repair(ViewId(), m_Kit.OfPrivilege(PerkStat::KillRepairs), ArmorRepairType::PrivilegeHardToKill);
    }
}
}
