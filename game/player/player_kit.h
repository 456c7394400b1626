#pragma once

#include "engine/core/math.h"
#include "game/equipment/gear_table.h"
#include "game/equipment/perk_table.h"

#include <limits>

namespace Korvane {
/// What a player has made of himself: his perk's bonuses, his skills, his armour, and the upgrades of himself and his weapons.
enum class Merits { Count, StayAtHome };

/// What a player brings into a life of the match. The mode describes it and leaves out what doesn't count there; whoever asks
/// for something that isn't in it gets nothing. A friend's is known on his own machine only, and empty on all others.
struct PlayerKit {
    // What he carries and wears.
    PerkEquipment Loadout;
    bool HasRandomAttachments = false;                         // on his weapons, as soldiers have, in place of those of his loadout
    float LongestRange = std::numeric_limits<float>::max();    // of his weapons: units
    Color Tint;
    struct {
        bool RealityBackup = false, BackupAmmoPack = false, TitaniumVest = false, AdvancedResupplyHelo = false;
    } Devices;    // bought once and for all

    // What he can do and stand, all bonuses included.
    float Health = 100, Armor = 0, MaxArmor = 100;
    float AbsorptionRate = 0.5f;                     // the share of a hit that his armour takes
    float MoveSpeed = 0.3f;                          // that of `CharacterMovementController::Move`
    float MaxStamina = 100, StaminaRecovery = 20;    // a second
    int StartingGrenades = 0, MaxGrenades = 0;
    float ExtraMeds = 0;    // 0.5 is half as many again

    // What he has made of himself.
    PerkData Perk;    // who he is; whether its bonuses count, the functions below know
    Korvane::Merits Merits = Korvane::Merits::Count;
    std::vector<SkillData> Skills;
    std::vector<CharacterUpgrade> Upgrades;

    /// Of the player's profile: in most modes, that is all.
    static PlayerKit OfProfile(Korvane::Merits merits = Korvane::Merits::Count);
    /// That of the player at this machine; an empty one as long as he has no character.
    static const PlayerKit& Own();

    /// Other weapons than those that he has chosen, with nothing on them.
    void Carry(Equipment primary, Equipment secondary)
    {
        Loadout.Equipment = {};
        Loadout.Equipment.primaryWeapon = primary;
        Loadout.Equipment.secondaryWeapon = secondary;
    }

    bool HasMerits() const { return Merits == Korvane::Merits::Count; }
    /// He has this perk, and it counts.
    bool Has(PerkType perk) const { return HasMerits() && Perk.perkType == perk; }
    bool HasPrivilege(PerkType perk) const { return Has(perk) && Perk.HasPrivilege(); }
    /// What his perk changes of this, what its privilege adds, and what his tiers do: 0 for nothing (`perk_table.h`).
    float Of(PerkStat stat) const { return HasMerits() ? PerkChange(Perk, stat) : 0; }
    float OfPrivilege(PerkStat stat) const { return HasMerits() && Perk.HasPrivilege() ? PrivilegeChange(Perk.perkType, stat) : 0; }
    float OfTiers(PerkStat stat) const { return HasMerits() ? TierChange(Perk.tier, stat) : 0; }
    /// What the perks of all players in the room change of this, added up.
    float OfTeam(PerkStat stat) const;
    /// A value with the perk's share of it.
    float WithPerk(PerkStat stat, float value) const { return HasMerits() ? Korvane::WithPerk(Perk, stat, value) : value; }
    /// What a skill brings him, all levels together: a share, points or a chance (`skill_steps.cpp`).
    float Of(Skill skill) const;
    int LevelOf(CharacterUpgradeType upgrade) const;
    /// What his gear changes of this: each thing by itself, or all points together.
    std::vector<float> Gear(GearStat stat) const { return GearChanges(Loadout, stat); }
    int GearPoints(GearStat stat) const;
    /// A value with the share of each thing.
    float WithGear(GearStat stat, float value) const;
    /// What a fire of his does, of this much by itself.
    float Burning(float damage) const;
};

/// What somebody in the room can do with his perk at its best, where the mode lets it count.
bool IsPrivileged(int playerNumber, PerkType perk);
float PrivilegeOf(int playerNumber, PerkStat stat);
}
