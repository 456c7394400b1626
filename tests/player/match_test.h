#pragma once

#include "content/scenes/battle.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/armor.h"
#include "game/frame/global_data.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/modes/stealth/stealth_mode_base.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"
#include "tests/frame/frame_test.h"
#include "tests/modes/unpaid_mode.h"

using namespace Korvane;

/// A mode whose player starts at x = 20 with a rifle, 100 health, and 100 armor that absorbs nothing.
class DrillMode : public UnpaidMode<Korvane::StealthModeBase, Korvane::GameMode::None> {
public:
    Korvane::PlayerKit DescribePlayer() const override
    {
        auto kit = Korvane::PlayerKit::OfProfile();
        kit.Loadout.Equipment.primaryWeapon = Korvane::Equipment::Weapon_AK47;
        kit.Health = 100;
        kit.AbsorptionRate = 0;
        kit.MoveSpeed = 0.4f;
        return kit;
    }
    int GetPlayerRespawnTime() const override { return 2; }
    using GameModeBase::FailWhenAllPlayersDead;
};

/// A match on Hard, the difficulty that changes no damage.
class MatchTest : public FrameTest {
protected:
    MatchTest() : FrameTest("DrillField") { Begin(); }
    ~MatchTest() override { Korvane::GlobalData::Difficulty = Korvane::Difficulty::Easy; }

    void Begin()
    {
        Korvane::GlobalData::Difficulty = Korvane::Difficulty::Hard;
        Advance(1.5f);
    }
    /// Starts the next match, which uses what the player has learned and bought since.
    void BeginAnew()
    {
        PlayerDataManager::Instance().SaveLocally();
        Restart();
        Begin();
    }
    static Korvane::PlayerController& Player() { return *Korvane::PlayerController::Instance(); }
    static Korvane::Weapon::WeaponBase& Rifle() { return *Player().CurrentWeapon(); }
    static Korvane::PerkData& Choose(Korvane::PerkType perk, int level = 0, int tier = 0)
    {
        auto& chosen = Data().GetPerkData(perk);
        chosen = {perk, level, 0, tier};
        Korvane::GlobalData::ActivePerk = perk;
        Player().RenewKit();
        return chosen;
    }
    /// Returns how much health the player loses.
    static float Hurt(float damage, Korvane::Weapon::DamageType type = Korvane::Weapon::DamageType::Bullet, int attacker = 0)
    {
        auto& health = Player().Health();
        const float before = health.Value();
        health.TakeDamage({.AttackerViewID = attacker, .Damage = damage, .DamageType = type, .DamageGiverDistance = 1});
        return before - health.Value();
    }
};
