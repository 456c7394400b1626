#include "tools/drawings/shape.h"

#include "engine/core/error.h"

#include <charconv>
#include <string>
#include <utility>

namespace {
int StepsFor(float radius, float angle)
{
    const float step = 2 * std::acos(std::clamp(1 - Flatness / std::max(radius, Flatness), 0.0f, 1.0f));
    return std::clamp(static_cast<int>(std::ceil(std::abs(angle) / std::max(step, 0.05f))), 1, 64);
}

/// Reads the numbers and letters of a path.
class PathScanner {
public:
    explicit PathScanner(std::string_view data) : m_Left(data) {}

    bool HasMore()
    {
        while (!m_Left.empty() && (m_Left[0] == ',' || m_Left[0] == ' ' || (m_Left[0] >= '\t' && m_Left[0] <= '\r')))
            m_Left.remove_prefix(1);
        return !m_Left.empty();
    }
    bool AtCommand() { return HasMore() && std::isalpha(static_cast<unsigned char>(m_Left[0])); }
    char Command()
    {
        const char command = m_Left[0];
        m_Left.remove_prefix(1);
        return command;
    }
    float Number()
    {
        HasMore();
        if (!m_Left.empty() && m_Left[0] == '+')
            m_Left.remove_prefix(1);
        float number = 0;
        const auto [end, error] = std::from_chars(m_Left.data(), m_Left.data() + m_Left.size(), number);
        if (error != std::errc())
            throw Error("a path needs a number at \"" + std::string(m_Left.substr(0, 12)) + "\"");
        m_Left.remove_prefix(static_cast<size_t>(end - m_Left.data()));
        return number;
    }
    /// The flags of an arc may stand without a blank behind them.
    bool Flag()
    {
        if (!HasMore() || (m_Left[0] != '0' && m_Left[0] != '1'))
            throw Error("an arc needs its two flags");
        return Command() == '1';
    }

private:
    std::string_view m_Left;
};

class PathReader {
public:
    explicit PathReader(std::string_view data) : m_Scanner(data) {}

    Shape Read()
    {
        char command = 0;
        while (m_Scanner.HasMore()) {
            if (m_Scanner.AtCommand())
                command = m_Scanner.Command();
            else if (command == 0 || command == 'Z' || command == 'z')
                throw Error("a path needs a command before its numbers");
            Follow(command);
            if (command == 'M')
                command = 'L';    // further points are lines
            else if (command == 'm')
                command = 'l';
        }
        return std::move(m_Shape);
    }

private:
    Vec2 Point(bool relative)
    {
        const float x = m_Scanner.Number();
        const float y = m_Scanner.Number();
        return relative ? m_At + Vec2{x, y} : Vec2{x, y};
    }
    void LineTo(Vec2 to)
    {
        if (m_Shape.empty() || m_Shape.back().IsClosed)
            m_Shape.push_back({{m_At}, false});
        m_Shape.back().Points.push_back(to);
        m_At = to;
    }
    void CurveTo(Vec2 a, Vec2 b, Vec2 to)
    {
        const Vec2 from = m_At;
        const float bulge = std::max((from - a * 2 + b).Length(), (a - b * 2 + to).Length());
        const int steps = std::clamp(static_cast<int>(std::ceil(std::sqrt(0.75f * bulge / Flatness))), 1, 48);
        for (int i = 1; i <= steps; ++i) {
            const float t = static_cast<float>(i) / static_cast<float>(steps), u = 1 - t;
            LineTo(from * (u * u * u) + a * (3 * u * u * t) + b * (3 * u * t * t) + to * (t * t * t));
        }
        m_Handle = b;
    }
    void QuadTo(Vec2 handle, Vec2 to)
    {
        const Vec2 from = m_At;
        CurveTo(from + (handle - from) * (2 / 3.0f), to + (handle - to) * (2 / 3.0f), to);
        m_Handle = handle;
    }
    void ArcTo(Vec2 radii, float turn, bool large, bool sweep, Vec2 to)
    {
        const Vec2 from = m_At;
        if (radii.x == 0 || radii.y == 0 || from == to)
            return LineTo(to);
        // Into the space in which the ellipse is a circle of radius 1.
        const float cosine = std::cos(turn * ToRadians), sine = std::sin(turn * ToRadians);
        radii = {std::abs(radii.x), std::abs(radii.y)};
        const auto toCircle = [&](Vec2 p) { return Vec2{(cosine * p.x + sine * p.y) / radii.x, (cosine * p.y - sine * p.x) / radii.y}; };
        Vec2 a = toCircle(from), b = toCircle(to);
        const float half = (b - a).Length() / 2;
        if (half > 1) {    // too small to reach: the smallest that does
            radii = radii * half;
            a = a / half, b = b / half;
        }
        const Vec2 middle = (a + b) * 0.5f, along = (b - a) * 0.5f;
        const float height = std::sqrt(std::max(1 / std::max(along.LengthSquared(), 1e-9f) - 1, 0.0f)) * (large == sweep ? -1.0f : 1.0f);
        const Vec2 center = middle + Vec2{-along.y, along.x} * height;
        const float start = std::atan2(a.y - center.y, a.x - center.x);
        float angle = std::atan2(b.y - center.y, b.x - center.x) - start;
        if (sweep && angle < 0)
            angle += 2 * Pi;
        else if (!sweep && angle > 0)
            angle -= 2 * Pi;
        const int steps = StepsFor(std::max(radii.x, radii.y), angle);
        for (int i = 1; i < steps; ++i) {
            const float at = start + angle * static_cast<float>(i) / static_cast<float>(steps);
            const Vec2 p{(center.x + std::cos(at)) * radii.x, (center.y + std::sin(at)) * radii.y};
            LineTo({cosine * p.x - sine * p.y, sine * p.x + cosine * p.y});
        }
        LineTo(to);
    }

    void Follow(char command)
    {
        const bool relative = command >= 'a';
        const char kind = static_cast<char>(std::toupper(static_cast<unsigned char>(command)));
        // S and T mirror the handle of a curve of their own kind just before.
        const char handleOf = std::exchange(m_HandleOf, 0);
        switch (kind) {
        case 'M':
            m_At = Point(relative);
            m_Shape.push_back({{m_At}, false});
            m_Start = m_At;
            break;
        case 'L': LineTo(Point(relative)); break;
        case 'H': LineTo({m_Scanner.Number() + (relative ? m_At.x : 0), m_At.y}); break;
        case 'V': LineTo({m_At.x, m_Scanner.Number() + (relative ? m_At.y : 0)}); break;
        case 'C': {
            const Vec2 a = Point(relative), b = Point(relative);
            CurveTo(a, b, Point(relative));
            m_HandleOf = 'C';
            break;
        }
        case 'S': {
            const Vec2 a = handleOf == 'C' ? m_At * 2 - m_Handle : m_At;
            const Vec2 b = Point(relative);
            CurveTo(a, b, Point(relative));
            m_HandleOf = 'C';
            break;
        }
        case 'Q': {
            const Vec2 handle = Point(relative);
            QuadTo(handle, Point(relative));
            m_HandleOf = 'Q';
            break;
        }
        case 'T': {
            const Vec2 handle = handleOf == 'Q' ? m_At * 2 - m_Handle : m_At;
            QuadTo(handle, Point(relative));
            m_HandleOf = 'Q';
            break;
        }
        case 'A': {
            const float rx = m_Scanner.Number(), ry = m_Scanner.Number(), turn = m_Scanner.Number();
            const bool large = m_Scanner.Flag(), sweep = m_Scanner.Flag();
            ArcTo({rx, ry}, turn, large, sweep, Point(relative));
            break;
        }
        case 'Z':
            if (!m_Shape.empty())
                m_Shape.back().IsClosed = true;
            m_At = m_Start;
            break;
        default: throw Error(std::string("a path has no command \"") + command + "\"");
        }
    }

    PathScanner m_Scanner;
    Shape m_Shape;
    Vec2 m_At, m_Start, m_Handle;
    char m_HandleOf = 0;    // the kind of curve that the last command drew
};

/// Draws the outline of a line from point to point. Every piece turns the same way round, so that overlaps add up.
class StrokeMaker {
public:
    StrokeMaker(float width, Join join, Cap cap) : m_Half(width / 2), m_Join(join), m_Cap(cap) {}

    void Add(const Contour& along)
    {
        std::vector<Vec2> points;
        for (const Vec2 point : along.Points) {
            if (points.empty() || (point - points.back()).Length() > 1e-4f)
                points.push_back(point);
        }
        if (along.IsClosed && points.size() > 1 && (points.front() - points.back()).Length() < 1e-4f)
            points.pop_back();
        if (points.size() < 2) {
            if (!points.empty() && m_Cap == Cap::Round)
                Round(points[0]);
            return;
        }
        const size_t count = points.size();
        const size_t segments = along.IsClosed ? count : count - 1;
        for (size_t i = 0; i < segments; ++i) {
            Vec2 from = points[i], to = points[(i + 1) % count];
            const Vec2 way = (to - from).Normalized();
            if (!along.IsClosed && m_Cap == Cap::Square) {
                if (i == 0)
                    from -= way * m_Half;
                if (i == segments - 1)
                    to += way * m_Half;
            }
            const Vec2 side = Vec2{-way.y, way.x} * m_Half;
            Piece({from + side, from - side, to - side, to + side});
        }
        for (size_t i = along.IsClosed ? 0 : 1; i < (along.IsClosed ? count : count - 1); ++i)
            Corner(points[(i + count - 1) % count], points[i], points[(i + 1) % count]);
        if (!along.IsClosed && m_Cap == Cap::Round) {
            Round(points.front());
            Round(points.back());
        }
    }

    Shape Take() { return std::move(m_Outline); }

private:
    void Piece(std::vector<Vec2> points)
    {
        float area = 0;
        for (size_t i = 0; i < points.size(); ++i)
            area += Cross(points[i], points[(i + 1) % points.size()]);
        if (area < 0)
            std::reverse(points.begin(), points.end());
        m_Outline.push_back({std::move(points), true});
    }
    void Round(Vec2 at) { Piece(Ellipse(at, {m_Half, m_Half})[0].Points); }
    void Corner(Vec2 before, Vec2 at, Vec2 after)
    {
        const Vec2 in = (at - before).Normalized(), out = (after - at).Normalized();
        const float turn = Cross(in, out), cosine = Dot(in, out);
        if (std::abs(turn) < 0.001f && cosine > 0)
            return;
        if (m_Join == Join::Round && cosine < 0.85f)    // on a slight turn the tip below looks the same
            return Round(at);
        const float side = turn > 0 ? -m_Half : m_Half;    // the outer side
        const Vec2 a = at + Vec2{-in.y, in.x} * side, b = at + Vec2{-out.y, out.x} * side;
        const float limit = 2 / std::max(1 + cosine, 1e-4f);    // squared ratio of the miter to the width
        if (m_Join != Join::Bevel && limit <= 16) {
            const Vec2 tip = at + ((a - at) + (b - at)) * (1 / std::max(1 + cosine, 1e-4f));
            Piece({at, a, tip, b});
        } else {
            Piece({at, a, b});
        }
    }

    float m_Half;
    Join m_Join;
    Cap m_Cap;
    Shape m_Outline;
};
}

Shape ReadPath(std::string_view data) { return PathReader(data).Read(); }

Shape Ellipse(Vec2 center, Vec2 radii)
{
    const int steps = std::max(StepsFor(std::max(radii.x, radii.y), 2 * Pi), 8);
    Contour contour{{}, true};
    for (int i = 0; i < steps; ++i) {
        const float angle = 2 * Pi * static_cast<float>(i) / static_cast<float>(steps);
        contour.Points.push_back(center + Vec2{std::cos(angle) * radii.x, std::sin(angle) * radii.y});
    }
    return {std::move(contour)};
}

Shape Box(Vec2 corner, Vec2 size, Vec2 radii)
{
    radii = {std::min(radii.x, size.x / 2), std::min(radii.y, size.y / 2)};
    const Vec2 far = corner + size;
    if (radii.x <= 0 || radii.y <= 0)
        return {{{corner, {far.x, corner.y}, far, {corner.x, far.y}}, true}};
    Contour contour{{}, true};
    const Vec2 centers[] = {far - radii, {corner.x + radii.x, far.y - radii.y}, corner + radii, {far.x - radii.x, corner.y + radii.y}};
    const int steps = StepsFor(std::max(radii.x, radii.y), Pi / 2);
    for (int quarter = 0; quarter < 4; ++quarter) {
        for (int i = 0; i <= steps; ++i) {
            const float angle = Pi / 2 * (static_cast<float>(quarter) + static_cast<float>(i) / static_cast<float>(steps));
            contour.Points.push_back(centers[quarter] + Vec2{std::cos(angle) * radii.x, std::sin(angle) * radii.y});
        }
    }
    return {std::move(contour)};
}

Shape Stroke(const Shape& along, float width, Join join, Cap cap)
{
    StrokeMaker maker(width, join, cap);
    for (const auto& contour : along)
        maker.Add(contour);
    return maker.Take();
}
