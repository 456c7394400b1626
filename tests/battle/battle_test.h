#pragma once

#include "content/scenes/battle.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/armor.h"
#include "tests/scene_test.h"

using namespace Korvane;

/// A field without a player, where the fight begins at once. Soldiers stand still unless a test sets `m_Active`.
class BattleTest : public SceneTest {
protected:
    explicit BattleTest(std::string scene = "BareField")
    {
        Scenes::Load(std::move(scene));
        Frames(4);
    }

    HumanoidCharacterController& Spawn(Korvane::UnitTeam team, float x, Korvane::Equipment weapon = {})
    {
        auto& units = InGameUnitManager::Instance();
        const Vec2 place{x, 0};
        auto& unit = team == Korvane::UnitTeam::Ally ? units.SpawnAlly("Ally", place) : units.SpawnEnemy("Enemy", place);
        unit.m_Active = false;
        auto& soldier = *unit.Get<HumanoidCharacterController>();
        soldier.Armor()->Initialize(0, 100);
        if (weapon != Korvane::Equipment{})
            soldier.GenerateWeapon(weapon);
        return soldier;
    }
    static void Hurt(Health& health, float damage, Korvane::Weapon::DamageType type = Korvane::Weapon::DamageType::Bullet,
                     float distance = 1)
    {
        health.TakeDamage({.Damage = damage, .DamageType = type, .DamageGiverDistance = distance});
    }
};
