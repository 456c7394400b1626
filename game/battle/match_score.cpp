// The score: the master counts, tells whoever has killed, and streams the numbers to the others.

#include "game/battle/in_game_manager.h"
#include "game/frame/achievement_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/kinds/items.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"
#include "game/player/sentry_gun_ability.h"

#include <algorithm>

namespace Korvane {
using Weapon::WeaponType;

namespace {
constexpr int KillPoints = 10, MultiKillPoints = 5, ObstaclePoints = 5, AmputationPoints = 5, CarnagePoints = 15;

constexpr int MostKills = 20'000, MostPoints = 10'000'000;    // that any match holds, whatever a host says

struct KillCounter {
    WeaponType Type;
    int PlayerData::* Count;    // none: not counted
    bool IsExplosive = false;
};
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
    {WeaponType::GrenadeLauncher, &PlayerData::killedGrenadeLauncher, true},
    {WeaponType::RocketLauncher, &PlayerData::killedRocketLauncher, true},
    {WeaponType::HeavyWeapon, &PlayerData::killedHeavyWeapon},
    {WeaponType::FlameWeapon, &PlayerData::killedFlameWeapon},
    {WeaponType::ExplosiveBarrel, &PlayerData::killedExplosiveBarrels, true},
    {WeaponType::HandGrenade, &PlayerData::killedHandGrenade, true},
    {WeaponType::ReactiveArmor, &PlayerData::killedReactiveArmor, true},
    {WeaponType::OffensiveGrenade, nullptr, true},
    {WeaponType::Melee, nullptr},
    {WeaponType::Uncategorized, nullptr},    // of vehicles, turrets and aircraft
};
constexpr Equipment SentryGuns[] = {Equipment::Weapon_SentryGun, Equipment::Weapon_HeavySentryGun, Equipment::Weapon_HMGSentryGun};

bool IsSentryGun(const BaseCharacterController& character)
{
    const auto* weapon = character.CurrentWeapon();
    return character.m_UnitTeam == UnitTeam::Ally && weapon &&
           std::find(std::begin(SentryGuns), std::end(SentryGuns), weapon->m_EquipmentType) != std::end(SentryGuns);
}

/// For its player; one that stands there for all counts for the host.
void CreditSentryGun(const BaseCharacterController& gun, int kills)
{
    for (const auto& player : InGameManager::Instance().Players()) {
        const auto ability = player.Character ? player.Character->Get<SentryGunAbility>() : nullptr;
        if (ability && ability->Unit() == &gun)
            return ability->SendTo(player.Number, "CountKills", kills);
    }
    PlayerDataManager::SavedData().killedSentryGun += kills;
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

void InGameManager::GiveScore(GotScoreType type, int points)
{
    AddScore(points);
    if (InGameUIManager::HasInstance())
        InGameUIManager::Instance().ShowGotScoreText(type, points);
}

void InGameManager::HandleKilledEnemy(int attackerViewID, int weaponViewID, Weapon::WeaponType weaponType, const std::vector<int>& killed)
{
    const int count = static_cast<int>(killed.size());
    if (m_IsCounting)
        SetBodycount(m_Bodycount + count);
    GiveScore(GotScoreType::Killed, KillPoints * count);
    if (count > 1)
        GiveScore(GotScoreType::MultiKill, MultiKillPoints * (count - 1));
    const auto attacker = NetworkIdentity::Find(attackerViewID);
    const auto character = attacker ? attacker->Get<BaseCharacterController>() : nullptr;
    if (auto* player = character ? character->As<PlayerController>() : nullptr)
        player->SendTo(attacker->Owner(), "ProcessKill", weaponViewID, weaponType, killed);
    else if (character && IsSentryGun(*character))
        CreditSentryGun(*character, count);
}

void InGameManager::IncreaseKillCount(WeaponType weaponType, int kills)
{
    const auto counter = std::ranges::find(KillCounters, weaponType, &KillCounter::Type);
    const bool isKnown = counter != std::end(KillCounters), isReactiveArmor = weaponType == WeaponType::ReactiveArmor;
    if (!isKnown)
        Log::Warning("Detected unknown weapon type: " + EnumName(weaponType));
    else if (counter->Count)
        PlayerDataManager::SavedData().*counter->Count += isReactiveArmor ? 1 : kills;

    const std::pair<Achievement, bool> deeds[] = {
        {Achievement::NoTodayDude, isReactiveArmor},
        {Achievement::BigBadaBoom, isKnown && counter->IsExplosive && kills >= 5},
        {Achievement::DoubleKill, kills >= 2},
        {Achievement::TripleKill, kills >= 3},
    };
    for (const auto& [achievement, isDone] : deeds) {
        if (isDone)
            AchievementManager::Unlock(achievement);
    }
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
    const auto read = [&](int most) { return std::clamp(state.Read<int>(), 0, most); };
    SetBodycount(read(MostKills));
    m_CarnageCount = read(MostKills);
    SetScore(read(MostPoints));
}

void InGameManager::CreditOverHeal(int healerViewID, int healedViewID)
{
    if (const auto healer = healerViewID != healedViewID ? GetPlayerControllerByViewID(healerViewID) : nullptr)
        healer->Get<PlayerSupplies>()->SendTo(healer->OwnerNumber(), "ProcessOverHeal");
}
}
