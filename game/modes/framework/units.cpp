#include "game/ai/humanoid_following_character_controller.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/armor.h"
#include "game/characters/hit_vfx.h"
#include "game/frame/game_settings.h"
#include "game/modes/framework/design_records.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/modes/framework/unit_color.h"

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

HumanoidFollowingCharacterController& GameModeBase::SpawnAllyFollowing(Vec3 position, const FollowingCharacterSpawnData& spawnData) const
{
    constexpr float LeastMaxArmor = 100;
    const std::string_view pool = spawnData.Name.empty() ? "AllyFollowing" : std::string_view(spawnData.Name);
    auto& ally = *InGameUnitManager::Instance().SpawnAlly(pool, position).Get<HumanoidFollowingCharacterController>();
    ally.Health().Initialize(&ally, GetHPWithDifficultyFactor(spawnData.HP));
    ally.Armor()->Initialize(GetAPWithDifficultyFactor(spawnData.AP), LeastMaxArmor);
    ally.HitVFX().SetOriginalSpriteColor(GetUnitColor(UnitTeam::Ally));
    ally.SetMoveSpeed(GetPlayerMoveSpeed());
    ally.SetAttackDistance(GetAttackDistanceWithDifficultyFactor(spawnData.AttackDistance));
    ally.SetPredelayTimeToAttack(GetPredelayTimeToAttackWithDifficultyFactor(GameSettings::AIPredelayTimeToAttack));
    ally.OnWeaponDropped().Add(&ally, [](Weapon::WeaponBase& weapon) { weapon.DestroyImmediate(); });
    ally.SetFollowingTarget(spawnData.FollowTarget.Get());
    ally.m_PositionOffset = spawnData.PositionOffset;

    auto& weapon = ally.GenerateWeapon(spawnData.Weapon);
    for (const auto gadget : spawnData.Attachments)
        weapon.SetAttachmentByEquipment(gadget, false);
    weapon.SyncAttachments();
    ally.CosmeticController()->SetGears(spawnData.HeadGear, spawnData.BackGear, spawnData.ChestGear);
    return ally;
}
}
