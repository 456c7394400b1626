#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane::View {
class DailyRewardView;
class MainView;
}

/// The daily missions, and the quests of Halloween.
void AddRewardPages(SceneObject& on, Korvane::View::MainView& main);
/// Today's reward, codes, and sharing. They lie over the bar.
void AddRewardPopups(SceneObject& on, Korvane::View::MainView& main);
