#include "engine/drawing/world_label.h"

#include "engine/core/time.h"
#include "engine/drawing/canvas.h"

#include <algorithm>

namespace {
std::vector<StackedLabel*> g_StackedLabels;    // the active ones, from the oldest
constexpr float StackGap = 0.16f;              // units between two labels

/// Returns how far apart the middles of two labels must be, sideways (x) or up (y), so that they don't overlap.
Vec2 MinOffset(Vec2 size, Vec2 otherSize) { return (size + otherSize) * 0.5f + Vec2{StackGap, StackGap}; }
}

WorldLabel::WorldLabel(std::string text, float size) : TintedVisible(DrawOrder::Labels)
{
    m_Style.Size = size;
    m_Style.Align = TextAlign::Center;
    m_Style.IsBold = true;
    m_Style.Outline = size / 10;    // makes it readable on any background
    SetText(std::move(text));
}

void WorldLabel::SetText(std::string text)
{
    m_Text = std::move(text);
    m_Block = TextBlock(m_Text, m_Style);
}

bool WorldLabel::Covers(const WorldLabel& other) const
{
    constexpr Vec2 gap{0.25f, 0};    // units; leaves room for an icon beside the text
    const Vec2 offset = Object().Position() - other.Object().Position();
    const Vec2 minOffset = (Size() + other.Size()) / 2 + gap;
    const bool overlaps = std::abs(offset.x) < minOffset.x && std::abs(offset.y) < minOffset.y;
    return overlaps && other.Object().IsActive() && other.IsVisible() && !other.Text().empty();
}

void WorldLabel::Draw(Canvas& canvas) const
{
    // Takes only the position and the size from the object, so that the text is upright and never mirrored.
    const Vec2 position = Object().Position();
    const float scale = std::abs(Object().Scale().x);
    const Affine view = canvas.View();
    canvas.SetView(view * Affine{scale, 0, 0, scale, position.x, position.y});
    DrawBackground(canvas);
    const Vec2 textSize = m_Block.Size();
    const bool hasIcon = m_Icon && !m_Text.empty();    // without a text, the whole label is hidden
    const float iconSize = hasIcon ? textSize.y : 0;
    const float textLeft = (iconSize - textSize.x) / 2;    // the icon and the text together are centered
    if (iconSize > 0)
        m_Icon.DrawInto(canvas, {{textLeft - iconSize, -iconSize / 2}, {textLeft, iconSize / 2}}, FullTint());
    const Vec2 upperLeft{textLeft, textSize.y / 2};
    m_Block.Draw(canvas, upperLeft, FullTint());
    canvas.SetView(view);
}

/// Draws a box around the text. It has no room for an icon, because labels with a background have none.
void WorldLabel::DrawBackground(Canvas& canvas) const
{
    if (m_BackgroundColor.a <= 0 || m_Text.empty())
        return;
    const float cornerRadius = m_Style.Size * 0.4f;
    const Vec2 margin{cornerRadius, cornerRadius / 2};
    const Vec2 half = m_Block.Size() / 2 + margin;
    canvas.Box({half * -1, half}, cornerRadius, m_BackgroundColor);
}

void StackedLabel::OnEnable()
{
    m_Label = Get<WorldLabel>();
    g_StackedLabels.push_back(this);
}

void StackedLabel::OnDisable() { std::erase(g_StackedLabels, this); }

/// Moves the label a step towards the height at which it overlaps no older one.
void StackedLabel::OnLateFrame()
{
    constexpr float Speed = 4;    // units per second
    const float maxStep = Speed * Time::Delta();
    const Vec2 position = Object().Position();
    const Vec2 positionWithoutLift = position - Vec2{0, m_Lift};
    const float wantedLift = FindLift(positionWithoutLift, m_Label->Size(), this);
    const float step = std::clamp(wantedLift - m_Lift, -maxStep, maxStep);
    m_Lift += step;
    Object().SetPosition(position + Vec2{0, step});
}

/// Returns how far a label of this size must move up from `position` so that it overlaps no label that is older than `self`.
float StackedLabel::FindLift(Vec2 position, Vec2 size, const StackedLabel* self)
{
    constexpr float Tolerance = StackGap / 8;    // units; two labels with exactly the gap between them don't count as overlapping
    float lift = 0;
    const auto overlaps = [&](const StackedLabel* other) {
        const WorldLabel& label = *other->m_Label;
        const Vec2 offset = label.Object().Position() - position - Vec2{0, lift};
        const Vec2 minOffset = MinOffset(label.Size(), size);
        const bool isTooClose = std::abs(offset.x) < minOffset.x && std::abs(offset.y) < minOffset.y - Tolerance;
        return isTooClose && label.IsVisible() && !label.Text().empty();
    };
    const auto endOfOlder = std::ranges::find(g_StackedLabels, self);    // null isn't in the list: then all labels are older
    // Above one label, there may be another one. So the search goes on until none overlaps.
    for (;;) {
        const auto overlapped = std::find_if(g_StackedLabels.begin(), endOfOlder, overlaps);
        if (overlapped == endOfOlder)
            return lift;
        const WorldLabel& label = *(*overlapped)->m_Label;
        lift = label.Object().Position().y + MinOffset(label.Size(), size).y - position.y;
    }
}

void WorldBar::Draw(Canvas& canvas) const
{
    constexpr float BorderShare = 0.18f;                                 // of the bar's height
    const float alpha = m_Fill >= m_HealthyFill ? m_HealthyAlpha : 1;    // so that only wounded figures stand out in a crowd
    const Color background = Color::Hex(0x11161d, 0.85f * alpha);
    const Vec2 center = Object().Position(), half = m_Size / 2;
    const float cornerRadius = m_Size.y / 2, border = m_Size.y * BorderShare;
    canvas.Box({center - half, center + half}, cornerRadius, background);
    const float filledWidth = (m_Size.x - 2 * border) * std::clamp(m_Fill, 0.0f, 1.0f);
    const Vec2 lowerLeft = center - half + Vec2{border, border};
    const Vec2 upperRight{lowerLeft.x + filledWidth, center.y + half.y - border};
    if (filledWidth > 0)
        canvas.Box({lowerLeft, upperRight}, cornerRadius, m_Tint.WithAlpha(m_Tint.a * alpha));
}
