#pragma once

#include "engine/scene/scene_object.h"

/// The daily missions, and the quests of Halloween.
void AddRewardPages(SceneObject& on);
/// Today's reward, codes, and sharing. They lie over the bar.
void AddRewardPopups(SceneObject& on);
