#pragma once

#include "engine/core/thread_pool.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/sample_rows.h"

/// The order of the pixels of a picture, and of the bytes of each pixel.
enum class PixelLayout : uint8_t {
    Texture,    // from the lower left corner; bytes r, g, b, a
    Window,     // from the upper left corner; bytes b, g, r, a
};

/// Draws canvases on the processor, for machines without a graphics card. The picture is the same as that of OpenGL, which would
/// take much longer on the processor. The picture is divided into bands of rows, and each core draws some of the bands.
class Painter {
public:
    /// Draws the canvases over each other on a black picture.
    void Draw(std::initializer_list<Canvas*> canvases, int width, int height, bool smoothEdges, PixelLayout layout = PixelLayout::Texture);
    /// Returns the finished picture, row by row.
    const std::vector<uint32_t>& Pixels() const { return m_Pixels; }

private:
    /// A batch of a canvas. `Left`, `Right`, `Bottom` and `Top` are the pixels to which it is clipped: `Left` and `Bottom` are the first
    /// ones that are drawn, `Right` and `Top` the first ones that aren't.
    struct Batch {
        const Canvas::Vertex* Vertices;
        std::span<const uint32_t> Indices;
        float Scale;    // pixels per screen unit
        int Left, Right, Bottom, Top;
        bool SkipsSmoothing;    // see `Canvas::Batch`
    };
    /// `Batch` is an index in `m_Batches`. In the `Indices` of that batch, the three corners begin at `FirstIndex`.
    struct Triangle {
        uint32_t Batch, FirstIndex;
    };
    /// Memory that only one worker uses.
    struct Workspace {
        SampleRows Rows;                 // the band that the worker draws now
        std::vector<uint32_t> Colors;    // the current triangle's colors in one row
    };

    void AddToBands(Canvas& canvas);
    Batch PrepareBatch(const Canvas& canvas, const Canvas::Batch& canvasBatch) const;
    void AddTriangle(const Batch& batch, Triangle triangle);
    void RemoveHiddenTriangles(const Batch& batch, std::span<const uint32_t> indices, size_t first);
    void DrawBand(int band, Workspace& workspace);
    KORVANE_ALSO_FOR_AVX2 void DrawTriangle(const Triangle& triangle, int bandStart, Workspace& workspace) const;

    ThreadPool m_ThreadPool;
    std::vector<Workspace> m_Workspaces{static_cast<size_t>(m_ThreadPool.ThreadCount())};    // one for each worker
    std::vector<Batch> m_Batches;
    std::vector<std::vector<Triangle>> m_Bands;    // the triangles that touch each band, in the order of drawing
    std::vector<uint32_t> m_Pixels;
    int m_Width = 0, m_Height = 0;    // pixels
    bool m_HasSmoothEdges = true;
    PixelLayout m_Layout = PixelLayout::Texture;
};
