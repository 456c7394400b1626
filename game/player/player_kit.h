#pragma once

#include "engine/core/math.h"
#include "game/equipment/gear_table.h"
#include "game/equipment/perk_table.h"

#include <limits>

namespace Korvane {
/// Whether a mode counts what the player has achieved outside the match: the bonuses of the perk, the skills, the armor, and the upgrades
/// of the character and the weapons. `Ignored`: it doesn't.
enum class ProfileBonuses { Counted, Ignored };

/// Everything that a player brings into one life of a match. The mode creates the kit (`GameModeBase::DescribePlayer`) and leaves out what
/// doesn't count there. The full kit of a player exists only on that player's own machine; other machines get a part of it from `KitOf`.
struct PlayerKit {
    // What the player carries and wears.
    PerkEquipment Loadout;
    bool HasRandomAttachments = false;                           // the weapons get random attachments, in addition to those in `Loadout`
    float MaxWeaponRange = std::numeric_limits<float>::max();    // units; limits the basic range of both weapons
    Color Tint;
    struct {
        bool RealityBackup = false, BackupAmmoPack = false, TitaniumVest = false, AdvancedResupplyHelo = false;
    } Devices;    // permanent purchases

    // The character's values, including all bonuses.
    float Health = 100, Armor = 0, MaxArmor = 100;
    float AbsorptionRate = 0.5f;    // the share of the damage that the armor absorbs, 0 to 1
    float MoveSpeed = 0.3f;         // 1 is 10 units a second
    float MaxStamina = 100;
    float StaminaRecovery = 20;    // points a second
    int StartingGrenades = 0, MaxGrenades = 0;
    float ExtraHealItemShare = 0;    // raises the usual number of healing items: 0.5 adds half of it

    // What the player has achieved outside the match.
    PerkData Perk;    // the chosen perk, also if its bonuses don't count; to get a bonus, use the functions below
    Korvane::ProfileBonuses ProfileBonuses = Korvane::ProfileBonuses::Counted;
    std::vector<SkillData> Skills;
    std::vector<CharacterUpgrade> Upgrades;

    /// Returns the kit of the local player's profile. `bonuses`: whether the skills, the upgrades, the armor and the perk have an effect.
    static PlayerKit OfProfile(Korvane::ProfileBonuses bonuses = Korvane::ProfileBonuses::Counted);
    /// Returns the kit of the local player, or an empty kit if the player has no character yet.
    static const PlayerKit& OfLocalPlayer();

    /// Replaces both weapons by others without attachments.
    void SetWeapons(Equipment primary, Equipment secondary)
    {
        Loadout.Equipment = {};
        Loadout.Equipment.primaryWeapon = primary;
        Loadout.Equipment.secondaryWeapon = secondary;
    }

    /// Whether the mode counts what the player has achieved outside the match.
    bool AreProfileBonusesCounted() const { return ProfileBonuses == Korvane::ProfileBonuses::Counted; }
    /// Whether the player has this perk and its bonuses count.
    bool Has(PerkType perk) const { return AreProfileBonusesCounted() && Perk.perkType == perk; }
    bool HasPrivilege(PerkType perk) const { return Has(perk) && Perk.HasPrivilege(); }

    // The bonuses of the perk. Each is a share or a number of points, as `PerkStat` says, and 0 if there is none.
    /// Returns the bonus of the perk at its level.
    float LevelBonus(PerkStat stat) const { return AreProfileBonusesCounted() ? PerkChange(Perk, stat) : 0; }
    float PrivilegeBonus(PerkStat stat) const
    {
        return AreProfileBonusesCounted() && Perk.HasPrivilege() ? PrivilegeChange(Perk.perkType, stat) : 0;
    }
    /// Returns what the tiers of the perk add. Tiers change only a few stats, and the same ones for all perks.
    float TierBonus(PerkStat stat) const { return AreProfileBonusesCounted() ? TierChange(Perk.tier, stat) : 0; }
    /// Returns the sum of this bonus for the perks of all players in the room.
    float TeamBonus(PerkStat stat) const;
    /// Returns `value` after the perk's share was added to it.
    float WithPerkBonus(PerkStat stat, float value) const
    {
        return AreProfileBonusesCounted() ? Korvane::WithPerk(Perk, stat, value) : value;
    }

    /// Returns the bonus of a skill at the player's level, or 0: a share, points or a chance in percent (see `skill_steps.cpp`).
    float Bonus(Skill skill) const;
    int LevelOf(CharacterUpgradeType upgrade) const;

    /// Returns the bonuses of the gear, one for each item that has one.
    std::vector<float> GearBonuses(GearStat stat) const { return GearBonusesOf(Loadout, stat); }
    /// Returns the sum of the gear's bonuses, for a `GearStat` that counts in points.
    int GearBonusPoints(GearStat stat) const;
    /// Returns `value` after each item has added its share of the result so far.
    float WithGearBonus(GearStat stat, float value) const;
    /// Returns how much damage a fire of this player does in each second. `damage`: the same without the player's bonuses.
    float FireDamage(float damage) const;
};

/// Whether the player with this number has the privilege of this perk, and the mode lets it count.
bool IsPrivileged(int playerNumber, PerkType perk);
/// Returns the bonus of this player's privilege, or 0 if there is none or the mode doesn't let it count. A privilege is what a perk gives
/// in addition at its highest level and tier.
float PrivilegeBonusOf(int playerNumber, PerkStat stat);
}
