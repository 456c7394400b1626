#pragma once

#include "engine/core/math.h"
#include "engine/room/network_component.h"
#include "game/battle/display_texts.h"
#include "game/frame/singletons.h"

#include <set>

class Animator;
class Label;

namespace Korvane {
/// The notices at the top of the battle's display: the objective, a banner for news, and a line for what happens soon ("ETA").
class DisplayNotices : public SceneManager<DisplayNotices, NetworkComponent> {
public:
    // For `inRealTime`, the last argument of `ShowNotifier`. In game time, the notice stays longer while the game is slowed down.
    static constexpr bool InGameTime = false, InRealTime = true;

    // Set in `content/screens`.
    Ref<Label> m_ObjectiveText, m_NotifierText, m_ETAText;
    Ref<Animator> m_NotifierAnimator;

    /// Shows an objective: on all machines if the master calls this, otherwise only on this one. `count` is the number in the text, such as
    /// the remaining enemies; texts without a number ignore it.
    void SetObjectiveText(ObjectiveTextType type, int count);
    /// Shows the objective only on this machine.
    void SetObjectiveTextLocal(ObjectiveTextType type, int count = 0);
    /// Shows a banner that writes its text letter by letter. `seconds` is how long the complete text stays. With `inRealTime`, the banner
    /// keeps its normal speed while the game runs in slow motion.
    void ShowNotifier(Color background, const std::string& text, float seconds, bool inRealTime);
    void HideNotifier();
    /// Shows a text that says when something will happen. It replaces the previous text and stays for `seconds`, or until `HideETAText` is
    /// called.
    void ShowETAText(const std::string& text);
    void ShowETAText(const std::string& text, float seconds);
    void HideETAText();
    /// Shows any other text in the same place. `HideETAText` hides it, too.
    void ShowAnnouncement(const std::string& text) { ShowETAText(text); }
    void ShowAnnouncement(const std::string& text, float seconds) { ShowETAText(text, seconds); }
    /// Shows a hint on the banner, unless the banner is in use. Each hint is shown only once in a battle.
    void ShowHint(const std::string& text);
    /// Whether the banner is visible and shows something other than a hint.
    bool IsShowingNotice() const;

private:
    void OnSetUp() override;
    Routine CoShowNotifier(std::string text, float seconds, bool inRealTime);

    std::set<std::string> m_ShownHints;
    bool m_IsHint = false;    // whether the last text of the banner was a hint
    RoutineHandle m_CoShowNotifier;
    int m_HideETATextCall = 0;    // for `CancelCall`: the delayed call that hides `m_ETAText`
};
}
