#pragma once

#include "engine/core/enum_name.h"
#include "engine/interface/button.h"
#include "engine/scene/named.h"
#include "game/frame/dialog.h"
#include "game/frame/global_data.h"
#include "game/frame/mode_table.h"
#include "tests/frame/start_test.h"

using namespace Korvane;

/// Adds an empty scene for each mode that has none, so that the menus offer all modes.
struct PlacesForAllModes {
    PlacesForAllModes()
    {
        for (const auto& facts : Korvane::Modes()) {
            const std::string name = Korvane::GlobalData::GetSceneNameByGameMode(facts.Mode);
            if (!Scenes::Exists(name))
                SceneContent(name, [](SceneBuilder&) {});
        }
    }
};

/// A test that presses buttons of the menus by their names.
class MenuTest : PlacesForAllModes, public StartTest {
protected:
    MenuTest() { CloseFirstPanels(); }

    void StartAgain(LocalGames::Behavior mood = LocalGames::Behavior::Works)
    {
        StartTest::StartAgain(mood);
        CloseFirstPanels();
    }
    static void CloseFirstPanels()
    {
        Korvane::View::ViewManager::HidePopup();    // the daily reward
        Data().TutorialEquipmentPlayed = true;
    }

    static Ref<Button> Find(std::string_view name) { return Scenes::FindNamed<Button>(name); }
    void Press(std::string_view name)
    {
        const auto button = Find(name);
        ASSERT_TRUE(button) << name;
        button->Click();
        Frames(2);
    }
    void AnswerDialog(bool confirms)
    {
        ASSERT_TRUE(Korvane::Dialog::HasActiveDialog());
        auto& box = Korvane::Dialog::Instance().m_Confirm;
        (confirms ? box.Ok : box.Close)->Click();
        Frames(20);
    }
    static std::string_view Screen() { return Korvane::View::ViewManager::CurrentView()->ClassName(); }
    void Escape()
    {
        Korvane::View::ViewManager::HandleEscape();
        Frames(2);
    }
};
