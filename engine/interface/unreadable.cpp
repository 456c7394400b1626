#include "engine/interface/unreadable.h"

#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/interface/visible_control.h"

namespace {
constexpr float Tolerance = 2;            // units by which a text may be covered or stick out
constexpr float MinOpaqueAlpha = 0.5f;    // boxes and texts with this alpha or less are ignored

struct VisibleText {
    std::string Path;
    const Label* Text;
    Rect Bounds;    // on the screen
};

std::string PathOf(const SceneObject& object) { return object.Parent() ? PathOf(*object.Parent()) + "/" + object.Name() : object.Name(); }

/// Returns the part of a text that must be readable: its bounds without a margin of `Tolerance` on each side.
Rect WithoutEdges(const Rect& text) { return {text.Min + Vec2{Tolerance, Tolerance}, text.Max - Vec2{Tolerance, Tolerance}}; }
bool OverlapsVisibly(const Rect& text, const Rect& other) { return WithoutEdges(text).Overlaps(other); }
bool ContainsNearly(const Rect& box, const Rect& text)
{
    return box.Contains(WithoutEdges(text).Min) && box.Contains(WithoutEdges(text).Max);
}

/// Controls must be added in the order in which they are drawn: each can only cover those that were added before.
class TextChecker {
public:
    void AddBox(const VisibleControl& control);
    void AddText(const VisibleControl& control);
    const std::map<std::string, std::string>& Unreadable() const { return m_Unreadable; }

private:
    void Report(const VisibleText& text, const std::string& reason) { m_Unreadable[text.Path] = reason + ": " + text.Text->Text(); }
    const SceneObject* FindObjectWithBox(const SceneObject& control) const;

    std::map<const SceneObject*, Rect> m_Boxes;    // the opaque boxes of the controls, on the screen
    std::vector<VisibleText> m_Texts;
    std::map<std::string, std::string> m_Unreadable;
};

/// If the control is an opaque box, reports the texts that it covers partly.
void TextChecker::AddBox(const VisibleControl& control)
{
    const auto image = control.Object().Get<Image>();
    if (!image || !image->IsBox() || image->Tint().a * control.Tint.a <= MinOpaqueAlpha)
        return;
    const Rect box = TransformedBounds(control.ToScreen, control.Box->Bounds());
    m_Boxes[&control.Object()] = box;    // `AddText` checks that the texts inside it don't stick out
    // Texts that this box covers completely aren't reported: they belong to a screen behind this one, for example behind a popup.
    std::erase_if(m_Texts, [&](const auto& text) { return ContainsNearly(box, text.Bounds); });
    for (const auto& text : m_Texts) {
        if (OverlapsVisibly(text.Bounds, box))
            Report(text, "under " + PathOf(control.Object()));
    }
}

/// If the control has a text, reports it if it doesn't fit, sticks out of the box behind it, or covers another text.
void TextChecker::AddText(const VisibleControl& control)
{
    const auto label = control.Object().Get<Label>();
    if (!label || label->Text().empty() || control.Tint.a <= MinOpaqueAlpha)
        return;
    const VisibleText text{PathOf(control.Object()), label.Get(), TransformedBounds(control.ToScreen, label->TextBounds())};
    const bool isScrolledOutOfView = control.Clip && !control.Clip->Overlaps(text.Bounds);
    if (isScrolledOutOfView)
        return;
    if (!label->Fits())
        Report(text, "too large");
    const SceneObject* objectWithBox = FindObjectWithBox(control.Object());
    const bool canBeScrolled = control.Clip.has_value();    // then the player can scroll the whole text into view
    if (objectWithBox && !canBeScrolled && !ContainsNearly(m_Boxes.at(objectWithBox), text.Bounds))
        Report(text, "sticks out of " + PathOf(*objectWithBox));
    for (const auto& other : m_Texts) {
        if (OverlapsVisibly(text.Bounds, other.Bounds))
            Report(text, "over " + other.Path);
    }
    m_Texts.push_back(text);
}

/// Returns the control itself or its nearest parent with an opaque box, or null.
const SceneObject* TextChecker::FindObjectWithBox(const SceneObject& control) const
{
    const SceneObject* object = &control;
    while (object && !m_Boxes.contains(object))
        object = object->Parent();
    return object;
}
}

/// Returns the texts that don't fit, are partly covered, or stick out of the box behind them. The keys are the paths of their controls, the
/// values are the reasons, each followed by the text.
std::map<std::string, std::string> FindUnreadableTexts()
{
    TextChecker checker;
    for (const auto& control : LayOutVisibleControls()) {
        checker.AddBox(control);
        checker.AddText(control);
    }
    return checker.Unreadable();
}
