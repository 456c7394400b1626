#pragma once

#include "engine/core/math.h"
#include "engine/room/network_component.h"
#include "game/battle/display_texts.h"
#include "game/frame/singletons.h"

#include <set>

class Animator;
class Label;

namespace Korvane {
/// What is to be done: the objective, a banner for what just changed, and a line for what is to come.
class DisplayNotices : public SceneManager<DisplayNotices, NetworkComponent> {
public:
    // Set by the screen.
    Ref<Label> m_ObjectiveText, m_NotifierText, m_ETAText;
    Ref<Animator> m_NotifierAnimator;

    /// For everybody, if the master says so. `count` is what is left, or how many there are to reach.
    void SetObjectiveText(ObjectiveTextType type, int count);
    void SetObjectiveTextLocal(ObjectiveTextType type, int count);
    /// A banner that writes its text and goes after this time. In real time, it does so while the game runs slowly.
    void ShowNotifier(Color background, const std::string& text, float seconds, bool noTimeScale);
    void HideNotifier();
    /// It stays until another one comes, or for this time.
    void ShowETAText(const std::string& text);
    void ShowETAText(const std::string& text, float seconds);
    void HideETAText();
    /// Something to know, told once in a battle and never in place of another banner.
    void ShowHint(const std::string& text);
    /// Whether a banner is up that is no hint.
    bool TellsNews() const;

private:
    void OnSetUp() override;
    Routine CoShowNotifier(std::string text, float seconds, bool noTimeScale);

    std::set<std::string> m_ToldHints;
    bool m_IsHint = false;    // the last banner
    RoutineHandle m_CoShowNotifier;
    int m_HidingETAText = 0;    // the call that does it
};
}
