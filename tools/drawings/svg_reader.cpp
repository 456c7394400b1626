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

/// How an element is painted; children take over what they don't set.
struct Style {
    std::optional<Color> Fill = Color{0, 0, 0, 1};
    std::optional<Color> Stroke;
    float FillAlpha = 1, StrokeAlpha = 1;
    float Alpha = 1;    // of all groups around it
    float Width = 1;
    Join Corners = Join::Miter;
    Cap Ends = Cap::Butt;
    bool EvenOdd = false;
    Affine Place;
};

float Number(std::string_view text)
{
    if (text.ends_with("px"))
        text.remove_suffix(2);
    return ReadNumber(text);
}

std::optional<Color> Paint(std::string_view text)
{
    if (text == "none" || text == "transparent")
        return std::nullopt;
    if (text == "black")
        return Color{0, 0, 0, 1};
    if (text == "white")
        return Color{1, 1, 1, 1};
    if (text.size() == 4 && text[0] == '#')    // #rgb
        return ReadColor(std::string{'#', text[1], text[1], text[2], text[2], text[3], text[3]});
    return ReadColor(text);
}

/// The numbers of "a, b c".
std::vector<float> Numbers(std::string_view text)
{
    std::string spaced(text);
    std::replace(spaced.begin(), spaced.end(), ',', ' ');
    std::replace(spaced.begin(), spaced.end(), '\n', ' ');
    std::vector<float> numbers;
    for (const auto word : Words(spaced))
        numbers.push_back(ReadNumber(word));
    return numbers;
}

Affine ReadTransform(std::string_view text)
{
    Affine all;
    while (text.find('(') != text.npos) {
        const auto open = text.find('('), close = text.find(')');
        if (close == text.npos || close < open)
            throw Error("a transform has no closing bracket");
        const auto start = text.find_first_not_of(" ,\n\t");
        const auto name = Words(text.substr(start, open - start)).at(0);
        const auto n = Numbers(text.substr(open + 1, close - open - 1));
        const auto at = [&](size_t i, float otherwise) { return i < n.size() ? n[i] : otherwise; };
        Affine one;
        if (name == "translate") {
            one.tx = at(0, 0), one.ty = at(1, 0);
        } else if (name == "scale") {
            one.a = at(0, 1), one.d = at(1, at(0, 1));
        } else if (name == "rotate") {
            const float cosine = std::cos(at(0, 0) * ToRadians), sine = std::sin(at(0, 0) * ToRadians);
            const Affine turn{cosine, sine, -sine, cosine, 0, 0};
            one = Affine{1, 0, 0, 1, at(1, 0), at(2, 0)} * turn * Affine{1, 0, 0, 1, -at(1, 0), -at(2, 0)};
        } else if (name == "matrix" && n.size() == 6) {
            one = {n[0], n[1], n[2], n[3], n[4], n[5]};
        } else {
            throw Error("the transform \"" + std::string(name) + "\" isn't known");
        }
        all = all * one;
        text.remove_prefix(close + 1);
    }
    return all;
}

uint32_t Pack(Color color)
{
    const auto byte = [](float part) { return static_cast<uint32_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)); };
    return byte(color.r * color.a) | byte(color.g * color.a) << 8 | byte(color.b * color.a) << 16 | byte(color.a) << 24;
}

/// A packed colour in this light, of which only a part is kept.
uint32_t Faded(uint32_t tint, Color light, float part)
{
    uint32_t result = 0;
    int shift = 0;
    for (const float much : {light.r, light.g, light.b, 1.0f}) {
        result |= static_cast<uint32_t>(std::lround(static_cast<float>((tint >> shift) & 255) * much * part)) << shift;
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
        if (XML_Parse(m_Parser, text.data(), static_cast<int>(text.size()), XML_TRUE) == XML_STATUS_ERROR)
            Problem(XML_ErrorString(XML_GetErrorCode(m_Parser)));
        std::erase_if(m_Picture.Parts, [](const Picture::Part& part) { return part.Shape.Vertices.empty(); });
        for (auto& part : m_Picture.Parts)
            part.Shape.UpdateBounds();
        return std::move(m_Picture);
    }

private:
    void Problem(const std::string& problem) { m_Report(static_cast<int>(XML_GetCurrentLineNumber(m_Parser)), problem); }

    void Open(std::string_view name, const char** values)
    {
        Attributes attributes;
        for (; *values; values += 2)
            attributes[values[0]] = values[1];
        m_Styles.push_back(m_Styles.empty() ? Style{} : m_Styles.back());
        if (m_Ignored > 0 || name == "title" || name == "desc" || name == "metadata" || name == "defs") {
            ++m_Ignored;
            return;
        }
        try {
            OpenKnown(name, attributes);
        } catch (const std::exception& error) {
            Problem(error.what());
        }
    }

    void Close()
    {
        m_Styles.pop_back();
        if (m_Ignored > 0)
            --m_Ignored;
        if (m_Styles.size() == 1 && !m_Picture.Parts.back().Name.empty())
            m_Picture.Parts.emplace_back();    // behind a named part
    }

    void OpenKnown(std::string_view name, const Attributes& attributes)
    {
        ReadStyle(attributes);
        if (name == "svg") {
            ReadFrame(attributes);
        } else if (name == "g") {
            const auto id = attributes.find("id");
            if (m_Styles.size() == 2 && id != attributes.end()) {
                std::erase_if(m_Picture.Parts, [&](const Picture::Part& part) { return part.Name == id->second; });
                m_Picture.Parts.push_back({id->second, {}});
            }
        } else if (name == "image") {
            ShowOther(attributes);
        } else {
            const Shape shape = ReadShape(name, attributes);
            const auto id = attributes.find("id");
            if (id != attributes.end() && id->second.starts_with("point-"))
                AddPoint(id->second.substr(6), shape);
            else
                Draw(shape);
        }
    }

    void ReadFrame(const Attributes& attributes)
    {
        const auto box = attributes.find("viewBox");
        const auto n = box == attributes.end() ? std::vector<float>{} : Numbers(box->second);
        if (n.size() != 4)
            throw Error("the drawing has no viewBox");
        m_Picture.Frame = {{n[0] / UnitsPerWorldUnit, -(n[1] + n[3]) / UnitsPerWorldUnit},
                           {(n[0] + n[2]) / UnitsPerWorldUnit, -n[1] / UnitsPerWorldUnit}};
        const auto overflow = attributes.find("overflow");
        m_IsCut = overflow != attributes.end() && overflow->second == "hidden";
    }

    void ReadStyle(const Attributes& attributes)
    {
        auto& style = m_Styles.back();
        for (const auto& [name, value] : attributes) {
            if (name == "fill")
                style.Fill = Paint(value);
            else if (name == "stroke")
                style.Stroke = Paint(value);
            else if (name == "fill-opacity")
                style.FillAlpha = Number(value);
            else if (name == "stroke-opacity")
                style.StrokeAlpha = Number(value);
            else if (name == "opacity")
                style.Alpha *= Number(value);
            else if (name == "stroke-width")
                style.Width = Number(value);
            else if (name == "stroke-linejoin")
                style.Corners = value == "round" ? Join::Round : value == "bevel" ? Join::Bevel : Join::Miter;
            else if (name == "stroke-linecap")
                style.Ends = value == "round" ? Cap::Round : value == "square" ? Cap::Square : Cap::Butt;
            else if (name == "fill-rule")
                style.EvenOdd = value == "evenodd";
            else if (name == "transform")
                style.Place = style.Place * ReadTransform(value);
            else if (name == "style" || name == "class" || name == "filter" || name == "mask" || name == "clip-path" ||
                     name == "stroke-dasharray")
                throw Error("\"" + name + "\" can't be drawn");
        }
    }

    static float NumberOf(const Attributes& attributes, std::string_view key, float otherwise = 0)
    {
        const auto value = attributes.find(key);
        return value == attributes.end() ? otherwise : Number(value->second);
    }

    static Shape ReadShape(std::string_view name, const Attributes& attributes)
    {
        const auto number = [&](std::string_view key, float otherwise = 0) { return NumberOf(attributes, key, otherwise); };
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
            return {{{{number("x1"), number("y1")}, {number("x2"), number("y2")}}, false}};
        if (name == "polyline" || name == "polygon") {
            const auto points = attributes.find("points");
            const auto n = points == attributes.end() ? std::vector<float>{} : Numbers(points->second);
            Contour contour{{}, name == "polygon"};
            for (size_t i = 0; i + 1 < n.size(); i += 2)
                contour.Points.push_back({n[i], n[i + 1]});
            return {std::move(contour)};
        }
        throw Error("<" + std::string(name) + "> can't be drawn");
    }

    Vec2 ToWorld(Vec2 point) const
    {
        const Vec2 placed = m_Styles.back().Place * point;
        return {placed.x / UnitsPerWorldUnit, -placed.y / UnitsPerWorldUnit};
    }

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
            Add(Triangulate(shape, style.EvenOdd), style.Fill->WithAlpha(style.Fill->a * style.FillAlpha * style.Alpha));
        if (style.Stroke && style.Width > 0)
            Add(Triangulate(Stroke(shape, style.Width, style.Corners, style.Ends), false),
                style.Stroke->WithAlpha(style.Stroke->a * style.StrokeAlpha * style.Alpha));
    }

    void ShowOther(const Attributes& attributes)
    {
        const auto file = attributes.find("href");
        if (file == attributes.end() || !m_ReadOther)
            throw Error("an <image> needs the file of a drawing");
        const auto paints = attributes.find("repaint");
        if (paints == attributes.end())
            DrawOther(m_ReadOther(file->second), attributes);
        else
            TakeOver(m_ReadOther(file->second), Words(paints->second));
    }

    /// All parts and points of another drawing, in other paints: each colour is followed by the one in its place.
    void TakeOver(Picture other, const std::vector<std::string_view>& paints)
    {
        std::map<uint32_t, uint32_t> repainted;
        for (size_t i = 0; i + 1 < paints.size(); i += 2)
            repainted[Pack(ReadColor(paints[i]))] = Pack(ReadColor(paints[i + 1]));
        for (auto& part : other.Parts) {
            for (auto& vertex : part.Shape.Vertices) {
                if (const auto paint = repainted.find(vertex.Tint); paint != repainted.end())
                    vertex.Tint = paint->second;
            }
        }
        m_Picture.Parts = std::move(other.Parts);
        m_Picture.Points = std::move(other.Points);
        m_Picture.Parts.emplace_back();
    }

    /// As large as it fits into the middle of the rectangle.
    void DrawOther(const Picture& other, const Attributes& attributes)
    {
        const Vec2 corner{NumberOf(attributes, "x"), NumberOf(attributes, "y")};
        const Vec2 room{NumberOf(attributes, "width"), NumberOf(attributes, "height")}, size = other.Frame.Size();
        const float scale = std::min(room.x / size.x, room.y / size.y);
        const Vec2 middle = corner + room * 0.5f, from = other.Frame.Center();
        const auto color = attributes.find("color");
        const Color hour = color == attributes.end() ? Color{} : Paint(color->second).value_or(Color{});
        for (const auto& part : other.Parts) {
            Mesh mesh = part.Shape;
            const Color light = part.Name == "lights" ? Color{} : hour;
            for (auto& vertex : mesh.Vertices) {
                const Vec2 place = ToWorld({middle.x + (vertex.x - from.x) * scale, middle.y - (vertex.y - from.y) * scale});
                vertex = {place.x, place.y, Faded(vertex.Tint, light, m_Styles.back().Alpha)};
            }
            Add(std::move(mesh));
        }
    }

    void Add(const std::vector<Vec2>& triangles, Color color)
    {
        Mesh mesh;
        const uint32_t tint = Pack(color);
        std::map<std::pair<float, float>, uint16_t> known;
        for (const Vec2 corner : triangles) {
            const auto [entry, isNew] = known.try_emplace({corner.x, corner.y}, static_cast<uint16_t>(mesh.Vertices.size()));
            if (isNew) {
                if (mesh.Vertices.size() > UINT16_MAX)
                    throw Error("a shape has too many corners");
                const Vec2 place = ToWorld(corner);
                mesh.Vertices.push_back({place.x, place.y, tint});
            }
            mesh.Triangles.push_back(entry->second);
        }
        Add(std::move(mesh));
    }

    void Add(Mesh mesh)
    {
        if (m_IsCut)
            mesh = Cut(mesh, m_Picture.Frame);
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
    std::vector<Style> m_Styles;
    bool m_IsCut = false;    // at the frame
    int m_Ignored = 0;       // depth inside an element that holds nothing to draw
};
}

Picture ReadSvg(std::string_view text, const std::function<void(int line, const std::string& problem)>& report,
                const std::function<Picture(const std::string& file)>& readOther)
{
    return SvgReader(report, readOther).Read(text);
}
