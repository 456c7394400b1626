#include "engine/drawing/renderer.h"

#include "engine/core/error.h"
#include "engine/core/screen.h"
#include "engine/drawing/detail.h"
#include "engine/drawing/png.h"
#include "engine/drawing/window.h"
#include "engine/text/font.h"

#include <epoxy/gl.h>

namespace {
constexpr int GlowDownScale = 4;    // divides the width and height of the glow's picture

constexpr const char* TriangleShader[] = {R"(#version 300 es
layout(location = 0) in vec2 position;
layout(location = 1) in vec4 tint;
layout(location = 2) in vec2 atlasPixel;
uniform vec2 screenSize;
out vec4 color;
out vec2 atlasPosition;
void main() {
    color = tint;
    atlasPosition = atlasPixel / 2048.0;    // Font::AtlasSize
    gl_Position = vec4(position / screenSize * 2.0 - 1.0, 0.0, 1.0);
})",
                                          R"(#version 300 es
precision mediump float;
in vec4 color;
in highp vec2 atlasPosition;
uniform mediump sampler2D atlas;
out vec4 result;
void main() {
    // Noise that is smaller than the step between two values of a color: wide gradients show no bands, and areas of one color stay so.
    highp float noise = fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.00584)))) - 0.5;
    result = color * texture(atlas, atlasPosition).r + noise * (0.98 / 255.0);
})"};

/// Draws one triangle that covers the whole target. `position` runs from 0 to 1 over the target.
constexpr const char* WholeTarget = R"(#version 300 es
out vec2 position;
void main() {
    position = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
    gl_Position = vec4(position * 2.0 - 1.0, 0.0, 1.0);
})";

/// Blurs a picture in one direction. Only what is brighter than `threshold` counts. Each look-up beside the middle lies between two
/// pixels and reads both, so that five look-ups blur over nine pixels.
constexpr const char* BlurShader[] = {WholeTarget, R"(#version 300 es
precision mediump float;
in highp vec2 position;
uniform mediump sampler2D picture;
uniform highp vec2 stepSize;
uniform float threshold;
out vec4 result;
vec3 brightAt(float steps) { return max(texture(picture, position + stepSize * steps).rgb - threshold, 0.0); }
void main() {
    vec3 sum = brightAt(0.0) * 0.227;
    sum += (brightAt(1.385) + brightAt(-1.385)) * 0.316;
    sum += (brightAt(3.231) + brightAt(-3.231)) * 0.07;
    result = vec4(sum, 1.0);
})"};

/// Adds shade and glow to the picture of the world.
constexpr const char* ComposeShader[] = {WholeTarget, R"(#version 300 es
precision mediump float;
in highp vec2 position;
uniform mediump sampler2D world;
uniform mediump sampler2D glow;
uniform float glowStrength;
uniform int shadeSamples;
uniform highp vec2 shadeDistance;
out vec4 result;
float brightnessAt(highp vec2 point) { return dot(texture(world, point).rgb, vec3(0.3, 0.6, 0.1)); }
void main() {
    vec3 color = texture(world, position).rgb;
    if (shadeSamples > 0) {
        // Pixels with darker surroundings get darker.
        float brightness = brightnessAt(position), shade = 0.0;
        for (int i = 0; i < shadeSamples; ++i) {
            float angle = 6.2832 * float(i) / float(shadeSamples) + 0.5;
            shade += clamp(brightness - brightnessAt(position + vec2(cos(angle), sin(angle)) * shadeDistance), 0.0, 0.4);
        }
        color *= 1.0 - 0.5 * shade / float(shadeSamples);
    }
    result = vec4(color + texture(glow, position).rgb * glowStrength, 1.0);
})"};

/// Returns a program of a vertex shader and a fragment shader. Raises an error if the driver rejects them.
GLuint Compile(const char* const (&sources)[2])
{
    const GLuint program = glCreateProgram();
    for (int i = 0; i < 2; ++i) {
        const GLuint shader = glCreateShader(i == 0 ? GL_VERTEX_SHADER : GL_FRAGMENT_SHADER);
        glShaderSource(shader, 1, &sources[i], nullptr);
        glCompileShader(shader);
        glAttachShader(program, shader);
        glDeleteShader(shader);    // OpenGL frees the shader together with the program
    }
    glLinkProgram(program);
    GLint linked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);    // also false if one of the shaders couldn't be compiled
    if (!linked) {
        char log[1024] = "";
        glGetProgramInfoLog(program, sizeof log, nullptr, log);
        throw Error(std::string("A shader can't be used: ") + log);
    }
    return program;
}
}

/// A picture to draw into. With anti-aliasing, it is drawn with several samples per pixel, and `Finish` merges
/// them into the texture.
struct Renderer::Target {
    int Width, Height;
    PixelLayout Layout;                                          // pictures with `PixelLayout::Window` are copied into the window faster
    GLuint MultisampleFramebuffer = 0, MultisampleBuffer = 0;    // 0 without anti-aliasing
    GLuint Framebuffer = 0, Texture = 0;

    /// `samples` is 0 without anti-aliasing. `smooth`: the texture is blurred, not made of squares, when it is drawn larger.
    Target(int width, int height, int samples, bool smooth, PixelLayout layout = PixelLayout::Texture)
        : Width(std::max(width, 1)), Height(std::max(height, 1)), Layout(layout)
    {
        glGenTextures(1, &Texture);
        glBindTexture(GL_TEXTURE_2D, Texture);
        if (Layout == PixelLayout::Window)
            glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, Width, Height, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE, nullptr);
        else
            glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, Width, Height);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        glGenFramebuffers(1, &Framebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, Framebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, Texture, 0);
        if (samples == 0)
            return;
        glGenRenderbuffers(1, &MultisampleBuffer);
        glBindRenderbuffer(GL_RENDERBUFFER, MultisampleBuffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, Width, Height);
        glGenFramebuffers(1, &MultisampleFramebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, MultisampleFramebuffer);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, MultisampleBuffer);
    }
    ~Target()
    {
        glDeleteFramebuffers(1, &Framebuffer);
        glDeleteTextures(1, &Texture);
        if (MultisampleFramebuffer) {
            glDeleteFramebuffers(1, &MultisampleFramebuffer);
            glDeleteRenderbuffers(1, &MultisampleBuffer);
        }
    }

    /// Makes the following calls of OpenGL draw into this picture.
    void Use() const
    {
        glBindFramebuffer(GL_FRAMEBUFFER, MultisampleFramebuffer ? MultisampleFramebuffer : Framebuffer);
        glViewport(0, 0, Width, Height);
    }
    /// Replaces the whole picture. `pixels` have the layout `Layout`.
    void Upload(const void* pixels) const
    {
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, Texture);
        glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, Width, Height, Layout == PixelLayout::Window ? GL_BGRA_EXT : GL_RGBA, GL_UNSIGNED_BYTE,
                        pixels);
    }
    /// Merges the samples of each pixel into the texture.
    void Finish() const
    {
        if (!MultisampleFramebuffer)
            return;
        glBindFramebuffer(GL_READ_FRAMEBUFFER, MultisampleFramebuffer);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, Framebuffer);
        glBlitFramebuffer(0, 0, Width, Height, 0, 0, Width, Height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    }
};

bool Renderer::HasGraphicsCard()
{
    // These three drivers calculate everything on the processor.
    const std::string_view name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return name.find("llvmpipe") == name.npos && name.find("softpipe") == name.npos && name.find("SwiftShader") == name.npos;
}

Renderer::Renderer(bool usesCard)
    : m_Painter(usesCard ? nullptr : std::make_unique<Painter>()), m_TriangleShader(Compile(TriangleShader)),
      m_BlurShader(Compile(BlurShader)), m_ComposeShader(Compile(ComposeShader))
{
    glGetIntegerv(GL_MAX_SAMPLES, &m_MaxSamples);
    glGenVertexArrays(1, &m_EmptyLayout);
    glGenVertexArrays(1, &m_VertexLayout);
    glBindVertexArray(m_VertexLayout);
    glGenBuffers(1, &m_Vertices);
    glGenBuffers(1, &m_Indices);
    glBindBuffer(GL_ARRAY_BUFFER, m_Vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_Indices);
    constexpr GLsizei vertexSize = sizeof(Canvas::Vertex);
    constexpr GLboolean AsFractions = GL_TRUE, AsTheyAre = GL_FALSE;    // bytes from 0 to 255 become numbers from 0 to 1, or stay
    const auto offset = [](size_t bytes) { return reinterpret_cast<const void*>(bytes); };
    glVertexAttribPointer(0, 2, GL_FLOAT, AsTheyAre, vertexSize, offset(offsetof(Canvas::Vertex, x)));
    glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, AsFractions, vertexSize, offset(offsetof(Canvas::Vertex, Tint)));
    glVertexAttribPointer(2, 2, GL_UNSIGNED_SHORT, AsTheyAre, vertexSize, offset(offsetof(Canvas::Vertex, u)));
    for (GLuint attribute = 0; attribute < 3; ++attribute)
        glEnableVertexAttribArray(attribute);

    glGenTextures(1, &m_Atlas);
    glBindTexture(GL_TEXTURE_2D, m_Atlas);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, Font::AtlasSize, Font::AtlasSize);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    // Triangles without a letter use the opaque pixel in the corner of the atlas. If the atlas were repeated, that pixel would be mixed
    // with those at the opposite edges.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    static_assert(Font::AtlasSize == 2048, "TriangleShader contains this size, too");
}

Renderer::~Renderer()
{
    glDeleteTextures(1, &m_Atlas);
    glDeleteBuffers(1, &m_Vertices);
    glDeleteBuffers(1, &m_Indices);
    glDeleteVertexArrays(1, &m_VertexLayout);
    glDeleteVertexArrays(1, &m_EmptyLayout);
    for (const GLuint program : {m_TriangleShader, m_BlurShader, m_ComposeShader})
        glDeleteProgram(program);
}

/// Creates new targets if the size, the effects or the samples have changed.
void Renderer::Resize(int width, int height, const PostEffects& effects)
{
    const int samples = effects.AntiAliasing ? std::min(Detail::Chosen().Samples, m_MaxSamples) : 0;
    if (m_Frame && width == m_Width && height == m_Height && effects == m_Effects && samples == m_Samples)
        return;
    m_Width = width;
    m_Height = height;
    m_Effects = effects;
    m_Samples = samples;
    m_World.reset();
    m_Glow.reset();
    m_GlowBlurredSideways.reset();
    constexpr int NoAntiAliasing = 0;
    constexpr bool IsSmooth = true;
    const bool isWholeFrameFromPainter = m_Painter && !effects.NeedsWorldPicture();
    if (isWholeFrameFromPainter)    // the painter smooths edges by itself; pictures with `PixelLayout::Window` are copied faster
        m_Frame = std::make_unique<Target>(width, height, NoAntiAliasing, IsSmooth, PixelLayout::Window);
    else    // OpenGL draws the interface into the frame, and without a painter the world, too
        m_Frame = std::make_unique<Target>(width, height, samples, IsSmooth);
    if (effects.NeedsWorldPicture())
        CreateEffectTargets();
}

/// Creates the targets for a world with effects: it is first drawn into a picture of its own.
void Renderer::CreateEffectTargets()
{
    constexpr int NoAntiAliasing = 0;
    constexpr bool IsSmooth = true;
    const float scale = std::max(m_Effects.DownScale, 1.0f);
    const auto scaledDown = [&](int length) { return static_cast<int>(static_cast<float>(length) / scale); };
    const int samples = m_Painter ? NoAntiAliasing : m_Samples;    // the painter smooths edges by itself
    m_World = std::make_unique<Target>(scaledDown(m_Width), scaledDown(m_Height), samples, m_Effects.SmoothScaling);
    for (auto* glow : {&m_GlowBlurredSideways, &m_Glow})
        *glow = std::make_unique<Target>(m_Width / GlowDownScale, m_Height / GlowDownScale, NoAntiAliasing, IsSmooth);
}

void Renderer::Draw(Canvas& world, Canvas& interface, const PostEffects& effects)
{
    const auto size = Window::PixelSize();
    Resize(size.Width, size.Height, effects);
    UploadAtlas();
    m_DrawCalls = 0;
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);    // the colors have been multiplied by their alpha already
    if (m_World) {                                  // the world has effects, which mustn't change the interface
        DrawCanvases({&world}, *m_World);
        DrawWorldPicture(effects);
        // Not with `DrawCanvases`, which starts with a black picture: the interface is drawn over the world.
        DrawWithOpenGL(interface, m_Width, m_Height);
    } else {
        DrawCanvases({&world, &interface}, *m_Frame);
    }
    m_Frame->Finish();
    CopyFrameToWindow();
    Font::ClearAtlasIfFull();    // only now, because the frame needed the letters in the atlas
}

void Renderer::CopyFrameToWindow() const
{
    constexpr GLuint WindowFramebuffer = 0;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Frame->Framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, WindowFramebuffer);
    const bool isUpperRowFirst = m_Frame->Layout == PixelLayout::Window;    // OpenGL expects the lowest row first
    const int bottom = isUpperRowFirst ? m_Height : 0;
    const int top = isUpperRowFirst ? 0 : m_Height;
    glBlitFramebuffer(0, bottom, m_Width, top, 0, 0, m_Width, m_Height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void Renderer::UploadAtlas()
{
    if (m_AtlasVersion == Font::AtlasVersion())
        return;
    m_AtlasVersion = Font::AtlasVersion();
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, m_Atlas);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, Font::AtlasSize, Font::AtlasSize, GL_RED, GL_UNSIGNED_BYTE, Font::Atlas().data());
}

/// Draws canvases over each other, on a black picture.
void Renderer::DrawCanvases(std::initializer_list<Canvas*> canvases, const Target& target)
{
    if (m_Painter) {    // without a graphics card, the processor draws the canvases
        const bool smoothEdges = m_Samples > 0;
        m_Painter->Draw(canvases, target.Width, target.Height, smoothEdges, target.Layout);
        target.Upload(m_Painter->Pixels().data());
        return;
    }
    target.Use();
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    for (Canvas* canvas : canvases)
        DrawWithOpenGL(*canvas, target.Width, target.Height);
}

/// Draws a canvas over the picture in the current target. `width` and `height` are the target's pixels.
void Renderer::DrawWithOpenGL(Canvas& canvas, int width, int height)
{
    const auto vertices = canvas.Vertices();
    const auto indices = canvas.Indices();
    if (indices.empty())
        return;
    const float scale = static_cast<float>(height) / Screen::Height;    // pixels per screen unit
    glUseProgram(m_TriangleShader);
    glUniform2f(glGetUniformLocation(m_TriangleShader, "screenSize"), static_cast<float>(width) / scale, Screen::Height);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, m_Atlas);
    glBindVertexArray(m_VertexLayout);
    glBindBuffer(GL_ARRAY_BUFFER, m_Vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size_bytes()), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size_bytes()), indices.data(), GL_STREAM_DRAW);
    for (const auto& batch : canvas.Batches()) {
        if (batch.IsClipped) {
            const auto toPixel = [&](float units) { return static_cast<GLint>(std::lround(units * scale)); };
            const GLint left = toPixel(batch.Clip.Min.x), bottom = toPixel(batch.Clip.Min.y);
            glEnable(GL_SCISSOR_TEST);
            glScissor(left, bottom, toPixel(batch.Clip.Max.x) - left, toPixel(batch.Clip.Max.y) - bottom);
        }
        const size_t byteOffset = batch.FirstIndex * sizeof(uint32_t);
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.Count), GL_UNSIGNED_INT, reinterpret_cast<const void*>(byteOffset));
        ++m_DrawCalls;
        glDisable(GL_SCISSOR_TEST);
    }
}

/// Draws the bright places of the world into `m_Glow`, blurred. Each round blurs them farther.
void Renderer::DrawGlow(int rounds)
{
    constexpr float MinBrightness = 0.82f;
    constexpr float AnyBrightness = 0;
    glUseProgram(m_BlurShader);
    for (int round = 0; round < rounds; ++round) {
        const float distance = 1 + static_cast<float>(round);
        const bool isFirst = round == 0;
        if (isFirst)
            Blur(m_World->Texture, *m_GlowBlurredSideways, {distance, 0}, MinBrightness);
        else
            Blur(m_Glow->Texture, *m_GlowBlurredSideways, {distance, 0}, AnyBrightness);
        Blur(m_GlowBlurredSideways->Texture, *m_Glow, {0, distance}, AnyBrightness);
    }
}

/// Draws a texture into a target, blurred over this distance in pixels. What isn't brighter than `threshold` becomes black.
void Renderer::Blur(GLuint sourceTexture, const Target& target, Vec2 distance, float threshold)
{
    target.Use();
    glBindTexture(GL_TEXTURE_2D, sourceTexture);
    glUniform2f(glGetUniformLocation(m_BlurShader, "stepSize"), distance.x / static_cast<float>(target.Width),
                distance.y / static_cast<float>(target.Height));
    glUniform1f(glGetUniformLocation(m_BlurShader, "threshold"), threshold);
    glDrawArrays(GL_TRIANGLES, 0, 3);    // a single triangle that covers the whole target
    ++m_DrawCalls;
}

/// Draws the finished picture of the world into the frame. Adds a glow around bright places, and shade to places with darker surroundings.
void Renderer::DrawWorldPicture(const PostEffects& effects)
{
    constexpr float GlowStrength = 0.8f;
    // How far from a place the shader looks for darker surroundings: 12 screen units, as a share of the screen's height.
    constexpr float ShadeDistance = 12 / Screen::Height;
    m_World->Finish();
    glDisable(GL_BLEND);
    glBindVertexArray(m_EmptyLayout);
    glActiveTexture(GL_TEXTURE0);
    DrawGlow(effects.BloomRounds);

    m_Frame->Use();
    glUseProgram(m_ComposeShader);
    glBindTexture(GL_TEXTURE_2D, m_World->Texture);
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, m_Glow->Texture);
    constexpr GLint GlowUnit = 1;    // the shader reads the glow from `GL_TEXTURE1`
    glUniform1i(glGetUniformLocation(m_ComposeShader, "glow"), GlowUnit);
    glUniform1f(glGetUniformLocation(m_ComposeShader, "glowStrength"), effects.BloomRounds > 0 ? GlowStrength : 0);
    glUniform1i(glGetUniformLocation(m_ComposeShader, "shadeSamples"), effects.OcclusionSamples);
    glUniform2f(glGetUniformLocation(m_ComposeShader, "shadeDistance"),
                ShadeDistance * static_cast<float>(m_Height) / static_cast<float>(m_Width), ShadeDistance);
    glDrawArrays(GL_TRIANGLES, 0, 3);    // a single triangle that covers the whole frame
    ++m_DrawCalls;
    glActiveTexture(GL_TEXTURE0);
    glEnable(GL_BLEND);
}

/// Returns r, g, b and a of each pixel of the last frame, row by row from the lowest one.
std::vector<uint8_t> Renderer::ReadPixels() const
{
    std::vector<uint8_t> pixels(static_cast<size_t>(m_Width) * static_cast<size_t>(m_Height) * 4);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Frame->Framebuffer);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, m_Width, m_Height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    if (m_Frame->Layout == PixelLayout::Window) {
        // The upper row comes first in such a picture, so the rows are reversed.
        const auto rowSize = static_cast<ptrdiff_t>(m_Width) * 4;
        for (int low = 0, high = m_Height - 1; low < high; ++low, --high)
            std::swap_ranges(pixels.begin() + low * rowSize, pixels.begin() + (low + 1) * rowSize, pixels.begin() + high * rowSize);
    }
    // The window ignores the alpha of the frame. In a picture file, a lower alpha would be visible.
    constexpr uint8_t Opaque = 255;
    for (size_t alpha = 3; alpha < pixels.size(); alpha += 4)
        pixels[alpha] = Opaque;
    return pixels;
}

void Renderer::SaveScreenshot(const std::string& path) const { WritePng(path, m_Width, m_Height, ReadPixels()); }
