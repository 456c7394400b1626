#include "game/characters/hit_vfx.h"

#include "engine/drawing/limb.h"
#include "engine/drawing/sprite.h"
#include "game/battle/vfx_generator.h"
#include "game/characters/armor.h"
#include "game/characters/authority.h"
#include "game/characters/health.h"
#include "game/frame/game_setting_manager.h"
#include "game/player/player_controller.h"

using Korvane::Weapon::DamageInfo;
using Korvane::Weapon::DamageType;
using Korvane::Weapon::SpecialDamageType;

namespace {
constexpr float FlashSeconds = 0.05f;
constexpr Color Flash{1, 0, 0, 1}, NoFlash{1, 0, 0, 0};
constexpr float BarHeight = 2.36f;       // units, of a usual soldier
constexpr float Whisper = 0.35f;         // how clear a number is that neither comes from the player nor concerns him
constexpr float FlashOfThings = 0.2f;    // of a man's: sandbags under fire stay sandbags

void Fill(const Ref<WorldBar>& bar, float value, float maxValue)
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
    // The colour that the template painted stays the character's until somebody sets another.
    m_Body = Object().AllInChildren<Limb>();
    if (!m_Body.empty())
        m_OriginalSpriteColor = m_Body.front()->Tint();
}

void HitVFX::OnEnable()
{
    ClearListeners();
    m_Health->OnHit().Add(this, &HitVFX::HandleHit);
    SetFlash(NoFlash);
}

void HitVFX::ClearListeners() { m_Health->OnHit().Remove(this, &HitVFX::HandleHit); }

void HitVFX::OnFrame()
{
    Fill(m_HPSlider, m_Health->Value(), m_Health->MaxValue());
    if (m_OverHPSlider) {
        Fill(m_OverHPSlider, m_Health->OverValue(), m_Health->MaxOverValue());
        m_OverHPSlider->SetVisible(m_Health->OverValue() > 0);
    }
    if (m_Armor && m_ArmorSlider) {
        Fill(m_ArmorSlider, m_Armor->Value(), m_Armor->MaxValue());
        m_ArmorSlider->SetVisible(m_Armor->Value() > 0);
    }
}

void HitVFX::SetStaminaValue(float value, float maxValue)
{
    Fill(m_StaminaSlider, value, maxValue);
    if (m_StaminaSlider)
        m_StaminaSlider->SetVisible(value < maxValue);
}

void HitVFX::HandleHit(Health&, const DamageInfo& damageInfo)
{
    // Whom the match itself takes away was hit by nobody, and a broken neck is no hit.
    const bool isHit = damageInfo.DamageType != DamageType::System && damageInfo.DamageType != DamageType::TakeDown;
    if (IsActive() && damageInfo.Damage > 0 && isHit)
        Send("SyncHitVFX", To::All, damageInfo.DamageType, damageInfo.Damage, damageInfo.SpecialDamageType, Object().Position(),
             damageInfo.AttackerViewID);
}

void HitVFX::SyncHitVFX(DamageType, float damage, SpecialDamageType special, Vec2 position, int attackerViewID)
{
    DisplayHitColor();
    if (GameSettingManager::Instance().m_DisplayDamageText != Korvane::VFX::DisplayDamageText::On)
        return;
    if (m_HPSlider)    // the numbers begin above his bars; they know where a usual soldier has them
        position.y += m_HPSlider->Object().Position().y - Object().Position().y - BarHeight;
    const auto player = Korvane::PlayerController::Instance();
    const float clearness = player && (attackerViewID == player->ViewId() || ViewId() == player->ViewId()) ? 1 : Whisper;
    if (special == SpecialDamageType::Generic)
        VFXGenerator::Instance().CreateDamageText(damage, position, clearness);
    else if (special == SpecialDamageType::Critical)
        VFXGenerator::Instance().CreateCriticalDamageText(damage, position, clearness);
}

void HitVFX::DisplayHitColor()
{
    m_CoDisplayHitColor.Stop();
    if (Object().IsActive())
        m_CoDisplayHitColor = Start(CoDisplayHitColor());
}

Routine HitVFX::CoDisplayHitColor()
{
    SetFlash(Flash);
    co_await Seconds(FlashSeconds);
    SetFlash(NoFlash);
}

void HitVFX::SetFlash(Color color)
{
    for (const auto& limb : m_Body)
        limb->SetFlash(color);
    if (const auto picture = Get<Sprite>())    // a thing's, such as a barrel's
        picture->SetTint(Lerp(m_OriginalSpriteColor, color, color.a * FlashOfThings));
}

void HitVFX::SetOriginalSpriteColor(Color color)
{
    Send("SetOriginalSpriteColorInternal", To::All, color.r, color.g, color.b, color.a);
}

void HitVFX::SetOriginalSpriteColorInternal(float r, float g, float b, float a)
{
    m_OriginalSpriteColor = {r, g, b, a};
    for (const auto& limb : m_Body)
        limb->SetTint(m_OriginalSpriteColor);
    SetFlash(NoFlash);
}
