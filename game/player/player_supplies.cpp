// What a player throws, and what heals him.

#include "engine/physics/body.h"
#include "engine/room/network_objects.h"
#include "game/battle/audio_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/vfx_generator.h"
#include "game/equipment/item_table.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/player_controller.h"
#include "game/weapons/throwing_grenade.h"

namespace Korvane {
using namespace GameSettings;

namespace {
constexpr float ReleaseSeconds = 0.28f;    // from the swing of the arm
constexpr float ThrowForce = 10;
constexpr float MoreFragsStep = 0.05f, AdvancedChargeStep = 0.025f;

struct GrenadeKind {
    Equipment Grenade;
    float Damage, Radius;
};
constexpr GrenadeKind GrenadeKinds[] = {
    {Equipment::Grenade_Frag, GrenadeFragDamage, GrenadeFragExplosionRadius},
    {Equipment::Grenade_HE, GrenadeHEDamage, GrenadeHEExplosionRadius},
    {Equipment::Grenade_Offensive, GrenadeOffensiveDamage, GrenadeOffensiveExplosionRadius},
};

struct HealKind {
    Equipment Item;
    float Amount;
};
constexpr HealKind HealKinds[] = {
    {Equipment::Med_Bandage, ItemBandageHealAmount},
    {Equipment::Med_FirstAidKitSmall, ItemMedkitSmallHealAmount},
    {Equipment::Med_FirstAidKit, ItemMedkitHealAmount},
};

float SkillBonus(Skill skill, float step)
{
    return 1 + static_cast<float>(InGameManager::Instance().GetSkillLevel(skill)) * step;
}
}

void PlayerController::ThrowGrenade()
{
    if (Health().Dead() || m_Grenades.empty() || m_IsThrowingGrenade || m_Leaping || !CurrentWeapon() ||
        m_DeployedGrenades >= MaxGrenadesCanGeneratePerPlayer)
        return;
    const Equipment grenade = m_Grenades.front();
    m_Grenades.erase(m_Grenades.begin());
    const auto* kind = std::find_if(std::begin(GrenadeKinds), std::end(GrenadeKinds), [&](const auto& row) { return row.Grenade == grenade; });
    if (kind == std::end(GrenadeKinds))
        throw Error(std::string("Invalid Grenade Type: ") + std::string(EnumName(grenade)));
    StartThrow(grenade, m_ShootPoint->Right().xy(), kind->Damage * SkillBonus(Skill::MoreFrags, MoreFragsStep),
               kind->Radius * SkillBonus(Skill::AdvancedCharge, AdvancedChargeStep));
}

void PlayerController::StartThrow(Equipment grenade, Vec2 direction, float damage, float radius)
{
    StopReload();
    Start(CoThrowGrenade(grenade, direction, damage, radius));
}

Routine PlayerController::CoThrowGrenade(Equipment grenade, Vec2 direction, float damage, float radius)
{
    m_IsThrowingGrenade = true;
    HumanoidAnimationController().PlayUpperBodyAnimation(CurrentWeapon()->GetThrowGrenadeAnimation());
    co_await Seconds(ReleaseSeconds);
    m_IsThrowingGrenade = false;
    ++m_DeployedGrenades;
    Send("CreateGrenade", To::Master, static_cast<int16_t>(grenade), m_ShootPoint->Position(), direction * ThrowForce, damage, radius);
}

void PlayerController::CreateGrenade(int16_t grenade, Vec3 from, Vec2 force, float damage, float radius)
{
    if (AudioManager::HasInstance())
        AudioManager::PlayDistanceSound(from, Sound("ThrowGrenadeSound"));
    auto& thrown = *NetworkObjects::Create("ThrowingExplosiveGrenade", from).Get<Weapon::ThrowingExplosiveGrenade>();
    thrown.SetGrenadeType(static_cast<Equipment>(grenade));
    thrown.SetDamage(damage);
    thrown.SetExplosionRadius(radius);
    thrown.SetAttackerViewID(ViewId());
    thrown.Get<::Body>()->AddImpulse(force);
    VFXGenerator::Instance().CreateEjectingCase(WeaponCasingType::GrenadeSafetyPin, from.xy(), force / 2, 1);
}

void PlayerController::UseHealItem()
{
    if (Health().Dead() || Health().FullHealth() || m_HealItems.empty())
        return;
    const auto* kind = std::find_if(std::begin(HealKinds), std::end(HealKinds), [&](const auto& row) { return row.Item == m_HealItems.front(); });
    if (kind == std::end(HealKinds))
        throw Error(std::string("Invalid Heal Item: ") + std::string(EnumName(m_HealItems.front())));
    float amount = kind->Amount;
    const auto mode = GameModeBase::Instance();
    if (const auto* perk = GlobalData::ActivePerk; perk && (!mode || mode->AllowPerkBonuses())) {
        const float step = perk->perkType == PerkType::Corpsman     ? PerkCorpsmanExtraHealingBonusValue
                           : perk->perkType == PerkType::FieldMedic ? PerkFieldMedicExtraHealingBonusValue
                                                                    : 0;
        amount += amount * step * static_cast<float>(perk->level);
    }
    Health().Heal(ViewId(), amount, HealthHealType::Medkit);
    if (AudioManager::HasInstance())
        AudioManager::PlaySoundOneShot(Sound("PickupMedikitSound"));
    m_HealItems.erase(m_HealItems.begin());
}
}
