#include "game/characters/hit_vfx.h"

#include "engine/core/time.h"
#include "engine/drawing/limb.h"
#include "engine/drawing/sprite.h"
#include "game/battle/vfx_generator.h"
#include "game/characters/armor.h"
#include "game/characters/authority.h"
#include "game/characters/health.h"
#include "game/frame/game_setting_manager.h"
#include "game/player/player_controller.h"

namespace Korvane {
using Weapon::DamageInfo;
using Weapon::DamageType;
using Weapon::SpecialDamageType;

namespace {
constexpr float FlashSeconds = 0.05f;
constexpr Color FlashColor{1, 0, 0, 1}, NoFlashColor{1, 0, 0, 0};
constexpr float SoldierBarHeight = 2.36f;           // units from a soldier's position up to the health bar
constexpr float OtherPlayersTextOpacity = 0.35f;    // of the damage numbers for hits that the local player neither dealt nor took
constexpr float SpriteFlashStrength = 0.2f;         // how red a hit colors objects such as sandbags; 1: completely
constexpr double SendInterval = 0.1;                // seconds between two messages; a vehicle may take hundreds of hits a second
constexpr size_t MaxReceivedHits = 50;              // in one message; further ones are ignored

void SetBarFill(const Ref<WorldBar>& bar, float value, float maxValue)
{
    if (bar)
        bar->m_Fill = maxValue > 0 ? value / maxValue : 0;
}
}

void HitVFX::OnCreate()
{
    Receive("SyncHitVFX", &HitVFX::SyncHitVFX, From::Owner);
    Receive("SetOriginalSpriteColorInternal", &HitVFX::SetOriginalSpriteColorInternal, Authority::OwnerOrMaster(*this));
    m_Health = Get<Health>();
    m_Armor = Get<Armor>();
    m_BodyLimbs = Object().AllInChildren<Limb>();
    if (!m_BodyLimbs.empty())
        m_OriginalSpriteColor = m_BodyLimbs.front()->Tint();    // the color of the template
}

void HitVFX::OnEnable()
{
    ClearListeners();
    ClearPendingHits();
    m_Health->OnHit().Add(this, &HitVFX::HandleHit);
    SetFlash(NoFlashColor);
}

void HitVFX::ClearListeners() { m_Health->OnHit().Remove(this, &HitVFX::HandleHit); }

/// Sends the pending hits if `SendInterval` has passed since the last sending, and updates the bars above the character.
void HitVFX::OnFrame()
{
    if (Time::Now() >= m_NextSendAt)
        SendPendingHits();
    SetBarFill(m_HPSlider, m_Health->Value(), m_Health->MaxValue());
    if (m_OverHPSlider) {
        SetBarFill(m_OverHPSlider, m_Health->OverValue(), m_Health->MaxOverValue());
        m_OverHPSlider->SetVisible(m_Health->OverValue() > 0);
    }
    if (m_Armor && m_ArmorSlider) {
        SetBarFill(m_ArmorSlider, m_Armor->Value(), m_Armor->MaxValue());
        m_ArmorSlider->SetVisible(m_Armor->Value() > 0);
    }
}

void HitVFX::SetStaminaValue(float value, float maxValue)
{
    SetBarFill(m_StaminaSlider, value, maxValue);
    if (m_StaminaSlider)
        m_StaminaSlider->SetVisible(value < maxValue);
}

/// On the owner's machine: shows the hit and adds it to the pending ones, which are sent to the other players together. Sends them
/// immediately if the last sending was long enough ago, or if the character is dying.
void HitVFX::HandleHit(Health& health, const DamageInfo& damageInfo)
{
    // Takedowns, and kills by the match itself, aren't shown as hits.
    const bool isShown = damageInfo.DamageType != DamageType::System && damageInfo.DamageType != DamageType::TakeDown;
    if (!IsActive() || damageInfo.Damage <= 0 || !isShown)
        return;
    ShowHit(damageInfo.Damage, damageInfo.SpecialDamageType, damageInfo.AttackerViewID);
    m_PendingDamage.push_back(damageInfo.Damage);
    m_PendingSpecialTypes.push_back(static_cast<uint8_t>(damageInfo.SpecialDamageType));
    m_PendingAttackers.push_back(damageInfo.AttackerViewID);
    const bool isDying = health.Value() <= 0;    // a dead character may be gone in the next frame, so its last hits can't wait
    if (Time::Now() >= m_NextSendAt || isDying)
        SendPendingHits();
}

/// Sends all pending hits to the other players in one message.
void HitVFX::SendPendingHits()
{
    if (m_PendingDamage.empty())
        return;
    Send("SyncHitVFX", To::Others, m_PendingDamage, m_PendingSpecialTypes, m_PendingAttackers);
    ClearPendingHits();
    m_NextSendAt = Time::Now() + SendInterval;
}

void HitVFX::ClearPendingHits()
{
    m_PendingDamage.clear();
    m_PendingSpecialTypes.clear();
    m_PendingAttackers.clear();
}

void HitVFX::SyncHitVFX(const std::vector<float>& damage, const std::vector<uint8_t>& special, const std::vector<int32_t>& attackers)
{
    const size_t hits = std::min({damage.size(), special.size(), attackers.size(), MaxReceivedHits});
    for (size_t i = 0; i < hits; ++i)
        ShowHit(damage[i], static_cast<SpecialDamageType>(special[i]), attackers[i]);
}

/// Lets the character flash red and shows the damage as a number.
void HitVFX::ShowHit(float damage, SpecialDamageType special, int attackerViewID)
{
    DisplayHitColor();
    if (GameSettingManager::Instance().m_DisplayDamageText != VFX::DisplayDamageText::On)
        return;
    Vec2 position = Object().Position();    // the number appears `SoldierBarHeight` above it
    if (m_HPSlider)                         // lets the number appear at the health bar, however tall the character is
        position.y = m_HPSlider->Object().Position().y - SoldierBarHeight;
    const auto player = PlayerController::Instance();
    const bool concernsLocalPlayer = player && (attackerViewID == player->ViewId() || ViewId() == player->ViewId());
    const float opacity = concernsLocalPlayer ? 1 : OtherPlayersTextOpacity;
    switch (special) {
    case SpecialDamageType::Generic: VFXGenerator::Instance().CreateDamageText(damage, position, opacity); break;
    case SpecialDamageType::Critical: VFXGenerator::Instance().CreateCriticalDamageText(damage, position, opacity); break;
    }
}

void HitVFX::DisplayHitColor()
{
    m_CoDisplayHitColor.Stop();
    if (Object().IsActive())
        m_CoDisplayHitColor = Start(CoDisplayHitColor());
}

Routine HitVFX::CoDisplayHitColor()
{
    SetFlash(FlashColor);
    co_await Seconds(FlashSeconds);
    SetFlash(NoFlashColor);
}

void HitVFX::SetFlash(Color color)
{
    for (const auto& limb : m_BodyLimbs)
        limb->SetFlash(color);
    if (const auto sprite = Get<Sprite>())    // objects such as barrels have a sprite instead of limbs
        sprite->SetTint(Lerp(m_OriginalSpriteColor, color, color.a * SpriteFlashStrength));
}

void HitVFX::SetOriginalSpriteColor(Color color) { Send("SetOriginalSpriteColorInternal", To::All, color.r, color.g, color.b, color.a); }

void HitVFX::SetOriginalSpriteColorInternal(float r, float g, float b, float a)
{
    m_OriginalSpriteColor = {r, g, b, a};
    for (const auto& limb : m_BodyLimbs)
        limb->SetTint(m_OriginalSpriteColor);
    SetFlash(NoFlashColor);
}
}
