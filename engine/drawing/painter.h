#pragma once

#include "engine/core/crew.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/sample_rows.h"

/// Draws canvases on the processor, with all its cores: without a graphics card that takes a small part of the time that
/// OpenGL needs, for the same picture. Each worker draws all that touches one band of the picture, then the next band.
class Painter {
public:
    /// All canvases over each other, on black.
    void Draw(std::initializer_list<Canvas*> canvases, int width, int height, bool smoothEdges, bool asWindow = false);
    /// Bytes r, g, b, a from the lowest, row by row from the lower left corner. As windows keep them, with `asWindow`: b, g,
    /// r, a from the upper left corner.
    const std::vector<uint32_t>& Pixels() const { return m_Pixels; }

private:
    /// One of the canvas's, in pixels.
    struct Batch {
        const Canvas::Vertex* Vertices;
        std::span<const uint32_t> Indices;
        float Scale;                     // pixels a unit
        int Left, Right, Bottom, Top;    // what may be drawn on, without the last
        bool IsGrid;
    };
    struct Triangle {
        uint32_t Batch, FirstIndex;
    };
    /// What a worker needs for itself.
    struct Desk {
        SampleRows Rows;
        std::vector<uint32_t> Colors;    // of one row
    };

    void Sort(Canvas& canvas);
    void ForgetHidden(const Canvas::Vertex* vertices, std::span<const uint32_t> indices, size_t first, const Batch& batch);
    void DrawBand(int band, Desk& desk);
    KORVANE_WIDE void DrawTriangle(const Triangle& triangle, int firstRow, Desk& desk) const;

    Crew m_Crew;
    std::vector<Desk> m_Desks{static_cast<size_t>(m_Crew.Size())};
    std::vector<Batch> m_Batches;
    std::vector<std::vector<Triangle>> m_Bands;    // what touches each, in the order of drawing
    std::vector<uint32_t> m_Pixels;
    int m_Width = 0, m_Height = 0;
    bool m_HasSmoothEdges = true, m_IsAsWindow = false;
};
