#pragma once

#include "engine/drawing/canvas.h"
#include "engine/drawing/renderer.h"

/// Draws what the player sees: the world, the interface over it, and the effects of the camera. The window must be open.
class FramePicture {
public:
    void Draw();
    /// Saves the last drawn frame as a picture file. Raises an error if that fails.
    void Save(const std::string& path) const { m_Renderer.SaveScreenshot(path); }

private:
    Renderer m_Renderer;
    Canvas m_World, m_Interface;
};
