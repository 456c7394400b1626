#pragma once

#include "game/kinds/chat.h"

#include <string>

namespace Korvane {
// clang-format off
/// The objectives. They are sent as numbers, so that each machine can show them in its player's language.
enum class ObjectiveTextType : uint8_t {
    EnemyLeft = 0, KillTheTarget, TRMMission, ClearTutorial, PilotRescueMission1, PilotRescueMission2, PilotRescueMission3,
    ReadyForExtraction, Escape, Siege, SiegeZ, TrainAssault1, TrainAssault2, HoldWave, ShootingRange, BaseInfiltration1,
    BaseInfiltration2, CaptureAllBases, Pursuit, Escort, ZombieStreet, UrbanDefenseZ, Assassination1, Assassination2,
    KillAllPlayers, Sabotage1, Sabotage2, SearchAndDestroy1, SearchAndDestroy2, PublicEnemy
};

/// The reasons for earned points. They are sent as numbers.
enum class GotScoreType : uint8_t {
    Killed = 0, MultiKill, Destruction, Brutal, Carnage,
    Captured = 10,
    KilledMGGunner = 100, KilledATGunner, KilledFlameThrower, KilledGrenadier, KilledGiant, KilledBoss,
    KilledTechnical = 150, KilledHMGV, KilledIFV, KilledMBT, DestroyedBunker, DestroyedWeaponCache,
    FoundWeapon = 200, FoundDrug, FoundSample = 203, FoundDocument
};
// clang-format on

// These functions return texts in the language of the local player. For an unknown type, they log an error and return "Unknown".

/// `count` is the number in the text, such as the enemies that are left.
std::string GetObjectiveText(ObjectiveTextType type, int count = 0);
std::string GetScoreText(GotScoreType type);
/// For a message that reports an event, such as a death, the text contains the placeholder "{0}" for a player's name.
std::string GetQuickMessageText(Multiplayer::Chat::QuickMessageType type);
}
