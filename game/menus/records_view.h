#pragma once

#include "game/menus/view_base.h"

class Label;
class ScrollView;

namespace Korvane::View {
/// What the games service knows of the player, where that has no screens of its own: his best results, or what he was
/// honoured for.
class RecordsView : public ViewBase {
public:
    // Set by the screen.
    Ref<Label> m_TitleText, m_NoteText;
    Ref<ScrollView> m_ScrollRect;
    Ref<SceneObject> m_Rows;
    struct Row {
        std::string Name;
        std::string Note = {};    // below the name
        std::string Value = {};
        bool IsEarned = true;
    };
    std::function<void(SceneObject& rows, const Row& row)> m_AddRow;

    static void ShowLeaderboards();
    static void ShowAchievements();

private:
    void OnInitialized() override { s_Instance = this; }
    void OnShow() override;
    void Open(bool showsAchievements);
    void ListAchievements();
    void ListScores();

    inline static Ref<RecordsView> s_Instance;
    bool m_ShowsAchievements = false;
};
}
