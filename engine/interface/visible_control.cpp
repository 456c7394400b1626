#include "engine/interface/visible_control.h"

#include "engine/interface/layout.h"
#include "engine/interface/screen_layer.h"
#include "engine/interface/scroll_view.h"

#include <utility>

namespace {
constexpr Color DisabledTint{0.6f, 0.6f, 0.6f, 0.85f};

/// What a control passes on to its child controls.
struct Inherited {
    std::optional<Rect> Clip{};
    Color Tint;
    bool IsInteractable = true;
    bool BlocksTouches = true;
    bool SkipsClipped = false;    // leaves out children that lie outside of `Clip`
};

/// Lays out the controls of one screen layer and collects them.
class ControlCollector {
public:
    void Visit(Area& area, Inherited inherited)
    {
        const SceneObject& object = area.Object();
        const Affine& toScreen = object.ToWorld();
        const Rect bounds = TransformedBounds(toScreen, area.Bounds());
        if (inherited.SkipsClipped && !bounds.Overlaps(*inherited.Clip))
            return;
        if (inherited.IsInteractable && !area.IsInteractable()) {    // the children inherit the tint, so they aren't dimmed again
            inherited.IsInteractable = false;
            inherited.Tint = inherited.Tint * DisabledTint;
        }
        inherited.Tint = inherited.Tint * area.MotionTint();
        inherited.Tint.a *= area.Alpha();
        inherited.BlocksTouches &= area.BlocksTouches();
        m_Controls.push_back({area, toScreen, inherited.Clip, inherited.Tint, inherited.IsInteractable, inherited.BlocksTouches});

        area.LayOutChildren();
        if (object.Get<ScrollView>())
            inherited.Clip = bounds.Intersection(inherited.Clip.value_or(bounds));
        // Rows that are scrolled out of view are left out with everything in them. This saves time in long lists.
        inherited.SkipsClipped = inherited.Clip && object.Get<Layout>();
        VisitChildren(object, inherited);
    }

    std::vector<VisibleControl> Take()
    {
        // Controls with `IsOnTop` are drawn last. One of them may contain further ones, so the list may grow.
        for (size_t i = 0; i < m_OnTop.size(); ++i) {
            auto [area, inherited] = m_OnTop[i];
            inherited.Clip.reset();
            inherited.SkipsClipped = false;
            Visit(*area, inherited);
        }
        m_OnTop.clear();
        return std::move(m_Controls);
    }

private:
    void VisitChildren(const SceneObject& object, const Inherited& inherited)
    {
        for (const auto& child : object.Children()) {
            if (!child->IsActive() || child->IsDestroyPending())
                continue;
            const auto area = child->Get<Area>();
            if (!area)    // the object is no control, but its children may be
                VisitChildren(*child, inherited);
            else if (area->IsOnTop())
                m_OnTop.emplace_back(area.Get(), inherited);
            else
                Visit(*area, inherited);
        }
    }

    std::vector<VisibleControl> m_Controls;
    std::vector<std::pair<Area*, Inherited>> m_OnTop;
};
}

bool VisibleControl::Contains(Vec2 screenPoint) const
{
    const bool isClipped = Clip && !Clip->Contains(screenPoint);
    return !isClipped && Box->Bounds().Contains(Object().ToLocal(screenPoint));
}

/// Lays out all screen layers. Returns their controls in the order in which they are drawn, the frontmost last.
std::vector<VisibleControl> LayOutVisibleControls()
{
    std::vector<VisibleControl> all;
    for (const auto& layer : ScreenLayer::All()) {
        layer->FitToWindow();
        ControlCollector collector;
        collector.Visit(*layer, {});    // `{}`: a layer inherits no tint or clipping from other controls
        const auto controls = collector.Take();
        all.insert(all.end(), controls.begin(), controls.end());
    }
    return all;
}
