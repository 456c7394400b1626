#pragma once

#include "engine/interface/layout.h"
#include "engine/interface/visual.h"
#include "engine/scene/component.h"
#include "engine/text/text_block.h"

#include <string>

/// What a control says: a text of its own, or `&texts.common.close`, which stands elsewhere and may change, as the player's
/// language does. That one has to outlive the control.
class Wording {
public:
    Wording(std::string text = {}) : m_Text(std::move(text)) {}
    Wording(const char* text) : m_Text(text) {}
    Wording(const std::string* elsewhere) : m_Elsewhere(elsewhere) {}

    const std::string& Now() const { return m_Elsewhere ? *m_Elsewhere : m_Text; }

private:
    std::string m_Text;
    const std::string* m_Elsewhere = nullptr;
};

/// A text on the screen, with the tags of `rich_text.h`. It breaks into lines where its area ends, or shrinks to stay on
/// one. Touches go through it.
class Label : public Component, public Visual, public SizedContent {
public:
    explicit Label(Wording text = {}, float size = 22, Color tint = {});

    const std::string& Text() const { return m_Text.Now(); }
    void SetText(Wording text) { m_Text = std::move(text); }
    Color Tint() const { return m_Style.Tint; }
    void SetTint(Color tint) { m_Style.Tint = tint; }

    Vec2 WantedSize(float width) const override;
    /// Whether it lies whole in its area, every word included.
    bool Fits() const;
    /// Where its letters stand, in the space of its object.
    Rect Written() const;

    TextStyle m_Style;
    /// Above 0: stays on one line, and shrinks down to this size where the room is short.
    float m_SmallestSize = 0;
    bool m_StartsAtTop = false;    // else it lies in the middle of the height

private:
    void Draw(Canvas& canvas, Rect area, Color tint) const override;
    const TextBlock& Block(float width) const;

    /// What a laid-out text depends on.
    struct Setting {
        std::string Text;
        TextStyle Style;
        float Width, SmallestSize;
    };

    Wording m_Text;
    mutable std::optional<Setting> m_LaidOut;
    mutable TextBlock m_Block;    // for that
};
