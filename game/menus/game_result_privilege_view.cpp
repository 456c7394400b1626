#include "game/menus/game_result_privilege_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/motion/animator.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"

namespace Korvane::View {
namespace {
constexpr float HighlightDelay = 1.6f;    // seconds from the start of the animation to the sound of its highlight
}

void GameResultPrivilegeView::OnStart()
{
    m_CloseButton->OnClick().Add(this, [this] {
        AudioManager::PlayCancelSound();
        Hide();
    });
}

void GameResultPrivilegeView::Show()
{
    UpdateTexts();
    m_CanvasObject->SetActive(true);
    Start(CoPlayAnimation());
}

void GameResultPrivilegeView::UpdateTexts()
{
    const auto& texts = LanguageManager::Data();
    const PerkType perk = *GlobalData::ActivePerk;
    // A perk gets its privilege, an additional ability, only in the highest tier.
    m_PrivilegeTitleText->SetText(FormatText("{0} <color=#56FFCF>{1} {2}</color>\n{3}", LanguageManager::GetPerkName(perk), texts.Tier.Tier,
                                             GameSettings::MaxTierLevel, texts.Privilege.PrivilegedSkillObtained));
    m_PrivilegeSkillNameText->SetText(
        FormatText("{0}: {1}", texts.Privilege.PrivilegedSkill, LanguageManager::GetPrivilegedSkillName(perk)));
    m_PrivilegeSkillDescriptionText->SetText(LanguageManager::GetPrivilegedSkillText(perk));
    m_PerkIcon->SetPicture(SpriteManager::GetPerkIcon(perk));
}

Routine GameResultPrivilegeView::CoPlayAnimation()
{
    m_PrivilegeAnimator->CrossFade("Play", Animator::WithinOneFrame);
    co_await Seconds(HighlightDelay);
    AudioManager::PlaySound(Sound("HighlightSound"));
}

void GameResultPrivilegeView::Hide()
{
    AudioManager::ResetFadedMusicVolume();
    AudioManager::PlayMusic(Sound("GameResultMusic"));
    m_CanvasObject->SetActive(false);
}
}
