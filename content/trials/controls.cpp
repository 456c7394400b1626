/*
 * Registers a scene that puts the whole control gallery on one screen layer, with the sky behind
 * it.
 */
#include "content/places/sky.h"
#include "content/trials/control_gallery.h"
#include "engine/interface/screen_layer.h"
#include "engine/scene/scenes.h"

namespace Korvane {
static const SceneContent Controls("Controls", [](SceneBuilder& scene) {
    scene.Add("Sky").Add<Sky>();
    auto& screen = scene.Add("Screen");
    screen.Add<ScreenLayer>();
    AddControlGallery(screen);
});
}
