#pragma once

#include "engine/core/math.h"
#include "engine/drawing/mesh.h"

#include <algorithm>
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

/// A list that grows without clearing what is written at once anyway.
template <class T>
class WriteBuffer {
public:
    size_t Size() const { return m_Size; }
    void Clear() { m_Size = 0; }
    /// The place of so many new ones.
    T* Extend(size_t count)
    {
        const size_t first = m_Size;
        m_Size += count;
        if (m_Size > m_Room)
            Grow(first);
        return m_Data.get() + first;
    }
    std::span<const T> All() const { return {m_Data.get(), m_Size}; }

private:
    void Grow(size_t used)
    {
        m_Room = m_Size * 2;
        auto data = std::make_unique_for_overwrite<T[]>(m_Room);
        std::copy_n(m_Data.get(), used, data.get());
        m_Data = std::move(data);
    }

    std::unique_ptr<T[]> m_Data;
    size_t m_Size = 0, m_Room = 0;
};

/// The one light of a place, as it falls on whoever stands there.
struct PlaceLight {
    Color Edge{1, 1, 1, 0};                  // on the side of a limb that looks to the light; its alpha is its strength
    Vec2 From{0, 1};                         // where it comes from; of length 1
    Color DarkRim = Color::Hex(0x58636e);    // round bodies too dark for a darker one
    Color Air;                               // what lies between the ranks
};

/// Collects the triangles of one frame. Everything is drawn in the order of the calls and lands in few batches: places
/// are turned into screen units here, so that neither a new place nor a new view costs a draw call.
///
/// Screen units: 1080 from the lower edge to the upper one, x to the right from the left edge.
class Canvas {
public:
    struct Vertex {
        float x, y;
        uint32_t Tint;    // premultiplied bytes r, g, b, a from the lowest
        uint16_t u, v;    // in the atlas of glyphs; its first texel is solid
    };
    /// A run of triangles with one clip.
    struct Batch {
        uint32_t FirstIndex;
        uint32_t Count;
        Rect Clip;
        bool IsClipped;
        bool IsGrid;    // whose triangles meet and fade out: none needs a smooth edge
    };

    /// Starts a frame. `pixelsPerUnit` tells how fine curves and letters must be.
    void Begin(float pixelsPerUnit);

    /// What the following calls draw in: the map from their units to the screen.
    void SetView(const Affine& toScreen);
    const Affine& View() const { return m_View; }
    /// Mixes this much of a colour into all that follows: far things fade into the sky.
    void SetHaze(Color haze, float amount);
    /// Falls on all figures that follow. Without one they have only their own colours.
    void SetLight(const PlaceLight& light) { m_Light = light; }
    const PlaceLight& Light() const { return m_Light; }
    void PushClip(Rect screenRect);
    void PopClip();

    void Draw(const Mesh& mesh, const Affine& place, Color tint);
    void Draw(const Picture& picture, const Affine& place, Color tint);

    void Triangle(Vec2 a, Vec2 b, Vec2 c, Color color);
    void Quad(const Vec2 (&corners)[4], Color color);
    /// Colours run from the lower edge to the upper one.
    void Gradient(Rect rect, Color lower, Color upper);
    /// A grid with a colour at each crossing, row by row from the lower left one; they run evenly between.
    void Grid(std::span<const float> columns, std::span<const float> rows, std::span<const Color> colors);
    void Box(Rect rect, float corner, Color color);
    void Frame(Rect rect, float corner, float width, Color color);
    /// A round dot with another colour at its edge; a clear edge makes it soft.
    void Disc(Vec2 center, float radius, Color color) { Disc(center, radius, color, color); }
    void Disc(Vec2 center, float radius, Color middle, Color edge);
    void Ring(Vec2 center, float radius, float width, Color color);
    /// A line through points with round ends and corners.
    void Line(std::span<const Vec2> points, float width, Color color);
    void Line(Vec2 a, Vec2 b, float width, Color color);
    /// Thinner and paler towards its start, as a tracer is.
    void Streak(Vec2 from, Vec2 to, float width, Color color);

    /// One letter or sign from the atlas: its corners on the screen, and in the atlas.
    void Glyph(Rect screenRect, float slant, uint16_t u0, uint16_t v0, uint16_t u1, uint16_t v1, Color color);

    float PixelsPerUnit() const { return m_PixelsPerUnit; }
    /// How large a length of the current view is on the screen.
    float ScreenLength(float length) const { return length * m_Scale; }

    std::span<const Vertex> Vertices() const { return m_Vertices.All(); }
    std::span<const uint32_t> Indices() const { return m_Indices.All(); }
    std::span<const Batch> Batches();

    /// Lets light add up instead of covering: for flashes and fire.
    void SetGlowing(bool glows) { m_Glows = glows; }

private:
    uint32_t Tinted(Color color) const;
    void Tint(std::span<Vertex> vertices, Color tint) const;
    /// How many corners a circle needs to look round; a multiple of four.
    int CornersFor(float radius) const;
    void Fan(std::span<const Vec2> outline, uint32_t tint);
    /// Triangles from the first of `corners` vertices to all others.
    void AddFan(size_t first, size_t corners);
    void EndBatch(bool isGrid = false);

    WriteBuffer<Vertex> m_Vertices;
    WriteBuffer<uint32_t> m_Indices;
    std::vector<Batch> m_Batches;
    std::vector<Rect> m_Clips;
    std::vector<Vec2> m_Outline;    // kept for its memory
    Affine m_View;
    float m_Scale = 1;    // of the view
    float m_PixelsPerUnit = 1;
    PlaceLight m_Light;
    Color m_Haze;
    float m_HazeAmount = 0;
    bool m_Glows = false;
};
