#include "engine/interface/seen.h"

#include "engine/interface/layout.h"
#include "engine/interface/screen_layer.h"
#include "engine/interface/scroll_view.h"

#include <utility>

namespace {
constexpr Color Off{0.6f, 0.6f, 0.6f, 0.85f};

/// What the controls above pass on to those below.
struct Above {
    std::optional<Rect> Clip{};
    Color Tint;
    bool IsInteractable = true;
    bool BlocksTouches = true;
    bool SkipsUnseen = false;    // rows of a scrolled list
};

class Walk {
public:
    void Visit(Area& area, Above above)
    {
        const SceneObject& object = area.Object();
        const Affine& map = object.ToWorld();
        const Rect bounds = Around(map, area.Bounds());
        if (above.SkipsUnseen && !bounds.Overlaps(*above.Clip))
            return;
        if (!area.IsInteractable() && std::exchange(above.IsInteractable, false))
            above.Tint = above.Tint * Off;
        above.Tint = above.Tint * area.MotionTint();
        above.Tint.a *= area.Alpha();
        above.BlocksTouches &= area.BlocksTouches();
        m_Seen.push_back({area, map, above.Clip, above.Tint, above.IsInteractable, above.BlocksTouches});

        area.LayOutChildren();
        if (object.Get<ScrollView>())
            above.Clip = bounds.Cut(above.Clip.value_or(bounds));
        above.SkipsUnseen = above.Clip && object.Get<Layout>();
        VisitBelow(object, above);
    }

    std::vector<SeenControl> Take()
    {
        for (size_t i = 0; i < m_OnTop.size(); ++i) {    // one of them may hold another
            auto [area, above] = m_OnTop[i];
            above.Clip.reset();
            above.SkipsUnseen = false;
            Visit(*area, above);
        }
        m_OnTop.clear();
        return std::move(m_Seen);
    }

private:
    void VisitBelow(const SceneObject& object, const Above& above)
    {
        for (const auto& child : object.Children()) {
            if (!child->IsActive() || child->IsDoomed())
                continue;
            const auto area = child->Get<Area>();
            if (!area)
                VisitBelow(*child, above);
            else if (area->IsOnTop())
                m_OnTop.emplace_back(area.Get(), above);
            else
                Visit(*area, above);
        }
    }

    std::vector<SeenControl> m_Seen;
    std::vector<std::pair<Area*, Above>> m_OnTop;
};
}

bool SeenControl::Covers(Vec2 point) const { return (!Clip || Clip->Contains(point)) && Box->Bounds().Contains(Object().ToLocal(point)); }

std::vector<SeenControl> SeenControls()
{
    std::vector<SeenControl> all;
    for (const auto& layer : ScreenLayer::All()) {
        layer->FillWindow();
        Walk walk;
        walk.Visit(*layer, {});
        const auto seen = walk.Take();
        all.insert(all.end(), seen.begin(), seen.end());
    }
    return all;
}
