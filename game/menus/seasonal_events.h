#pragma once

#include "engine/scene/component.h"
#include "game/frame/player_records.h"

class Animator;
class Button;
class Label;

namespace Korvane {
struct Season;

/// Decorates the main menu at Christmas and Halloween, and gives the player the rewards of these seasons. Does nothing until
/// `GlobalData` knows the world date.
class SeasonalEvents : public Component {
public:
    using Scenery = std::vector<Ref<SceneObject>>;    // the objects around the player's soldier in the main menu, and the weather

    // Set in `content/screens`.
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
    /// Called each time the main menu is shown: gives the season's gift if it is still due, and offers the gifts that the player has
    /// collected and not yet opened.
    void OfferCollectedGifts();
    /// Returns false if the display wasn't visible.
    bool HideEventRewardDisplay();

private:
    void CheckEvents();
    void GiveEventReward();
    void ShowEventRewardDisplay(int cashReward, int goldReward);
    void UpdateCollectedGifts();
    void OpenCollectedGift();

    inline static bool s_HasSeenAnnouncement = false;    // in this run of the program
    const Season* m_Season = nullptr;                    // the current season; null outside the seasons
};
}
