#pragma once

#include "engine/input/key.h"
#include "engine/interface/area.h"
#include "game/battle/arranged_controls.h"
#include "game/battle/in_game_ui_manager.h"

#include <span>

namespace Korvane {
/// A round control of the battle. The player may move it, so its name is also the key of its layout.
struct BattlePad {
    const char* Name;
    const char* Icon;
    Hang Corner;
    Vec2 Inwards;
    float Size;
    ::Key Key;
    bool Holds;    // else a press counts once
    Ref<Button> InGameUIManager::* Control;
    Ref<SceneObject> ArrangedControls::* Place = nullptr;    // if the options decide whether it's there
};

/// A key pushes it to its side.
struct BattleStick {
    const char* Name;
    Hang Corner;
    Vec2 Inwards;
    float Size;
    Ref<Joystick> InGameUIManager::* Control;
    Ref<SceneObject> ArrangedControls::* Place;
    ::Key Left, Right, Down;
};

namespace BattlePads {
std::span<const BattlePad> Pads();
std::span<const BattleStick> Sticks();
}
}
