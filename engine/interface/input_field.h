#pragma once

#include "engine/core/event.h"
#include "engine/interface/pointer.h"
#include "engine/interface/visual.h"
#include "engine/text/text_block.h"

class Label;

/// A line of text that the player can edit. A touch gives the field the focus: it then receives what the player types. Enter, Escape or a
/// touch elsewhere takes the focus away.
class InputField : public Component, public PointerTarget, public ControlVisual {
public:
    InputField() { m_Style.IsPlain = true; }

    const std::string& Value() const { return m_Value; }
    void SetValue(std::string value);
    /// Raised when the player has changed the text.
    Event<const std::string&>& OnChanged() { return m_OnChanged; }
    /// Raised when the player has pressed Enter. The field has already lost the focus; a listener may call `Focus` again.
    Event<const std::string&>& OnSubmit() { return m_OnSubmit; }
    /// The first label below the field. It is only shown while the field is empty.
    Ref<Label> Placeholder() const;

    void Focus();
    void LeaveFocus();
    bool IsFocused() const { return Focused() == this; }
    /// The field that has the focus, or an empty `Ref`.
    static Ref<InputField> Focused();

    // Called by the interface.

    /// Passes keys and typed text on to the field that has the focus.
    static void Handle(const InputEvent& event);
    /// Takes the focus away from the field that has it, unless this field was touched.
    static void HandleTouch(const Ref<SceneObject>& touched);

    TextStyle m_Style;
    Color m_SelectionTint{1, 1, 1, 0.25f};
    int m_MaxLength = 0;    // the maximum number of characters; 0: there is no limit
    bool m_DigitsOnly = false;

private:
    void OnCreate() override { UpdatePlaceholder(); }
    void OnDisable() override { LeaveFocus(); }
    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerMove(const Pointer& pointer) override;
    bool UsesDrags() const override { return IsFocused(); }
    void Draw(Canvas& canvas, Rect area, Color tint) const override;

    /// `extendsSelection`: the key moves only one end of the selection. `isShortcut`: Ctrl is held.
    void HandleKey(Key key, bool extendsSelection, bool isShortcut);
    void HandleShortcut(Key letter);
    void UpdatePlaceholder();
    /// Writes a text at the caret, in place of the selected text if there is any.
    void Insert(std::string_view text);
    std::string AcceptedPart(std::string_view text) const;
    void EraseBetween(size_t from, size_t to);
    void MoveCaret(size_t index);
    std::string SelectedText() const;
    /// Returns the index of the character boundary that is nearest to this point.
    size_t IndexAt(Vec2 screenPoint) const;
    /// How far a long text is moved to the left, so that the caret stays in view.
    float ScrollOffset() const;
    /// The width of the text before this index.
    float WidthTo(size_t index) const;

    std::string m_Value;
    // Byte indices into `m_Value`, never inside of a character. The text between them is selected.
    size_t m_Caret = 0;
    size_t m_Anchor = 0;
    double m_CaretMovedAt = 0;    // real time
    Event<const std::string&> m_OnChanged, m_OnSubmit;
};
