#include "engine/drawing/drawing.h"

#include "engine/core/assets.h"
#include "engine/core/log.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/picture_pack.h"

namespace {
/// Returns all drawings of the game. If their file can't be read, logs that and returns none: pink boxes are shown instead.
PicturePack::Pictures ReadPack()
{
    try {
        return PicturePack::Read(Assets::Path("drawings.pack"));
    } catch (const std::exception& error) {
        Log::Error(error.what());
        return {};
    }
}

PicturePack::Pictures& AllPictures()
{
    static PicturePack::Pictures pictures = ReadPack();
    return pictures;
}

/// Returns a pink box that is half a unit wide. It is shown instead of drawings that don't exist.
Picture MakePlaceholder()
{
    constexpr uint32_t Pink = 0xffff40ff;
    Picture picture;
    picture.Frame = {{-0.25f, 0}, {0.25f, 0.5f}};
    Mesh box;
    box.Vertices = {{-0.25f, 0, Pink}, {0.25f, 0, Pink}, {0.25f, 0.5f, Pink}, {-0.25f, 0.5f, Pink}};
    box.Triangles = {0, 1, 2, 0, 2, 3};
    box.UpdateBounds();
    picture.Parts.push_back({.Name = "", .Shape = box});
    return picture;
}

const Picture& PictureNamed(std::string_view name)
{
    const auto found = AllPictures().find(name);
    if (found != AllPictures().end())
        return found->second;
    Log::Error("There is no drawing \"" + std::string(name) + "\"");
    return AllPictures().emplace(name, MakePlaceholder()).first->second;    // kept, so that the error is logged only once
}
}

/// Finds the drawing by its name. After a `#`, the name may contain the name of a part: "weapons/glock17#magazine".
Drawing::Drawing(std::string_view name)
{
    const auto hash = name.find('#');
    m_Picture = &PictureNamed(name.substr(0, hash));
    if (hash == name.npos)
        return;
    static const Mesh EmptyPart;
    m_PartShape = &EmptyPart;    // shown if the drawing has no such part: for example, not every weapon has a magazine
    for (const auto& part : m_Picture->Parts) {
        if (part.Name == name.substr(hash + 1))
            m_PartShape = &part.Shape;
    }
}

Rect Drawing::Bounds() const
{
    if (m_PartShape)    // this `Drawing` shows only one part of the picture
        return m_PartShape->Bounds;
    if (IsNone() || m_Picture->Parts.empty())
        return {};
    Rect bounds = m_Picture->Parts[0].Shape.Bounds;
    for (const auto& part : m_Picture->Parts)
        bounds = bounds.Union(part.Shape.Bounds);
    return bounds;
}

bool Drawing::IsOpaqueAt(Vec2 point) const
{
    if (m_PartShape)
        return m_PartShape->IsOpaqueAt(point);
    return m_Picture && std::ranges::any_of(m_Picture->Parts, [point](const auto& part) { return part.Shape.IsOpaqueAt(point); });
}

Rect Drawing::Frame() const { return IsNone() ? Rect{} : m_Picture->Frame; }

std::optional<Vec2> Drawing::Point(std::string_view name) const
{
    if (IsNone())
        return std::nullopt;
    const auto point = m_Picture->Points.find(name);
    return point == m_Picture->Points.end() ? std::nullopt : std::optional(point->second);
}

bool Drawing::HasPart(std::string_view name) const
{
    return !IsNone() && std::any_of(m_Picture->Parts.begin(), m_Picture->Parts.end(), [&](const auto& part) { return part.Name == name; });
}

std::vector<std::string> Drawing::Parts() const
{
    std::vector<std::string> names;
    if (IsNone())
        return names;
    for (const auto& part : m_Picture->Parts)
        names.push_back(part.Name);
    return names;
}

bool Drawing::Exists(std::string_view name)
{
    const auto withoutPart = name.substr(0, name.find('#'));
    return AllPictures().find(withoutPart) != AllPictures().end();
}

std::vector<std::string> Drawing::Names(std::string_view prefix)
{
    std::vector<std::string> names;
    const auto& pictures = AllPictures();
    for (auto picture = pictures.lower_bound(prefix); picture != pictures.end() && picture->first.starts_with(prefix); ++picture)
        names.push_back(picture->first);
    return names;
}

void Drawing::Draw(Canvas& canvas, const Affine& transform, Color tint) const
{
    if (m_PartShape)
        canvas.Draw(*m_PartShape, transform, tint);
    else if (m_Picture)
        canvas.Draw(*m_Picture, transform, tint);
}

/// Draws the drawing in the middle of `rect`, as large as fits in without changing its proportions.
void Drawing::DrawInto(Canvas& canvas, Rect rect, Color tint, bool ignoresFrame) const
{
    const bool usesFrame = !m_PartShape && !ignoresFrame;    // the frame belongs to the whole drawing, and may include empty space
    const Rect shown = usesFrame ? Frame() : Bounds();
    const Vec2 size = shown.Size();
    if (size.x <= 0 || size.y <= 0)
        return;
    const float scale = std::min(rect.Size().x / size.x, rect.Size().y / size.y);
    const Vec2 offset = rect.Center() - shown.Center() * scale;
    Draw(canvas, {scale, 0, 0, scale, offset.x, offset.y}, tint);
}
