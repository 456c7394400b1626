#include "engine/interface/input_field.h"

#include "engine/core/time.h"
#include "engine/drawing/canvas.h"
#include "engine/interface/area.h"
#include "engine/interface/label.h"

namespace {
constexpr float TextMargin = 16;        // units to the left and right of the text
constexpr double BlinkSeconds = 0.5;    // the caret is visible for this time, then hidden for the same time

Ref<InputField> g_Focused;

/// Whether this is the second or a later byte of a UTF-8 character.
bool IsContinuationByte(char byte) { return (byte & 0xc0) == 0x80; }

/// Returns the byte index at which the character before this index begins. A character may have several bytes.
size_t PreviousIndex(const std::string& text, size_t index)
{
    if (index > 0)
        --index;
    while (index > 0 && IsContinuationByte(text[index]))
        --index;
    return index;
}

/// Returns the byte index after the character that begins at this index. A character may have several bytes.
size_t NextIndex(const std::string& text, size_t index)
{
    if (index < text.size())
        ++index;
    while (index < text.size() && IsContinuationByte(text[index]))
        ++index;
    return index;
}

int CharacterCount(const std::string& text)
{
    return static_cast<int>(std::count_if(text.begin(), text.end(), [](char byte) { return !IsContinuationByte(byte); }));
}

/// Returns the `Key` of the letter that is printed on a key, because that letter counts for shortcuts such as Ctrl+C. On a French keyboard,
/// `Key::Q` has an A printed on it, so this returns `Key::A`. Keys without a Latin letter stay the same.
Key KeyOfPrintedLetter(Key key)
{
    const auto label = KeyLabel(key);
    const bool isLatin = label.size() == 1 && label[0] >= 'A' && label[0] <= 'Z';
    return isLatin ? static_cast<Key>(static_cast<int>(Key::A) + label[0] - 'A') : key;
}
}

Ref<InputField> InputField::Focused() { return g_Focused; }

void InputField::Focus()
{
    if (!Get<Area>()->IsInteractable() || !Object().IsActive())
        return;
    g_Focused = this;
    Input::StartTextInput(TransformedBounds(Object().ToWorld(), Get<Area>()->Bounds()));
    MoveCaret(m_Value.size());
    m_Anchor = m_Caret;    // nothing is selected
}

void InputField::LeaveFocus()
{
    if (!IsFocused())
        return;
    g_Focused = nullptr;
    Input::StopTextInput();
}

void InputField::SetValue(std::string value)
{
    m_Value = std::move(value);
    m_Caret = m_Value.size();
    m_Anchor = m_Caret;
    UpdatePlaceholder();
}

Ref<Label> InputField::Placeholder() const { return GetInChildren<Label>(); }

void InputField::UpdatePlaceholder()
{
    if (const auto placeholder = Placeholder())
        placeholder->Object().SetActive(m_Value.empty());
}

void InputField::HandleTouch(const Ref<SceneObject>& touched)
{
    if (g_Focused && touched != &g_Focused->Object())
        g_Focused->LeaveFocus();
}

void InputField::OnPointerDown(const Pointer& pointer)
{
    if (!IsFocused())
        Focus();
    if (!IsFocused())    // a field that isn't interactable doesn't take the focus
        return;
    MoveCaret(IndexAt(pointer.Position));
    m_Anchor = m_Caret;    // nothing is selected until the pointer moves
}

void InputField::OnPointerMove(const Pointer& pointer)
{
    if (IsFocused())
        MoveCaret(IndexAt(pointer.Position));
}

void InputField::Handle(const InputEvent& event)
{
    const auto field = g_Focused;
    if (!field)
        return;
    if (event.What == InputEvent::Kind::Typed)
        field->Insert(event.Text);
    else if (event.What == InputEvent::Kind::KeyDown)
        field->HandleKey(event.KeyCode, event.WithShift, event.WithControl);
}

/// Handles a key that edits the text or moves the caret. The selected text lies between `m_Anchor` and `m_Caret`. With `extendsSelection`,
/// only the caret moves; otherwise the anchor moves with it, so that nothing is selected.
void InputField::HandleKey(Key key, bool extendsSelection, bool isShortcut)
{
    const auto moveTo = [&](size_t index) {
        MoveCaret(index);
        if (!extendsSelection)
            m_Anchor = m_Caret;
    };
    const bool hasSelection = m_Anchor != m_Caret;
    switch (key) {
    case Key::Left: moveTo(PreviousIndex(m_Value, m_Caret)); break;
    case Key::Right: moveTo(NextIndex(m_Value, m_Caret)); break;
    case Key::Home: moveTo(0); break;
    case Key::End: moveTo(m_Value.size()); break;
    case Key::Backspace: EraseBetween(hasSelection ? m_Anchor : PreviousIndex(m_Value, m_Caret), m_Caret); break;
    case Key::Delete: EraseBetween(m_Caret, hasSelection ? m_Anchor : NextIndex(m_Value, m_Caret)); break;
    case Key::Escape: LeaveFocus(); break;
    case Key::Return:
    case Key::KeypadEnter:
        LeaveFocus();
        m_OnSubmit.Raise(m_Value);
        break;
    default:
        if (isShortcut)
            HandleShortcut(KeyOfPrintedLetter(key));    // Ctrl+C is the key with a C printed on it, on every keyboard layout
        break;
    }
}

/// Handles a letter that was pressed together with Ctrl.
void InputField::HandleShortcut(Key letter)
{
    const bool hasSelection = m_Anchor != m_Caret;
    const bool copies = letter == Key::C || letter == Key::X;
    if (copies && hasSelection)
        Input::SetClipboard(SelectedText());
    switch (letter) {
    case Key::A:
        m_Anchor = 0;
        m_Caret = m_Value.size();
        break;
    case Key::X: EraseBetween(m_Anchor, m_Caret); break;    // does nothing if no text is selected
    case Key::V: Insert(Input::Clipboard()); break;
    default: break;
    }
}

std::string InputField::SelectedText() const
{
    const auto [from, to] = std::minmax(m_Anchor, m_Caret);
    return m_Value.substr(from, to - from);
}

/// Replaces the selected text by a typed or pasted one, as far as the field accepts it.
void InputField::Insert(std::string_view text)
{
    const std::string accepted = AcceptedPart(text);
    if (accepted.empty())
        return;
    const size_t from = std::min(m_Anchor, m_Caret), to = std::max(m_Anchor, m_Caret);
    m_Value.replace(from, to - from, accepted);
    MoveCaret(from + accepted.size());
    m_Anchor = m_Caret;    // nothing is selected now
    UpdatePlaceholder();
    m_OnChanged.Raise(m_Value);
}

/// Returns the text without the characters that the field doesn't accept, and without those beyond its maximum length.
std::string InputField::AcceptedPart(std::string_view text) const
{
    std::string accepted;
    for (const char c : text) {
        const bool isDigit = c >= '0' && c <= '9';
        const bool isControlCharacter = static_cast<unsigned char>(c) < ' ' || c == 127;    // for example a line break
        const bool isAccepted = m_DigitsOnly ? isDigit : !isControlCharacter;
        if (isAccepted)
            accepted += c;
    }
    if (m_MaxLength > 0) {
        const int keptLength = CharacterCount(m_Value) - CharacterCount(SelectedText());    // the new text replaces the selected one
        while (CharacterCount(accepted) > m_MaxLength - keptLength && !accepted.empty())
            accepted.resize(PreviousIndex(accepted, accepted.size()));    // removes the last character
    }
    return accepted;
}

/// Erases the text between two indices, whichever of them comes first.
void InputField::EraseBetween(size_t from, size_t to)
{
    if (from > to)
        std::swap(from, to);
    if (from == to)
        return;
    m_Value.erase(from, to - from);
    MoveCaret(from);
    m_Anchor = m_Caret;    // nothing is selected now
    UpdatePlaceholder();
    m_OnChanged.Raise(m_Value);
}

void InputField::MoveCaret(size_t index)
{
    m_Caret = index;
    m_CaretMovedAt = Time::RealNow();    // restarts the blinking with a visible caret
}

float InputField::WidthTo(size_t index) const { return TextBlock(std::string_view(m_Value).substr(0, index), m_Style).Size().x; }

float InputField::ScrollOffset() const
{
    const float visibleWidth = Get<Area>()->Size().x - 2 * TextMargin;
    return IsFocused() ? std::max(0.0f, WidthTo(m_Caret) - visibleWidth) : 0;
}

/// Returns the index at which the caret has to stand after a click at this point: that of the nearest gap between two characters.
size_t InputField::IndexAt(Vec2 screenPoint) const
{
    // From the beginning of the text, which may be scrolled out of view, to the point.
    const float x = Object().ToLocal(screenPoint).x + Get<Area>()->Size().x / 2 - TextMargin + ScrollOffset();
    size_t index = 0;
    while (index < m_Value.size()) {
        const size_t next = NextIndex(m_Value, index);
        const float characterMiddle = (WidthTo(index) + WidthTo(next)) / 2;
        if (characterMiddle > x)
            break;
        index = next;
    }
    return index;
}

void InputField::Draw(Canvas& canvas, Rect area, Color tint) const
{
    const Rect textArea{{area.Min.x + TextMargin, area.Min.y}, {area.Max.x - TextMargin, area.Max.y}};
    const TextBlock text(m_Value, m_Style);
    const bool needsClip = text.Size().x > textArea.Size().x;
    if (needsClip)
        canvas.PushClip(TransformedBounds(canvas.View(), textArea));
    const float left = textArea.Min.x - ScrollOffset();
    const float top = area.Center().y + text.Size().y / 2;
    const float bottom = area.Center().y - text.Size().y / 2;
    if (IsFocused() && m_Anchor != m_Caret) {
        constexpr float CornerRadius = 3;
        const float anchorX = left + WidthTo(m_Anchor);
        const float caretX = left + WidthTo(m_Caret);
        canvas.Box({{std::min(anchorX, caretX), bottom}, {std::max(anchorX, caretX), top}}, CornerRadius, m_SelectionTint * tint);
    }
    text.Draw(canvas, {left, top}, tint);
    if (needsClip)
        canvas.PopClip();
    const bool isCaretVisible = std::fmod(Time::RealNow() - m_CaretMovedAt, 2 * BlinkSeconds) < BlinkSeconds;
    if (IsFocused() && isCaretVisible) {
        constexpr float HalfCaretWidth = 1;
        constexpr float SharpCorners = 0;
        const float caretX = left + WidthTo(m_Caret);
        canvas.Box({{caretX - HalfCaretWidth, bottom}, {caretX + HalfCaretWidth, top}}, SharpCorners, m_Style.Tint * tint);
    }
}
