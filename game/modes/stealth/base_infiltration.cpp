#include "game/modes/stealth/base_infiltration.h"

#include "game/battle/audio_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/player/player_controller.h"
#include "game/scenery/loot.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
constexpr float LongestRange = 15, EscapeReach = 1.5f;    // units
constexpr float NoticeSeconds = 2;
constexpr int LootPoints = 50;
}

BaseInfiltration::BaseInfiltration()
    : StealthMission({.SpecialGuard = {Equipment::Hat_TacticalHelmet},
                      .Guard = {Equipment::Hat_Cap},
                      .Reinforcement = {Equipment::Hat_TacticalHelmet, Equipment::Back_TacticalBackpack},
                      .LoudEnemyWeapons = {Equipment::Weapon_MK18, Equipment::Weapon_MP7, Equipment::Weapon_MK14, Equipment::Weapon_M249,
                                           Equipment::Weapon_BeneliM4}})
{
}

void BaseInfiltration::OnAwake()
{
    StealthMission::OnAwake();
    GlobalData::GameMode = GameMode();    // the menus may have been passed by
    Receive("SyncTakeLoot", &BaseInfiltration::SyncTakeLoot, From::Master);
}

void BaseInfiltration::OnGameStart()
{
    StealthMission::OnGameStart();
    m_EscapeTrigger->SetActive(false);
    if (IsMaster()) {
        for (const auto& spot : m_LootSpots) {
            spot->Get<Interaction::LootSpot>()->GenerateLoot().OnLooted().Add(this, [this] {
                AudioManager::PlaySoundOneShot(Sound("PickupMedikitSound"));
                Send("SyncTakeLoot", To::All);
            });
        }
    }
    AudioManager::PlaySoundOneShot(Sound("CarDoorOpenAndCloseSound"));
    auto& player = *PlayerController::Instance();
    for (auto* weapon : {player.CurrentWeapon(), player.AltWeapon()})
        weapon->m_Range = std::min(weapon->m_Range, LongestRange);
    auto& display = InGameUIManager::Instance();
    display.SetObjectiveTextLocal(ObjectiveTextType::BaseInfiltration1, 0);
    display.ShowNotifier(Color::Hex(0), LanguageManager::Data().game.BaseInfiltrationMission, NoticeSeconds, false);
    display.BlackscreenFadeOut();
}

void BaseInfiltration::SyncTakeLoot()
{
    ++m_CollectedLoots;
    InGameManager::Instance().AddScore(LootPoints);
    auto& display = InGameUIManager::Instance();
    display.ShowGotScoreText(GotScoreType::FoundDocument, LootPoints);
    if (m_CollectedLoots < std::ssize(m_LootSpots))
        return;
    m_EscapeAvailable = true;
    m_EscapeTrigger->SetActive(true);
    display.ShowNotifier(Color::Hex(0), LanguageManager::Data().game.BaseInfiltrationObjectiveText2, NoticeSeconds, false);
    display.SetObjectiveTextLocal(ObjectiveTextType::BaseInfiltration2, 0);
}

void BaseInfiltration::OnUpdate()
{
    StealthMission::OnUpdate();
    if (!m_EscapeAvailable || !IsMaster() || IsGameOver())
        return;
    for (const auto& player : InGameManager::Instance().GetAlivePlayers()) {
        if (player->GetDistance(m_EscapeTrigger->Position()) <= EscapeReach)
            return GameClear();
    }
}

int BaseInfiltration::GetExtra(int forLoot, int forStealthKill) const
{
    return forLoot * m_CollectedLoots + (m_StealthStatus == StealthStatus::Stealth ? forStealthKill * StealthKilled() : 0);
}
}
