#include "engine/drawing/renderer.h"

#include "engine/core/error.h"
#include "engine/core/screen.h"
#include "engine/drawing/detail.h"
#include "engine/drawing/png.h"
#include "engine/drawing/window.h"
#include "engine/text/font.h"

#include <epoxy/gl.h>

namespace {
constexpr int GlowShrink = 4;    // how much smaller the picture of bright places is

constexpr const char* TriangleShader[] = {R"(#version 300 es
layout(location = 0) in vec2 place;
layout(location = 1) in vec4 tint;
layout(location = 2) in vec2 letter;
uniform vec2 screen;
out vec4 colour;
out vec2 at;
void main() {
    colour = tint;
    at = letter / 2048.0;    // the atlas is as wide as that
    gl_Position = vec4(place / screen * 2.0 - 1.0, 0.0, 1.0);
})",
                                          R"(#version 300 es
precision mediump float;
in vec4 colour;
in highp vec2 at;
uniform mediump sampler2D atlas;
out vec4 result;
void main() {
    // Grain finer than one step of a colour: wide gradients show no rings, even surfaces stay even.
    highp float grain = fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.00584)))) - 0.5;
    result = colour * texture(atlas, at).r + grain * (0.98 / 255.0);
})"};

/// One triangle over the whole target.
constexpr const char* WholeTarget = R"(#version 300 es
out vec2 at;
void main() {
    at = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
    gl_Position = vec4(at * 2.0 - 1.0, 0.0, 1.0);
})";

constexpr const char* BlurShader[] = {WholeTarget, R"(#version 300 es
precision mediump float;
in highp vec2 at;
uniform mediump sampler2D picture;
uniform highp vec2 step;
uniform float threshold;
out vec4 result;
vec3 look(float i) { return max(texture(picture, at + step * i).rgb - threshold, 0.0); }
void main() {
    vec3 sum = look(0.0) * 0.227;
    sum += (look(1.385) + look(-1.385)) * 0.316;
    sum += (look(3.231) + look(-3.231)) * 0.07;
    result = vec4(sum, 1.0);
})"};

constexpr const char* ComposeShader[] = {WholeTarget, R"(#version 300 es
precision mediump float;
in highp vec2 at;
uniform mediump sampler2D world;
uniform mediump sampler2D glow;
uniform float glowStrength;
uniform int shadeSamples;
uniform highp vec2 shadeReach;
out vec4 result;
float light(highp vec2 where) { return dot(texture(world, where).rgb, vec3(0.3, 0.6, 0.1)); }
void main() {
    vec3 colour = texture(world, at).rgb;
    if (shadeSamples > 0) {
        // A place with darker neighbours lies in their shade.
        float here = light(at), shade = 0.0;
        for (int i = 0; i < shadeSamples; ++i) {
            float turn = 6.2832 * float(i) / float(shadeSamples) + 0.5;
            shade += clamp(here - light(at + vec2(cos(turn), sin(turn)) * shadeReach), 0.0, 0.4);
        }
        colour *= 1.0 - 0.5 * shade / float(shadeSamples);
    }
    result = vec4(colour + texture(glow, at).rgb * glowStrength, 1.0);
})"};

GLuint Compile(const char* const (&sources)[2])
{
    const GLuint program = glCreateProgram();
    for (int i = 0; i < 2; ++i) {
        const GLuint shader = glCreateShader(i == 0 ? GL_VERTEX_SHADER : GL_FRAGMENT_SHADER);
        glShaderSource(shader, 1, &sources[i], nullptr);
        glCompileShader(shader);
        glAttachShader(program, shader);
        glDeleteShader(shader);
    }
    glLinkProgram(program);
    GLint linked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (!linked) {
        char log[1024] = "";
        glGetProgramInfoLog(program, sizeof log, nullptr, log);
        throw Error(std::string("A shader can't be used: ") + log);
    }
    return program;
}
}

/// A picture to draw into: with several samples a pixel, and as a plain texture once `Finish` has merged them.
struct Renderer::Target {
    int Width, Height;
    bool IsAsWindow;                          // the same bytes in the same order, so that it is copied and not drawn
    GLuint Sampled = 0, SampledBuffer = 0;    // 0 without anti-aliasing
    GLuint Plain = 0, Texture = 0;

    Target(int width, int height, int samples, bool smooth, bool asWindow = false)
        : Width(std::max(width, 1)), Height(std::max(height, 1)), IsAsWindow(asWindow)
    {
        glGenTextures(1, &Texture);
        glBindTexture(GL_TEXTURE_2D, Texture);
        if (IsAsWindow)
            glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, Width, Height, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE, nullptr);
        else
            glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, Width, Height);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        glGenFramebuffers(1, &Plain);
        glBindFramebuffer(GL_FRAMEBUFFER, Plain);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, Texture, 0);
        if (samples == 0)
            return;
        glGenRenderbuffers(1, &SampledBuffer);
        glBindRenderbuffer(GL_RENDERBUFFER, SampledBuffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, Width, Height);
        glGenFramebuffers(1, &Sampled);
        glBindFramebuffer(GL_FRAMEBUFFER, Sampled);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, SampledBuffer);
    }
    ~Target()
    {
        glDeleteFramebuffers(1, &Plain);
        glDeleteTextures(1, &Texture);
        if (Sampled) {
            glDeleteFramebuffers(1, &Sampled);
            glDeleteRenderbuffers(1, &SampledBuffer);
        }
    }

    void Use() const
    {
        glBindFramebuffer(GL_FRAMEBUFFER, Sampled ? Sampled : Plain);
        glViewport(0, 0, Width, Height);
    }
    /// Four bytes a pixel.
    void Fill(const void* pixels) const
    {
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, Texture);
        glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, Width, Height, IsAsWindow ? GL_BGRA_EXT : GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    }
    void Finish() const
    {
        if (!Sampled)
            return;
        glBindFramebuffer(GL_READ_FRAMEBUFFER, Sampled);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, Plain);
        glBlitFramebuffer(0, 0, Width, Height, 0, 0, Width, Height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    }
};

bool Renderer::HasGraphicsCard()
{
    const std::string_view name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return name.find("llvmpipe") == name.npos && name.find("softpipe") == name.npos && name.find("SwiftShader") == name.npos;
}

Renderer::Renderer(bool usesCard)
    : m_Painter(usesCard ? nullptr : std::make_unique<Painter>()), m_Shader(Compile(TriangleShader)), m_BlurShader(Compile(BlurShader)),
      m_ComposeShader(Compile(ComposeShader))
{
    glGetIntegerv(GL_MAX_SAMPLES, &m_MostSamples);
    glGenVertexArrays(1, &m_EmptyLayout);
    glGenVertexArrays(1, &m_Layout);
    glBindVertexArray(m_Layout);
    glGenBuffers(1, &m_Vertices);
    glGenBuffers(1, &m_Indices);
    glBindBuffer(GL_ARRAY_BUFFER, m_Vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_Indices);
    constexpr GLsizei size = sizeof(Canvas::Vertex);
    const auto offset = [](size_t bytes) { return reinterpret_cast<const void*>(bytes); };
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, size, offset(offsetof(Canvas::Vertex, x)));
    glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, size, offset(offsetof(Canvas::Vertex, Tint)));
    glVertexAttribPointer(2, 2, GL_UNSIGNED_SHORT, GL_FALSE, size, offset(offsetof(Canvas::Vertex, u)));
    for (GLuint attribute = 0; attribute < 3; ++attribute)
        glEnableVertexAttribArray(attribute);

    glGenTextures(1, &m_Atlas);
    glBindTexture(GL_TEXTURE_2D, m_Atlas);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, Font::AtlasSize, Font::AtlasSize);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);    // its corner must stay solid
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    static_assert(Font::AtlasSize == 2048, "the shader knows the size too");
}

Renderer::~Renderer()
{
    glDeleteTextures(1, &m_Atlas);
    glDeleteBuffers(1, &m_Vertices);
    glDeleteBuffers(1, &m_Indices);
    glDeleteVertexArrays(1, &m_Layout);
    glDeleteVertexArrays(1, &m_EmptyLayout);
    for (const GLuint shader : {m_Shader, m_BlurShader, m_ComposeShader})
        glDeleteProgram(shader);
}

void Renderer::Resize(int width, int height, const PostEffects& effects)
{
    const int samples = effects.AntiAliasing ? std::min(Detail::Chosen().Samples, m_MostSamples) : 0;
    if (m_Frame && width == m_Width && height == m_Height && effects == m_Effects && samples == m_Samples)
        return;
    m_Width = width, m_Height = height, m_Effects = effects, m_Samples = samples;
    m_Frame = std::make_unique<Target>(width, height, m_Painter && !effects.NeedsWorldPicture() ? 0 : samples, true,
                                       m_Painter && !effects.NeedsWorldPicture());
    m_World.reset();
    m_Glow[0].reset();
    m_Glow[1].reset();
    if (!effects.NeedsWorldPicture())
        return;
    const float scale = std::max(effects.DownScale, 1.0f);
    const auto shrunk = [&](int length) { return static_cast<int>(static_cast<float>(length) / scale); };
    m_World = std::make_unique<Target>(shrunk(width), shrunk(height), m_Painter ? 0 : samples, effects.SmoothScaling);
    for (auto& glow : m_Glow)
        glow = std::make_unique<Target>(width / GlowShrink, height / GlowShrink, 0, true);
}

void Renderer::Draw(Canvas& world, Canvas& interface, const PostEffects& effects)
{
    const auto size = Window::PixelSize();
    Resize(size.Width, size.Height, effects);
    SendAtlas();
    m_DrawCalls = 0;
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    if (m_World) {
        DrawCanvases({&world}, *m_World);
        DrawWorldPicture(effects);
        DrawCanvas(interface, m_Width, m_Height);
    } else {
        DrawCanvases({&world, &interface}, *m_Frame);
    }
    m_Frame->Finish();

    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Frame->Plain);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    const int low = m_Frame->IsAsWindow ? m_Height : 0;
    glBlitFramebuffer(0, low, m_Width, m_Height - low, 0, 0, m_Width, m_Height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    Font::MakeRoom();
}

void Renderer::SendAtlas()
{
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, m_Atlas);
    if (m_AtlasVersion == Font::AtlasVersion())
        return;
    m_AtlasVersion = Font::AtlasVersion();
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, Font::AtlasSize, Font::AtlasSize, GL_RED, GL_UNSIGNED_BYTE, Font::Atlas().data());
}

/// Over each other, on black.
void Renderer::DrawCanvases(std::initializer_list<Canvas*> canvases, const Target& target)
{
    if (m_Painter) {
        m_Painter->Draw(canvases, target.Width, target.Height, m_Samples > 0, target.IsAsWindow);
        target.Fill(m_Painter->Pixels().data());
        return;
    }
    target.Use();
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    for (Canvas* canvas : canvases)
        DrawCanvas(*canvas, target.Width, target.Height);
}

void Renderer::DrawCanvas(Canvas& canvas, int width, int height)
{
    const auto vertices = canvas.Vertices();
    const auto indices = canvas.Indices();
    if (indices.empty())
        return;
    const float scale = static_cast<float>(height) / Screen::Height;    // pixels a unit
    glUseProgram(m_Shader);
    glUniform2f(glGetUniformLocation(m_Shader, "screen"), static_cast<float>(width) / scale, Screen::Height);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, m_Atlas);
    glBindVertexArray(m_Layout);
    glBindBuffer(GL_ARRAY_BUFFER, m_Vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size_bytes()), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size_bytes()), indices.data(), GL_STREAM_DRAW);
    for (const auto& batch : canvas.Batches()) {
        if (batch.IsClipped) {
            const auto pixel = [&](float units) { return static_cast<GLint>(std::lround(units * scale)); };
            const auto& [low, high] = batch.Clip;
            glEnable(GL_SCISSOR_TEST);
            glScissor(pixel(low.x), pixel(low.y), pixel(high.x) - pixel(low.x), pixel(high.y) - pixel(low.y));
        }
        const size_t first = batch.FirstIndex * sizeof(uint32_t);
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.Count), GL_UNSIGNED_INT, reinterpret_cast<const void*>(first));
        ++m_DrawCalls;
        glDisable(GL_SCISSOR_TEST);
    }
}

/// Brings the finished picture of the world into the frame, with its effects.
void Renderer::DrawWorldPicture(const PostEffects& effects)
{
    m_World->Finish();
    glDisable(GL_BLEND);
    glBindVertexArray(m_EmptyLayout);
    glActiveTexture(GL_TEXTURE0);

    glUseProgram(m_BlurShader);
    GLuint from = m_World->Texture;
    for (int pass = 0; pass < effects.BloomRounds * 2; ++pass) {
        const auto& to = *m_Glow[pass % 2];
        to.Use();
        glBindTexture(GL_TEXTURE_2D, from);
        const float reach = 1 + static_cast<float>(pass / 2);
        glUniform2f(glGetUniformLocation(m_BlurShader, "step"), pass % 2 ? 0 : reach / static_cast<float>(to.Width),
                    pass % 2 ? reach / static_cast<float>(to.Height) : 0);
        glUniform1f(glGetUniformLocation(m_BlurShader, "threshold"), pass == 0 ? 0.82f : 0);
        glDrawArrays(GL_TRIANGLES, 0, 3);
        ++m_DrawCalls;
        from = to.Texture;
    }

    m_Frame->Use();
    glUseProgram(m_ComposeShader);
    glBindTexture(GL_TEXTURE_2D, m_World->Texture);
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, m_Glow[1]->Texture);
    glUniform1i(glGetUniformLocation(m_ComposeShader, "glow"), 1);
    glUniform1f(glGetUniformLocation(m_ComposeShader, "glowStrength"), effects.BloomRounds > 0 ? 0.8f : 0);
    glUniform1i(glGetUniformLocation(m_ComposeShader, "shadeSamples"), effects.ShadeSamples);
    const float reach = 12 / Screen::Height;
    glUniform2f(glGetUniformLocation(m_ComposeShader, "shadeReach"), reach * static_cast<float>(m_Height) / static_cast<float>(m_Width),
                reach);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    ++m_DrawCalls;
    glActiveTexture(GL_TEXTURE0);
    glEnable(GL_BLEND);
}

std::vector<uint8_t> Renderer::ReadPixels() const
{
    std::vector<uint8_t> pixels(static_cast<size_t>(m_Width) * static_cast<size_t>(m_Height) * 4);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Frame->Plain);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, m_Width, m_Height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    const auto row = static_cast<ptrdiff_t>(m_Width) * 4;
    for (int low = 0, high = m_Height - 1; m_Frame->IsAsWindow && low < high; ++low, --high)
        std::swap_ranges(pixels.begin() + low * row, pixels.begin() + (low + 1) * row, pixels.begin() + high * row);
    for (size_t alpha = 3; alpha < pixels.size(); alpha += 4)
        pixels[alpha] = 255;
    return pixels;
}

void Renderer::SaveScreenshot(const std::string& path) const { WritePng(path, m_Width, m_Height, ReadPixels()); }
