#include "game/modes/stealth/base_infiltration.h"

#include "game/battle/display_notices.h"
#include "game/frame/audio_manager.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"

namespace Korvane {
namespace {
constexpr Bounty DocumentBounty{.Message = GotScoreType::FoundDocument, .Score = 50, .Cash = 10, .EXP = 20};
}

BaseInfiltration::BaseInfiltration()
    : StealthMission(GameMode::BaseInfiltration,
                     {.SpecialGuard = {Equipment::Hat_TacticalHelmet},
                      .Guard = {Equipment::Hat_Cap},
                      .Reinforcement = {Equipment::Hat_TacticalHelmet, Equipment::Back_TacticalBackpack},
                      .ReinforcementWeapons = {Equipment::Weapon_MK18, Equipment::Weapon_MP7, Equipment::Weapon_MK14,
                                               Equipment::Weapon_M249, Equipment::Weapon_BenelliM4}})
{
}

void BaseInfiltration::OnAwake()
{
    StealthMission::OnAwake();
    Receive("SyncTakeLoot", &BaseInfiltration::SyncTakeLoot, From::Master);
}

void BaseInfiltration::OnGameStart()
{
    StealthMission::OnGameStart();
    AudioManager::PlaySoundOneShot(Sound("CarDoorOpenAndCloseSound"));    // as if the players got out of a car
    ShowFirstObjective(ObjectiveTextType::BaseInfiltration1, static_cast<int>(m_LootSpots.size()) - m_CollectedLoots);
    if (IsMaster())
        GenerateLoots(m_LootSpots);
}

/// Runs on all machines when a player has taken a document.
void BaseInfiltration::SyncTakeLoot()
{
    ++m_CollectedLoots;
    Reward(DocumentBounty);    // only has an effect on the master, which rewards all players
    const int documentsLeft = static_cast<int>(m_LootSpots.size()) - m_CollectedLoots;
    if (documentsLeft > 0)
        DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::BaseInfiltration1, documentsLeft);
    else
        EnableEscapeTrigger({.Notice = &GameTexts::BaseInfiltrationObjectiveText2, .Objective = ObjectiveTextType::BaseInfiltration2});
}
}
