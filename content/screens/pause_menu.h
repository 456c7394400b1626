#pragma once

class SceneObject;

/// What lies over a battle that rests.
void AddPauseMenu(SceneObject& screen);
