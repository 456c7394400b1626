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
constexpr Color Flash{1, 0, 0, 1}, NoFlash{1, 0, 0, 0};
constexpr float BarHeight = 2.36f;       // units, of a usual soldier
constexpr float Whisper = 0.35f;         // how clear a number is that neither comes from the player nor concerns him
constexpr float FlashOfThings = 0.2f;    // of a man's: sandbags under fire stay sandbags
constexpr double BetweenNews = 0.1;      // seconds
constexpr size_t MostAtOnce = 50;        // hits, whatever another machine says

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
    ForgetHits();
    m_Health->OnHit().Add(this, &HitVFX::HandleHit);
    SetFlash(NoFlash);
}

void HitVFX::ClearListeners() { m_Health->OnHit().Remove(this, &HitVFX::HandleHit); }

void HitVFX::OnFrame()
{
    if (Time::Now() >= m_TellsAt)
        TellHits();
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

void HitVFX::HandleHit(Health& health, const DamageInfo& damageInfo)
{
    // Whom the match itself takes away was hit by nobody, and a broken neck is no hit.
    const bool isHit = damageInfo.DamageType != DamageType::System && damageInfo.DamageType != DamageType::TakeDown;
    if (!IsActive() || damageInfo.Damage <= 0 || !isHit)
        return;
    ShowHit(damageInfo.Damage, damageInfo.SpecialDamageType, damageInfo.AttackerViewID);
    m_Damage.push_back(damageInfo.Damage);
    m_Special.push_back(static_cast<uint8_t>(damageInfo.SpecialDamageType));
    m_Attackers.push_back(damageInfo.AttackerViewID);
    if (Time::Now() >= m_TellsAt || health.Value() <= 0)    // what dies may be gone in the next frame
        TellHits();
}

/// The first hit at once, those that follow it together: a tank amid a battle takes hundreds a second.
void HitVFX::TellHits()
{
    if (m_Damage.empty())
        return;
    Send("SyncHitVFX", To::Others, m_Damage, m_Special, m_Attackers);
    ForgetHits();
    m_TellsAt = Time::Now() + BetweenNews;
}

void HitVFX::ForgetHits()
{
    m_Damage.clear();
    m_Special.clear();
    m_Attackers.clear();
}

void HitVFX::SyncHitVFX(const std::vector<float>& damage, const std::vector<uint8_t>& special, const std::vector<int32_t>& attackers)
{
    const size_t hits = std::min({damage.size(), special.size(), attackers.size(), MostAtOnce});
    for (size_t i = 0; i < hits; ++i)
        ShowHit(damage[i], static_cast<SpecialDamageType>(special[i]), attackers[i]);
}

void HitVFX::ShowHit(float damage, SpecialDamageType special, int attackerViewID)
{
    DisplayHitColor();
    if (GameSettingManager::Instance().m_DisplayDamageText != VFX::DisplayDamageText::On)
        return;
    Vec2 position = Object().Position();
    if (m_HPSlider)    // the numbers begin above his bars; they know where a usual soldier has them
        position.y = m_HPSlider->Object().Position().y - BarHeight;
    const auto player = PlayerController::Instance();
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

void HitVFX::SetOriginalSpriteColor(Color color) { Send("SetOriginalSpriteColorInternal", To::All, color.r, color.g, color.b, color.a); }

void HitVFX::SetOriginalSpriteColorInternal(float r, float g, float b, float a)
{
    m_OriginalSpriteColor = {r, g, b, a};
    for (const auto& limb : m_Body)
        limb->SetTint(m_OriginalSpriteColor);
    SetFlash(NoFlash);
}
}
