#pragma once

#include "engine/core/event.h"
#include "engine/interface/pointer.h"
#include "engine/interface/visual.h"
#include "engine/text/text_block.h"

class Label;

/// One line that the player writes. A touch gives it the keyboard; Enter, Escape or a touch elsewhere takes it away. Its
/// child "Placeholder" shows while it is empty.
class InputField : public Component, public PointerTarget, public Visual {
public:
    InputField() { m_Style.IsPlain = true; }

    const std::string& Value() const { return m_Value; }
    void SetValue(std::string value);
    /// The player changed the text.
    Event<const std::string&>& OnChanged() { return m_OnChanged; }
    /// Enter was pressed. The field has just lost the keyboard; a listener may give it back.
    Event<const std::string&>& OnSubmit() { return m_OnSubmit; }
    Ref<Label> Placeholder() const;

    void Focus();
    void LeaveFocus();
    bool IsFocused() const { return Focused() == this; }
    /// The field that has the keyboard, or none.
    static Ref<InputField> Focused();

    // For the interface.
    static void Handle(const InputEvent& event);
    static void TouchElsewhere(const Ref<SceneObject>& touched);

    TextStyle m_Style;
    Color m_SelectionTint{1, 1, 1, 0.25f};
    int m_Longest = 0;    // characters; 0 is no limit
    bool m_DigitsOnly = false;

private:
    void OnCreate() override { ShowPlaceholder(); }
    void OnDisable() override { LeaveFocus(); }
    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerMove(const Pointer& pointer) override;
    bool KeepsDrags() const override { return IsFocused(); }
    void Draw(Canvas& canvas, Rect area, Color tint) const override;

    void Press(Key key, bool selects, bool isShortcut);
    void ShowPlaceholder();
    void Insert(std::string_view text);
    void Erase(size_t from, size_t to);
    void MoveCaret(size_t to);
    std::string Selected() const;
    size_t PlaceAt(Vec2 point) const;
    float Shift() const;
    float WidthTo(size_t place) const;

    std::string m_Value;
    // Bytes into the text, always between two characters. What lies between the two is selected.
    size_t m_Caret = 0, m_Anchor = 0;
    double m_CaretMovedAt = 0;
    Event<const std::string&> m_OnChanged, m_OnSubmit;
};
