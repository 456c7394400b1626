#include "game/modes/stealth/assassination.h"

#include "game/ai/humanoid_stealth_character.h"
#include "game/frame/audio_manager.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"

namespace Korvane {
Assassination::Assassination()
    : StealthMission(GameMode::Assassination,
                     {.SpecialGuard = {Equipment::Hat_TacticalHelmet},
                      .Guard = {Equipment::Hat_Cap},
                      .Reinforcement = {Equipment::Hat_TacticalHelmet},
                      .TargetHat = Equipment::Hat_OfficerCap,
                      .ReinforcementWeapons = {Equipment::Weapon_M4A1, Equipment::Weapon_M16A4, Equipment::Weapon_BenelliM4}})
{
}

void Assassination::OnAwake()
{
    StealthMission::OnAwake();
    Receive("EnableEscape", &Assassination::EnableEscape, From::Master);
}

void Assassination::OnGameStart()
{
    StealthMission::OnGameStart();
    AudioManager::PlaySoundOneShot(Sound("CarDoorOpenAndCloseSound"));    // as if the players got out of a car
    ShowFirstObjective(ObjectiveTextType::Assassination1);
    if (IsMaster()) {
        const auto onOfficerDead = [this] { Send("EnableEscape", To::All); };
        auto& officer = SpawnTarget(m_TargetSpawnPoint->Position(), Equipment::Weapon_ParaBlackopsCombat, onOfficerDead);
        officer.m_IdleFacingLeft = false;    // with his back to the players, who come from the left
    }
}

void Assassination::EnableEscape()
{
    EnableEscapeTrigger({.Notice = &GameTexts::AssassinationObjectiveText2, .Objective = ObjectiveTextType::Assassination2});
    m_EngineActivatedEscapingCarFX->SetActive(true);
}
}
