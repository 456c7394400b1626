#include "game/battle/in_game_manager.h"

#include "engine/core/time.h"
#include "engine/sound/sound_set.h"
#include "game/battle/audio_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/base_character_controller.h"
#include "game/frame/dependency_controller.h"
#include "game/frame/player_data_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_controller.h"

#include <algorithm>

using Korvane::Weapon::WeaponType;

namespace {
constexpr int KillPoints = 10, MultiKillPoints = 5, ObstaclePoints = 5, AmputationPoints = 5, CarnagePoints = 15;

struct KillCounter {
    WeaponType Type;
    int PlayerData::*Count;    // none: not counted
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
    {WeaponType::GrenadeLauncher, &PlayerData::killedGrenadeLauncher},
    {WeaponType::RocketLauncher, &PlayerData::killedRocketLauncher},
    {WeaponType::HeavyWeapon, &PlayerData::killedHeavyWeapon},
    {WeaponType::FlameWeapon, &PlayerData::killedFlameWeapon},
    {WeaponType::ExplosiveBarrel, &PlayerData::killedExplosiveBarrels},
    {WeaponType::HandGrenade, &PlayerData::killedHandGrenade},
    {WeaponType::ReactiveArmor, &PlayerData::killedReactiveArmor},
    {WeaponType::OffensiveGrenade, nullptr},
};
constexpr Korvane::Equipment SentryGuns[] = {Korvane::Equipment::Weapon_SentryGun, Korvane::Equipment::Weapon_HeavySentryGun,
                                             Korvane::Equipment::Weapon_HMGSentryGun};

bool IsAlone()
{
    const auto& room = RoomClient::Main();
    return room.IsOffline() || !room.IsInRoom();
}

bool IsSentryGun(const Korvane::BaseCharacterController& character)
{
    const auto* weapon = character.CurrentWeapon();
    return character.m_UnitTeam == Korvane::UnitTeam::Ally && weapon &&
           std::find(std::begin(SentryGuns), std::end(SentryGuns), weapon->m_EquipmentType) != std::end(SentryGuns);
}
}

void InGameManager::OnStart()
{
    s_Instance = *this;
    m_OnKilledEnemy.Add(this, &InGameManager::HandleKilledEnemy);
    m_OnDestructedObstacle.Add(this, &InGameManager::HandleDestructedObstacle);
    InGameUnitManager::Instance().OnEnemySpawn().Add(this, &InGameManager::HandleEnemySpawn);
    if (AudioManager::HasInstance())
        AudioManager::PlayMusic(PickSound("BattleMusics"));
    RoomClient::Main().SetDelivery(true);    // held while the battle was loading
    DependencyController::SetLoaded("InGameManager", DependencyType::Local);
}

// The pause. In a room the others fight on.

void InGameManager::PauseGame()
{
    if (!m_DetectPause)
        return;
    AudioManager::PlayClickSound();
    if (IsAlone())
        Time::SetScale(0);
    m_Paused = true;
    m_DetectPause = false;
    m_OnGamePause.Raise();
}

void InGameManager::ResumeGame()
{
    if (!m_Paused)
        return;
    AudioManager::PlayCancelSound();
    Time::SetScale(m_WorldTimeScale);
    m_Paused = false;
    Start(CoGuardPause());
    m_OnGameResume.Raise();
}

/// The press that ended a pause doesn't begin the next one.
Routine InGameManager::CoGuardPause()
{
    constexpr float GuardSeconds = 0.1f;
    co_await RealSeconds(GuardSeconds);
    m_DetectPause = true;
}

/// The program goes to the background, or comes back.
void InGameManager::OnPause(bool)
{
    if (IsAlone())
        PauseGame();
}

void InGameManager::OnDestroy()
{
    if (m_Paused)
        Time::SetScale(1);
}

// The score.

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

void InGameManager::HandleKilledEnemy(int attackerViewID, int weaponViewID, Korvane::Weapon::WeaponType weaponType,
                                      const std::vector<int>& killed)
{
    const int count = static_cast<int>(killed.size());
    SetBodycount(m_Bodycount + count);
    GiveScore(GotScoreType::Killed, KillPoints * count);
    if (count > 1)
        GiveScore(GotScoreType::MultiKill, MultiKillPoints * (count - 1));
    const auto attacker = NetworkIdentity::Find(attackerViewID);
    const auto character = attacker ? attacker->Get<Korvane::BaseCharacterController>() : nullptr;
    if (auto* player = character ? character->As<Korvane::PlayerController>() : nullptr)
        player->SendTo(attacker->Owner(), "ProcessKill", weaponViewID, static_cast<uint8_t>(weaponType), killed);
    else if (character && IsSentryGun(*character))
        PlayerDataManager::SavedData().killedSentryGun += count;
}

void InGameManager::IncreaseKillCount(WeaponType weaponType, int kills)
{
    const auto counter = std::find_if(std::begin(KillCounters), std::end(KillCounters), [&](const auto& row) { return row.Type == weaponType; });
    if (counter == std::end(KillCounters))
        Log::Warning("Detected unknown weapon type: " + EnumName(weaponType));
    else if (counter->Count)
        PlayerDataManager::SavedData().*counter->Count += weaponType == WeaponType::ReactiveArmor ? 1 : kills;
}

void InGameManager::HandleDestructedObstacle(int, int, Korvane::Weapon::WeaponType, const std::vector<int>& destroyed)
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
    SetBodycount(state.Read<int>());
    m_CarnageCount = state.Read<int>();
    SetScore(state.Read<int>());
}

void InGameManager::AddPlayer(int playerNumber, Korvane::BaseCharacterController& character)
{
    std::erase_if(m_Players, [&](const auto& player) { return player.Number == playerNumber; });
    m_Players.push_back({playerNumber, character});
}

std::vector<Ref<Korvane::BaseCharacterController>> InGameManager::GetAlivePlayers() const
{
    std::vector<Ref<Korvane::BaseCharacterController>> alive;
    for (const auto& [number, player] : m_Players) {
        if (player && player->Health().Alive())
            alive.push_back(player);
    }
    return alive;
}

Ref<Korvane::BaseCharacterController> InGameManager::GetMasterPlayerController() const
{
    const auto master = std::ranges::find(m_Players, RoomClient::Main().MasterNumber(), &Player::Number);
    return master == m_Players.end() ? nullptr : master->Character;
}

bool InGameManager::IsPlayer(int viewId) const
{
    return std::any_of(m_Players.begin(), m_Players.end(),
                       [&](const auto& player) { return player.Character && player.Character->ViewId() == viewId; });
}

int InGameManager::GetSkillLevel(Korvane::Skill skill)
{
    const auto mode = Korvane::GameModeBase::Instance();
    return mode && !mode->AllowSkills() ? 0 : PlayerDataManager::SavedData().GetSkillLevel(skill);
}

int InGameManager::CharacterGlobalDamageResistanceLevel() const
{
    auto& profile = PlayerDataManager::SavedData();
    const auto type = Korvane::CharacterUpgradeType::GlobalDamageResistance;
    return profile.HasCharacterUpgrade(type) ? profile.GetCharacterUpgrade(type).Level : 0;
}

void InGameManager::SendQuickMessage(Korvane::Multiplayer::Chat::QuickMessageType message)
{
    Korvane::Multiplayer::MultiplayerManager::SendChatMessage(Korvane::Multiplayer::Chat::MessageType::Quick,
                                                              std::to_string(static_cast<int>(message)));
}

bool InGameManager::HasAbility(Korvane::AbilityType ability) const
{
    return IsAlone() && std::find(m_Abilities.begin(), m_Abilities.end(), ability) != m_Abilities.end();
}

void InGameManager::CreditOverHeal(int healerViewID, int healedViewID)
{
    const auto player = Korvane::PlayerController::Instance();
    if (player && player->ViewId() == healerViewID && healerViewID != healedViewID)
        ++m_PerkBonusEXP;
}
