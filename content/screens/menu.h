#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane {
class PreviewCharacter;
class SeasonalEvents;
namespace View {
class LanguageSelectView;
class MainView;
class TopBarView;
}
}

class Area;

namespace Korvane {
inline constexpr float TopBarHeight = 84;

// The screens of the menu scene. Each gets an object of its own on this one.

Ref<View::TopBarView> AddTopBar(SceneObject& on);
Ref<View::MainView> AddMainView(SceneObject& on, Ref<PreviewCharacter> soldier);
/// The patch notes, what the bar's two icons open, and the steps from the main menu into a match.
void AddMenuPages(SceneObject& on, View::MainView& main);
/// Perks at the left, the soldier in the middle, his loadout at the right.
void AddEquipmentView(SceneObject& on, Ref<PreviewCharacter> soldier);
/// Skills, upgrades of the soldier, and the shop.
void AddProgressionPages(SceneObject& on);
/// The daily missions, and the quests of Halloween.
void AddRewardPages(SceneObject& on);
/// Today's reward, codes, and sharing. They lie over the bar.
void AddRewardPopups(SceneObject& on);
/// The limited offer.
void AddItemDiscountView(SceneObject& on);
/// For whoever has lost his progress.
void AddDataRecoveryPage(SceneObject& on);
/// What the main menu shows of a season beside its scenery.
Ref<SeasonalEvents> AddSeasonalEvents(SceneObject& on);
void AddSeasonAnnouncement(SceneObject& on);
/// The first screen that a new player sees. `others` are hidden meanwhile.
Ref<View::LanguageSelectView> AddLanguageSelectView(SceneObject& on, const Ref<Area>& others);
}
