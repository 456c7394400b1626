#pragma once

#include "engine/scene/scene_object.h"

namespace Korvane {
class SeasonalEvents;
namespace View {
class SeasonAnnouncementView;
}
}

/// What the main menu shows of a season beside its scenery.
Ref<Korvane::SeasonalEvents> AddSeasonalEvents(SceneObject& on);
Ref<Korvane::View::SeasonAnnouncementView> AddSeasonAnnouncement(SceneObject& on);
