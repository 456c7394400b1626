#include "game/ai/humanoid_following_character_controller.h"
#include "game/ai/vehicle_following_character_controller.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/armor.h"
#include "game/characters/hit_vfx.h"
#include "game/frame/game_settings.h"
#include "game/kinds/unit_color.h"
#include "game/modes/framework/design_records.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/modes/framework/unit_spawning.h"

// What modes put into the field beside their enemies.

namespace Korvane {
Color GameModeBase::GetUnitColor(UnitTeam team)
{
    switch (team) {
    case UnitTeam::Ally: return UnitColor::AllyUnitColor;
    case UnitTeam::Enemy: return UnitColor::EnemyUnitColor;
    }
    throw Error("Invalid Unit Team: " + EnumName(team));
}

Weapon::WeaponBase& GameModeBase::FitOut(HumanoidGunnerController& soldier, const CharacterSpawnData& data, Color color)
{
    soldier.Health().Initialize(&soldier, data.HP);
    soldier.Armor()->Initialize(data.AP);
    soldier.HitVFX().SetOriginalSpriteColor(color);
    soldier.SetAttackDistance(data.AttackDistance);
    soldier.SetPredelayTimeToAttack(Scaled::PredelayTime(GameSettings::AIPredelayTimeToAttack));
    soldier.OnWeaponDropped().Add(&soldier, [](Weapon::WeaponBase& weapon) { weapon.DestroyImmediate(); });
    soldier.CosmeticController()->SetGears(data.HeadGear, data.BackGear, data.ChestGear);
    return soldier.GenerateWeapon(data.Weapon);
}

HumanoidFollowingCharacterController& GameModeBase::SpawnAllyFollowing(Vec2 position, const FollowingCharacterSpawnData& spawnData) const
{
    constexpr float LeastMaxArmor = 100;
    const std::string_view pool = spawnData.Name.empty() ? "AllyFollowing" : std::string_view(spawnData.Name);
    auto& ally = *InGameUnitManager::Instance().SpawnAlly(pool, position).Get<HumanoidFollowingCharacterController>();
    CharacterSpawnData data = spawnData;
    data.HP = Scaled::Toughness(spawnData.HP);
    data.AttackDistance = Scaled::AttackDistance(spawnData.AttackDistance);
    auto& weapon = FitOut(ally, data, GetUnitColor(UnitTeam::Ally));
    for (const auto gadget : spawnData.Attachments)
        weapon.SetAttachmentByEquipment(gadget, false);
    weapon.SyncAttachments();
    ally.Armor()->Initialize(Scaled::Toughness(spawnData.AP), LeastMaxArmor);
    ally.SetMoveSpeed(PlayerKit::Own().MoveSpeed);
    ally.SetFollowingTarget(spawnData.FollowTarget.Get());
    ally.m_PositionOffset = spawnData.PositionOffset;
    return ally;
}

VehicleFollowingCharacterController& GameModeBase::SpawnAllyFollowingVehicle(Vec2 position, const FollowingCharacterSpawnData& spawnData) const
{
    auto data = Units::Usual(UnitTeam::Ally, position);
    data.UnitName = spawnData.Name;
    data.UnitColor = {};
    data.Health = Scaled::BossToughness(spawnData.HP);
    data.MoveSpeed = PlayerKit::Own().MoveSpeed;
    data.AttackDistance = Scaled::AttackDistance(spawnData.AttackDistance);
    auto& vehicle = *Units::SpawnVehicle(data).Get<VehicleFollowingCharacterController>();
    vehicle.SetFollowingTarget(spawnData.FollowTarget ? &spawnData.FollowTarget->Object() : nullptr);
    vehicle.m_PositionOffset = spawnData.PositionOffset;
    return vehicle;
}
}
