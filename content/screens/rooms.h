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
struct LoadingOverlay;
}

// The screens for playing with others.

/// Adds the list of rooms and the form for creating a room. Also adds a `MultiplayerGate` to the main menu: it opens the list if the player
/// may play with others.
void AddRoomPages(SceneObject& parent, View::MainView& main);
/// Adds the lobby of a room. `soldiers` show its players, up to four. `menuSoldier` is the soldier of the other menus; the lobby hides it.
void AddLobby(SceneObject& parent, const std::vector<Ref<PreviewCharacter>>& soldiers, const Ref<PreviewCharacter>& menuSoldier);
Ref<View::InGameAdminView> AddInGameAdminView(SceneObject& parent);

// Parts that several of these screens have.

/// Adds a hidden loading overlay with a text below the spinner.
View::LoadingOverlay AddLoadingOverlayWithText(SceneObject& parent, const char* name);
Ref<PickList> AddPickList(SceneObject& parent, const char* name, float height, float rowHeight = 52);
Ref<MatchChoice> AddMatchChoice(SceneObject& parent);
Ref<UsersPage> AddUsersPage(SceneObject& parent);
}
