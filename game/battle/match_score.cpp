// The score of the match. The master counts it, reports kills to the attacker's machine, and synchronizes the totals.

#include "game/battle/in_game_manager.h"
#include "game/frame/achievement_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/kinds/items.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"
#include "game/player/sentry_gun_ability.h"
#include "game/weapons/weapon_base.h"

#include <algorithm>

namespace Korvane {
using Weapon::WeaponType;

namespace {
constexpr int KillPoints = 10;
constexpr int MultiKillPoints = 5;    // for each enemy after the first one that the same shot, explosion or fire kills
constexpr int ObstaclePoints = 5;
constexpr int AmputationPoints = 5;
constexpr int CarnagePoints = 15;

// Larger numbers from the master are reduced to these.
constexpr int MaxKills = 20'000;
constexpr int MaxScore = 10'000'000;

constexpr int KillsForBigBadaBoom = 5;    // with one explosion

/// Where the profile counts the kills with a type of weapon.
struct KillCounter {
    WeaponType Type;
    int PlayerData::* Total;    // null: these kills aren't counted
    bool IsExplosive = false;
};
constexpr bool IsExplosive = true;
constexpr KillCounter KillCounters[] = {
    {WeaponType::Pistol, &PlayerData::killedPistol},
    {WeaponType::Revolver, &PlayerData::killedPistol},
    {WeaponType::MachinePistol, &PlayerData::killedPistol},
    {WeaponType::SMG, &PlayerData::killedSMG},
    {WeaponType::AssaultRifle, &PlayerData::killedAssaultRifle},
    {WeaponType::LMG, &PlayerData::killedLMG},
    {WeaponType::Shotgun, &PlayerData::killedShotgun},
    {WeaponType::DMR, &PlayerData::killedDMR},
    {WeaponType::SniperRifle, &PlayerData::killedSniperRifle},
    {WeaponType::GrenadeLauncher, &PlayerData::killedGrenadeLauncher, IsExplosive},
    {WeaponType::RocketLauncher, &PlayerData::killedRocketLauncher, IsExplosive},
    {WeaponType::HeavyWeapon, &PlayerData::killedHeavyWeapon},
    {WeaponType::FlameWeapon, &PlayerData::killedFlameWeapon},
    {WeaponType::ExplosiveBarrel, &PlayerData::killedExplosiveBarrels, IsExplosive},
    {WeaponType::HandGrenade, &PlayerData::killedHandGrenade, IsExplosive},
    {WeaponType::ReactiveArmor, &PlayerData::killedReactiveArmor, IsExplosive},
    {WeaponType::OffensiveGrenade, nullptr, IsExplosive},
    {WeaponType::Melee, nullptr},
    {WeaponType::Uncategorized, nullptr},    // weapons of vehicles, turrets and aircraft
};
constexpr Equipment SentryGuns[] = {Equipment::Weapon_SentryGun, Equipment::Weapon_HeavySentryGun, Equipment::Weapon_HMGSentryGun};

bool IsSentryGun(const BaseCharacterController& character)
{
    const auto* weapon = character.CurrentWeapon();
    return character.m_UnitTeam == UnitTeam::Ally && weapon &&
           std::find(std::begin(SentryGuns), std::end(SentryGuns), weapon->m_EquipmentType) != std::end(SentryGuns);
}

/// Adds the kills of one shot, explosion or fire to a total in the local player's profile. `kills` is at least 1.
void AddToProfile(const KillCounter& counter, int kills)
{
    const auto totalMember = counter.Total;
    if (!totalMember)
        return;    // the profile has no total for this type
    int& total = PlayerDataManager::SavedData().*totalMember;
    const bool countsOnce = counter.Type == WeaponType::ReactiveArmor;    // however many enemies its explosion has killed
    total += countsOnce ? 1 : kills;
}

/// Counts the kills of a sentry gun in the profile of the player who has placed it. Some modes provide sentry guns that belong to no
/// player. Their kills count for the master's player.
void CountSentryGunKills(const BaseCharacterController& gun, int kills)
{
    for (const auto& player : InGameManager::Instance().Players()) {
        const auto ability = player.Character ? player.Character->Get<SentryGunAbility>() : nullptr;
        if (ability && ability->Unit() == &gun) {
            ability->SendTo(player.Number, "CountKills", kills);
            return;
        }
    }
    int& killsBySentryGuns = PlayerDataManager::SavedData().killedSentryGun;
    killsBySentryGuns += kills;
}
}

void InGameManager::SetBodycount(int count)
{
    m_Bodycount = count;
    if (InGameUIManager::HasInstance())
        InGameUIManager::Instance().SetBodycountText(count);
}

void InGameManager::SetScore(int score)
{
    m_Score = score;
    if (InGameUIManager::HasInstance())
        InGameUIManager::Instance().SetScoreText(score);
}

/// Adds points and shows the players the reason.
void InGameManager::GiveScore(GotScoreType type, int points)
{
    AddScore(points);
    if (InGameUIManager::HasInstance())
        InGameUIManager::Instance().ShowGotScoreText(type, points);
}

/// Runs on the master: raises the score and reports the kills to the attacker, for the statistics in the player's profile. `killed`
/// contains the view ids of the enemies who have died from the same shot, explosion or fire.
void InGameManager::HandleKilledEnemy(int attackerViewID, int weaponViewID, Weapon::WeaponType weaponType, const std::vector<int>& killed)
{
    const int count = static_cast<int>(killed.size());
    if (m_IsCountingKills)    // the players are paid for each counted kill, but not for kills after the end of the fight
        SetBodycount(m_Bodycount + count);
    GiveScore(GotScoreType::Killed, KillPoints * count);
    if (count > 1)
        GiveScore(GotScoreType::MultiKill, MultiKillPoints * (count - 1));

    const auto attacker = NetworkIdentity::Find(attackerViewID);
    const auto character = attacker ? attacker->Get<BaseCharacterController>() : nullptr;
    if (!character)
        return;
    if (auto* player = character->As<PlayerController>())
        player->SendTo(attacker->Owner(), "ProcessKill", weaponViewID, weaponType, killed);
    else if (IsSentryGun(*character))
        CountSentryGunKills(*character, count);
}

/// Adds kills to the statistics in the local player's profile, and unlocks the achievements for them. `kills` is how many enemies one shot,
/// explosion or fire has killed.
void InGameManager::IncreaseKillCount(WeaponType weaponType, int kills)
{
    const auto counter = std::ranges::find(KillCounters, weaponType, &KillCounter::Type);
    const bool isKnown = counter != std::end(KillCounters);
    if (isKnown)
        AddToProfile(*counter, kills);
    else
        Log::Warning("Detected unknown weapon type: " + EnumName(weaponType));

    const bool isExplosive = isKnown && counter->IsExplosive;
    if (weaponType == WeaponType::ReactiveArmor)
        AchievementManager::Unlock(Achievement::NoTodayDude);
    if (isExplosive && kills >= KillsForBigBadaBoom)
        AchievementManager::Unlock(Achievement::BigBadaBoom);
    if (kills >= 2)
        AchievementManager::Unlock(Achievement::DoubleKill);
    if (kills >= 3)
        AchievementManager::Unlock(Achievement::TripleKill);
}

void InGameManager::HandleDestructedObstacle(int, int, Weapon::WeaponType, const std::vector<int>& destroyed)
{
    GiveScore(GotScoreType::Destruction, ObstaclePoints * static_cast<int>(destroyed.size()));
}

void InGameManager::HandleEnemySpawn(SceneObject& enemy)
{
    if (const auto humanoid = enemy.Get<HumanoidBaseController>())
        humanoid->OnBodyAmputated().Add(this, [this](const std::string&) { GiveScore(GotScoreType::Brutal, AmputationPoints); });
}

void InGameManager::IncreaseCarnageCount()
{
    ++m_CarnageCount;
    GiveScore(GotScoreType::Carnage, CarnagePoints);
}

void InGameManager::WriteState(StateWriter& state)
{
    state.Write(m_Bodycount);
    state.Write(m_CarnageCount);
    state.Write(m_Score);
}

void InGameManager::ReadState(StateReader& state)
{
    const auto readUpTo = [&state](int limit) { return std::clamp(state.Read<int>(), 0, limit); };
    SetBodycount(readUpTo(MaxKills));
    m_CarnageCount = readUpTo(MaxKills);
    SetScore(readUpTo(MaxScore));
}

/// Reports to the healer's machine that its player has healed somebody else, which earns experience.
void InGameManager::CreditHealing(int healerViewID, int healedViewID)
{
    if (healerViewID == healedViewID)
        return;
    if (const auto healer = GetPlayerControllerByViewID(healerViewID))
        healer->Get<PlayerSupplies>()->SendTo(healer->OwnerNumber(), "ProcessOverHeal");
}
}
