#include "engine/frame_picture.h"

#include "engine/core/screen.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/visible.h"
#include "engine/drawing/window.h"
#include "engine/interface/interface.h"

void FramePicture::Draw()
{
    const float pixelsPerUnit = static_cast<float>(Window::PixelSize().Height) / Screen::Height;
    // Both canvases collect triangles first; the renderer then draws them to the window.
    m_World.Begin(pixelsPerUnit);
    Visible::DrawAll(m_World);
    m_Interface.Begin(pixelsPerUnit);
    Interface::Draw(m_Interface);
    const auto camera = Camera::Main();
    m_Renderer.Draw(m_World, m_Interface, camera ? camera->m_Effects : PostEffects{});
}
