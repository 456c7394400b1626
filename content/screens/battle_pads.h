#pragma once

#include "engine/input/key.h"
#include "engine/interface/area.h"
#include "game/battle/hideable_controls.h"
#include "game/battle/in_game_ui_manager.h"

#include <span>

namespace Korvane {
/// A round button of the battle.
struct BattlePad {
    const char* Name;    // the preferences store the position of a moved button under this name
    const char* Icon;
    Anchor ScreenCorner;    // the corner to which it is anchored
    Vec2 Inwards;           // distance from this corner
    float Size;
    ::Key Key;
    /// How the key presses the button: `Tap` only for a moment, `Hold` as long as the key is down.
    enum class KeyUse : uint8_t { Tap, Hold } Use;
    Ref<Button> InGameUIManager::* ButtonField;    // the field that refers to the button
    /// The field that refers to the button's object. Only for buttons that the player's options can hide; null for all others.
    Ref<SceneObject> HideableControls::* HideableField = nullptr;
};

/// A joystick of the battle. `Name`, `ScreenCorner`, `Inwards` and `Size` mean the same as in `BattlePad`.
struct BattleStick {
    const char* Name;
    Anchor ScreenCorner;
    Vec2 Inwards;
    float Size;
    Ref<Joystick> InGameUIManager::* StickField;    // the field that refers to the joystick
    Ref<SceneObject> HideableControls::* HideableField;
    ::Key Left, Right, Down;    // the keys that push the joystick to these sides; `Down` may be `Key::None`
};

/// The controls of a battle. The layout editor shows copies of them.
namespace BattlePads {
std::span<const BattlePad> Pads();
std::span<const BattleStick> Sticks();
}
}
