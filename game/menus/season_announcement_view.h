#pragma once

#include "engine/core/event.h"
#include "game/menus/view_base.h"

#include <array>

class Button;
class Label;

namespace Korvane::View {
/// A popup that announces the current season, once in each run of the program. Closing it gives the player the season's gift, but only once
/// a year.
class SeasonAnnouncementView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<Label> m_TitleText, m_DateText, m_BonusEXPTitleText;
    std::array<Ref<Label>, 4> m_InfoTexts;    // the last one describes the gift
    Ref<Button> m_CloseButton;

    Event<>& OnClosed() { return m_OnClosed; }

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnEscaped() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;

    Event<> m_OnClosed;
};
}
