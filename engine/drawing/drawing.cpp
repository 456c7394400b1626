#include "engine/drawing/drawing.h"

#include "engine/core/assets.h"
#include "engine/core/log.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/picture_pack.h"

namespace {
PicturePack::Pictures ReadPack()
{
    try {
        return PicturePack::Read(Assets::Path("drawings.pack"));
    } catch (const std::exception& error) {
        Log::Error(error.what());
        return {};
    }
}

PicturePack::Pictures& Pack()
{
    static PicturePack::Pictures pictures = ReadPack();
    return pictures;
}

/// A pink box half a unit wide.
Picture MakeStandIn()
{
    constexpr uint32_t Pink = 0xffff40ff;
    Picture picture;
    picture.Frame = {{-0.25f, 0}, {0.25f, 0.5f}};
    picture.Parts.push_back(
        {"", {{{-0.25f, 0, Pink}, {0.25f, 0, Pink}, {0.25f, 0.5f, Pink}, {-0.25f, 0.5f, Pink}}, {0, 1, 2, 0, 2, 3}, {}}});
    picture.Parts[0].Shape.UpdateBounds();
    return picture;
}

const Picture& PictureNamed(std::string_view name)
{
    const auto found = Pack().find(name);
    if (found != Pack().end())
        return found->second;
    Log::Error("There is no drawing \"" + std::string(name) + "\"");
    return Pack().emplace(name, MakeStandIn()).first->second;
}
}

Drawing::Drawing(std::string_view name)
{
    const auto hash = name.find('#');
    m_Picture = &PictureNamed(name.substr(0, hash));
    if (hash == name.npos)
        return;
    static const Mesh nothing;
    m_Part = &nothing;    // not every weapon has every part
    for (const auto& part : m_Picture->Parts) {
        if (part.Name == name.substr(hash + 1))
            m_Part = &part.Shape;
    }
}

Rect Drawing::Bounds() const
{
    if (m_Part)
        return m_Part->Bounds;
    if (IsNone() || m_Picture->Parts.empty())
        return {};
    Rect all = m_Picture->Parts[0].Shape.Bounds;
    for (const auto& part : m_Picture->Parts)
        all = all.Joined(part.Shape.Bounds);
    return all;
}

bool Drawing::IsSolid(Vec2 point) const
{
    if (m_Part)
        return m_Part->IsSolid(point);
    return m_Picture && std::ranges::any_of(m_Picture->Parts, [point](const auto& part) { return part.Shape.IsSolid(point); });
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
    for (const auto& part : m_Picture ? m_Picture->Parts : std::vector<Picture::Part>{})
        names.push_back(part.Name);
    return names;
}

bool Drawing::Exists(std::string_view name) { return Pack().find(name.substr(0, name.find('#'))) != Pack().end(); }

std::vector<std::string> Drawing::Names(std::string_view beginning)
{
    std::vector<std::string> names;
    for (auto found = Pack().lower_bound(beginning); found != Pack().end() && found->first.starts_with(beginning); ++found)
        names.push_back(found->first);
    return names;
}

void Drawing::Draw(Canvas& canvas, const Affine& place, Color tint) const
{
    if (m_Part)
        canvas.Draw(*m_Part, place, tint);
    else if (m_Picture)
        canvas.Draw(*m_Picture, place, tint);
}

void Drawing::DrawInto(Canvas& canvas, Rect rect, Color tint, bool withoutFrame) const
{
    const Rect frame = m_Part || withoutFrame ? Bounds() : Frame();
    const Vec2 size = frame.Size(), room = rect.Size();
    if (size.x <= 0 || size.y <= 0)
        return;
    const float scale = std::min(room.x / size.x, room.y / size.y);
    const Vec2 shift = rect.Center() - frame.Center() * scale;
    Draw(canvas, {scale, 0, 0, scale, shift.x, shift.y}, tint);
}
