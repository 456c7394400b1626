#pragma once

#include "engine/interface/area.h"

class Button;
class Label;

/// A dark page of the menus below the bar, with a button that leads back.
struct Page {
    SceneObject& Controls;
    SceneObject& Head;
    Ref<Button> Back;
    Margins Rest;    // of the controls, below the head
};
inline constexpr float PageHeadHeight = 64;

/// `side` is the room beside it.
Page AddPage(SceneObject& on, float side);
Ref<Label> AddTitle(const Page& page);
