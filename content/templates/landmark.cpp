#include "content/places/landmarks.h"
#include "engine/scene/template.h"

namespace Korvane {
namespace {
const Template Landmark("Landmark", [](SceneObject& o, const Properties& properties) { Landmarks::Build(o, properties.Text("Drawing")); });
}
}
