#include "tools/drawings/triangles.h"

#include <GL/glu.h>

#include <deque>

namespace {
struct Output {
    std::vector<Vec2> Points;
    std::deque<Vec2> Crossings;    // the tessellator keeps pointers to them
};

using Callback = void (*)();

void HandleVertex(void* point, void* output) { static_cast<Output*>(output)->Points.push_back(*static_cast<Vec2*>(point)); }

void HandleCrossing(GLdouble place[3], void*[4], GLfloat[4], void** point, void* output)
{
    auto& crossings = static_cast<Output*>(output)->Crossings;
    crossings.push_back({static_cast<float>(place[0]), static_cast<float>(place[1])});
    *point = &crossings.back();
}

/// Its presence makes the tessellator send single triangles instead of strips and fans.
void HandleEdge(GLboolean, void*) {}
}

std::vector<Vec2> Triangulate(const Shape& shape, bool evenOdd)
{
    Output output;
    GLUtesselator* tessellator = gluNewTess();
    gluTessProperty(tessellator, GLU_TESS_WINDING_RULE, evenOdd ? GLU_TESS_WINDING_ODD : GLU_TESS_WINDING_NONZERO);
    gluTessNormal(tessellator, 0, 0, 1);
    gluTessCallback(tessellator, GLU_TESS_VERTEX_DATA, reinterpret_cast<Callback>(HandleVertex));
    gluTessCallback(tessellator, GLU_TESS_COMBINE_DATA, reinterpret_cast<Callback>(HandleCrossing));
    gluTessCallback(tessellator, GLU_TESS_EDGE_FLAG_DATA, reinterpret_cast<Callback>(HandleEdge));
    gluTessBeginPolygon(tessellator, &output);
    for (const auto& contour : shape) {
        gluTessBeginContour(tessellator);
        for (const Vec2& point : contour.Points) {
            GLdouble place[3] = {point.x, point.y, 0};
            gluTessVertex(tessellator, place, const_cast<Vec2*>(&point));
        }
        gluTessEndContour(tessellator);
    }
    gluTessEndPolygon(tessellator);
    gluDeleteTess(tessellator);
    return std::move(output.Points);
}
