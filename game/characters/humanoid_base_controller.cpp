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
#include "game/weapons/weapon_base.h"

#include <algorithm>

namespace Korvane {
using Weapon::DamageType;

namespace {
constexpr std::string_view RemovableParts[] = {"Head",      "Head_1",    "UpperArmL", "LowerArmL", "UpperArmR",
                                               "LowerArmR", "UpperLegL", "LowerLegL", "UpperLegR", "LowerLegR"};

/// A piece of a body that an explosion tears apart.
struct GorePart {
    const char* Pool;
    float Sideways;    // factor of the sideways impulse: -1 flies left, 1 right
};

constexpr GorePart ExplodedGoreParts[] = {{"GoreArm", -1}, {"GoreArm", -0.5f}, {"GoreHead", 0}, {"GoreLeg", 0.5f}, {"GoreLeg", 1}};

constexpr float CarnageDistance = 2.5f;    // units; an explosion tears a body apart within this distance
constexpr float GoreSeconds = 5;           // how long body parts and their blood stay
constexpr float StumpBloodSeconds = 3;
constexpr float ExplosionFleshForce = 5, LimbFleshForce = 10;
constexpr float LimbImpulse = 5;    // in the direction of the shot
// Sent in place of the name of a limb when the character was killed by a takedown.
constexpr const char* TakeDownVictim = "TakeDownVictim";
}

void HumanoidBaseController::OnCreate()
{
    BaseCharacterController::OnCreate();
    Receive("SyncDead", &HumanoidBaseController::SyncDead, From::Owner);
    Receive("RecordHit", &HumanoidBaseController::ReceiveHitRecord, Authority::AllowedAttackers(*this));
    Receive("SyncBallisticShield", &HumanoidBaseController::SyncBallisticShield, From::Owner);
    ReloadProps::SubscribeToReloadEvents(*this);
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
    const float resistedShare = GetBoost(BoostType::DamageResistance);
    return hit.Damage - hit.Damage * resistedShare;
}

/// Handles a hit by a shot from this machine: records the limb, which may be torn off when the character dies.
void HumanoidBaseController::HandleBodyHit(HumanoidBaseController&, Collider& part, Vec2 direction)
{
    const auto previousPart = m_LastHitPart;
    RecordHit(part.Object().Name(), direction);
    const bool isOtherPart = m_LastHitPart != previousPart;    // further hits on the same part aren't sent
    if (isOtherPart)
        SendHitRecord(direction);
}

/// Tells other machines of a hit by a shot from this machine. The character's owner tears off the limb when the character dies.
void HumanoidBaseController::SendHitRecord(Vec2 direction)
{
    // A machine only sends a hit if it is on another part than the last hit that it knows of. So where hits come from several machines, all
    // of them must learn of each hit that is sent.
    const bool isHitFromSeveralMachines = m_UnitTeam == UnitTeam::Enemy;
    if (HasControl()) {    // the others needn't know this hit, but must forget the one before
        if (isHitFromSeveralMachines)
            MakeOthersForgetLastHit();
        return;
    }
    if (isHitFromSeveralMachines)
        Send("RecordHit", To::Others, *m_LastHitPart, direction);
    else
        SendTo(OwnerNumber(), "RecordHit", *m_LastHitPart, direction);
}

/// Called on the machine that owns this enemy, after a shot from there has hit it. The other machines still remember the hit before, and
/// don't send a second one on the same part. So they must forget it, or the owner wouldn't hear of their next hit on that part.
void HumanoidBaseController::MakeOthersForgetLastHit()
{
    if (!m_WasLastHitReceived)
        return;    // the hit before came from this machine, too, so the others have nothing to forget
    m_WasLastHitReceived = false;
    const std::string noPart;
    constexpr Vec2 noDirection{};
    Send("RecordHit", To::Others, noPart, noDirection);
}

/// Takes over the record of a hit that happened on another machine.
void HumanoidBaseController::ReceiveHitRecord(std::string name, Vec2 direction)
{
    m_WasLastHitReceived = true;
    RecordHit(std::move(name), direction);
    if (!HasControl() && m_LastHitPart->empty())
        m_LastHitPart.reset();    // so that this machine sends its next hit, whatever part it is on
}

/// Remembers the limb that was hit, because it may be torn off if the character dies. A hit on another body part clears the record.
void HumanoidBaseController::RecordHit(std::string name, Vec2 direction)
{
    const bool isRemovable = std::ranges::find(RemovableParts, name) != std::end(RemovableParts);
    m_LastHitPart = isRemovable ? name : "";
    m_LastHitDirection = isRemovable ? direction : Vec2{};
}

/// On the owner's machine: gives this character three boosts if it was healed with medical equipment by a player whose perk has the
/// `BoostSeconds` privilege.
void HumanoidBaseController::OnHeal(int healerViewID, HealthHealType healType, float)
{
    const auto healer = NetworkIdentity::Find(healerViewID);
    const bool isMedicalEquipment =
        healType == HealthHealType::HealingWeapon || healType == HealthHealType::Medkit || healType == HealthHealType::DeployableMedkit;
    if (!isMedicalEquipment || !healer)
        return;
    const auto healersPrivilege = [&](PerkStat stat) { return PrivilegeBonusOf(healer->Owner(), stat); };
    const float seconds = healersPrivilege(PerkStat::BoostSeconds);
    if (seconds <= 0)
        return;
    const auto typeNumber = [](BoostType type) { return static_cast<uint8_t>(type); };
    const std::vector types = {typeNumber(BoostType::Damage), typeNumber(BoostType::Penetration), typeNumber(BoostType::DamageResistance)};
    const std::vector amounts = {healersPrivilege(PerkStat::BoostDamage), healersPrivilege(PerkStat::BoostPenetration),
                                 healersPrivilege(PerkStat::BoostResistance)};
    GiveBoost(types, amounts, {seconds, seconds, seconds});
    const bool isLocalPlayer = PlayerController::Instance().Get() == this;    // false for a computer-controlled soldier
    if (isLocalPlayer)
        InGameUIManager::Instance().Effects().ShowMetabolicCombatBoosterImpact();
}

/// On the owner's machine: sends all machines how the character died, so that they show it in the same way.
void HumanoidBaseController::OnDead(DamageType damageType, float damageGiverDistance)
{
    m_OnBodyHit.RemoveAll();    // hits on the corpse aren't recorded
    const bool carnage = damageType == DamageType::Explosive && damageGiverDistance <= CarnageDistance;
    if (carnage && m_UnitTeam == UnitTeam::Enemy)
        InGameManager::Instance().IncreaseCarnageCount();    // on the master, which owns all enemies and sends the count to the others
    SendLimbDirection();
    const bool wasTakenDown = damageType == DamageType::TakeDown;
    const std::string hitLimbOrTakeDown = wasTakenDown ? TakeDownVictim : m_LastHitPart.value_or("");
    Send("SyncDead", To::All, carnage, hitLimbOrTakeDown);
}

/// On the owner's machine: sends the last hit to the other machines, because the limb flies away in the direction of the shot.
void HumanoidBaseController::SendLimbDirection()
{
    // The owner hasn't sent its own hits yet. Other machines have sent theirs: hits on enemies to all, others only to the owner.
    const bool isKnown = m_WasLastHitReceived && m_UnitTeam == UnitTeam::Enemy;
    const bool hasHitLimb = m_LastHitPart && !m_LastHitPart->empty();
    if (!isKnown && hasHitLimb)
        Send("RecordHit", To::Others, *m_LastHitPart, m_LastHitDirection);
}

/// On all machines: shows the death. `carnage`: an explosion close by tears the body apart, if the player's settings allow it.
void HumanoidBaseController::SyncDead(bool carnage, std::string amputatedPartName)
{
    MarkAsDead(*this);
    const bool isTornApart = carnage && GameSettingManager::Instance().m_BodyAmputation != VFX::BodyAmputation::Off;
    if (isTornApart)
        ExplodeBody();
    const std::string hitLimb = isTornApart ? "" : amputatedPartName;    // a body that was torn apart has no more limbs to lose
    PlayDead(hitLimb);                                                   // tears off the limb only if the settings allow it
    m_OnBodyAmputated.RemoveAll();                                       // the next life begins without listeners
}

/// Hides the figure and throws body parts, flesh and blood around. The hat flies away with the head.
void HumanoidBaseController::ExplodeBody()
{
    DisableSpriteRenderers();
    Equipment hat = Equipment::None;
    if (const auto cosmetics = CosmeticController()) {
        hat = cosmetics->CosmeticHat();
        cosmetics->SetGears(Equipment::None, Equipment::None, Equipment::None);    // hides the hat and the other items of the figure
    }
    SpillBlood();
    ThrowBodyParts(hat);
}

/// Shows the blood and flesh of a body that an explosion has torn apart: one splash for each limb that can fly off.
void HumanoidBaseController::SpillBlood()
{
    if (GameSettingManager::Instance().m_BloodControl == VFX::BloodControl::Off)
        return;
    for (const AmputateMap& limb : m_AmputatedMaps) {
        const bool canFlyOff = !limb.PiecePool.empty();
        if (canFlyOff)
            SplashBlood();
    }
}

/// Shows a splash of blood where an explosion tears the body apart. Adds stains and flesh if the player's settings allow it.
void HumanoidBaseController::SplashBlood()
{
    const auto& options = GameSettingManager::Instance();
    const Vec2 center = m_ExplosionPoint->Position();
    if (options.m_BloodLevel == VFX::BloodLevel::Plenty) {
        InGameDecalManager::Instance().CreateWallBloodDecal(center, {});
        const Vec2 dropPosition = center + Vec2{EffectRandom::Float(-0.5f, 0.5f), 0};
        InGameDecalManager::Instance().CreateFloorBloodDecalCreator(dropPosition);    // leaves a stain where it lands
    }
    VFXGenerator::Instance().CreateBloodSplatter(center);
    const Color tint = HitVFX().OriginalSpriteColor();
    if (options.m_BodyAmputation == VFX::BodyAmputation::Full)
        VFXGenerator::Instance().CreateGoreFlesh(center, ExplosionFleshForce, tint.r, tint.g, tint.b);
}

/// Throws the parts of a body that an explosion has torn apart. The head wears the hat.
void HumanoidBaseController::ThrowBodyParts(Equipment hat)
{
    const bool hasCosmetics = CosmeticController() != nullptr;
    for (const auto& part : ExplodedGoreParts) {
        const bool isHead = std::string_view(part.Pool) == "GoreHead";
        const float sideways = isHead ? EffectRandom::Float(-0.25f, 0.25f) : part.Sideways;    // the head flies almost straight up
        const float sidewaysImpulse = sideways * static_cast<float>(EffectRandom::Int(3, 6));
        const float upwardImpulse = static_cast<float>(EffectRandom::Int(3, 6));
        const Turn rotation{static_cast<float>(EffectRandom::Int(0, 360))};
        const Vec2 impulse{sidewaysImpulse, upwardImpulse};
        auto& piece = GenerateAmputatedBodyPart(part.Pool, m_ExplosionPoint->Position(), rotation, impulse);
        if (isHead && hasCosmetics)
            piece.Get<Korvane::CosmeticController>()->SetGears(hat, Equipment::None, Equipment::None);
    }
}

/// Throws a body part that bleeds and disappears after `GoreSeconds`.
SceneObject& HumanoidBaseController::GenerateAmputatedBodyPart(const std::string& piecePool, Vec2 position, Turn rotation, Vec2 impulse)
{
    auto& pool = InGamePoolManager::Instance();
    auto& piece = pool.Get(piecePool, position, rotation);
    pool.Return(piece, GoreSeconds);
    auto& blood = pool.Get("ExplodedGoreBloodSplatter", position, rotation);
    blood.Get<Utility::CopyTransform>()->Target = piece;
    pool.Return(blood, GoreSeconds);
    piece.Get<::Body>()->AddImpulse(impulse);
    const Color tint = HitVFX().OriginalSpriteColor();
    const bool showsFlesh = GameSettingManager::Instance().m_BodyAmputation == VFX::BodyAmputation::Full;    // `Light`: only the limb
    if (showsFlesh) {
        constexpr int fleshCount = 2;
        for (int i = 0; i < fleshCount; ++i)
            VFXGenerator::Instance().CreateGoreFlesh(position, LimbFleshForce, tint.r, tint.g, tint.b);
    }
    for (const auto& limb : piece.AllInChildren<Limb>())
        limb->SetTint(tint);
    return piece;
}

/// Returns the limb that is torn off after a hit on `part`, or null if there is none. It may be another limb than the one that was hit.
const AmputateMap* HumanoidBaseController::FindLostLimb(std::string_view part) const
{
    const auto& limbs = m_AmputatedMaps;
    // The number of steps is limited in case the names in `LostInstead` form a circle.
    for (size_t step = 0; step <= limbs.size(); ++step) {
        const auto limb = std::ranges::find(limbs, part, &AmputateMap::Part);
        if (limb == limbs.end())
            return nullptr;
        if (limb->LostInstead.empty())
            return &*limb;
        part = limb->LostInstead;
    }
    return nullptr;
}

/// Plays the death animation and tears off this limb, if any. `TakeDownVictim` in place of a limb: the character was killed by a takedown.
void HumanoidBaseController::PlayDead(const std::string& amputatedPartName)
{
    ReloadProps::Cancel(*this);
    auto& animation = HumanoidAnimationController();
    animation.SetSprinting(false);
    animation.SetTacticalSprinting(false);
    Body().SetVelocity({});
    Body().SetAngularDrag(0);
    const bool wasTakenDown = amputatedPartName == TakeDownVictim;
    if (wasTakenDown) {
        animation.PlayTakeDownVictimAnimation();
        return;
    }
    animation.PlayDeadAnimation(amputatedPartName);
    if (!amputatedPartName.empty())
        LoseLimb(amputatedPartName);
}

/// Tears off the limb that a hit on this part removes, if the player's settings allow it.
void HumanoidBaseController::LoseLimb(const std::string& hitPart)
{
    const auto* lostLimb = FindLostLimb(hitPart);
    m_OnBodyAmputated.Raise(lostLimb ? lostLimb->Part : hitPart);    // the match gives points for it, even if the loss isn't shown
    if (GameSettingManager::Instance().m_BodyAmputation == VFX::BodyAmputation::Off)
        return;
    if (lostLimb)
        Amputate(*lostLimb);
    else    // an error in the figure's template
        Log::Warning("Cannot found Amputate Information for : " + hitPart);
}

/// Replaces a limb by a bleeding stump and lets the limb fly away.
void HumanoidBaseController::Amputate(const AmputateMap& lostLimb)
{
    HideLimb(lostLimb.Part);
    const auto joint = m_MeshRoot->FindBelow(lostLimb.Part);
    if (!joint)
        return;
    const auto& options = GameSettingManager::Instance();
    const bool showsBlood = options.m_BloodControl == VFX::BloodControl::On && options.m_BloodLevel != VFX::BloodLevel::VeryLess;
    if (showsBlood) {
        auto& blood = InGamePoolManager::Instance().Get("AmputatedBloodSplatter", joint->Position(), joint->Rotation());
        blood.SetLocalScale(1);    // other effects use the same pool, with other scales
        blood.Get<Utility::CopyTransform>()->Target = joint;
        InGamePoolManager::Instance().Return(blood, StumpBloodSeconds);
    }
    if (!lostLimb.PiecePool.empty())
        ThrowLimb(lostLimb, *joint);
    if (!lostLimb.StumpPool.empty())
        AttachStump(lostLimb, *joint);
}

/// Throws a limb that was torn off. A head takes the hat with it.
void HumanoidBaseController::ThrowLimb(const AmputateMap& lostLimb, const SceneObject& joint)
{
    const Vec2 impulse = m_LastHitDirection.Normalized() * LimbImpulse;
    auto& piece = GenerateAmputatedBodyPart(lostLimb.PiecePool, joint.Position(), joint.Rotation(), impulse);
    const auto cosmetics = CosmeticController();
    const bool isHead = lostLimb.PiecePool == "GoreHeadRipped";
    if (isHead && cosmetics) {
        piece.Get<Korvane::CosmeticController>()->SetGears(cosmetics->CosmeticHat(), Equipment::None, Equipment::None);
        cosmetics->SetGears(Equipment::None, cosmetics->CosmeticBack(), cosmetics->CosmeticChest());
    }
}

void HumanoidBaseController::AttachStump(const AmputateMap& lostLimb, SceneObject& joint)
{
    auto& stump = InGamePoolManager::Instance().Get(lostLimb.StumpPool, joint.Position(), joint.Rotation());
    for (const auto& limb : stump.AllInChildren<Limb>())
        limb->SetTint(HitVFX().OriginalSpriteColor());
    stump.SetParent(&joint);
    m_ReplacedBodyParts.emplace_back(stump);
}

/// Hides everything below a joint. `part` is the name of the joint.
void HumanoidBaseController::HideLimb(std::string_view part)
{
    const auto joint = m_MeshRoot->FindBelow(part);
    if (!joint)
        return;
    for (const auto& drawing : joint->AllInChildren<Visible>())
        drawing->SetVisible(false);
}

/// Makes the body whole again for a new life.
void HumanoidBaseController::OnReinitialize()
{
    m_LastHitPart.reset();
    m_WasLastHitReceived = false;
    EnableSpriteRenderers();
    m_MeshRoot->SetActive(true);
    // Removes the listener first, because a character that returned to its pool alive still has it.
    m_OnBodyHit.Remove(this, &HumanoidBaseController::HandleBodyHit);
    m_OnBodyHit.Add(this, &HumanoidBaseController::HandleBodyHit);
    RemoveStumps();
}

/// Returns the stumps that have replaced lost limbs to their pools.
void HumanoidBaseController::RemoveStumps()
{
    for (const auto& stump : m_ReplacedBodyParts) {
        if (stump)
            InGamePoolManager::Instance().Return(*stump);
    }
    m_ReplacedBodyParts.clear();
}

void HumanoidBaseController::OnAfterReinitialize() { HumanoidAnimationController().Reset(); }

/// Moves the grips (for the hands) and the muzzle of a figure to the places where this weapon has them. `weaponHolder`: the object of the
/// figure to which weapons are attached. The weapon and its picture, which has the points, lie at its origin, so the local positions are
/// the same.
void HumanoidBaseController::AlignHandsWithWeapon(SceneObject& weaponHolder, const Weapon::WeaponBase& weapon)
{
    for (const auto* point : {"GripL", "GripR", "Muzzle"}) {
        const auto pointOnWeapon = weapon.Object().FindBelow(point);
        const auto pointOnFigure = weaponHolder.Find(point);    // `FindBelow` could find the point on an attached weapon
        if (pointOnWeapon && pointOnFigure)
            pointOnFigure->SetLocalPosition(pointOnWeapon->LocalPosition());
    }
}

void HumanoidBaseController::OnWeaponPickUp(Weapon::WeaponBase& weapon)
{
    AlignHandsWithWeapon(*m_WeaponHolder, weapon);
    HumanoidAnimationController().SetFireAnimationSpeed(weapon.m_WeaponFireAnimationSpeed);
}

/// Hides everything that the hands hold during a reload: magazines, cartridges and the speedloader.
void HumanoidBaseController::HideReloadItems()
{
    for (const auto& magazines : {m_LeftHandReloadItemsMags, m_RightHandReloadItemsMags}) {
        if (magazines)
            magazines->SetActive(false);
    }
    for (const auto& props : {m_LeftHandReloadItemsTransform, m_RightHandReloadItemsTransform}) {
        if (props)
            Utils::HideAllChildren(*props);    // if only the parent were hidden, the next reload would show the old prop again
    }
}
}
