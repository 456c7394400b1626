#pragma once

#include "engine/scene/component.h"
#include "game/frame/game_result_data.h"
#include "game/frame/perk_data.h"

class Animator;
class Button;
class Image;
class Label;
class Slider;

namespace Korvane {
class PreviewCharacter;
namespace View {
class GameResultAbilityView;
class GameResultPrivilegeView;
}
}

namespace Korvane::Scene {
/// Tells line by line how the last match ended, then offers what comes next: a film for more cash, the same match again, or
/// the menu. All rewards but the film's are credited already; this only shows them.
class GameResult : public Component {
public:
    // Set by the scene.
    Ref<PreviewCharacter> m_Soldier;
    Ref<Button> m_FastButton;    // while held, everything here runs three times as fast
    Ref<Label> m_GameResultText, m_DetailText1, m_DetailText2;
    Ref<Label> m_PerkProgressText, m_PerkLevelText;
    Ref<Animator> m_PerkAnimator;    // "Show" and "Levelup"
    Ref<Image> m_PerkIcon;
    Ref<Slider> m_PerkExpSlider;
    Ref<Animator> m_UnlockedAnimator;    // "Show"
    Ref<Label> m_UnlockedText;
    Ref<Animator> m_LevelUpRewardAnimator;    // "Show"
    Ref<Label> m_LevelupRewardUpperText, m_LevelupRewardCashText;
    Ref<Button> m_LevelupRewardAcceptButton;
    Ref<Button> m_AdsButton, m_ReplayButton, m_ExitButton;
    Ref<View::GameResultAbilityView> m_GameResultAbilityView;
    Ref<View::GameResultPrivilegeView> m_GameResultPrivilegeView;

private:
    void OnStart() override;
    void OnFrame() override;

    void Prepare();
    Routine CoShowResult();
    Routine CoType(Ref<Label> into, std::vector<std::string> lines);
    Routine CoWrite(Ref<Label> into, std::string text);
    Routine CoShowPerk();
    Routine CoFillBar(int target, int full);
    Routine CoCelebrateLevel(int level);
    Routine CoShowUnlocked();
    void OfferNext();

    void ShowReward(const std::string& reason, int cash);
    Routine CoShowAds();

    GameResultData m_Result;
    PerkData m_Perk;    // rises here once more, for the player to see
    int m_LevelupCash = 0;
    int m_CashRewardRate = 2;    // what a film multiplies the match's cash by
    bool m_AdsWatched = false;
    RoutineHandle m_ShowingAds;
};
}
