#include "game/modes/stealth/search_and_destroy.h"

#include "engine/core/text_format.h"
#include "engine/drawing/world_label.h"
#include "engine/interface/label.h"
#include "game/ai/humanoid_stealth_character.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/frame/audio_manager.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/player/interactor.h"
#include "game/player/player_controller.h"
#include "game/scenery/mission_interactions.h"

namespace Korvane {
namespace {
constexpr Bounty TargetBounty{.Cash = 5, .EXP = 20};
constexpr Bounty CacheBounty{.Message = GotScoreType::DestroyedWeaponCache, .Score = 50, .Cash = 5, .EXP = 20};
constexpr Bounty DocumentBounty{.Message = GotScoreType::FoundDocument, .Score = 50, .Cash = 5, .EXP = 20};
constexpr float CacheBurningSeconds = 3;    // how long a weapon cache burns before it counts as destroyed
constexpr int HelicopterDelay = 15;         // seconds from the call until the helicopter comes
}

SearchAndDestroy::SearchAndDestroy()
    : ExtractionMission(GameMode::SearchAndDestroy,
                        {.TargetHat = Equipment::Hat_SkullBandana,
                         .SpecialGuardArmor = 0,
                         .ReinforcementWeapons = {Equipment::Weapon_AK47, Equipment::Weapon_AKS74U, Equipment::Weapon_G3},
                         .MaxReinforcements = 10,
                         .ReinforcementArmor = 0,
                         .ReinforcementArmorStep = 0,
                         .StealthKill = {.Cash = 7, .EXP = 20}})
{
}

void SearchAndDestroy::OnAwake()
{
    ExtractionMission::OnAwake();
    ReceiveOnMaster("ProcessDestroyWeaponCache", &SearchAndDestroy::ProcessDestroyWeaponCache, From::Anyone);
    Receive("SyncDestroyWeaponCache", &SearchAndDestroy::SyncDestroyWeaponCache, From::Master);
    Receive("SyncTakeLoot", &SearchAndDestroy::SyncTakeLoot, From::Master);
    Receive("UpdateObjectiveText", &SearchAndDestroy::UpdateObjectiveText, From::Master);
    Receive("EnableCallExtraction", &SearchAndDestroy::EnableCallExtraction, From::Master);
    Receive("StartExtraction", &SearchAndDestroy::StartExtraction, From::Master);
}

void SearchAndDestroy::OnGameStart()
{
    ExtractionMission::OnGameStart();
    const auto& texts = LanguageManager::Data().game;
    m_CallExtractionTrigger->GetInChildren<WorldLabel>()->SetText(texts.CallExtraction);
    m_ObjectivesText->SetText(texts.Objectives);
    for (int cacheIndex = 0; cacheIndex < std::ssize(m_DestroyCacheInteractions); ++cacheIndex) {
        if (!IsCacheIntact(cacheIndex))
            continue;    // another player has destroyed it while this machine was loading
        m_DestroyCacheInteractions[cacheIndex]->OnInteracted().Add(this, [this, cacheIndex](Interaction::Interactable&) {
            Send("ProcessDestroyWeaponCache", To::Master, cacheIndex, PlayerController::Instance()->Object().Position());
        });
    }
    ShowFirstObjective(ObjectiveTextType::SearchAndDestroy1);
    if (!IsMaster())
        return;
    CheckExtractionAvailable();    // also shows all players how many objectives are left
    SpawnTargets();
    GenerateLoots(m_DocumentSpawnPoints);
}

void SearchAndDestroy::OnUpdate()
{
    ExtractionMission::OnUpdate();
    if (IsMaster() && IsReached(*m_CallExtractionTrigger))
        Send("StartExtraction", To::All);
}

/// Spawns the enemies whom the players have to kill.
void SearchAndDestroy::SpawnTargets()
{
    for (const auto& spawnPoint : m_TargetSpawnPoints) {
        SpawnTarget(spawnPoint->Position(), Equipment::Weapon_TT33, [this] {
            ++m_KilledTargets;
            Reward(TargetBounty);
            CheckExtractionAvailable();    // also shows the players how many targets are left
        });
    }
}

void SearchAndDestroy::SyncTakeLoot()
{
    if (!IsMaster())    // all machines receive the message, but only the master counts the documents
        return;
    Reward(DocumentBounty);
    ++m_FoundDocuments;
    CheckExtractionAvailable();
}

bool SearchAndDestroy::IsCacheIntact(int cacheIndex) const
{
    const bool exists = cacheIndex >= 0 && cacheIndex < std::ssize(m_DestroyCacheInteractions);
    return exists && m_DestroyCacheInteractions[cacheIndex];
}

/// Checks a player's request to burn a weapon cache, and passes it on to all machines. They then create an incendiary grenade at
/// `playerPosition`.
void SearchAndDestroy::ProcessDestroyWeaponCache(int cacheIndex, Vec2 playerPosition)
{
    if (!IsCacheIntact(cacheIndex))
        return;
    const Vec2 cachePosition = m_DestroyCacheInteractions[cacheIndex]->Object().Position();
    if (IsInReach(Caller(), cachePosition) && IsInReach(Caller(), playerPosition))
        Send("SyncDestroyWeaponCache", To::All, cacheIndex, playerPosition);
}

/// Sets a weapon cache on fire. Runs on all machines, but only the master counts the cache as destroyed, after `CacheBurningSeconds`.
void SearchAndDestroy::SyncDestroyWeaponCache(int cacheIndex, Vec2 playerPosition)
{
    if (!IsCacheIntact(cacheIndex))
        return;
    const auto interaction = m_DestroyCacheInteractions[cacheIndex];
    m_DestroyCacheInteractions[cacheIndex] = nullptr;
    interaction->Object().Destroy();
    AudioManager::PlayDistanceSound(playerPosition, Sound("ThrowGrenadeSound"));
    InGamePoolManager::Instance().Get("SceneryIncendiaryGrenade", playerPosition);    // burns where the player has dropped it
    if (!IsMaster())
        return;
    CallLater(CacheBurningSeconds, [this] {
        Reward(CacheBounty);
        ++m_DestroyedCaches;
        CheckExtractionAvailable();
    });
}

/// Shows all players what is left to do. If nothing is left, lets them call the helicopter. Runs only on the master.
void SearchAndDestroy::CheckExtractionAvailable()
{
    const int targetsLeft = static_cast<int>(m_TargetSpawnPoints.size()) - m_KilledTargets;
    const int cachesLeft = static_cast<int>(m_DestroyCacheInteractions.size()) - m_DestroyedCaches;
    const int documentsLeft = static_cast<int>(m_DocumentSpawnPoints.size()) - m_FoundDocuments;
    Send("UpdateObjectiveText", To::All, targetsLeft, cachesLeft, documentsLeft);
    if (targetsLeft + cachesLeft + documentsLeft == 0)
        Send("EnableCallExtraction", To::All);
}

void SearchAndDestroy::UpdateObjectiveText(int targetsToKill, int cachesToDestroy, int documentsToFind)
{
    const auto& texts = LanguageManager::Data().game;
    const auto countLeft = [](int count) { return FormatText(LanguageManager::Data().common.Left, count); };
    m_ObjectiveDescriptionText->SetText(FormatText("- {0} ({1})\n- {2} ({3})\n- {4} ({5})", texts.KillTargets, countLeft(targetsToKill),
                                                   texts.DestroyWeaponCaches, countLeft(cachesToDestroy), texts.FindIntelligence,
                                                   countLeft(documentsToFind)));
}

void SearchAndDestroy::EnableCallExtraction()
{
    AnnounceObjective({.Notice = &GameTexts::SearchAndDestroyMissionText2, .Objective = ObjectiveTextType::SearchAndDestroy2});
    m_ExtractionPointIndicator->SetActive(false);
    m_CallExtractionTrigger->SetActive(true);
}

void SearchAndDestroy::StartExtraction()
{
    m_CallExtractionTrigger->SetActive(false);
    AnnounceObjective({.Notice = &GameTexts::readyForExtraction, .Objective = ObjectiveTextType::ReadyForExtraction});
    Start(CoStartExtraction());
}

/// Marks the place with smoke, counts down, and lets the helicopter land.
Routine SearchAndDestroy::CoStartExtraction()
{
    const Vec2 smokePosition = m_CallExtractionTrigger->Position();
    AudioManager::PlayDistanceSound(smokePosition, Sound("ThrowGrenadeSound"));
    InGamePoolManager::Instance().Get("ScenerySmokeGrenade", smokePosition);    // shows the smoke
    auto& notices = DisplayNotices::Instance();
    const auto& texts = LanguageManager::Data().game;
    for (int secondsLeft = HelicopterDelay; secondsLeft > 0; --secondsLeft) {
        notices.ShowETAText(FormatText("{0}: {1} {2}", texts.eta, secondsLeft, texts.seconds));
        co_await Seconds(1);
    }
    notices.HideETAText();
    co_await CoLand();
    notices.SetObjectiveTextLocal(ObjectiveTextType::Escape);
}
}
