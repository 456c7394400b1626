#include "engine/interface/unreadable.h"

#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/interface/seen.h"

namespace {
constexpr float Tolerance = 2;         // units
constexpr float Transparent = 0.5f;    // what is behind it can be read

struct SeenText {
    std::string Path;
    const Label* Words;
    Rect Place;    // on the screen
};

std::string PathOf(const SceneObject& object) { return object.Parent() ? PathOf(*object.Parent()) + "/" + object.Name() : object.Name(); }

Rect Inner(const Rect& text) { return {text.Min + Vec2{Tolerance, Tolerance}, text.Max - Vec2{Tolerance, Tolerance}}; }
bool Overlaps(const Rect& text, const Rect& other) { return Inner(text).Overlaps(other); }
bool Holds(const Rect& box, const Rect& text) { return box.Contains(Inner(text).Min) && box.Contains(Inner(text).Max); }
}

std::map<std::string, std::string> UnreadableTexts()
{
    std::map<const SceneObject*, Rect> boxes;
    std::map<std::string, std::string> unreadable;
    const auto add = [&](const SeenText& text, const std::string& why) { unreadable[text.Path] = why + ": " + text.Words->Text(); };
    std::vector<SeenText> texts;    // from the lowest
    for (const auto& control : SeenControls()) {
        const auto image = control.Object().Get<Image>();
        if (image && image->IsBox() && image->Tint().a * control.Tint.a > Transparent) {
            const Rect box = boxes[&control.Object()] = Around(control.ToScreen, control.Box->Bounds());
            std::erase_if(texts, [&](const auto& text) { return Holds(box, text.Place); });
            for (const auto& text : texts) {
                if (Overlaps(text.Place, box))
                    add(text, "under " + PathOf(control.Object()));
            }
        }
        const auto label = control.Object().Get<Label>();
        if (!label || label->Text().empty() || control.Tint.a <= Transparent)
            continue;
        const SeenText text{PathOf(control.Object()), label.Get(), Around(control.ToScreen, label->Written())};
        if (control.Clip && !control.Clip->Overlaps(text.Place))
            continue;
        if (!label->Fits())
            add(text, "too large");
        const SceneObject* ground = &control.Object();
        while (ground && !boxes.contains(ground))
            ground = ground->Parent();
        if (ground && !control.Clip && !Holds(boxes[ground], text.Place))
            add(text, "runs out of " + PathOf(*ground));
        for (const auto& other : texts) {
            if (Overlaps(text.Place, other.Place))
                add(text, "over " + other.Path);
        }
        texts.push_back(text);
    }
    return unreadable;
}
