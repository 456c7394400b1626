#pragma once

#include "engine/core/math.h"
#include "engine/drawing/mesh.h"

#include <algorithm>
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

/// A list whose new elements aren't initialized. The caller of `Extend` must write them all.
template <class T>
class WriteBuffer {
public:
    size_t Size() const { return m_Size; }
    void Clear() { m_Size = 0; }
    /// Adds `count` elements, and returns a pointer to the first of them.
    T* Extend(size_t count)
    {
        const size_t first = m_Size;
        m_Size += count;
        if (m_Size > m_Capacity)
            Grow(first);
        return m_Data.get() + first;
    }
    /// Returns a pointer to the first of the last `count` elements.
    T* Last(size_t count) { return m_Data.get() + m_Size - count; }
    std::span<const T> All() const { return {m_Data.get(), m_Size}; }

private:
    void Grow(size_t used)
    {
        m_Capacity = m_Size * 2;
        auto data = std::make_unique_for_overwrite<T[]>(m_Capacity);
        std::copy_n(m_Data.get(), used, data.get());
        m_Data = std::move(data);
    }

    std::unique_ptr<T[]> m_Data;
    size_t m_Size = 0, m_Capacity = 0;
};

/// How the light of the surroundings changes the colors of figures.
struct PlaceLight {
    Color Edge{1, 1, 1, 0};                  // color of limbs on the side that faces the light; alpha is the strength of the light
    Vec2 Direction{0, 1};                    // direction to the light, of length 1
    Color DarkRim = Color::Hex(0x58636e);    // color of the rim of very dark limbs; other rims are darker than their limb
    Color HazeColor;                         // color that is mixed into figures farther back: see `SortingGroup::m_HazeAmount`
};

/// Collects the triangles of one frame, in the order in which they are drawn. All positions are converted to screen units
/// when they are added. So triangles of different views (see `SetView`) are drawn together, and a frame has only a few batches.
///
/// In screen units, the screen is 1080 high. Its lower left corner is (0, 0).
class Canvas {
public:
    struct Vertex {
        float x, y;
        uint32_t Tint;    // premultiplied color; r is the lowest byte, then come g, b and a
        uint16_t u, v;    // in the font's atlas, in pixels; (0, 0) is opaque and serves all triangles without a glyph
    };
    /// Triangles that are drawn together.
    struct Batch {
        uint32_t FirstIndex;
        uint32_t Count;    // of indices
        Rect Clip;         // in screen units; only if `IsClipped`
        bool IsClipped;
        bool SkipsSmoothing;    // for the triangles of `Grid`, which have no visible edges
    };

    /// Starts a frame. `pixelsPerUnit` is the number of pixels per screen unit; it decides how finely curves and letters are drawn.
    void Begin(float pixelsPerUnit);

    /// Sets the transform to screen units. It applies to all positions in the calls that follow.
    void SetView(const Affine& toScreen);
    const Affine& View() const { return m_View; }
    /// Mixes a color into everything that is drawn from now on, so that it looks far away. `amount` is the share of the
    /// haze, 0 to 1.
    void SetHaze(Color haze, float amount);
    /// Sets the light for all figures that are drawn from now on.
    void SetLight(const PlaceLight& light) { m_Light = light; }
    const PlaceLight& Light() const { return m_Light; }
    /// Cuts everything off outside a rectangle until `PopClip`. Inside another clip, only what both contain is drawn.
    void PushClip(Rect screenRect);
    void PopClip();

    /// Draws a mesh. Its colors are multiplied by `tint`.
    void Draw(const Mesh& mesh, const Affine& transform, Color tint);
    void Draw(const Picture& picture, const Affine& transform, Color tint);

    void Triangle(Vec2 a, Vec2 b, Vec2 c, Color color);
    void Quad(const Vec2 (&corners)[4], Color color);
    /// Fills a rectangle whose color changes evenly from the lower edge to the upper one.
    void Gradient(Rect rect, Color lower, Color upper);
    /// Fills a grid whose lines cross at the x of `columns` and the y of `rows`. Each crossing has a color, row by row from the
    /// lower left one; between them, the colors change evenly. The border of the grid isn't smoothed, so it should be transparent or at the
    /// edge of the screen.
    void Grid(std::span<const float> columns, std::span<const float> rows, std::span<const Color> colors);
    void Box(Rect rect, float cornerRadius, Color color);
    /// Draws the outline of a box.
    void Frame(Rect rect, float cornerRadius, float width, Color color);
    void Disc(Vec2 center, float radius, Color color) { Disc(center, radius, color, color); }
    /// Draws a disc whose color changes evenly from the middle to the edge. A transparent edge makes it soft.
    void Disc(Vec2 center, float radius, Color middle, Color edge);
    void Ring(Vec2 center, float outerRadius, float width, Color color);
    /// Draws a line through points, with round ends and corners.
    void Line(std::span<const Vec2> points, float width, Color color);
    void Line(Vec2 a, Vec2 b, float width, Color color);
    /// Draws a line that gets thinner and more transparent towards its start, like a tracer.
    void Streak(Vec2 from, Vec2 to, float width, Color color);

    /// Draws a letter: the rectangle from (u0, v0) to (u1, v1) of the font's atlas. `slant` shifts its upper edge to the right,
    /// as a share of its height.
    void Glyph(Rect screenRect, float slant, uint16_t u0, uint16_t v0, uint16_t u1, uint16_t v1, Color color);

    float PixelsPerUnit() const { return m_PixelsPerUnit; }
    /// Converts a length from the units of the current view to screen units.
    float ScreenLength(float length) const { return length * m_Scale; }

    std::span<const Vertex> Vertices() const { return m_Vertices.All(); }
    std::span<const uint32_t> Indices() const { return m_Indices.All(); }
    std::span<const Batch> Batches();

    /// Sets whether everything that is drawn from now on adds its colors to those behind it, instead of covering them. For flashes and
    /// fire.
    void SetGlowing(bool glows) { m_Glows = glows; }

private:
    /// Returns the color of a vertex: mixed with the haze, and without alpha if `SetGlowing` is on.
    uint32_t ShownColor(Color color) const;
    /// Multiplies the colors of vertices by a tint, and then changes them like `ShownColor`.
    void TintVertices(std::span<Vertex> vertices, Color tint) const;
    Vertex VertexAt(Vec2 point, uint32_t color) const;
    /// Returns how many points a polygon needs to look like a circle. The number is a multiple of four.
    int CirclePointsFor(float radius) const;
    void AddPolygon(std::span<const Vec2> corners, uint32_t color);
    void AddSegment(Vec2 from, Vec2 to, float radius, bool hasRoundStart, int circlePoints, uint32_t color);
    /// Adds the triangles of a convex polygon, whose corners are the vertices from `first` on.
    void AddPolygonIndices(size_t first, size_t corners);
    void EndBatch(bool skipsSmoothing = false);

    WriteBuffer<Vertex> m_Vertices;
    WriteBuffer<uint32_t> m_Indices;
    std::vector<Batch> m_Batches;
    std::vector<Rect> m_Clips;      // the last one applies; it lies inside the others
    std::vector<Vec2> m_Outline;    // used only inside functions; a member so that its memory is reused
    Affine m_View;
    float m_Scale = 1;    // screen units per unit of the view
    float m_PixelsPerUnit = 1;
    PlaceLight m_Light;
    Color m_Haze;
    float m_HazeAmount = 0;
    bool m_Glows = false;
};
