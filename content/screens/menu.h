#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane {
class PreviewCharacter;
namespace View {
class LanguageSelectView;
class MainView;
class TopBarView;
}
}

class Area;

inline constexpr float TopBarHeight = 84;

// The screens of the menu scene. Each gets an object of its own on this one.

Ref<Korvane::View::TopBarView> AddTopBar(SceneObject& on);
Ref<Korvane::View::MainView> AddMainView(SceneObject& on, Ref<Korvane::PreviewCharacter> soldier);
/// The patch notes, what the bar's two icons open, and the steps from the main menu into a match.
void AddMenuPages(SceneObject& on, Korvane::View::MainView& main);
/// The first screen that a new player sees. `others` are hidden meanwhile.
Ref<Korvane::View::LanguageSelectView> AddLanguageSelectView(SceneObject& on, const Ref<Area>& others);
