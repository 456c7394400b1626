#pragma once

#include "engine/drawing/canvas.h"

#include <memory>
#include <string>

/// What happens to the picture of the world after it is drawn. The interface stays untouched.
struct PostEffects {
    bool AntiAliasing = true;
    int BloomRounds = 1;        // 0 is off; more is wider
    int ShadeSamples = 0;       // 0 is off; soft shade around things
    float DownScale = 1;        // the world is drawn this much smaller
    bool SmoothScaling = true;

    bool operator==(const PostEffects&) const = default;
    bool NeedsWorldPicture() const { return BloomRounds > 0 || ShadeSamples > 0 || DownScale > 1; }
};

/// Draws canvases with OpenGL ES 3 into the open window.
class Renderer {
public:
    Renderer();
    ~Renderer();

    void Draw(Canvas& world, Canvas& interface, const PostEffects& effects);
    /// Writes the last frame as a PNG file; raises an error if it can't.
    void SaveScreenshot(const std::string& path) const;
    int DrawCalls() const { return m_DrawCalls; }

private:
    struct Target;

    void Resize(int width, int height, const PostEffects& effects);
    void Upload(Canvas& canvas);
    void DrawCanvas(Canvas& canvas, int width, int height);
    void DrawWorldPicture(const PostEffects& effects);
    void SendAtlas();

    unsigned m_Shader = 0, m_BlurShader = 0, m_ComposeShader = 0;
    unsigned m_Vertices = 0, m_Indices = 0, m_Layout = 0, m_EmptyLayout = 0, m_Atlas = 0;
    uint32_t m_AtlasVersion = 0;
    std::unique_ptr<Target> m_World, m_Frame, m_Glow[2];
    PostEffects m_Effects;
    int m_Width = 0, m_Height = 0;    // pixels
    int m_DrawCalls = 0;
};
