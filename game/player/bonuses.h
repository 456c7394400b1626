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

/// Outside a match he has learned nothing and wears nothing.
float SkillLevel(Skill skill);
/// How many of his four places hold a gadget of a kind, named by its first level.
int CountGadgets(Equipment firstLevel);
}
}
