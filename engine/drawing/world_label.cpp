#include "engine/drawing/world_label.h"

#include "engine/core/time.h"
#include "engine/drawing/canvas.h"

#include <algorithm>

namespace {
std::vector<KeptClear*> g_KeptClear;    // from the oldest
}

WorldLabel::WorldLabel(std::string text, float size) : TintedVisible(DrawOrder::Labels)
{
    m_Style.Size = size;
    m_Style.Align = TextAlign::Center;
    m_Style.IsBold = true;
    m_Style.Outline = size / 10;    // readable before anything
    SetText(std::move(text));
}

void WorldLabel::SetText(std::string text)
{
    m_Text = std::move(text);
    m_Block = TextBlock(m_Text, m_Style);
}

void WorldLabel::Draw(Canvas& canvas) const
{
    // The object's scale counts, so that clips can let a number grow.
    const Vec2 at = Object().Position();
    const float scale = std::abs(Object().Scale().x);
    const Affine view = canvas.View();
    canvas.SetView(view * Affine{scale, 0, 0, scale, at.x, at.y});
    if (m_Plate.a > 0 && !m_Text.empty()) {
        const float margin = m_Style.Size * 0.4f;
        const Vec2 half = m_Block.Size() / 2 + Vec2{margin, margin / 2};
        canvas.Box({half * -1, half}, margin, m_Plate);
    }
    const Vec2 text = m_Block.Size();
    const float sign = m_Sign && !m_Text.empty() ? text.y : 0;    // as wide as high
    const float left = (sign - text.x) / 2;
    if (sign > 0)
        m_Sign.DrawInto(canvas, {{left - sign, -sign / 2}, {left, sign / 2}}, SeenTint());
    m_Block.Draw(canvas, {left, text.y / 2}, SeenTint());
    canvas.SetView(view);
}

void KeptClear::OnEnable()
{
    m_Label = Get<WorldLabel>();
    g_KeptClear.push_back(this);
}

void KeptClear::OnDisable() { std::erase(g_KeptClear, this); }

void KeptClear::OnLateFrame()
{
    constexpr float speed = 4;    // units a second
    const Vec2 place = Object().Position();
    const float lift = FindLift(place - Vec2{0, m_Lift}, m_Label->Size(), this), step = speed * Time::Delta();
    const float way = std::clamp(lift - m_Lift, -step, step);
    m_Lift += way;
    Object().SetPosition(place + Vec2{0, way});
}

float KeptClear::FindLift(Vec2 place, Vec2 size, const KeptClear* newest)
{
    constexpr float gap = 0.16f, touch = gap / 8;    // units
    const auto olderEnd = std::ranges::find(g_KeptClear, newest);
    float lift = 0;
    const auto roomBeside = [&](const WorldLabel& label) { return (label.Size() + size) * 0.5f + Vec2{gap, gap}; };
    const auto findOverlapping = [&] {
        return std::find_if(g_KeptClear.begin(), olderEnd, [&](const KeptClear* other) {
            const auto& label = *other->m_Label;
            const Vec2 way = label.Object().Position() - place - Vec2{0, lift}, room = roomBeside(label);
            return label.IsVisible() && !label.Text().empty() && std::abs(way.x) < room.x && std::abs(way.y) < room.y - touch;
        });
    };
    // Above one label, the new one may overlap another that was clear before.
    for (auto other = findOverlapping(); other != olderEnd; other = findOverlapping()) {
        const auto& label = *(*other)->m_Label;
        lift = label.Object().Position().y + roomBeside(label).y - place.y;
    }
    return lift;
}

void WorldBar::Draw(Canvas& canvas) const
{
    constexpr float edgePart = 0.18f;    // of its height
    const float alpha = m_Fill >= m_Well ? m_WellAlpha : 1;
    const Vec2 at = Object().Position(), half = m_Size / 2;
    const float corner = m_Size.y / 2, edge = m_Size.y * edgePart;
    canvas.Box({at - half, at + half}, corner, Color::Hex(0x11161d, 0.85f * alpha));
    const float width = (m_Size.x - 2 * edge) * std::clamp(m_Fill, 0.0f, 1.0f);
    const Vec2 low = at - half + Vec2{edge, edge};
    if (width > 0)
        canvas.Box({low, {low.x + width, at.y + half.y - edge}}, corner, m_Tint.WithAlpha(m_Tint.a * alpha));
}
