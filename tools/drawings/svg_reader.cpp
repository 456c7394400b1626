#include "tools/drawings/svg_reader.h"

#include "engine/core/error.h"
#include "engine/core/text_reader.h"
#include "tools/drawings/shape.h"
#include "tools/drawings/triangles.h"

#include <expat.h>

#include <charconv>
#include <cstring>
#include <map>
#include <optional>

namespace {
constexpr float UnitsPerWorldUnit = 100;

using Attributes = std::map<std::string, std::string, std::less<>>;

/// How an element is drawn. Its children inherit all values that they don't set themselves.
struct Style {
    std::optional<Color> Fill = Color{0, 0, 0, 1};
    std::optional<Color> Stroke;
    float FillAlpha = 1, StrokeAlpha = 1;
    float Alpha = 1;    // opacity of the element, multiplied by that of all groups that contain it
    float StrokeWidth = 1;
    Join StrokeJoin = Join::Miter;
    Cap StrokeCap = Cap::Butt;
    FillRule Rule = FillRule::NonZero;
    Affine Transform;    // from the element's coordinates to those of the drawing
};

/// Reads a number that may have the unit "px".
float Number(std::string_view text)
{
    if (text.ends_with("px"))
        text.remove_suffix(2);
    return ReadNumber(text);
}

/// Reads the color of a fill or stroke. Returns no value for "none".
std::optional<Color> ReadPaint(std::string_view text)
{
    if (text == "none" || text == "transparent")
        return std::nullopt;
    if (text == "black")
        return Color{0, 0, 0, 1};
    if (text == "white")
        return Color{1, 1, 1, 1};
    if (text.size() == 4 && text[0] == '#')    // "#rgb" is short for "#rrggbb"
        return ReadColor(std::string{'#', text[1], text[1], text[2], text[2], text[3], text[3]});
    return ReadColor(text);
}

/// Reads numbers that are separated by blanks, commas or line breaks.
std::vector<float> ReadNumbers(std::string_view text)
{
    std::string spaced(text);
    std::replace(spaced.begin(), spaced.end(), ',', ' ');
    std::replace(spaced.begin(), spaced.end(), '\n', ' ');
    std::vector<float> numbers;
    for (const auto word : SplitWords(spaced))
        numbers.push_back(ReadNumber(word));
    return numbers;
}

/// Returns a transform such as "translate(5 2)", given by its name and the numbers in its brackets.
Affine MakeTransform(std::string_view name, const std::vector<float>& numbers)
{
    const auto numberOr = [&](size_t i, float fallback) { return i < numbers.size() ? numbers[i] : fallback; };
    if (name == "translate")
        return {.tx = numberOr(0, 0), .ty = numberOr(1, 0)};
    if (name == "scale") {
        const float x = numberOr(0, 1);
        return {.a = x, .d = numberOr(1, x)};    // a single number scales both axes
    }
    if (name == "rotate") {
        const float cosine = std::cos(numberOr(0, 0) * ToRadians), sine = std::sin(numberOr(0, 0) * ToRadians);
        const Affine rotation{cosine, sine, -sine, cosine, 0, 0};
        const Vec2 center{numberOr(1, 0), numberOr(2, 0)};    // "rotate(45 3 4)" turns around the point (3, 4)
        const auto translation = [](Vec2 by) { return Affine{.tx = by.x, .ty = by.y}; };
        return translation(center) * rotation * translation(-center);
    }
    if (name == "matrix" && numbers.size() == 6)
        return {numbers[0], numbers[1], numbers[2], numbers[3], numbers[4], numbers[5]};
    throw Error("the transform \"" + std::string(name) + "\" isn't known");
}

/// Reads the attribute `transform`: one or several transforms, such as "translate(5 2) rotate(45)".
Affine ReadTransform(std::string_view text)
{
    Affine all;
    while (text.find('(') != text.npos) {
        const auto open = text.find('('), close = text.find(')');
        if (close == text.npos || close < open)
            throw Error("a transform has no closing bracket");
        const auto start = text.find_first_not_of(" ,\n\t");
        const auto name = SplitWords(text.substr(start, open - start)).at(0);    // without spaces before the bracket
        const auto numbers = ReadNumbers(text.substr(open + 1, close - open - 1));
        all = all * MakeTransform(name, numbers);
        text.remove_prefix(close + 1);
    }
    return all;
}

/// Returns the color of a vertex: premultiplied bytes for red, green, blue and alpha, with red as the lowest byte.
uint32_t Pack(Color color)
{
    const auto byte = [](float part) { return static_cast<uint32_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)); };
    return byte(color.r * color.a) | byte(color.g * color.a) << 8 | byte(color.b * color.a) << 16 | byte(color.a) << 24;
}

/// Multiplies the red, green and blue of a packed color by those of `tint`, and then all four bytes by `opacity`, because packed colors are
/// premultiplied.
uint32_t Multiply(uint32_t packed, Color tint, float opacity)
{
    uint32_t result = 0;
    int shift = 0;
    for (const float factor : {tint.r, tint.g, tint.b, 1.0f}) {
        const auto byte = static_cast<float>((packed >> shift) & 255);
        result |= static_cast<uint32_t>(std::lround(byte * factor * opacity)) << shift;
        shift += 8;
    }
    return result;
}

class SvgReader {
public:
    SvgReader(const std::function<void(int, const std::string&)>& report, const std::function<Picture(const std::string&)>& readOther)
        : m_Report(report), m_ReadOther(readOther), m_Parser(XML_ParserCreate(nullptr))
    {
        XML_SetUserData(m_Parser, this);
        XML_SetElementHandler(
            m_Parser, [](void* self, const char* name, const char** values) { static_cast<SvgReader*>(self)->Open(name, values); },
            [](void* self, const char*) { static_cast<SvgReader*>(self)->Close(); });
    }
    ~SvgReader() { XML_ParserFree(m_Parser); }

    Picture Read(std::string_view text)
    {
        m_Picture.Parts.emplace_back();
        const auto status = XML_Parse(m_Parser, text.data(), static_cast<int>(text.size()), XML_TRUE);    // calls `Open` and `Close`
        if (status == XML_STATUS_ERROR)
            Report(XML_ErrorString(XML_GetErrorCode(m_Parser)));
        std::erase_if(m_Picture.Parts, [](const Picture::Part& part) { return part.Shape.Vertices.empty(); });
        for (auto& part : m_Picture.Parts)
            part.Shape.UpdateBounds();
        return std::move(m_Picture);
    }

private:
    void Report(const std::string& problem) { m_Report(static_cast<int>(XML_GetCurrentLineNumber(m_Parser)), problem); }

    /// Called at the start of each element. `namesAndValues` are its attributes, ended by a null pointer.
    void Open(std::string_view name, const char** namesAndValues)
    {
        Attributes attributes;
        for (; *namesAndValues; namesAndValues += 2)
            attributes[namesAndValues[0]] = namesAndValues[1];
        m_Styles.push_back(m_Styles.empty() ? Style{} : m_Styles.back());
        const bool isInvisible = name == "title" || name == "desc" || name == "metadata" || name == "defs";
        if (isInvisible || m_InvisibleDepth > 0) {
            ++m_InvisibleDepth;
            return;
        }
        try {
            OpenVisible(name, attributes);
        } catch (const std::exception& error) {
            Report(error.what());
        }
    }

    /// Called at the end of each element.
    void Close()
    {
        m_Styles.pop_back();
        if (m_InvisibleDepth > 0)
            --m_InvisibleDepth;
        const bool isNamedPartComplete = m_Styles.size() == 1 && !m_Picture.Parts.back().Name.empty();
        if (isNamedPartComplete)
            m_Picture.Parts.emplace_back();    // for the elements that follow the named part
    }

    void OpenVisible(std::string_view name, const Attributes& attributes)
    {
        ReadStyle(attributes);
        if (name == "svg") {
            ReadFrame(attributes);
        } else if (name == "g") {
            const auto id = attributes.find("id");
            const bool isBelowRoot = m_Styles.size() == 2;
            if (isBelowRoot && id != attributes.end()) {    // a named part; it replaces one of this name that `TakeOver` has added
                std::erase_if(m_Picture.Parts, [&](const Picture::Part& part) { return part.Name == id->second; });
                m_Picture.Parts.push_back({id->second, {}});
            }
        } else if (name == "image") {
            AddOtherDrawing(attributes);
        } else {
            const Shape shape = ReadShape(name, attributes);
            const auto id = attributes.find("id");
            constexpr std::string_view pointPrefix = "point-";
            if (id != attributes.end() && id->second.starts_with(pointPrefix))
                AddPoint(id->second.substr(pointPrefix.size()), shape);
            else
                Draw(shape);
        }
    }

    void ReadFrame(const Attributes& attributes)
    {
        const auto box = attributes.find("viewBox");
        const auto n = box == attributes.end() ? std::vector<float>{} : ReadNumbers(box->second);
        if (n.size() != 4)
            throw Error("the drawing has no viewBox");
        // The numbers are x, y, width and height. In SVG files, y points down.
        m_Picture.Frame = {{n[0] / UnitsPerWorldUnit, -(n[1] + n[3]) / UnitsPerWorldUnit},
                           {(n[0] + n[2]) / UnitsPerWorldUnit, -n[1] / UnitsPerWorldUnit}};
        const auto overflow = attributes.find("overflow");
        m_IsCropped = overflow != attributes.end() && overflow->second == "hidden";
    }

    void ReadStyle(const Attributes& attributes)
    {
        auto& style = m_Styles.back();
        for (const auto& [name, value] : attributes) {
            if (name == "fill")
                style.Fill = ReadPaint(value);
            else if (name == "stroke")
                style.Stroke = ReadPaint(value);
            else if (name == "fill-opacity")
                style.FillAlpha = Number(value);
            else if (name == "stroke-opacity")
                style.StrokeAlpha = Number(value);
            else if (name == "opacity")
                style.Alpha *= Number(value);
            else if (name == "stroke-width")
                style.StrokeWidth = Number(value);
            else if (name == "stroke-linejoin")
                style.StrokeJoin = value == "round" ? Join::Round : value == "bevel" ? Join::Bevel : Join::Miter;
            else if (name == "stroke-linecap")
                style.StrokeCap = value == "round" ? Cap::Round : value == "square" ? Cap::Square : Cap::Butt;
            else if (name == "fill-rule")
                style.Rule = value == "evenodd" ? FillRule::EvenOdd : FillRule::NonZero;
            else if (name == "transform")
                style.Transform = style.Transform * ReadTransform(value);
            else if (name == "style" || name == "class" || name == "filter" || name == "mask" || name == "clip-path" ||
                     name == "stroke-dasharray")
                throw Error("\"" + name + "\" can't be drawn");
        }
    }

    static float NumberOf(const Attributes& attributes, std::string_view name, float fallback = 0)
    {
        const auto value = attributes.find(name);
        return value == attributes.end() ? fallback : Number(value->second);
    }

    static Shape ReadShape(std::string_view name, const Attributes& attributes)
    {
        const auto number = [&](std::string_view key, float fallback = 0) { return NumberOf(attributes, key, fallback); };
        if (name == "path") {
            const auto data = attributes.find("d");
            return data == attributes.end() ? Shape{} : ReadPath(data->second);
        }
        if (name == "rect") {
            const float rx = number("rx", number("ry"));
            return Box({number("x"), number("y")}, {number("width"), number("height")}, {rx, number("ry", rx)});
        }
        if (name == "circle")
            return Ellipse({number("cx"), number("cy")}, {number("r"), number("r")});
        if (name == "ellipse")
            return Ellipse({number("cx"), number("cy")}, {number("rx"), number("ry")});
        if (name == "line")
            return {Contour{.Points = {{number("x1"), number("y1")}, {number("x2"), number("y2")}}, .IsClosed = false}};
        if (name == "polyline" || name == "polygon") {
            const auto points = attributes.find("points");
            const auto n = points == attributes.end() ? std::vector<float>{} : ReadNumbers(points->second);
            Contour contour{.Points = {}, .IsClosed = name == "polygon"};
            for (size_t i = 0; i + 1 < n.size(); i += 2)
                contour.Points.push_back({n[i], n[i + 1]});
            return {std::move(contour)};
        }
        throw Error("<" + std::string(name) + "> can't be drawn");
    }

    /// Converts a point of the current element to world units. In SVG files, y points down.
    Vec2 ToWorld(Vec2 point) const
    {
        const Vec2 inDrawing = m_Styles.back().Transform * point;
        return {inDrawing.x / UnitsPerWorldUnit, -inDrawing.y / UnitsPerWorldUnit};
    }

    /// Adds a named point. It lies at the average of the points of the shape's first contour.
    void AddPoint(const std::string& name, const Shape& shape)
    {
        Vec2 sum;
        for (const Vec2 point : shape.at(0).Points)
            sum += point;
        m_Picture.Points[name] = ToWorld(sum / static_cast<float>(shape[0].Points.size()));
    }

    void Draw(const Shape& shape)
    {
        const auto& style = m_Styles.back();
        if (style.Fill)
            Add(Triangulate(shape, style.Rule), style.Fill->WithAlpha(style.Fill->a * style.FillAlpha * style.Alpha));
        if (style.Stroke && style.StrokeWidth > 0) {
            const Shape outline = Stroke(shape, style.StrokeWidth, style.StrokeJoin, style.StrokeCap);
            Add(Triangulate(outline, FillRule::NonZero), style.Stroke->WithAlpha(style.Stroke->a * style.StrokeAlpha * style.Alpha));
        }
    }

    /// Adds the drawing that an <image> shows.
    void AddOtherDrawing(const Attributes& attributes)
    {
        const auto file = attributes.find("href");
        if (file == attributes.end() || !m_ReadOther)
            throw Error("an <image> needs the file of a drawing");
        const auto colors = attributes.find("repaint");
        if (colors == attributes.end())
            DrawOther(m_ReadOther(file->second), attributes);
        else
            TakeOver(m_ReadOther(file->second), SplitWords(colors->second));
    }

    /// Takes over all parts and points of another drawing and replaces colors. `colors` contains pairs: an old color and the new one.
    void TakeOver(Picture other, const std::vector<std::string_view>& colors)
    {
        std::map<uint32_t, uint32_t> newColors;    // by old color
        for (size_t i = 0; i + 1 < colors.size(); i += 2)
            newColors[Pack(ReadColor(colors[i]))] = Pack(ReadColor(colors[i + 1]));
        for (auto& part : other.Parts) {
            for (auto& vertex : part.Shape.Vertices) {
                const auto newColor = newColors.find(vertex.Tint);
                if (newColor != newColors.end())
                    vertex.Tint = newColor->second;
            }
        }
        m_Picture.Parts = std::move(other.Parts);
        m_Picture.Points = std::move(other.Points);
        m_Picture.Parts.emplace_back();    // for the elements that follow
    }

    /// Draws another drawing into the middle of the rectangle that the attributes describe, as large as possible.
    void DrawOther(const Picture& other, const Attributes& attributes)
    {
        const Vec2 corner{NumberOf(attributes, "x"), NumberOf(attributes, "y")};
        const Vec2 rectSize{NumberOf(attributes, "width"), NumberOf(attributes, "height")}, otherSize = other.Frame.Size();
        const float scale = std::min(rectSize.x / otherSize.x, rectSize.y / otherSize.y);
        const Vec2 rectCenter = corner + rectSize * 0.5f, otherCenter = other.Frame.Center();
        const auto colorAttribute = attributes.find("color");
        const Color color = colorAttribute == attributes.end() ? Color{} : ReadPaint(colorAttribute->second).value_or(Color{});
        for (const auto& part : other.Parts) {
            Mesh mesh = part.Shape;
            const Color partColor = part.Name == "lights" ? Color{} : color;    // lights keep their own colors
            for (auto& vertex : mesh.Vertices) {
                const Vec2 position =
                    ToWorld({rectCenter.x + (vertex.x - otherCenter.x) * scale, rectCenter.y - (vertex.y - otherCenter.y) * scale});
                vertex = {position.x, position.y, Multiply(vertex.Tint, partColor, m_Styles.back().Alpha)};
            }
            Add(std::move(mesh));
        }
    }

    /// Adds triangles to the current part. `points` are in the coordinates of the current element, three for each triangle.
    void Add(const std::vector<Vec2>& points, Color color)
    {
        Mesh mesh;
        const uint32_t tint = Pack(color);
        std::map<std::pair<float, float>, uint16_t> vertexIndices;    // by position
        for (const Vec2 point : points) {
            const auto [entry, isNew] = vertexIndices.try_emplace({point.x, point.y}, static_cast<uint16_t>(mesh.Vertices.size()));
            if (isNew) {
                if (mesh.Vertices.size() > UINT16_MAX)
                    throw Error("a shape has too many corners");
                const Vec2 position = ToWorld(point);
                mesh.Vertices.push_back({position.x, position.y, tint});
            }
            mesh.Triangles.push_back(entry->second);
        }
        Add(std::move(mesh));
    }

    void Add(Mesh mesh)
    {
        if (m_IsCropped)
            mesh = Crop(mesh, m_Picture.Frame);
        auto& part = m_Picture.Parts.back().Shape;
        const size_t first = part.Vertices.size();
        if (first + mesh.Vertices.size() > UINT16_MAX + size_t{1})
            throw Error("a part has too many corners");
        part.Vertices.insert(part.Vertices.end(), mesh.Vertices.begin(), mesh.Vertices.end());
        for (const uint16_t index : mesh.Triangles)
            part.Triangles.push_back(static_cast<uint16_t>(first + index));
    }

    const std::function<void(int, const std::string&)>& m_Report;
    const std::function<Picture(const std::string&)>& m_ReadOther;
    XML_Parser m_Parser;
    Picture m_Picture;
    std::vector<Style> m_Styles;    // of all open elements; the last one is that of the current element
    bool m_IsCropped = false;       // everything outside the frame is cut off
    int m_InvisibleDepth = 0;       // number of open elements that aren't drawn, such as <metadata> and everything inside it
};
}

Picture ReadSvg(std::string_view text, const std::function<void(int line, const std::string& problem)>& report,
                const std::function<Picture(const std::string& file)>& readOther)
{
    return SvgReader(report, readOther).Read(text);
}
