#include "tools/drawings/shape.h"

#include "engine/core/error.h"

#include <charconv>
#include <string>
#include <utility>

namespace {
/// Returns the number of straight pieces that an arc needs. `angle` is in radians.
int ArcPieceCount(float radius, float angle)
{
    constexpr float minPieceAngle = 0.05f;    // radians
    constexpr int maxPieces = 64;
    // The middle of a piece is `radius * (1 - cos(pieceAngle / 2))` away from the arc. This must not be more than `Flatness`.
    const float cosineOfHalf = std::clamp(1 - Flatness / std::max(radius, Flatness), 0.0f, 1.0f);
    const float pieceAngle = 2 * std::acos(cosineOfHalf);
    const float pieces = std::ceil(std::abs(angle) / std::max(pieceAngle, minPieceAngle));
    return std::clamp(static_cast<int>(pieces), 1, maxPieces);
}

/// Splits the text of a path into commands and numbers.
class PathScanner {
public:
    explicit PathScanner(std::string_view data) : m_Rest(data) {}

    /// Skips blanks and commas. Returns whether anything follows.
    bool SkipToNext()
    {
        while (!m_Rest.empty() && (m_Rest[0] == ',' || m_Rest[0] == ' ' || (m_Rest[0] >= '\t' && m_Rest[0] <= '\r')))
            m_Rest.remove_prefix(1);
        return !m_Rest.empty();
    }
    /// Whether a command follows. Call `SkipToNext` before.
    bool IsAtCommand() const { return std::isalpha(static_cast<unsigned char>(m_Rest[0])); }
    char ReadCharacter()
    {
        const char character = m_Rest[0];
        m_Rest.remove_prefix(1);
        return character;
    }
    float ReadNumber()
    {
        SkipToNext();
        if (!m_Rest.empty() && m_Rest[0] == '+')
            m_Rest.remove_prefix(1);
        float number = 0;
        const auto [end, error] = std::from_chars(m_Rest.data(), m_Rest.data() + m_Rest.size(), number);
        if (error != std::errc())
            throw Error("a path needs a number at \"" + std::string(m_Rest.substr(0, 12)) + "\"");
        m_Rest.remove_prefix(static_cast<size_t>(end - m_Rest.data()));
        return number;
    }
    /// Reads a flag of an arc, "0" or "1". A blank after it isn't required.
    bool ReadFlag()
    {
        const bool hasMore = SkipToNext();
        if (!hasMore || (m_Rest[0] != '0' && m_Rest[0] != '1'))
            throw Error("an arc needs its two flags");
        return ReadCharacter() == '1';
    }

private:
    std::string_view m_Rest;
};

/// Turns the commands of an SVG path into contours.
class PathReader {
public:
    explicit PathReader(std::string_view data) : m_Scanner(data) {}

    Shape Read()
    {
        char command = 0;
        while (m_Scanner.SkipToNext()) {
            if (m_Scanner.IsAtCommand())
                command = m_Scanner.ReadCharacter();
            else if (command == 0 || command == 'Z' || command == 'z')
                throw Error("a path needs a command before its numbers");
            Execute(command);
            // Numbers without a command repeat the last command. After "M", they draw lines instead.
            if (command == 'M')
                command = 'L';
            else if (command == 'm')
                command = 'l';
        }
        return std::move(m_Shape);
    }

private:
    Vec2 ReadPoint(bool isRelative)
    {
        const float x = m_Scanner.ReadNumber();
        const float y = m_Scanner.ReadNumber();
        return isRelative ? m_Position + Vec2{x, y} : Vec2{x, y};
    }
    void LineTo(Vec2 to)
    {
        if (m_Shape.empty() || m_Shape.back().IsClosed)
            m_Shape.push_back({.Points = {m_Position}, .IsClosed = false});
        m_Shape.back().Points.push_back(to);
        m_Position = to;
    }
    /// Draws a cubic Bézier curve with the control points `a` and `b`.
    void CubicTo(Vec2 a, Vec2 b, Vec2 to)
    {
        constexpr int maxPieces = 48;
        const Vec2 from = m_Position;
        // With this number of pieces, none of them is farther than `Flatness` from the curve.
        const float curvature = std::max((from - a * 2 + b).Length(), (a - b * 2 + to).Length());
        const int pieces = std::clamp(static_cast<int>(std::ceil(std::sqrt(0.75f * curvature / Flatness))), 1, maxPieces);
        for (int i = 1; i <= pieces; ++i) {
            const float t = static_cast<float>(i) / static_cast<float>(pieces), u = 1 - t;
            LineTo(from * (u * u * u) + a * (3 * u * u * t) + b * (3 * u * t * t) + to * (t * t * t));
        }
        m_LastControl = b;
    }
    /// Draws a quadratic Bézier curve, as the cubic curve of the same form: its control points lie at two thirds of the way to `control`.
    void QuadraticTo(Vec2 control, Vec2 to)
    {
        const Vec2 from = m_Position;
        CubicTo(from + (control - from) * (2 / 3.0f), to + (control - to) * (2 / 3.0f), to);
        m_LastControl = control;
    }
    /// Draws an elliptic arc. `rotation` is in degrees. `isLarge` and `isClockwise` choose one of the four arcs that are possible.
    void ArcTo(Vec2 radii, float rotation, bool isLarge, bool isClockwise, Vec2 to)
    {
        const Vec2 from = m_Position;
        if (radii.x == 0 || radii.y == 0 || from == to) {
            LineTo(to);
            return;
        }
        // The arc is computed in a space in which the ellipse is a circle of radius 1.
        const float cosine = std::cos(rotation * ToRadians), sine = std::sin(rotation * ToRadians);
        radii = {std::abs(radii.x), std::abs(radii.y)};
        const auto toCircle = [&](Vec2 p) { return Vec2{(cosine * p.x + sine * p.y) / radii.x, (cosine * p.y - sine * p.x) / radii.y}; };
        Vec2 a = toCircle(from), b = toCircle(to);
        const float halfDistance = (b - a).Length() / 2;
        if (halfDistance > 1) {    // the ellipse is too small to reach both points: it is enlarged
            radii = radii * halfDistance;
            a = a / halfDistance;
            b = b / halfDistance;
        }
        // The center lies on the perpendicular bisector of the chord from `a` to `b`. `centerDistance` is its distance from the chord, as a
        // multiple of half the chord's length.
        const Vec2 middle = (a + b) * 0.5f, halfChord = (b - a) * 0.5f;
        const float centerSide = isLarge == isClockwise ? -1.0f : 1.0f;
        const float centerDistance = std::sqrt(std::max(1 / std::max(halfChord.LengthSquared(), 1e-9f) - 1, 0.0f)) * centerSide;
        const Vec2 center = middle + Vec2{-halfChord.y, halfChord.x} * centerDistance;
        const float startAngle = std::atan2(a.y - center.y, a.x - center.x);
        float arcAngle = std::atan2(b.y - center.y, b.x - center.x) - startAngle;
        if (isClockwise && arcAngle < 0)
            arcAngle += 2 * Pi;
        else if (!isClockwise && arcAngle > 0)
            arcAngle -= 2 * Pi;
        const int pieces = ArcPieceCount(std::max(radii.x, radii.y), arcAngle);
        for (int i = 1; i < pieces; ++i) {
            const float angle = startAngle + arcAngle * static_cast<float>(i) / static_cast<float>(pieces);
            const Vec2 p{(center.x + std::cos(angle)) * radii.x, (center.y + std::sin(angle)) * radii.y};
            LineTo({cosine * p.x - sine * p.y, sine * p.x + cosine * p.y});
        }
        LineTo(to);
    }

    /// Reads the numbers of a command and draws it.
    void Execute(char command)
    {
        const bool isRelative = command >= 'a';    // a small letter
        const char kind = static_cast<char>(std::toupper(static_cast<unsigned char>(command)));
        // "S" and "T" continue the curve before smoothly, if it is of the same kind: their first control point mirrors its last one.
        const char lastCurve = m_LastCurve;
        m_LastCurve = 0;
        switch (kind) {
        case 'M':
            m_Position = ReadPoint(isRelative);
            m_Shape.push_back({.Points = {m_Position}, .IsClosed = false});
            m_Start = m_Position;
            break;
        case 'L': LineTo(ReadPoint(isRelative)); break;
        case 'H': LineTo({m_Scanner.ReadNumber() + (isRelative ? m_Position.x : 0), m_Position.y}); break;
        case 'V': LineTo({m_Position.x, m_Scanner.ReadNumber() + (isRelative ? m_Position.y : 0)}); break;
        case 'C': {
            const Vec2 a = ReadPoint(isRelative), b = ReadPoint(isRelative);
            CubicTo(a, b, ReadPoint(isRelative));
            m_LastCurve = 'C';
            break;
        }
        case 'S': {
            const Vec2 a = lastCurve == 'C' ? m_Position * 2 - m_LastControl : m_Position;
            const Vec2 b = ReadPoint(isRelative);
            CubicTo(a, b, ReadPoint(isRelative));
            m_LastCurve = 'C';
            break;
        }
        case 'Q': {
            const Vec2 control = ReadPoint(isRelative);
            QuadraticTo(control, ReadPoint(isRelative));
            m_LastCurve = 'Q';
            break;
        }
        case 'T': {
            const Vec2 control = lastCurve == 'Q' ? m_Position * 2 - m_LastControl : m_Position;
            QuadraticTo(control, ReadPoint(isRelative));
            m_LastCurve = 'Q';
            break;
        }
        case 'A': {
            const float rx = m_Scanner.ReadNumber(), ry = m_Scanner.ReadNumber(), rotation = m_Scanner.ReadNumber();
            const bool isLarge = m_Scanner.ReadFlag(), isClockwise = m_Scanner.ReadFlag();
            ArcTo({rx, ry}, rotation, isLarge, isClockwise, ReadPoint(isRelative));
            break;
        }
        case 'Z':
            if (!m_Shape.empty())
                m_Shape.back().IsClosed = true;
            m_Position = m_Start;
            break;
        default: throw Error(std::string("a path has no command \"") + command + "\"");
        }
    }

    PathScanner m_Scanner;
    Shape m_Shape;
    Vec2 m_Position;         // where the last command ended
    Vec2 m_Start;            // first point of the current contour
    Vec2 m_LastControl;      // last control point of the last curve
    char m_LastCurve = 0;    // the last command: 'C' for a cubic curve, 'Q' for a quadratic one, 0 for anything else
};

/// Builds the outline of thick lines from one piece for each segment, corner and end. All pieces have the same orientation, so that places
/// where they overlap are filled, too.
class StrokeMaker {
public:
    StrokeMaker(float width, Join join, Cap cap) : m_HalfWidth(width / 2), m_Join(join), m_Cap(cap) {}

    void Add(const Contour& contour)
    {
        const std::vector<Vec2> points = WithoutDuplicates(contour);
        if (points.size() < 2) {
            if (!points.empty() && m_Cap == Cap::Round)
                AddDisc(points[0]);
            return;
        }
        const size_t count = points.size();
        const size_t segments = contour.IsClosed ? count : count - 1;
        for (size_t i = 0; i < segments; ++i) {
            Vec2 from = points[i], to = points[(i + 1) % count];
            const Vec2 direction = (to - from).Normalized();
            if (!contour.IsClosed && m_Cap == Cap::Square) {
                if (i == 0)
                    from -= direction * m_HalfWidth;
                if (i == segments - 1)
                    to += direction * m_HalfWidth;
            }
            const Vec2 side = Vec2{-direction.y, direction.x} * m_HalfWidth;
            AddPiece({from + side, from - side, to - side, to + side});
        }
        const size_t firstCorner = contour.IsClosed ? 0 : 1;    // the ends of an open line have no corner
        for (size_t i = firstCorner; i < segments; ++i)
            AddCorner(points[(i + count - 1) % count], points[i], points[(i + 1) % count]);
        if (!contour.IsClosed && m_Cap == Cap::Round) {
            AddDisc(points.front());
            AddDisc(points.back());
        }
    }

    Shape TakeOutline() { return std::move(m_Outline); }

private:
    /// Returns the points of a contour without those that lie at the same place as the point before.
    static std::vector<Vec2> WithoutDuplicates(const Contour& contour)
    {
        constexpr float minDistance = 1e-4f;
        std::vector<Vec2> points;
        for (const Vec2 point : contour.Points) {
            if (points.empty() || (point - points.back()).Length() > minDistance)
                points.push_back(point);
        }
        if (contour.IsClosed && points.size() > 1 && (points.front() - points.back()).Length() < minDistance)
            points.pop_back();
        return points;
    }
    void AddPiece(std::vector<Vec2> points)
    {
        float area = 0;    // twice the area of the piece; negative if its points have the wrong orientation
        for (size_t i = 0; i < points.size(); ++i)
            area += Cross(points[i], points[(i + 1) % points.size()]);
        if (area < 0)
            std::reverse(points.begin(), points.end());
        m_Outline.push_back({.Points = std::move(points), .IsClosed = true});
    }
    void AddDisc(Vec2 center) { AddPiece(Ellipse(center, {m_HalfWidth, m_HalfWidth})[0].Points); }
    /// Fills the gap on the outer side of a corner between two segments.
    void AddCorner(Vec2 before, Vec2 corner, Vec2 after)
    {
        const Vec2 in = (corner - before).Normalized(), out = (after - corner).Normalized();
        const float sine = Cross(in, out), cosine = Dot(in, out);    // of the angle by which the line turns
        const bool isStraight = std::abs(sine) < 0.001f && cosine > 0;
        if (isStraight)
            return;
        const bool isSharp = cosine < 0.85f;    // at other corners, a pointed join looks the same as a round one
        if (m_Join == Join::Round && isSharp) {
            AddDisc(corner);
            return;
        }
        constexpr float maxMiterRatioSquared = 16;    // the square of 4, the default limit in SVG
        const float outerSide = sine > 0 ? -m_HalfWidth : m_HalfWidth;
        const Vec2 a = corner + Vec2{-in.y, in.x} * outerSide, b = corner + Vec2{-out.y, out.x} * outerSide;
        // The miter ratio is the length of a pointed corner, divided by the width of the line.
        const float miterRatioSquared = 2 / std::max(1 + cosine, 1e-4f);
        if (m_Join != Join::Bevel && miterRatioSquared <= maxMiterRatioSquared) {
            const Vec2 tip = corner + ((a - corner) + (b - corner)) * (1 / std::max(1 + cosine, 1e-4f));
            AddPiece({corner, a, tip, b});
        } else {
            AddPiece({corner, a, b});
        }
    }

    float m_HalfWidth;
    Join m_Join;
    Cap m_Cap;
    Shape m_Outline;
};
}

Shape ReadPath(std::string_view data) { return PathReader(data).Read(); }

Shape Ellipse(Vec2 center, Vec2 radii)
{
    constexpr int minPieces = 8;
    const int pieces = std::max(ArcPieceCount(std::max(radii.x, radii.y), 2 * Pi), minPieces);
    Contour contour{.Points = {}, .IsClosed = true};
    for (int i = 0; i < pieces; ++i) {
        const float angle = 2 * Pi * static_cast<float>(i) / static_cast<float>(pieces);
        contour.Points.push_back(center + Vec2{std::cos(angle) * radii.x, std::sin(angle) * radii.y});
    }
    return {std::move(contour)};
}

/// Returns a rectangle with rounded corners, or with sharp ones if a radius is 0. `corner` is the corner with the lowest coordinates.
Shape Box(Vec2 corner, Vec2 size, Vec2 radii)
{
    radii = {std::min(radii.x, size.x / 2), std::min(radii.y, size.y / 2)};
    const Vec2 far = corner + size;
    if (radii.x <= 0 || radii.y <= 0)
        return {Contour{.Points = {corner, {far.x, corner.y}, far, {corner.x, far.y}}, .IsClosed = true}};
    Contour contour{.Points = {}, .IsClosed = true};
    // The centers of the rounded corners, in the order of the angles of their arcs.
    const Vec2 centers[] = {far - radii, {corner.x + radii.x, far.y - radii.y}, corner + radii, {far.x - radii.x, corner.y + radii.y}};
    const int pieces = ArcPieceCount(std::max(radii.x, radii.y), Pi / 2);
    for (int quarter = 0; quarter < 4; ++quarter) {
        for (int i = 0; i <= pieces; ++i) {
            const float angle = Pi / 2 * (static_cast<float>(quarter) + static_cast<float>(i) / static_cast<float>(pieces));
            contour.Points.push_back(centers[quarter] + Vec2{std::cos(angle) * radii.x, std::sin(angle) * radii.y});
        }
    }
    return {std::move(contour)};
}

Shape Stroke(const Shape& shape, float width, Join join, Cap cap)
{
    StrokeMaker maker(width, join, cap);
    for (const auto& contour : shape)
        maker.Add(contour);
    return maker.TakeOutline();
}
