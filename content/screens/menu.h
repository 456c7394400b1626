#pragma once

#include "engine/scene/scene_object.h"

class Area;

namespace Korvane {
class PreviewCharacter;
class SeasonalEvents;
namespace View {
class LanguageSelectView;
class MainView;
class TopBarView;
}

inline constexpr float TopBarHeight = 84;    // units of the interface

// The screens of the menu scene. Each function adds a child object with its screens to `parent`.

Ref<View::TopBarView> AddTopBar(SceneObject& parent);
Ref<View::MainView> AddMainView(SceneObject& parent, Ref<PreviewCharacter> soldier);
/// Adds all pages that the player opens from the main menu and the top bar, except for the options.
void AddMenuPages(SceneObject& parent, View::MainView& main);
/// Adds the screen on which the player chooses a perk and its equipment. `soldier` shows them.
void AddEquipmentView(SceneObject& parent, Ref<PreviewCharacter> soldier);
/// Adds the pages for skills and character upgrades, and the shop where ads bring cash or gold.
void AddProgressionPages(SceneObject& parent);
/// Adds the pages for the daily missions and the Halloween quests.
void AddRewardPages(SceneObject& parent);
/// Adds the popups for the daily reward, reward codes and sharing. Call this after `AddTopBar`, so that they cover the top bar.
void AddRewardPopups(SceneObject& parent);
/// Adds the popup that offers an item at a reduced price for a limited time.
void AddItemDiscountView(SceneObject& parent);
/// Adds the page on which a player asks the support to restore lost progress.
void AddDataRecoveryPage(SceneObject& parent);
/// Adds the controls that the main menu shows only at Christmas or Halloween.
Ref<SeasonalEvents> AddSeasonalEvents(SceneObject& parent);
void AddSeasonAnnouncement(SceneObject& parent);
/// Adds the first screen that a new player sees. `otherScreens` contains all other screens, which are invisible while this one is shown.
Ref<View::LanguageSelectView> AddLanguageSelectView(SceneObject& parent, const Ref<Area>& otherScreens);
}
