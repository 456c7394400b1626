#pragma once

#include "content/screens/style.h"

namespace Korvane {
/// What is sold while the fight goes on. Such a shop lies behind the player, above his pads.
namespace Offers {
/// As high as what is put in it, as long as it doesn't cover the pads. The arrow keys walk in it.
SceneObject& AddPanel(SceneObject& on, const char* name);
/// Its rows scroll when there are more.
SceneObject& AddList(SceneObject& panel, const char* name);

/// What can't be paid yet is dark, its price red.
void ShowAffordable(Button& button, bool isAffordable);

/// As high as its texts.
struct Row {
    Ref<SceneObject> Object, Head;    // the head: picture, title, and the button with the price
    Ref<Image> Picture;
    Ref<Label> Title, Description;
    Ref<Button> Buy;
};
constexpr Vec2 BuySize{172, 44};
Row AddRow(SceneObject& list, const std::string& buyName);
}
}
