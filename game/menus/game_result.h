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
/// The result screen. Shows line by line how the last match ended, then offers to watch an ad for more cash, to play the same match again
/// or to leave. The rewards of the match were credited before; only the ad's reward is credited here.
class GameResult : public Component {
public:
    // Set by the scene.
    Ref<PreviewCharacter> m_Soldier;
    Ref<Button> m_FastButton;    // speeds up the whole scene while it is pressed
    Ref<Label> m_GameResultText, m_DetailText1, m_DetailText2;
    Ref<Label> m_PerkProgressText, m_PerkLevelText;
    Ref<Animator> m_PerkAnimator;    // plays "Show" and "Levelup"
    Ref<Image> m_PerkIcon;
    Ref<Slider> m_PerkExpSlider;
    Ref<Animator> m_UnlockedAnimator;    // plays "Show"
    Ref<Label> m_UnlockedText;
    Ref<Animator> m_LevelUpRewardAnimator;    // plays "Show"
    Ref<Label> m_LevelupRewardUpperText, m_LevelupRewardCashText;
    Ref<Button> m_LevelupRewardAcceptButton;
    Ref<Button> m_AdsButton, m_ReplayButton, m_ExitButton;
    Ref<View::GameResultAbilityView> m_GameResultAbilityView;
    Ref<View::GameResultPrivilegeView> m_GameResultPrivilegeView;

private:
    void OnStart() override;
    void OnFrame() override;

    void HideResult() const;
    void ShowSoldier() const;
    void ConnectButtons();
    Routine CoShowResult();
    Routine CoAppendLines(Ref<Label> label, std::vector<std::string> lines);
    Routine CoShowText(Ref<Label> label, std::string text);
    Routine CoShowPerkProgress();
    Routine CoFillExpBar(int exp, int requiredExp);
    Routine CoShowLevelUp(int level);
    Routine CoShowUnlockedContent();
    void ShowButtons();
    void ShowPopups();

    void ShowReward(const std::string& reason, int cash);
    Routine CoShowAds();

    GameResultData m_Result;
    PerkData m_Perk;             // the perk as shown here: starts as it was before the match, then gains the match's EXP
    int m_LevelupCash = 0;       // reward for all level-ups of the match
    int m_CashRewardRate = 2;    // an ad pays this many times the match's cash, in addition to what the match has paid
    bool m_AdsWatched = false;
    RoutineHandle m_CoShowAds;
};
}
