#pragma once

#include "game/kinds/chat.h"

#include <string>

namespace Korvane {
// clang-format off
/// What is to be done. It travels as its number, so that everybody reads it in his own language.
enum class ObjectiveTextType : uint8_t {
    EnemyLeft = 0, KillTheTarget, TRMMission, ClearTutorial, PilotRescueMission1, PilotRescueMission2, PilotRescueMission3,
    ReadyForExtraction, Escape, Siege, SiegeZ, TrainAssault1, TrainAssault2, HoldWave, ShootingRange, BaseInfiltration1,
    BaseInfiltration2, CaptureAllBases, Pursuit, Escort, ZombieStreet, UrbanDefenseZ, Assassination1, Assassination2,
    KillAllPlayers, Sabotage1, Sabotage2, SearchAndDestroy1, SearchAndDestroy2, PublicEnemy
};

/// Why points were won; it travels as its number.
enum class GotScoreType : uint8_t {
    Killed = 0, MultiKill, Destruction, Brutal, Carnage,
    Captured = 10,
    KilledMGGunner = 100, KilledATGunner, KilledFlameThrower, KilledGrenadier, KilledGiant, KilledBoss,
    KilledTechnical = 150, KilledHMGV, KilledIFV, KilledMBT, DestroyedBunker, DestroyedWeaponCache,
    FoundWeapon = 200, FoundDrug, FoundSample = 203, FoundDocument
};
// clang-format on

// In the player's language. What isn't known is logged, and "Unknown".
/// `count` is what is left, or how many there are to reach.
std::string GetObjectiveText(ObjectiveTextType type, int count = 0);
std::string GetScoreText(GotScoreType type);
/// Notices have a place for a name.
std::string GetQuickMessageText(Multiplayer::Chat::QuickMessageType type);
}
