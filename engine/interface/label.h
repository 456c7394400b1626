#pragma once

#include "engine/interface/layout.h"
#include "engine/interface/visual.h"
#include "engine/scene/component.h"
#include "engine/text/text_block.h"

#include <string>

/// The text of a label: either a copy, or a pointer to a text that may change, such as `&texts.common.close`, which depends on the player's
/// language. The text behind the pointer must exist longer than the label.
class ControlText {
public:
    ControlText(std::string text = {}) : m_Text(std::move(text)) {}
    ControlText(const char* text) : m_Text(text) {}
    ControlText(const std::string* sharedText) : m_SharedText(sharedText) {}

    const std::string& Current() const { return m_SharedText ? *m_SharedText : m_Text; }

private:
    std::string m_Text;
    const std::string* m_SharedText = nullptr;
};

/// Shows a text, with the tags of `rich_text.h`. A text that is wider than its area gets several lines, or smaller letters if
/// `m_MinSize` is set. Touches go through it.
class Label : public Component, public ControlVisual, public SizedContent {
public:
    explicit Label(ControlText text = {}, float size = 22, Color tint = {});

    const std::string& Text() const { return m_Text.Current(); }
    void SetText(ControlText text) { m_Text = std::move(text); }
    Color Tint() const { return m_Style.Tint; }
    void SetTint(Color tint) { m_Style.Tint = tint; }

    Vec2 WantedSize(float width) const override;
    /// Whether the whole text fits into its area, without breaking any word.
    bool Fits() const;
    /// The rectangle that the text itself covers, relative to the object's position.
    Rect TextBounds() const;

    TextStyle m_Style;
    /// If this is above 0, a text that is too wide for one line gets smaller letters, down to this size. If it is 0, the text gets several
    /// lines instead. In both cases, the letters shrink further if a single word is too wide.
    float m_MinSize = 0;
    bool m_StartsAtTop = false;    // if not, the text is centered vertically

private:
    void Draw(Canvas& canvas, Rect area, Color tint) const override;
    /// Returns the text, laid out for this width.
    const TextBlock& Block(float width) const;

    /// Everything on which the layout of the text depends.
    struct LayoutKey {
        std::string Text;
        TextStyle Style;
        float Width, MinSize;
    };

    ControlText m_Text;
    // The result of the last call of `Block`, and the values for which it was laid out.
    mutable std::optional<LayoutKey> m_BlockKey;
    mutable TextBlock m_Block;
};
