#pragma once

#include "content/screens/style.h"

namespace Korvane {
/// Parts of the shops that the player uses during a battle. Such a shop is a panel at the left side of the screen, above the buttons with
/// which the player moves.
namespace Offers {
constexpr float PanelRight = 632;    // from the left edge of the screen to the right edge of the panel

/// Adds the shop's panel. It is as high as its content, but never covers the buttons below it.
SceneObject& AddShopPanel(SceneObject& parent, const char* name);
/// Adds the list of offers to the panel. It can be scrolled if the panel isn't high enough.
SceneObject& AddShopList(SceneObject& panel, const char* name);

/// Sets the colors of a button that shows a price. If the player has too few points, the price is red.
void ShowAffordable(Button& button, bool isAffordable);

/// A row of the list, with something that the player can buy.
struct Offer {
    Ref<SceneObject> Object;    // the whole row
    Ref<SceneObject> Header;    // contains the picture, the title and the button
    Ref<Image> Picture;
    Ref<Label> Title, Description;
    Ref<Button> BuyButton;    // its caption is the price
};
constexpr Vec2 BuyButtonSize{172, 44};
Offer AddOffer(SceneObject& list, const std::string& buyButtonName);
}
}
