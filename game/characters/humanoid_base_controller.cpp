#include "game/characters/humanoid_base_controller.h"

#include "engine/core/random.h"
#include "engine/drawing/limb.h"
#include "engine/drawing/sprite.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "game/battle/display_effects.h"
#include "game/battle/in_game_decal_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/vfx_generator.h"
#include "game/characters/authority.h"
#include "game/characters/character_ui.h"
#include "game/characters/copy_transform.h"
#include "game/characters/hit_vfx.h"
#include "game/characters/reload_props.h"
#include "game/characters/shared_death.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/utils.h"
#include "game/kinds/items.h"
#include "game/player/player_controller.h"

#include <algorithm>

namespace Korvane {
using Weapon::DamageType;

namespace {
constexpr std::string_view AllowedAmputateBodyParts[] = {"Head",      "Head_1",    "UpperArmL", "LowerArmL", "UpperArmR",
                                                         "LowerArmR", "UpperLegL", "LowerLegL", "UpperLegR", "LowerLegR"};

/// The pieces of a body that bursts, with the side to which each flies.
struct GorePart {
    const char* Pool;
    float Sideways;
};
constexpr GorePart ExplodedGoreParts[] = {{"GoreArm", -1}, {"GoreArm", -0.5f}, {"GoreHead", 0}, {"GoreLeg", 0.5f}, {"GoreLeg", 1}};

constexpr float CarnageDistance = 2.5f;    // units from an explosion that tear a body apart
constexpr float GoreSeconds = 5, StumpBloodSeconds = 3;
constexpr float BurstForce = 5, GoreForce = 10, LimbImpulse = 5;
constexpr const char* TakeDownVictim = "TakeDownVictim";
}

void HumanoidBaseController::OnCreate()
{
    BaseCharacterController::OnCreate();
    Receive("SyncDead", &HumanoidBaseController::SyncDead, From::Owner);
    Receive("RecordHit", &HumanoidBaseController::HearOfHit, Authority::Attackers(*this));
    Receive("SyncBallisticShield", &HumanoidBaseController::SyncBallisticShield, From::Owner);
    ReloadProps::Listen(*this);
}

void HumanoidBaseController::OnInitialize() { m_OnBodyHit.Add(this, &HumanoidBaseController::HandleBodyHit); }

void HumanoidBaseController::Flip() { m_MeshRoot->Parent()->SetRotation(Mirrored); }
void HumanoidBaseController::Unflip() { m_MeshRoot->Parent()->SetRotation({}); }

void HumanoidBaseController::SyncBallisticShield(bool hasShield)
{
    m_HasBallisticShield = hasShield;
    if (m_BallisticShield)
        m_BallisticShield->SetActive(hasShield);
}

float HumanoidBaseController::CalculateHealthDamage(const Weapon::DamageInfo& hit)
{
    return hit.Damage - hit.Damage * GetBoost(BoostType::DamageResistance);
}

/// Runs on the shooter's machine. The machine that decides about the victim's death must know the limb, too, so it is told whenever the
/// record changes. Only the master, whose soldiers hit hundreds of limbs a second, sends nothing but an empty record after a friend's
/// hit: from then on the friend's next hit is a change again.
void HumanoidBaseController::HandleBodyHit(HumanoidBaseController&, Collider& part, Vec2 direction)
{
    const auto before = m_LastHitPart;
    RecordHit(part.Object().Name(), direction);
    if (m_LastHitPart == before)
        return;
    if (m_UnitTeam == UnitTeam::Enemy && HasControl()) {
        if (std::exchange(m_WasHitByFriend, false))
            Send("RecordHit", To::Others, std::string(), direction);
    } else if (m_UnitTeam == UnitTeam::Enemy) {
        Send("RecordHit", To::Others, *m_LastHitPart, direction);
    } else if (!HasControl()) {
        SendTo(OwnerNumber(), "RecordHit", *m_LastHitPart, direction);
    }
}

void HumanoidBaseController::HearOfHit(std::string name, Vec2 direction)
{
    m_WasHitByFriend = true;
    RecordHit(std::move(name), direction);
    if (!HasControl() && m_LastHitPart->empty())
        m_LastHitPart.reset();    // where he hits next is news, wherever that is
}

/// A shot on a limb may take it off; one on the trunk is forgotten. Explosions leave the record as it was.
void HumanoidBaseController::RecordHit(std::string name, Vec2 direction)
{
    const bool comesOff =
        std::find(std::begin(AllowedAmputateBodyParts), std::end(AllowedAmputateBodyParts), name) != std::end(AllowedAmputateBodyParts);
    m_LastHitPart = comesOff ? name : "";
    m_LastHitDirection = comesOff ? direction : Vec2{};
}

void HumanoidBaseController::OnHeal(int healerViewID, HealthHealType healType, float)
{
    const auto healer = NetworkIdentity::Find(healerViewID);
    const bool counts =
        healType == HealthHealType::HealingWeapon || healType == HealthHealType::Medkit || healType == HealthHealType::DeployableMedkit;
    const auto privilege = [&](PerkStat stat) { return PrivilegeOf(healer->Owner(), stat); };
    if (!counts || !healer || privilege(PerkStat::BoostSeconds) <= 0)
        return;
    GiveBoost({0, 1, 2}, {privilege(PerkStat::BoostDamage), privilege(PerkStat::BoostPenetration), privilege(PerkStat::BoostResistance)},
              std::vector<float>(3, privilege(PerkStat::BoostSeconds)));
    if (PlayerController::Instance().Get() == this)
        InGameUIManager::Instance().Effects().ShowMetabolicCombatBoosterImpact();
}

void HumanoidBaseController::OnDead(DamageType damageType, float damageGiverDistance)
{
    m_OnBodyHit.RemoveAll();
    const bool carnage = damageType == DamageType::Explosive && damageGiverDistance <= CarnageDistance;
    if (carnage && m_UnitTeam == UnitTeam::Enemy)
        InGameManager::Instance().IncreaseCarnageCount();
    if (!m_WasHitByFriend && !m_LastHitPart.value_or("").empty())
        Send("RecordHit", To::Others, *m_LastHitPart, m_LastHitDirection);    // they see, too, which way the limb flies
    Send("SyncDead", To::All, carnage, damageType == DamageType::TakeDown ? TakeDownVictim : m_LastHitPart.value_or(""));
}

void HumanoidBaseController::SyncDead(bool carnage, std::string amputatedPartName)
{
    LearnOfDeath(*this);
    const bool bursts = carnage && GameSettingManager::Instance().m_BodyAmputation != VFX::BodyAmputation::Off;
    if (bursts)
        ExplodeBody();
    PlayDead(bursts ? "" : amputatedPartName);
    m_OnBodyAmputated.RemoveAll();    // whole or not: the next life begins without listeners
}

void HumanoidBaseController::ExplodeBody()
{
    DisableSpriteRenderers();
    const auto cosmetics = CosmeticController();
    const Equipment hat = cosmetics ? cosmetics->CosmeticHat() : Equipment::None;
    if (cosmetics)
        cosmetics->SetGears(Equipment::None, Equipment::None, Equipment::None);

    const Vec2 center = m_ExplosionPoint->Position();
    const Color tint = HitVFX().OriginalSpriteColor();
    const auto& options = GameSettingManager::Instance();
    for (const auto& map : m_AmputatedMaps) {
        if (!map.Redirect.empty() || map.BodyPartName.empty() || options.m_BloodControl == VFX::BloodControl::Off)
            continue;
        if (options.m_BloodLevel == VFX::BloodLevel::Plenty) {
            InGameDecalManager::Instance().CreateWallBloodDecal(center, {});
            InGameDecalManager::Instance().CreateFloorBloodDecalCreator(center + Vec2{EffectRandom::Float(-0.5f, 0.5f), 0});
        }
        VFXGenerator::Instance().CreateBloodSplatter(center);
        if (options.m_BodyAmputation == VFX::BodyAmputation::Full)
            VFXGenerator::Instance().CreateGoreFlesh(center, BurstForce, tint.r, tint.g, tint.b);
    }
    for (const auto& part : ExplodedGoreParts) {
        const bool isHead = std::string_view(part.Pool) == "GoreHead";
        const float sideways = isHead ? EffectRandom::Float(-0.25f, 0.25f) : part.Sideways;
        const Vec2 force{sideways * static_cast<float>(EffectRandom::Int(3, 6)), static_cast<float>(EffectRandom::Int(3, 6))};
        auto& piece = GenerateAmputatedBodyPart(part.Pool, center, Turn{static_cast<float>(EffectRandom::Int(0, 360))}, force);
        if (isHead && cosmetics)
            piece.Get<Korvane::CosmeticController>()->SetGears(hat, Equipment::None, Equipment::None);
    }
}

SceneObject& HumanoidBaseController::GenerateAmputatedBodyPart(const std::string& partName, Vec2 position, Turn rotation, Vec2 force)
{
    auto& pool = InGamePoolManager::Instance();
    auto& piece = pool.Get(partName, position, rotation);
    pool.Return(piece, GoreSeconds);
    auto& blood = pool.Get("ExplodedGoreBloodSplatter", position, rotation);
    blood.Get<Utility::CopyTransform>()->Target = piece;
    pool.Return(blood, GoreSeconds);
    piece.Get<::Body>()->AddImpulse(force);
    const Color tint = HitVFX().OriginalSpriteColor();
    if (GameSettingManager::Instance().m_BodyAmputation == VFX::BodyAmputation::Full) {
        for (int i = 0; i < 2; ++i)
            VFXGenerator::Instance().CreateGoreFlesh(position, GoreForce, tint.r, tint.g, tint.b);
    }
    for (const auto& limb : piece.AllInChildren<Limb>())
        limb->SetTint(tint);
    return piece;
}

const AmputateMap* HumanoidBaseController::FindAmputateMap(std::string_view part) const
{
    // A chain of redirects is never longer than the table.
    for (size_t step = 0; step <= m_AmputatedMaps.size(); ++step) {
        const auto map = std::find_if(m_AmputatedMaps.begin(), m_AmputatedMaps.end(), [&](const auto& row) { return row.Part == part; });
        if (map == m_AmputatedMaps.end())
            return nullptr;
        if (map->Redirect.empty())
            return &*map;
        part = map->Redirect;
    }
    return nullptr;
}

void HumanoidBaseController::PlayDead(const std::string& amputatedPartName)
{
    ReloadProps::BreakOff(*this);
    auto& animation = HumanoidAnimationController();
    animation.SetSprinting(false);
    animation.SetTacticalSprinting(false);
    Body().SetVelocity({});
    Body().SetAngularDrag(0);
    if (amputatedPartName == TakeDownVictim)
        return animation.PlayTakeDownVictimAnimation();
    animation.PlayDeadAnimation(amputatedPartName);
    if (amputatedPartName.empty())
        return;
    const auto* map = FindAmputateMap(amputatedPartName);
    m_OnBodyAmputated.Raise(map ? map->Part : amputatedPartName);
    if (GameSettingManager::Instance().m_BodyAmputation == VFX::BodyAmputation::Off)
        return;
    if (map)
        Amputate(*map);
    else
        Log::Warning("Cannot found Amputate Information for : " + amputatedPartName);
}

void HumanoidBaseController::Amputate(const AmputateMap& map)
{
    ShowLimb(map.Part, false);
    const auto joint = m_MeshRoot->FindBelow(map.Part);
    if (!joint)
        return;
    auto& pool = InGamePoolManager::Instance();
    const Vec2 place = joint->Position();
    const Turn turn = joint->Rotation();
    const auto& options = GameSettingManager::Instance();
    if (options.m_BloodControl == VFX::BloodControl::On && options.m_BloodLevel != VFX::BloodLevel::VeryLess) {
        auto& blood = pool.Get("AmputatedBloodSplatter", place, turn);
        blood.SetLocalScale(1);
        blood.Get<Utility::CopyTransform>()->Target = joint;
        pool.Return(blood, StumpBloodSeconds);
    }
    if (!map.BodyPartName.empty()) {
        const Vec2 way = m_LastHitDirection.Normalized();
        auto& piece = GenerateAmputatedBodyPart(map.BodyPartName, place, turn, way * LimbImpulse);
        const auto cosmetics = CosmeticController();
        if (map.BodyPartName == "GoreHeadRipped" && cosmetics) {    // the hat goes with the head
            piece.Get<Korvane::CosmeticController>()->SetGears(cosmetics->CosmeticHat(), Equipment::None, Equipment::None);
            cosmetics->SetGears(Equipment::None, cosmetics->CosmeticBack(), cosmetics->CosmeticChest());
        }
    }
    if (!map.ReplaceName.empty()) {
        auto& stump = pool.Get(map.ReplaceName, place, turn);
        for (const auto& limb : stump.AllInChildren<Limb>())
            limb->SetTint(HitVFX().OriginalSpriteColor());
        stump.SetParent(joint.Get());
        m_ReplacedBodyParts.emplace_back(stump);
    }
}

/// Hides or shows all that hangs on a joint.
void HumanoidBaseController::ShowLimb(std::string_view part, bool visible)
{
    const auto joint = m_MeshRoot->FindBelow(part);
    if (!joint)
        return;
    for (const auto& drawn : joint->AllInChildren<Visible>())
        drawn->SetVisible(visible);
}

void HumanoidBaseController::OnReinitialize()
{
    m_LastHitPart.reset();
    m_WasHitByFriend = false;
    EnableSpriteRenderers();
    m_MeshRoot->SetActive(true);
    m_OnBodyHit.Remove(this, &HumanoidBaseController::HandleBodyHit);
    m_OnBodyHit.Add(this, &HumanoidBaseController::HandleBodyHit);
    for (const auto& stump : std::exchange(m_ReplacedBodyParts, {})) {
        if (stump)
            InGamePoolManager::Instance().Return(*stump);
    }
}

void HumanoidBaseController::OnAfterReinitialize() { HumanoidAnimationController().Reset(); }

void HumanoidBaseController::PlaceHands(SceneObject& weaponHolder, const Weapon::WeaponBase& weapon)
{
    for (const auto* point : {"GripL", "GripR", "Muzzle"}) {
        const auto onWeapon = weapon.Object().FindBelow(point);
        if (const auto onFigure = weaponHolder.Find(point); onWeapon && onFigure)
            onFigure->SetLocalPosition(onWeapon->LocalPosition());
    }
}

void HumanoidBaseController::OnWeaponPickUp(Weapon::WeaponBase& weapon)
{
    PlaceHands(*m_WeaponHolder, weapon);
    HumanoidAnimationController().SetFireAnimationSpeed(weapon.m_WeaponFireAnimationSpeed);
}

void HumanoidBaseController::HideReloadItems()
{
    for (const auto& magazines : {m_LeftHandReloadItemsMags, m_RightHandReloadItemsMags}) {
        if (magazines)
            magazines->SetActive(false);
    }
    for (const auto& props : {m_LeftHandReloadItemsTransform, m_RightHandReloadItemsTransform}) {
        if (props)
            Utils::HideAllChildren(*props);
    }
}
}
