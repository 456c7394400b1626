#include "engine/interface/input_field.h"

#include "engine/core/time.h"
#include "engine/drawing/canvas.h"
#include "engine/interface/area.h"
#include "engine/interface/label.h"

namespace {
constexpr float TextMargin = 16;
constexpr double BlinkSeconds = 0.5;

Ref<InputField> g_Focused;

bool IsInsideCharacter(const std::string& text, size_t place)
{
    return place < text.size() && (text[place] & 0xc0) == 0x80;    // UTF-8
}

size_t Before(const std::string& text, size_t place)
{
    if (place > 0)
        --place;
    while (place > 0 && IsInsideCharacter(text, place))
        --place;
    return place;
}

size_t After(const std::string& text, size_t place)
{
    if (place < text.size())
        ++place;
    while (IsInsideCharacter(text, place))
        ++place;
    return place;
}

int Characters(const std::string& text)
{
    return static_cast<int>(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xc0) != 0x80; }));
}

/// Shortcuts go by the letter on the key, wherever it lies. A board without Latin letters has them where an English one does.
Key ByLetter(Key key)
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
    Input::StartWriting(Around(Object().ToWorld(), Get<Area>()->Bounds()));
    MoveCaret(m_Value.size());
    m_Anchor = m_Caret;
}

void InputField::LeaveFocus()
{
    if (!IsFocused())
        return;
    g_Focused = nullptr;
    Input::StopWriting();
}

void InputField::SetValue(std::string value)
{
    m_Value = std::move(value);
    m_Caret = m_Anchor = m_Value.size();
    ShowPlaceholder();
}

Ref<Label> InputField::Placeholder() const { return GetInChildren<Label>(); }

void InputField::ShowPlaceholder()
{
    if (const auto placeholder = Placeholder())
        placeholder->Object().SetActive(m_Value.empty());
}

void InputField::TouchElsewhere(const Ref<SceneObject>& touched)
{
    if (g_Focused && touched != &g_Focused->Object())
        g_Focused->LeaveFocus();
}

void InputField::OnPointerDown(const Pointer& pointer)
{
    if (!IsFocused())
        Focus();
    if (IsFocused()) {
        MoveCaret(PlaceAt(pointer.Position));
        m_Anchor = m_Caret;
    }
}

void InputField::OnPointerMove(const Pointer& pointer)
{
    if (IsFocused())
        MoveCaret(PlaceAt(pointer.Position));
}

void InputField::Handle(const InputEvent& event)
{
    const auto field = g_Focused;
    if (!field)
        return;
    if (event.What == InputEvent::Kind::Typed)
        field->Insert(event.Text);
    else if (event.What == InputEvent::Kind::KeyDown)
        field->Press(event.Button, event.WithShift, event.WithControl);
}

void InputField::Press(Key key, bool selects, bool isShortcut)
{
    const auto go = [&](size_t to) {
        MoveCaret(to);
        if (!selects)
            m_Anchor = m_Caret;
    };
    const bool hasSelection = m_Anchor != m_Caret;
    if (isShortcut)
        key = ByLetter(key);
    switch (key) {
    case Key::Left: go(Before(m_Value, m_Caret)); break;
    case Key::Right: go(After(m_Value, m_Caret)); break;
    case Key::Home: go(0); break;
    case Key::End: go(m_Value.size()); break;
    case Key::Backspace: Erase(hasSelection ? m_Anchor : Before(m_Value, m_Caret), m_Caret); break;
    case Key::Delete: Erase(m_Caret, hasSelection ? m_Anchor : After(m_Value, m_Caret)); break;
    case Key::Escape: LeaveFocus(); break;
    case Key::Return:
    case Key::KeypadEnter:
        LeaveFocus();
        m_OnSubmit.Raise(m_Value);
        break;
    case Key::A:
        if (isShortcut) {
            m_Anchor = 0;
            m_Caret = m_Value.size();
        }
        break;
    case Key::C:
    case Key::X:
        if (isShortcut && hasSelection)
            Input::SetClipboard(Selected());
        if (isShortcut && key == Key::X)
            Erase(m_Anchor, m_Caret);
        break;
    case Key::V:
        if (isShortcut)
            Insert(Input::Clipboard());
        break;
    default: break;
    }
}

std::string InputField::Selected() const
{
    return m_Value.substr(std::min(m_Anchor, m_Caret), std::max(m_Anchor, m_Caret) - std::min(m_Anchor, m_Caret));
}

void InputField::Insert(std::string_view text)
{
    std::string fitting;
    for (const char c : text) {
        const bool isDigit = c >= '0' && c <= '9';
        if (m_DigitsOnly ? isDigit : static_cast<unsigned char>(c) >= ' ' && c != 127)    // a pasted line break is dropped
            fitting += c;
    }
    if (m_Longest > 0) {
        const int room = m_Longest - Characters(m_Value) + Characters(Selected());
        while (Characters(fitting) > room && !fitting.empty())
            fitting.resize(Before(fitting, fitting.size()));
    }
    if (fitting.empty())
        return;
    const size_t from = std::min(m_Anchor, m_Caret);
    m_Value.replace(from, std::max(m_Anchor, m_Caret) - from, fitting);
    MoveCaret(from + fitting.size());
    m_Anchor = m_Caret;
    ShowPlaceholder();
    m_OnChanged.Raise(m_Value);
}

void InputField::Erase(size_t from, size_t to)
{
    if (from > to)
        std::swap(from, to);
    if (from == to)
        return;
    m_Value.erase(from, to - from);
    MoveCaret(from);
    m_Anchor = m_Caret;
    ShowPlaceholder();
    m_OnChanged.Raise(m_Value);
}

void InputField::MoveCaret(size_t to)
{
    m_Caret = to;
    m_CaretMovedAt = Time::RealNow();    // it shows at once, then blinks
}

float InputField::WidthTo(size_t place) const { return TextBlock(std::string_view(m_Value).substr(0, place), m_Style).Size().x; }

/// How far the text lies to the left, so that the caret stays in view.
float InputField::Shift() const
{
    const float room = Get<Area>()->Size().x - 2 * TextMargin;
    return IsFocused() ? std::max(0.0f, WidthTo(m_Caret) - room) : 0;
}

size_t InputField::PlaceAt(Vec2 point) const
{
    const float x = Object().ToLocal(point).x + Get<Area>()->Size().x / 2 - TextMargin + Shift();
    size_t place = 0;
    while (place < m_Value.size()) {
        const size_t next = After(m_Value, place);
        if ((WidthTo(place) + WidthTo(next)) / 2 > x)
            break;
        place = next;
    }
    return place;
}

void InputField::Draw(Canvas& canvas, Rect area, Color tint) const
{
    const Rect inside{{area.Min.x + TextMargin, area.Min.y}, {area.Max.x - TextMargin, area.Max.y}};
    const TextBlock text(m_Value, m_Style);
    const bool isLong = text.Size().x > inside.Size().x;
    if (isLong)
        canvas.PushClip(Around(canvas.View(), inside));
    const float start = inside.Min.x - Shift();
    const float middle = area.Center().y;
    const float half = text.Size().y / 2;
    if (IsFocused() && m_Anchor != m_Caret) {
        const auto [from, to] = std::minmax(WidthTo(m_Anchor), WidthTo(m_Caret));
        canvas.Box({{start + from, middle - half}, {start + to, middle + half}}, 3, m_SelectionTint * tint);
    }
    text.Draw(canvas, {start, middle + half}, tint);
    if (isLong)
        canvas.PopClip();
    const bool isShown = std::fmod(Time::RealNow() - m_CaretMovedAt, 2 * BlinkSeconds) < BlinkSeconds;
    if (IsFocused() && isShown) {
        const float x = start + WidthTo(m_Caret);
        canvas.Box({{x - 1, middle - half}, {x + 1, middle + half}}, 0, m_Style.Tint * tint);
    }
}
