#pragma once

#include "game/modes/arena/kill_count_mode.h"

namespace Korvane {
/// Waves: each must be beaten before the next one comes.
class Onslaught : public KillCountMode {
public:
    using Base = GameModeBase;
    Onslaught() : KillCountMode(Korvane::GameMode::Onslaught, &GameTexts::onslaughtMission) {}
};

/// One stream of enemies whose weapons grow better.
class Bodycount : public KillCountMode {
public:
    using Base = GameModeBase;
    Bodycount() : KillCountMode(Korvane::GameMode::Bodycount, &GameTexts::bodycountMission) {}
};

/// The same stream, of special units alone.
class EliteBodycount : public KillCountMode {
public:
    using Base = GameModeBase;
    EliteBodycount() : KillCountMode(Korvane::GameMode::EliteBodycount, &GameTexts::EliteBodycountMission) {}
};

/// The dead walk out of the doors, faster and tougher from phase to phase.
class ZombieInvasion : public KillCountMode {
public:
    using Base = GameModeBase;
    ZombieInvasion() : KillCountMode(Korvane::GameMode::ZombieInvasion, &GameTexts::zombieInvasionMission) {}

private:
    std::string_view GetEnemyUnit() const override { return ZombieUnit; }
};

/// At full strength from the first minute on.
class KillingField : public KillCountMode {
public:
    using Base = GameModeBase;
    KillingField() : KillCountMode(Korvane::GameMode::KillingField, &GameTexts::KillingFieldMission) {}
};
}
