#pragma once

#include "engine/interface/area.h"

namespace Korvane {
class MatchChoice;
class PickList;
class PreviewCharacter;
class UsersPage;
namespace View {
class InGameAdminView;
class MainView;
struct WaitSheet;
}

// The screens on which friends meet.

/// The list of rooms and the form of a new one, with the way there from the main menu.
void AddRoomPages(SceneObject& on, View::MainView& main);
/// `soldiers` stand behind its four places; `own` is the player's, who stands in all other menus.
void AddLobby(SceneObject& on, const std::vector<Ref<PreviewCharacter>>& soldiers, const Ref<PreviewCharacter>& own);
Ref<View::InGameAdminView> AddInGameAdminView(SceneObject& on);

// Parts that several of them have.
View::WaitSheet AddWaiting(SceneObject& on, const char* name);
Ref<PickList> AddPickList(SceneObject& on, const char* name, float height, float rowHeight = 52);
Ref<MatchChoice> AddMatchChoice(SceneObject& on);
Ref<UsersPage> AddUsersPage(SceneObject& on);
}
