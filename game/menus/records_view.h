#pragma once

#include "game/menus/view_base.h"

class Label;
class ScrollView;

namespace Korvane::View {
/// Shows the player's best scores or achievements. Used if the games service has no screens of its own for them.
class RecordsView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<Label> m_TitleText, m_NoteText;
    Ref<ScrollView> m_ScrollRect;
    Ref<SceneObject> m_Rows;
    struct Row {
        std::string Name;
        std::string Note = {};    // below the name
        std::string Value = {};
        bool IsEarned = true;    // false for an achievement that the player doesn't have yet
    };
    std::function<void(SceneObject& rows, const Row& row)> m_AddRow;

    static void ShowLeaderboards();
    static void ShowAchievements();

private:
    void OnInitialized() override { s_Instance = this; }
    void OnShow() override;
    enum class Page : uint8_t { Scores, Achievements };
    void Open(Page page);
    void ListAchievements();
    void ListScores();

    inline static Ref<RecordsView> s_Instance;
    Page m_Page = Page::Scores;
};
}
