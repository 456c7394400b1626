#pragma once

class SceneObject;

namespace Korvane {
/// Every control in the look of the game, on one screen: to try them out, and to see at a glance what a change of the
/// style does.
void AddControlGallery(SceneObject& on);
}
