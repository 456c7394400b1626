#pragma once

#include "engine/scene/component.h"
#include "game/frame/player_records.h"

class Animator;
class Button;
class Label;

namespace Korvane {
struct Season;

/// Dresses the main menu for Christmas and Halloween, and hands out what the player has earned there. It begins when the
/// world date is known.
class SeasonalEvents : public Component {
public:
    // Set by the screen.
    using Scenery = std::vector<Ref<SceneObject>>;    // around the soldier, with the weather
    Scenery m_EverydayScenery;
    std::map<GameEventType, Scenery> m_Sceneries;
    Ref<Button> m_EventHalloweenQuestsButton;
    struct {
        Ref<Animator> ContainerAnimator;
        Ref<Label> FoundText;
        Ref<Button> OpenButton;
    } m_CollectedGifts;
    struct {
        Ref<Animator> ContainerAnimator;
        Ref<Label> CashText, GoldText;
        Ref<Button> CloseButton;
    } m_RewardDisplay;

    void Initialize();
    void UpdateTexts();
    /// The menu is shown again, and with it what waits there.
    void Refresh();
    /// False if there was none.
    bool HideEventRewardDisplay();

private:
    void CheckEvents();
    void GiveEventReward();
    void ShowEventRewardDisplay(int cashReward, int goldReward);
    void UpdateCollectedGifts();
    void OpenCollectedGift();

    inline static bool s_Noticed = false;    // announced in this run
    const Season* m_Season = nullptr;
};
}
