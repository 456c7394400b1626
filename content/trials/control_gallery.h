#pragma once

class SceneObject;

namespace Korvane {
/// Adds every control of `Style` to one screen, so that a programmer can try them and see the effect of a change to the style.
void AddControlGallery(SceneObject& parent);
}
