#pragma once

#include "engine/drawing/painter.h"
#include "engine/drawing/post_effects.h"

#include <memory>
#include <string>

/// Draws canvases into the open window: with OpenGL ES 3, or with a `Painter` where no graphics card would do the work.
class Renderer {
public:
    explicit Renderer(bool usesCard = HasGraphicsCard());
    ~Renderer();

    /// Whether OpenGL isn't itself a program that runs on the processor.
    static bool HasGraphicsCard();

    void Draw(Canvas& world, Canvas& interface, const PostEffects& effects);
    /// The last frame, four bytes a pixel, from the lower left corner.
    std::vector<uint8_t> ReadPixels() const;
    /// Writes it as a PNG file; raises an error if it can't.
    void SaveScreenshot(const std::string& path) const;
    int DrawCalls() const { return m_DrawCalls; }

private:
    struct Target;

    void Resize(int width, int height, const PostEffects& effects);
    void DrawCanvases(std::initializer_list<Canvas*> canvases, const Target& target);
    void DrawCanvas(Canvas& canvas, int width, int height);
    void DrawWorldPicture(const PostEffects& effects);
    void SendAtlas();

    std::unique_ptr<Painter> m_Painter;    // none with a card
    unsigned m_Shader = 0, m_BlurShader = 0, m_ComposeShader = 0;
    unsigned m_Vertices = 0, m_Indices = 0, m_Layout = 0, m_EmptyLayout = 0, m_Atlas = 0;
    uint32_t m_AtlasVersion = 0;
    std::unique_ptr<Target> m_World, m_Frame, m_Glow[2];
    PostEffects m_Effects;
    int m_Width = 0, m_Height = 0;           // pixels
    int m_Samples = 0, m_MostSamples = 0;    // a pixel
    int m_DrawCalls = 0;
};
