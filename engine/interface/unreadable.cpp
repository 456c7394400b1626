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
}

/// Returns the texts that don't fit, are partly covered, or stick out of the box behind them. The keys are the paths of their controls, the
/// values are the reasons, each followed by the text. Goes through the controls in the order in which they are drawn, so a control can only
/// cover those before it.
std::map<std::string, std::string> FindUnreadableTexts()
{
    std::map<const SceneObject*, Rect> boxes;    // by control: the opaque boxes that were drawn so far, on the screen
    std::map<std::string, std::string> unreadable;
    const auto add = [&](const VisibleText& text, const std::string& reason) { unreadable[text.Path] = reason + ": " + text.Text->Text(); };
    std::vector<VisibleText> texts;    // those of the controls that were drawn so far
    for (const auto& control : LayOutVisibleControls()) {
        const auto image = control.Object().Get<Image>();
        if (image && image->IsBox() && image->Tint().a * control.Tint.a > MinOpaqueAlpha) {
            const Rect box = TransformedBounds(control.ToScreen, control.Box->Bounds());
            boxes[&control.Object()] = box;
            // A text that this box covers completely isn't reported: it belongs to a screen behind this one, for example behind a popup.
            std::erase_if(texts, [&](const auto& text) { return ContainsNearly(box, text.Bounds); });
            for (const auto& text : texts) {
                if (OverlapsVisibly(text.Bounds, box))
                    add(text, "under " + PathOf(control.Object()));
            }
        }
        const auto label = control.Object().Get<Label>();
        if (!label || label->Text().empty() || control.Tint.a <= MinOpaqueAlpha)
            continue;
        const VisibleText text{PathOf(control.Object()), label.Get(), TransformedBounds(control.ToScreen, label->TextBounds())};
        if (control.Clip && !control.Clip->Overlaps(text.Bounds))    // scrolled out of view
            continue;
        if (!label->Fits())
            add(text, "too large");
        const SceneObject* objectWithBox = &control.Object();    // becomes the control itself or the nearest parent with an opaque box
        while (objectWithBox && !boxes.contains(objectWithBox))
            objectWithBox = objectWithBox->Parent();
        // The player can scroll a text into view if it has a `Clip`, which is the visible part of its scroll view.
        if (objectWithBox && !control.Clip && !ContainsNearly(boxes[objectWithBox], text.Bounds))
            add(text, "sticks out of " + PathOf(*objectWithBox));
        for (const auto& other : texts) {
            if (OverlapsVisibly(text.Bounds, other.Bounds))
                add(text, "over " + other.Path);
        }
        texts.push_back(text);
    }
    return unreadable;
}
