#include "engine/drawing/visible.h"

#include "engine/core/guard.h"
#include "engine/drawing/backdrop.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/detail.h"

#include <algorithm>
#include <vector>

namespace {
struct Entry {
    uint64_t Key = 0;
    Visible* Thing = nullptr;
    const Backdrop* Behind = nullptr;    // the layer that it belongs to, if any
    float Air = 0;                       // before its group
    bool IsVisible = true;               // known here too: most things are hidden, and asking each of them takes time
};

std::vector<Entry> g_Visible;
uint32_t g_NextSequence = 1;
bool g_IsSorted = true;
}

void Visible::SetVisible(bool visible)
{
    m_IsVisible = visible;
    if (m_Sequence != 0)    // it is in the list
        g_Visible[m_Place].IsVisible = visible;
}

void Visible::SetOrder(DrawOrder order, int level)
{
    m_Order = order;
    m_Level = level;
    if (m_Sequence != 0)    // it is in the list
        FindPlace();
}

/// Anew, since it may have moved to another body or layer.
void Visible::FindPlace() const
{
    const auto group = Object().GetInParents<SortingGroup>();
    auto& entry = g_Visible[m_Place];
    entry.Key = SortKey(group);
    entry.Air = group ? group->m_Air : 0;
    entry.Behind = Object().GetInParents<Backdrop>().Get();
    g_IsSorted = false;
}

void Visible::OnEnable()
{
    m_Sequence = g_NextSequence++;
    m_Place = g_Visible.size();
    g_Visible.push_back({.Thing = this, .IsVisible = m_IsVisible});
    FindPlace();
}

void Visible::OnDisable()
{
    m_Sequence = 0;
    g_Visible.back().Thing->m_Place = m_Place;
    g_Visible[m_Place] = g_Visible.back();    // the last one takes its place
    g_Visible.pop_back();
    g_IsSorted = false;
}

/// Order, then the group or the thing itself by its level and age, then the place inside the group.
uint64_t Visible::SortKey(const Ref<SortingGroup>& group) const
{
    const auto level = [](int value) { return static_cast<uint64_t>(std::clamp(value + 128, 0, 255)); };
    const uint64_t order = static_cast<uint64_t>(group ? group->m_Order : m_Order);
    if (!group)
        return order << 56 | level(m_Level) << 48 | uint64_t{m_Sequence} << 8;
    if (group->m_Number == 0)
        group->m_Number = g_NextSequence++;
    return order << 56 | level(group->m_Level) << 48 | uint64_t{group->m_Number} << 8 | level(m_Level);
}

void Visible::DrawAll(Canvas& canvas)
{
    if (!g_IsSorted) {
        // Equals are ordered by their age, so that a picture never depends on who left the list.
        std::sort(g_Visible.begin(), g_Visible.end(), [](const Entry& a, const Entry& b) {
            return a.Key != b.Key ? a.Key < b.Key : a.Thing->m_Sequence < b.Thing->m_Sequence;
        });
        for (size_t i = 0; i < g_Visible.size(); ++i)
            g_Visible[i].Thing->m_Place = i;
    }
    g_IsSorted = true;
    const auto camera = Camera::Main();
    const Affine view = camera ? camera->ToScreen() : Camera::DefaultView();
    const auto viewOf = [&](const Backdrop* layer) { return layer && camera ? camera->ToScreen(layer->m_Distance) : view; };
    const Backdrop* behind = nullptr;
    canvas.SetView(view);
    if (camera && camera->m_Background)
        canvas.Box(camera->View(), 0, *camera->m_Background);
    constexpr size_t Ahead = 8;    // things lie far apart in memory: those that follow are on their way meanwhile
    for (size_t i = 0; i < g_Visible.size(); ++i) {
        const auto& [key, thing, backdrop, air, isVisible] = g_Visible[i];
        __builtin_prefetch(g_Visible[std::min(i + Ahead, g_Visible.size() - 1)].Thing);
        if (!isVisible || !thing->IsEnabled() || (thing->m_Order == DrawOrder::FarScenery && !Detail::Chosen().HasFarLand))
            continue;
        if (backdrop != behind) {
            behind = backdrop;
            canvas.SetView(viewOf(behind));
        }
        if (behind)
            canvas.SetHaze(behind->m_Haze, behind->m_HazeAmount);
        else
            canvas.SetHaze(canvas.Light().Air, air);
        if (!Guarded([&] { return thing->ClassName(); }, [&] { thing->Draw(canvas); })) {    // the next one is drawn as ever
            canvas.SetView(viewOf(behind));
            canvas.SetGlowing(false);
        }
    }
    canvas.SetHaze({}, 0);
}
