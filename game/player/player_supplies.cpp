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
#include "game/weapons/weapon_motions.h"

namespace Korvane {
using namespace GameSettings;

namespace {
constexpr float ReleaseSeconds = 0.28f, ThrowSeconds = 0.8f;    // of the arm's swing: until the grenade flies, and all of it
constexpr float ThrowForce = 10;
constexpr float AllBonuses = 10, WidestCharge = 2;    // times a grenade's own numbers
constexpr size_t MostInTheAir = 15;                   // nobody throws so quickly

struct GrenadeKind {
    Equipment Grenade;
    float Damage, Radius;    // points, units; a healing grenade's damage is what it heals
    const char* Template;
    bool IsLandMine = false;    // laid down, not thrown
    bool HasSafetyPin = true;
};
constexpr GrenadeKind GrenadeKinds[] = {
    {Equipment::Grenade_Frag, GrenadeFragDamage, GrenadeFragExplosionRadius, "ThrowingExplosiveGrenade"},
    {Equipment::Grenade_HE, GrenadeHEDamage, GrenadeHEExplosionRadius, "ThrowingExplosiveGrenade"},
    {Equipment::Grenade_Offensive, GrenadeOffensiveDamage, GrenadeOffensiveExplosionRadius, "ThrowingExplosiveGrenade"},
    {Equipment::Grenade_Flashbang, 0, GrenadeFlashbangExplosionRadius, "ThrowingStunGrenade"},
    {Equipment::Grenade_Incendiary, GrenadeIncendiaryDamage, GrenadeIncendiaryExplosionRadius, "ThrowingFlameGrenade"},
    {Equipment::Grenade_MolotovCocktail, GrenadeMolotovCocktailDamage, GrenadeMolotovCocktailExplosionRadius, "ThrowingFlameGrenade", false,
     false},
    {Equipment::Grenade_NanoHealingGrenade, GrenadeNanoHealingGrenadeHealAmount, GrenadeNanoHealingGrenadeExplosionRadius,
     "ThrowingHealingGrenade"},
    {Equipment::Grenade_Claymore, GrenadeClaymoreDamage, GrenadeClaymoreExplosionRadius, "Claymore", true, false},
    {Equipment::Grenade_BouncingBetty, GrenadeBouncingBettyDamage, GrenadeBouncingBettyExplosionRadius, "BouncingBetty", true, false},
    {Equipment::Grenade_BouncingBettyIncendiary, GrenadeBouncingBettyIncendiaryDamage, GrenadeBouncingBettyIncendiaryExplosionRadius,
     "BouncingBettyIncendiary", true, false},
    {Equipment::Grenade_AntiTankMine, GrenadeAntiTankMineDamage, GrenadeAntiTankMineExplosionRadius, "AntiTankMine", true, false},
};

const GrenadeKind& GetGrenadeKind(Equipment grenade)
{
    const auto* kind = std::ranges::find(GrenadeKinds, grenade, &GrenadeKind::Grenade);
    if (kind == std::end(GrenadeKinds))
        throw Error("Invalid Grenade Type: " + EnumName(grenade));
    return *kind;
}
}

PlayerSupplies::PlayerSupplies() : m_Thrown(MostInTheAir), m_Mines(MaxGrenadesCanGeneratePerPlayer) {}

void PlayerSupplies::OnCreate()
{
    m_Player = Get<PlayerController>();
    ReceiveOnMaster("CreateGrenade", &PlayerSupplies::CreateGrenade, From::Owner);
    Receive("ProcessOverHeal", &PlayerSupplies::ProcessOverHeal, From::Anyone);    // says whoever was healed
    Receive("HearThrow", &PlayerSupplies::HearThrow, From::Master);
}

void PlayerSupplies::Reset(const PlayerKit& kit)
{
    const auto& loadout = kit.Loadout;
    m_MaxGrenades = kit.MaxGrenades;
    m_Grenades.clear();
    if (loadout.Grenade != Equipment::None)
        m_Grenades.assign(static_cast<size_t>(kit.StartingGrenades), loadout.Grenade);

    const int items = kit.GearPoints(GearStat::MedCount);
    m_MaxHealItems = items + static_cast<int>(kit.ExtraMeds * static_cast<float>(items));
    m_HealItems.assign(static_cast<size_t>(m_MaxHealItems), loadout.Med);
}

bool PlayerSupplies::CanThrow() const { return m_Player->Health().Alive() && !IsThrowingGrenade() && m_Player->CurrentWeapon(); }

void PlayerSupplies::ThrowGrenade()
{
    if (!CanThrow() || (m_ConsumeGrenade && m_Grenades.empty()) || m_Player->Leaping())
        return;
    const Equipment grenade = m_Grenades.empty() ? Equipment::Grenade_Frag : m_Grenades.front();
    const auto& kind = GetGrenadeKind(grenade);
    if (m_ConsumeGrenade)
        m_Grenades.erase(m_Grenades.begin());

    const auto& kit = m_Player->m_Kit;
    float damage = kind.Damage, radius = kind.Radius;
    if (grenade != Equipment::Grenade_NanoHealingGrenade) {
        damage += damage * kit.Of(Skill::MoreFrags);
        radius += radius * kit.Of(Skill::AdvancedCharge);
    } else {
        damage = kit.WithPerk(PerkStat::GrenadeHealing, damage);
    }
    const bool aims = GameSettingManager::Instance().m_GrenadeControl == Control::GrenadeControl::Joystick;
    const Vec2 ahead = m_Player->m_ShootPoint->Right();
    StartThrow(grenade, aims ? InGameInputManager::Instance().ThrowingGrenadeDirection() : ahead, damage, radius);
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

Routine PlayerSupplies::CoThrowGrenade(Equipment grenade, Vec2 direction, float damage, float radius)
{
    m_GrenadeSprite->SetPicture(ItemInHand(*FindItem(grenade)));
    m_GrenadeSprite->SetVisible(true);
    const auto motion = Weapon::MotionFor(*m_Player->CurrentWeapon(), Weapon::Doing::ThrowGrenade);
    m_Player->HumanoidAnimationController().PlayUpperBodyAnimation(motion);
    Get<ShieldAbility>()->FreeHand(ThrowSeconds);
    co_await Seconds(ReleaseSeconds);
    m_GrenadeSprite->SetVisible(false);
    const float burning = m_Player->m_Kit.Burning(GrenadeFlameBurningDamage);
    Send("CreateGrenade", To::Master, static_cast<int16_t>(grenade), m_Player->m_ShootPoint->Position(), direction * ThrowForce, damage,
         radius, grenade == Equipment::Grenade_Flashbang ? GrenadeFlashbangStunTime : burning);
}

/// `effect`: the seconds that it stuns, or the damage of its fire.
void PlayerSupplies::CreateGrenade(int16_t grenade, Vec2 from, Vec2 force, float damage, float radius, float effect)
{
    const auto type = static_cast<Equipment>(grenade);
    const auto& kind = GetGrenadeKind(type);
    if (!IsInReach(Caller(), from))
        return;
    auto& lyingAbout = kind.IsLandMine ? m_Mines : m_Thrown;
    MakeRoom(lyingAbout);
    // The thrower's machine has worked them out; more than all bonuses together isn't believed.
    const auto believed = [](float told, float own) { return std::clamp(told, 0.0f, AllBonuses * own); };
    Send("HearThrow", To::All, from);
    auto& thrown = NetworkObjects::Create(kind.Template, from);
    lyingAbout.Add(thrown.Get<NetworkIdentity>()->Id());
    auto& explosive = *thrown.Get<Weapon::Explosive>();
    explosive.Arm(ViewId(), believed(damage, kind.Damage), std::min(believed(radius, kind.Radius), kind.Radius * WidestCharge));
    explosive.m_StunTime = believed(effect, GrenadeFlashbangStunTime);
    explosive.m_BurningDamage = believed(effect, GrenadeFlameBurningDamage);
    if (const auto inFlight = thrown.Get<Weapon::ThrowingGrenade>())
        inFlight->SetGrenadeType(type);
    if (!kind.IsLandMine)
        thrown.Get<::Body>()->AddImpulse(force);
    if (kind.HasSafetyPin)
        VFXGenerator::Instance().CreateEjectingCase(WeaponCasingType::GrenadeSafetyPin, from, force / 2, 1);
}

void PlayerSupplies::HearThrow(Vec2 from) { AudioManager::PlayDistanceSound(from, Sound("ThrowGrenadeSound")); }

void PlayerSupplies::UseHealItem()
{
    auto& health = m_Player->Health();
    if (health.Dead() || health.FullHealth() || m_HealItems.empty())
        return;
    const float points = GearChange(m_HealItems.front(), GearStat::MedHeals);
    m_HealItems.erase(m_HealItems.begin());
    health.Heal(ViewId(), points * (1 + m_Player->m_Kit.Of(PerkStat::Healing)), HealthHealType::Medkit);
}

/// He has healed somebody else.
void PlayerSupplies::ProcessOverHeal()
{
    InGameManager::Instance().m_PerkBonusEXP += 1 + static_cast<int>(m_Player->m_Kit.Of(PerkStat::HealingEXP));
}
}
