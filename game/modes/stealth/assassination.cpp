#include "game/modes/stealth/assassination.h"

#include "game/ai/humanoid_stealth_character.h"
#include "game/battle/audio_manager.h"
#include "game/modes/framework/design_records.h"

namespace Korvane {
Assassination::Assassination()
    : StealthMission({.SpecialGuard = {Equipment::Hat_TacticalHelmet},
                      .Guard = {Equipment::Hat_Cap},
                      .Reinforcement = {Equipment::Hat_TacticalHelmet},
                      .LoudEnemyWeapons = {Equipment::Weapon_M4A1, Equipment::Weapon_M16A4, Equipment::Weapon_BeneliM4}})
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
    AudioManager::PlaySoundOneShot(Sound("CarDoorOpenAndCloseSound"));
    ShowMission(&GameTexts::AssassinationMission, ObjectiveTextType::Assassination1);
    if (IsMaster())
        SpawnTarget();
}

void Assassination::SpawnTarget()
{
    UnitSpawnData data;
    data.Position = m_TargetSpawnPoint->Position();
    data.Weapon = Equipment::Weapon_ParaBlackopsCombat;
    data.CosmeticHat = Equipment::Hat_OfficerCap;
    data.Health = 100;
    data.MoveSpeed = 0.3f;
    data.UnitColor = Color::Hex(0x808080);
    auto& target = SpawnStealthEnemy(data);
    target.m_IdleFacingLeft = false;
    target.m_DontMoveOnLoud = true;
    target.StealthDetector().SetAIState(AI::AIState::Idle);
    target.Health().OnDead().Add(this, [this](Health&, int, Weapon::DamageType, float) {
        CountKill();
        Send("EnableEscape", To::All);
    });
}
}
