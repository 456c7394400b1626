#include "game/player/player_supplies.h"

#include "engine/drawing/sprite.h"
#include "engine/physics/body.h"
#include "engine/room/network_objects.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/vfx_generator.h"
#include "game/equipment/item_drawings.h"
#include "game/equipment/item_table.h"
#include "game/frame/audio_manager.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/game_settings.h"
#include "game/kinds/items.h"
#include "game/player/deployable_supplies.h"
#include "game/player/interactor.h"
#include "game/player/player_controller.h"
#include "game/player/shield_ability.h"
#include "game/weapons/throwing_grenade.h"
#include "game/weapons/weapon_animations.h"

namespace Korvane {
using namespace GameSettings;

namespace {
constexpr float ThrowSeconds = 0.8f;      // length of the throw animation
constexpr float ReleaseDelay = 0.28f;     // seconds from the start of the animation until the grenade leaves the hand
constexpr float ThrowForce = 10;          // impulse
constexpr size_t MaxThrownAtOnce = 15;    // thrown grenades of one player that may exist together; normal play stays below this
constexpr size_t MaxMinesAtOnce = MaxGrenadesCanGeneratePerPlayer;    // mines of one player that may lie on the ground together

// The player's machine sends the damage and the radius of a grenade. The master accepts at most this many times the values without bonuses.
constexpr float MaxDamageFactor = 10, MaxRadiusFactor = 2;

enum class GrenadeUse { ThrowWithSafetyPin, Throw, LayDown };
struct GrenadeKind {
    Equipment Grenade;
    float Damage;    // a healing grenade heals as many hit points
    float Radius;    // units
    const char* Template;
    GrenadeUse Use = GrenadeUse::ThrowWithSafetyPin;
};
constexpr GrenadeKind GrenadeKinds[] = {
    {Equipment::Grenade_Frag, GrenadeFragDamage, GrenadeFragExplosionRadius, "ThrowingExplosiveGrenade"},
    {Equipment::Grenade_HE, GrenadeHEDamage, GrenadeHEExplosionRadius, "ThrowingExplosiveGrenade"},
    {Equipment::Grenade_Offensive, GrenadeOffensiveDamage, GrenadeOffensiveExplosionRadius, "ThrowingExplosiveGrenade"},
    {Equipment::Grenade_Flashbang, 0, GrenadeFlashbangExplosionRadius, "ThrowingStunGrenade"},
    {Equipment::Grenade_Incendiary, GrenadeIncendiaryDamage, GrenadeIncendiaryExplosionRadius, "ThrowingFlameGrenade"},
    {Equipment::Grenade_MolotovCocktail, GrenadeMolotovCocktailDamage, GrenadeMolotovCocktailExplosionRadius, "ThrowingFlameGrenade",
     GrenadeUse::Throw},
    {Equipment::Grenade_NanoHealingGrenade, GrenadeNanoHealingGrenadeHealAmount, GrenadeNanoHealingGrenadeExplosionRadius,
     "ThrowingHealingGrenade"},
    {Equipment::Grenade_Claymore, GrenadeClaymoreDamage, GrenadeClaymoreExplosionRadius, "Claymore", GrenadeUse::LayDown},
    {Equipment::Grenade_BouncingBetty, GrenadeBouncingBettyDamage, GrenadeBouncingBettyExplosionRadius, "BouncingBetty",
     GrenadeUse::LayDown},
    {Equipment::Grenade_BouncingBettyIncendiary, GrenadeBouncingBettyIncendiaryDamage, GrenadeBouncingBettyIncendiaryExplosionRadius,
     "BouncingBettyIncendiary", GrenadeUse::LayDown},
    {Equipment::Grenade_AntiTankMine, GrenadeAntiTankMineDamage, GrenadeAntiTankMineExplosionRadius, "AntiTankMine", GrenadeUse::LayDown},
};

const GrenadeKind& GetGrenadeKind(Equipment grenade)
{
    const auto* kind = std::ranges::find(GrenadeKinds, grenade, &GrenadeKind::Grenade);
    if (kind == std::end(GrenadeKinds))
        throw Error("Invalid Grenade Type: " + EnumName(grenade));
    return *kind;
}

/// Sets the values of a new explosive. The player's machine has calculated them with all bonuses, and could send any number, so all of them
/// are limited.
void ArmWithinLimits(Weapon::Explosive& explosive, const GrenadeKind& kind, int throwerViewID, float damage, float radius,
                     float stunSecondsOrBurningDamage)
{
    const float allowedDamage = std::clamp(damage, 0.0f, kind.Damage * MaxDamageFactor);
    const float allowedRadius = std::clamp(radius, 0.0f, kind.Radius * MaxRadiusFactor);
    explosive.Arm(throwerViewID, allowedDamage, allowedRadius);
    // Each kind of explosive only uses one of these two values.
    explosive.m_StunTime = std::clamp(stunSecondsOrBurningDamage, 0.0f, GrenadeFlashbangStunTime * MaxDamageFactor);
    explosive.m_BurningDamage = std::clamp(stunSecondsOrBurningDamage, 0.0f, GrenadeFlameBurningDamage * MaxDamageFactor);
}
}

PlayerSupplies::PlayerSupplies() : m_Thrown(MaxThrownAtOnce), m_Mines(MaxMinesAtOnce) {}

void PlayerSupplies::OnCreate()
{
    m_Player = Get<PlayerController>();
    ReceiveOnMaster("CreateGrenade", &PlayerSupplies::CreateGrenade, From::Owner);
    Receive("ProcessOverHeal", &PlayerSupplies::ProcessOverHeal, From::Anyone);    // sent by the machine of the healed player
    Receive("HearThrow", &PlayerSupplies::PlayThrowSound, From::Master);
}

/// Fills the lists of grenades and healing items with what the kit contains.
void PlayerSupplies::Reset(const PlayerKit& kit)
{
    const auto& loadout = kit.Loadout;
    m_MaxGrenades = kit.MaxGrenades;
    m_Grenades.clear();
    if (loadout.Grenade != Equipment::None)
        m_Grenades.assign(static_cast<size_t>(kit.StartingGrenades), loadout.Grenade);

    const int usualItems = kit.GearBonusPoints(GearStat::HealingItemCount);    // depends on the item: 6 for bandages, 0 for `None`
    m_MaxHealItems = usualItems + static_cast<int>(kit.ExtraHealItemShare * static_cast<float>(usualItems));
    m_HealItems.assign(static_cast<size_t>(m_MaxHealItems), loadout.Med);
}

bool PlayerSupplies::CanThrow() const { return m_Player->Health().Alive() && !IsThrowingGrenade() && m_Player->CurrentWeapon(); }

/// Throws or lays down the player's next grenade, with the bonuses of the perk and the skills.
void PlayerSupplies::ThrowGrenade()
{
    const bool areUnlimited = !m_ConsumeGrenade;
    const bool hasGrenade = areUnlimited || !m_Grenades.empty();
    if (!CanThrow() || !hasGrenade || m_Player->Leaping())
        return;
    const Equipment grenade = m_Grenades.empty() ? Equipment::Grenade_Frag : m_Grenades.front();    // may be empty if unlimited
    const auto& kind = GetGrenadeKind(grenade);
    if (!areUnlimited)
        m_Grenades.erase(m_Grenades.begin());

    const auto& kit = m_Player->m_Kit;
    const bool isHealing = grenade == Equipment::Grenade_NanoHealingGrenade;    // its damage is the number of hit points that it heals
    float damage = kind.Damage, radius = kind.Radius;
    if (isHealing) {
        damage = kit.WithPerkBonus(PerkStat::GrenadeHealing, damage);
    } else {
        damage += damage * kit.Bonus(Skill::MoreFrags);
        radius += radius * kit.Bonus(Skill::AdvancedCharge);
    }
    const bool isAimedByJoystick = GameSettingManager::Instance().m_GrenadeControl == Control::GrenadeControl::Joystick;
    const Vec2 forward = m_Player->m_ShootPoint->Right();
    const Vec2 direction = isAimedByJoystick ? InGameInputManager::Instance().ThrowingGrenadeDirection() : forward;
    StartThrow(grenade, direction, damage, radius);
}

void PlayerSupplies::StartThrow(Equipment grenade, Vec2 direction, float damage, float radius)
{
    m_Player->StopReload();
    m_CoThrowGrenade = Start(CoThrowGrenade(grenade, direction, damage, radius));
}

void PlayerSupplies::StopThrow()
{
    m_CoThrowGrenade.Stop();
    m_GrenadeSprite->SetVisible(false);
}

/// Plays the throw. When the grenade leaves the hand, asks the master to create it.
Routine PlayerSupplies::CoThrowGrenade(Equipment grenade, Vec2 direction, float damage, float radius)
{
    m_GrenadeSprite->SetPicture(InHandDrawing(*FindItem(grenade)));    // never null: all grenades are in the item table
    m_GrenadeSprite->SetVisible(true);
    const auto motion = Weapon::AnimationFor(*m_Player->CurrentWeapon(), Weapon::WeaponAction::ThrowGrenade);
    m_Player->HumanoidAnimationController().PlayUpperBodyAnimation(motion);
    Get<ShieldAbility>()->MoveToBackFor(ThrowSeconds);    // does nothing without a shield
    co_await Seconds(ReleaseDelay);
    m_GrenadeSprite->SetVisible(false);
    const float burningDamage = m_Player->m_Kit.FireDamage(GrenadeFlameBurningDamage);
    const float stunSecondsOrBurningDamage = grenade == Equipment::Grenade_Flashbang ? GrenadeFlashbangStunTime : burningDamage;
    const Vec2 from = m_Player->m_ShootPoint->Position();
    Send("CreateGrenade", To::Master, static_cast<int16_t>(grenade), from, direction * ThrowForce, damage, radius,
         stunSecondsOrBurningDamage);
}

/// Creates a thrown grenade or a mine. Runs on the master.
void PlayerSupplies::CreateGrenade(int16_t grenade, Vec2 from, Vec2 force, float damage, float radius, float stunSecondsOrBurningDamage)
{
    const auto type = static_cast<Equipment>(grenade);
    const auto& kind = GetGrenadeKind(type);
    if (!IsInReach(Caller(), from))    // the player's machine could send any position
        return;
    const bool isLaidDown = kind.Use == GrenadeUse::LayDown;
    auto& quota = isLaidDown ? m_Mines : m_Thrown;
    DestroyOldestIfFull(quota);
    Send("HearThrow", To::All, from);    // plays the sound of the throw
    auto& object = NetworkObjects::Create(kind.Template, from);
    quota.Add(object.Get<NetworkIdentity>()->Id());
    ArmWithinLimits(*object.Get<Weapon::Explosive>(), kind, ViewId(), damage, radius, stunSecondsOrBurningDamage);
    if (const auto grenadeObject = object.Get<Weapon::ThrowingGrenade>())
        grenadeObject->SetGrenadeType(type);
    if (!isLaidDown)
        object.Get<::Body>()->AddImpulse(force);
    constexpr float pinSize = 1;
    if (kind.Use == GrenadeUse::ThrowWithSafetyPin)    // on all machines, the pin flies off like a cartridge case
        VFXGenerator::Instance().CreateEjectingCase(WeaponCasingType::GrenadeSafetyPin, from, force / 2, pinSize);
}

void PlayerSupplies::PlayThrowSound(Vec2 from) { AudioManager::PlayDistanceSound(from, Sound("ThrowGrenadeSound")); }

void PlayerSupplies::UseHealItem()
{
    auto& health = m_Player->Health();
    if (health.Dead() || health.IsFull() || m_HealItems.empty())
        return;
    const float points = GearBonusOf(m_HealItems.front(), GearStat::HealthPerHealingItem);
    m_HealItems.erase(m_HealItems.begin());
    health.Heal(ViewId(), points * (1 + m_Player->m_Kit.LevelBonus(PerkStat::Healing)), HealthHealType::Medkit);
}

/// Called when this player has healed another one with the perk's privilege: adds bonus EXP.
void PlayerSupplies::ProcessOverHeal()
{
    InGameManager::Instance().m_PerkBonusEXP += 1 + static_cast<int>(m_Player->m_Kit.LevelBonus(PerkStat::HealingEXP));
}
}
