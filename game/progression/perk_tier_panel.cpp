#include "game/progression/perk_tier_panel.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/motion/animator.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/progression/perk_tiers.h"

namespace Korvane::View {
namespace {
PerkData& Perk() { return PlayerDataManager::ActivePerk(); }
std::string Highlight(const std::string& text) { return "<color=#FF3C00>" + text + "</color>"; }
const auto& Texts() { return LanguageManager::Data().Tier; }

std::string GetNameWithTier()
{
    return FormatText("{0} {1} {2}", LanguageManager::GetPerkName(Perk().perkType), Texts().Tier, Perk().tier);
}

/// Returns the name and the description of the skill that the perk gets at its highest tier and level.
std::string GetPrivilegeText()
{
    const auto& label = LanguageManager::Data().Privilege.PrivilegedSkill;
    const auto& name = LanguageManager::GetPrivilegedSkillName(Perk().perkType);
    return Highlight(label + ": " + name) + "\n" + LanguageManager::GetPrivilegedSkillText(Perk().perkType);
}

/// Returns the bonuses of all tiers that the perk has reached, one in each line.
std::string GetReachedBonuses()
{
    std::string bonuses;
    for (int tier = 1; tier <= Perk().tier; ++tier) {
        if (!bonuses.empty())
            bonuses += "\n";
        bonuses += Highlight(FormatText("{0} {1}", Texts().Tier, tier)) + "  " + PerkTiers::GetTierUpCharacterEnhancementText(tier);
    }
    return bonuses;
}
}

void PerkTierPanel::Initialize()
{
    m_Panel->SetActive(false);
    m_TierUpButton->OnClick().Add(this, &PerkTierPanel::ShowNextTier);
    m_ShowTierBonusButton->OnClick().Add(this, &PerkTierPanel::ShowTierExplanation);
    m_ConfirmTierUpButton->OnClick().Add(this, [this] { Start(CoAskTierUp()); });
    m_CloseButton->OnClick().Add(this, [this] {
        AudioManager::PlayCancelSound();
        Close();
    });
}

void PerkTierPanel::Refresh()
{
    if (!GlobalData::ActivePerk)
        return;
    m_TierUpButton->Object().SetActive(PerkTiers::CanTierUp(Perk()));
    m_ShowTierBonusButton->Object().SetActive(Perk().tier > 0);
}

void PerkTierPanel::Close()
{
    m_CoPlayTierUpAnimation.Stop();    // otherwise it could change the text when the panel is open again
    m_Panel->SetActive(false);
}

bool PerkTierPanel::IsOpen() const { return m_Panel->IsSelfActive(); }

/// Opens the panel with these texts. `tier` is the large text, such as "T2".
void PerkTierPanel::Show(const std::string& title, const std::string& tier, const std::string& bonus, const std::string& info)
{
    AudioManager::PlayClickSound();
    m_PerkIcon->SetPicture(SpriteManager::GetPerkIcon(Perk().perkType));
    m_TitleText->SetText(title);
    m_TierText->SetText(tier);
    m_BonusText->SetText(bonus);
    m_InfoText->SetText(info);
    m_ConfirmTierUpButton->Object().SetActive(false);    // the caller shows it if there is something to confirm
    m_Panel->SetActive(true);
}

/// Shows what the next tier brings, with a button to confirm.
void PerkTierPanel::ShowNextTier()
{
    const int nextTier = Perk().tier + 1;
    const auto& common = LanguageManager::Data().common;
    const std::string tiers = FormatText("T{0}  >  T{1}", Perk().tier, nextTier);
    const int cash = PerkTiers::GetTierUpBonusCash(nextTier), gold = PerkTiers::GetTierUpBonusGold(nextTier);
    const std::string bonus = Highlight(FormatText(Texts().TierBonus, nextTier)) +
                              FormatText("\n- {0}\n- {1} {2}\n- {3} {4}", PerkTiers::GetTierUpCharacterEnhancementText(nextTier), cash,
                                         common.Cash, gold, common.Gold);
    const std::string info = Texts().ReachedMaxLv + "\n" + Texts().TierExplanation + "\n\n" + Texts().TierUpWarning;
    Show(Texts().RaisePerkTier, tiers, bonus, info);
    m_ConfirmTierUpButton->Object().SetActive(true);
    m_ConfirmTierUpButton->Caption()->SetText(FormatText(Texts().BecomeNextTier, LanguageManager::GetPerkName(Perk().perkType), nextTier));
}

Routine PerkTierPanel::CoAskTierUp()
{
    AudioManager::PlayWarningSound();    // a higher tier costs the perk all its levels
    const auto& name = LanguageManager::GetPerkName(Perk().perkType);
    const bool isSure = co_await Dialog::Confirm({FormatText(Texts().AskTierUp, name, Perk().tier, Perk().tier + 1)});
    const bool canStillTierUp = PerkTiers::CanTierUp(Perk());    // not if another dialog has raised the tier already
    if (!isSure || !canStillTierUp) {
        AudioManager::PlayCancelSound();
        co_return;
    }
    PerkTiers::TierUp(Perk());
    m_OnTierUp.Raise();
    ShowTierUp();
}

void PerkTierPanel::ShowTierUp()
{
    const std::string previousTier = FormatText("T{0}", Perk().tier - 1);    // `CoPlayTierUpAnimation` shows the new tier later
    const std::string bonus =
        Highlight(FormatText(Texts().TierBonus, Perk().tier)) + ": " + PerkTiers::GetTierUpCharacterEnhancementText(Perk().tier);
    Show(Texts().YouAreNow, previousTier, bonus, GetNameWithTier());
    m_CoPlayTierUpAnimation = Start(CoPlayTierUpAnimation());
}

/// Plays the animation of a new tier. The panel shows the old tier until the animation ends.
Routine PerkTierPanel::CoPlayTierUpAnimation()
{
    constexpr float AnimationSeconds = 3.6f;
    const int newTier = Perk().tier;
    m_TierUpAnimator->CrossFade("Intro", Animator::WithinOneFrame);
    co_await Seconds(AnimationSeconds);
    m_TierText->SetText(FormatText("T{0}", newTier));
    AudioManager::PlaySound(Sound("RewardSound"));
}

/// Shows the bonuses of the tiers that the perk has reached.
void PerkTierPanel::ShowTierExplanation()
{
    const std::string info = Perk().HasPrivilege() ? GetPrivilegeText() : Texts().TierExplanation;
    Show(GetNameWithTier(), FormatText("T{0}", Perk().tier), GetReachedBonuses(), info);
}
}
