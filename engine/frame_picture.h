#pragma once

#include "engine/drawing/canvas.h"
#include "engine/drawing/renderer.h"

/// What the player sees of a frame: the world, the interface over it, and the effects of the camera. It needs an open
/// window.
class FramePicture {
public:
    void Draw();
    /// Of what was drawn last; raises an error if it can't.
    void Save(const std::string& path) const { m_Renderer.SaveScreenshot(path); }

private:
    Renderer m_Renderer;
    Canvas m_World, m_Interface;
};
