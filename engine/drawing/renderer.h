#pragma once

#include "engine/drawing/painter.h"
#include "engine/drawing/post_effects.h"

#include <memory>
#include <string>

/// Draws canvases into the open window. OpenGL ES 3 draws them if there is a graphics card, otherwise a `Painter` does.
class Renderer {
public:
    explicit Renderer(bool usesCard = HasGraphicsCard());
    ~Renderer();

    /// Whether a graphics card does the work of OpenGL, not the processor.
    static bool HasGraphicsCard();

    /// Draws the world with its effects, and the interface over it.
    void Draw(Canvas& world, Canvas& interface, const PostEffects& effects);
    /// Returns the last frame: the bytes r, g, b, a of each pixel, row by row from the lower left corner.
    std::vector<uint8_t> ReadPixels() const;
    /// Writes the last frame into a PNG file. Raises an error if the file can't be written.
    void SaveScreenshot(const std::string& path) const;
    /// Returns the number of OpenGL's draw calls in the last frame.
    int DrawCalls() const { return m_DrawCalls; }

private:
    struct Target;

    void Resize(int width, int height, const PostEffects& effects);
    void CreateEffectTargets();
    void DrawCanvases(std::initializer_list<Canvas*> canvases, const Target& target);
    void DrawWithOpenGL(Canvas& canvas, int width, int height);
    void DrawGlow(int rounds);
    void Blur(unsigned sourceTexture, const Target& target, Vec2 distance, float threshold);
    void DrawWorldPicture(const PostEffects& effects);
    void CopyFrameToWindow() const;
    void UploadAtlas();

    std::unique_ptr<Painter> m_Painter;    // null if there is a graphics card
    // The numbers by which OpenGL refers to its objects.
    unsigned m_TriangleShader = 0, m_BlurShader = 0, m_ComposeShader = 0;
    unsigned m_Vertices = 0, m_Indices = 0, m_VertexLayout = 0, m_EmptyLayout = 0, m_Atlas = 0;
    uint32_t m_AtlasVersion = 0;        // version of the font's atlas that was uploaded last
    std::unique_ptr<Target> m_World;    // the picture of the world if it has effects; otherwise null
    std::unique_ptr<Target> m_Frame;    // the whole picture
    // The bright places of the world, blurred. Null if the world has no effects.
    std::unique_ptr<Target> m_Glow;
    std::unique_ptr<Target> m_GlowBlurredSideways;    // a step before `m_Glow`
    PostEffects m_Effects;
    int m_Width = 0, m_Height = 0;    // pixels
    int m_Samples = 0;                // samples per pixel; 0 without anti-aliasing
    int m_MaxSamples = 0;             // highest number of samples that OpenGL supports
    int m_DrawCalls = 0;
};
