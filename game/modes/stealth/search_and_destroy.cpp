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
constexpr Bounty KilledTarget{.Cash = 5, .EXP = 20};
constexpr Bounty BurntCache{GotScoreType::DestroyedWeaponCache, 50, 5, 20}, FoundPapers{GotScoreType::FoundDocument, 50, 5, 20};
constexpr float CacheSeconds = 3;    // until it has gone up in flames
constexpr int ArrivalSeconds = 15;
}

SearchAndDestroy::SearchAndDestroy()
    : ExtractionMission(GameMode::SearchAndDestroy,
                        {.TargetHat = Equipment::Hat_SkullBandana,
                         .SpecialGuardArmor = 0,
                         .LoudEnemyWeapons = {Equipment::Weapon_AK47, Equipment::Weapon_AKS74U, Equipment::Weapon_G3},
                         .MaxSpawn = 10,
                         .LoudEnemyArmor = 0,
                         .ArmorStep = 0,
                         .UnseenKill = {.Cash = 7, .EXP = 20}})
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
    for (int i = 0; i < std::ssize(m_DestroyCacheInteractions); ++i) {
        if (!Stands(i))    // a friend was there before this slow machine
            continue;
        m_DestroyCacheInteractions[i]->OnInteracted().Add(this, [this, i](Interaction::Interactable&) {
            Send("ProcessDestroyWeaponCache", To::Master, i, PlayerController::Instance()->Object().Position());
        });
    }
    ShowFirstObjective(ObjectiveTextType::SearchAndDestroy1);
    if (!IsMaster())
        return;
    CheckExtractionAvailable();
    SpawnTargets();
    GenerateLoots(m_DocumentSpawnPoints);
}

void SearchAndDestroy::OnUpdate()
{
    ExtractionMission::OnUpdate();
    if (IsMaster() && IsReached(*m_CallExtractionTrigger))
        Send("StartExtraction", To::All);
}

// What is to be done.

void SearchAndDestroy::SpawnTargets()
{
    for (const auto& point : m_TargetSpawnPoints) {
        SpawnTarget(point->Position(), Equipment::Weapon_TT33, [this] {
            ++m_KilledTargets;
            Reward(KilledTarget);
            CheckExtractionAvailable();
        });
    }
}

void SearchAndDestroy::SyncTakeLoot()
{
    if (!IsMaster())
        return;
    Reward(FoundPapers);
    ++m_FoundDocuments;
    CheckExtractionAvailable();
}

bool SearchAndDestroy::Stands(int cache) const
{
    return cache >= 0 && cache < std::ssize(m_DestroyCacheInteractions) && m_DestroyCacheInteractions[cache];
}

/// The first report counts. It burns where whoever set fire to it stands.
void SearchAndDestroy::ProcessDestroyWeaponCache(int cache, Vec2 position)
{
    if (Stands(cache) && IsInReach(Caller(), m_DestroyCacheInteractions[cache]->Object().Position()) && IsInReach(Caller(), position))
        Send("SyncDestroyWeaponCache", To::All, cache, position);
}

void SearchAndDestroy::SyncDestroyWeaponCache(int cache, Vec2 position)
{
    if (!Stands(cache))
        return;
    std::exchange(m_DestroyCacheInteractions[cache], nullptr)->Object().Destroy();
    AudioManager::PlayDistanceSound(position, Sound("ThrowGrenadeSound"));
    InGamePoolManager::Instance().Get("SceneryIncendiaryGrenade", position);
    if (!IsMaster())
        return;
    CallLater(CacheSeconds, [this] {
        Reward(BurntCache);
        ++m_DestroyedCaches;
        CheckExtractionAvailable();
    });
}

void SearchAndDestroy::CheckExtractionAvailable()
{
    const int targets = static_cast<int>(m_TargetSpawnPoints.size()) - m_KilledTargets;
    const int caches = static_cast<int>(m_DestroyCacheInteractions.size()) - m_DestroyedCaches;
    const int documents = static_cast<int>(m_DocumentSpawnPoints.size()) - m_FoundDocuments;
    Send("UpdateObjectiveText", To::All, targets, caches, documents);
    if (targets + caches + documents == 0)
        Send("EnableCallExtraction", To::All);
}

void SearchAndDestroy::UpdateObjectiveText(int targetsToKill, int cachesToDestroy, int documentsToFind)
{
    const auto& texts = LanguageManager::Data().game;
    m_ObjectiveDescriptionText->SetText(FormatText("- {0} ({1} {6})\n- {2} ({3} {6})\n- {4} ({5} {6})", texts.KillTargets, targetsToKill,
                                                   texts.DestroyWeaponCaches, cachesToDestroy, texts.FindIntelligence, documentsToFind,
                                                   LanguageManager::Data().common.Left));
}

// The way home.

void SearchAndDestroy::EnableCallExtraction()
{
    Announce(&GameTexts::SearchAndDestroyMissionText2, ObjectiveTextType::SearchAndDestroy2);
    m_ExtractionPointIndicator->SetActive(false);
    m_CallExtractionTrigger->SetActive(true);
}

void SearchAndDestroy::StartExtraction()
{
    m_CallExtractionTrigger->SetActive(false);
    Announce(&GameTexts::readyForExtraction, ObjectiveTextType::ReadyForExtraction);
    Start(CoStartExtraction());
}

Routine SearchAndDestroy::CoStartExtraction()
{
    const Vec2 place = m_CallExtractionTrigger->Position();
    AudioManager::PlayDistanceSound(place, Sound("ThrowGrenadeSound"));
    InGamePoolManager::Instance().Get("ScenerySmokeGrenade", place);
    auto& notices = DisplayNotices::Instance();
    const auto& texts = LanguageManager::Data().game;
    for (int left = ArrivalSeconds; left > 0; --left) {
        notices.ShowETAText(FormatText("{0}: {1} {2}", texts.eta, left, texts.seconds));
        co_await Seconds(1);
    }
    notices.HideETAText();
    co_await CoLand();
    notices.SetObjectiveTextLocal(ObjectiveTextType::Escape, 0);
}
}
