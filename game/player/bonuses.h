#pragma once

#include "game/frame/perk_data.h"
#include "game/kinds/equipment.h"
#include "game/kinds/skill.h"

namespace Korvane {
class GameModeBase;

/// What the player at this machine brings into the match, as far as its mode lets it count.
namespace Bonuses {
/// The mode's switches: `Allows(&GameModeBase::AllowSkills)`. In the menus everything is allowed.
bool Allows(bool (GameModeBase::*what)() const);

/// His perk, whether or not its bonuses count; a beginner's before one is chosen.
const PerkData& ActivePerk();
bool HasPrivilege(PerkType perk);
/// He has this perk, and the mode lets it count.
bool HasPerk(PerkType perk);

/// What somebody else in the room can do with his perk at its best, where the mode lets it count.
bool IsPrivileged(int playerNumber, PerkType perk);

/// What a perk adds to something, for each of its levels or once for all.
struct PerkBonus {
    PerkType Perk;
    float Value;
    bool IsPerLevel = true;
};
/// That of his perk; 0 if it isn't among them.
float ForPerk(std::span<const PerkBonus> bonuses);

/// What a skill brings him in this match, all levels together: a share, points or a chance (`skill_steps.cpp`). 0 where the
/// mode lets skills not count. Outside a match he has learned nothing and wears nothing.
float Of(Skill skill);
/// The same straight from his profile, for what he is before the match begins; no mode is asked.
float Learned(Skill skill);
/// How many of his four places hold a gadget of a kind, named by its first level.
int CountGadgets(Equipment firstLevel);
}
}
