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
    uint64_t SortKey = 0;
    Visible* Component = nullptr;
    const Backdrop* Layer = nullptr;    // the distant layer to which the component belongs; null: it belongs to none
    float HazeAmount = 0;               // that of its sorting group
    bool IsVisible = true;              // a copy: most components are hidden, and asking each of them would take time
};

std::vector<Entry> g_Entries;
uint32_t g_NextSequence = 1;    // for visible components and sorting groups
bool g_AreSorted = true;
}

void Visible::SetVisible(bool visible)
{
    m_IsVisible = visible;
    if (IsListed())
        g_Entries[m_Index].IsVisible = visible;
}

void Visible::SetOrder(DrawOrder order, int level)
{
    m_Order = order;
    m_Level = level;
    if (IsListed())
        UpdateEntry();
}

void Visible::OnParentChanged()
{
    if (IsListed())
        UpdateEntry();    // it may belong to another sorting group or backdrop now
}

/// Updates everything in the component's entry that depends on its order, level and parents.
void Visible::UpdateEntry() const
{
    const auto group = Object().GetInParents<SortingGroup>();
    if (group && group->m_Number == 0)    // the group gets its number when its first component appears
        group->m_Number = g_NextSequence++;
    auto& entry = g_Entries[m_Index];
    entry.SortKey = SortKeyIn(group.Get());
    entry.HazeAmount = group ? group->m_HazeAmount : 0;
    entry.Layer = Object().GetInParents<Backdrop>().Get();
    g_AreSorted = false;
}

void Visible::OnEnable()
{
    m_Sequence = g_NextSequence++;
    m_Index = g_Entries.size();
    g_Entries.push_back({.Component = this, .IsVisible = m_IsVisible});
    UpdateEntry();
}

void Visible::OnDisable()
{
    m_Sequence = 0;    // no longer listed
    // The last entry takes the place of this one.
    g_Entries.back().Component->m_Index = m_Index;
    g_Entries[m_Index] = g_Entries.back();
    g_Entries.pop_back();
    g_AreSorted = false;
}

/// Returns a number that is higher for components that are drawn later. From the highest byte, it consists of the `DrawOrder`, the
/// level and the sequence number. In a group, these are the group's, and the lowest byte is the component's own level.
uint64_t Visible::SortKeyIn(const SortingGroup* group) const
{
    // Levels lie between -128 and 127.
    const auto toByte = [](int level) { return static_cast<uint64_t>(std::clamp(level + 128, 0, 255)); };
    const auto order = static_cast<uint64_t>(group ? group->m_Order : m_Order);
    if (!group)
        return order << 56 | toByte(m_Level) << 48 | uint64_t{m_Sequence} << 8;
    return order << 56 | toByte(group->m_Level) << 48 | uint64_t{group->m_Number} << 8 | toByte(m_Level);
}

void Visible::SortEntries()
{
    // `OnDisable` changes the order of the entries. So those with equal keys need a fixed order, too: older components come first.
    std::sort(g_Entries.begin(), g_Entries.end(), [](const Entry& a, const Entry& b) {
        return a.SortKey != b.SortKey ? a.SortKey < b.SortKey : a.Component->m_Sequence < b.Component->m_Sequence;
    });
    for (size_t i = 0; i < g_Entries.size(); ++i)
        g_Entries[i].Component->m_Index = i;
    g_AreSorted = true;
}

/// Draws the background of the main camera, then all visible components from back to front.
void Visible::DrawAll(Canvas& canvas)
{
    if (!g_AreSorted)
        SortEntries();
    const auto camera = Camera::Main();
    const auto viewOf = [&](const Backdrop* layer) {
        if (!camera)
            return Camera::DefaultToScreen();
        return layer ? camera->ToScreen(layer->m_Distance) : camera->ToScreen();
    };
    const Backdrop* currentLayer = nullptr;
    canvas.SetView(viewOf(currentLayer));
    constexpr float SharpCorners = 0;
    if (camera && camera->m_Background)
        canvas.Box(camera->VisibleArea(), SharpCorners, *camera->m_Background);
    constexpr size_t PrefetchDistance = 8;    // components lie far apart in memory, so those to come are fetched in advance
    for (size_t i = 0; i < g_Entries.size(); ++i) {
        const auto& entry = g_Entries[i];
        const auto& component = *entry.Component;
        __builtin_prefetch(g_Entries[std::min(i + PrefetchDistance, g_Entries.size() - 1)].Component);
        if (!entry.IsVisible || !component.IsEnabled())
            continue;
        if (component.m_Order == DrawOrder::FarScenery && !Detail::Chosen().HasFarScenery)
            continue;
        if (entry.Layer != currentLayer) {
            currentLayer = entry.Layer;
            canvas.SetView(viewOf(currentLayer));
        }
        if (currentLayer)
            canvas.SetHaze(currentLayer->m_Haze, currentLayer->m_HazeAmount);
        else
            canvas.SetHaze(canvas.Light().HazeColor, entry.HazeAmount);
        // `TryRun` logs an error instead of passing it on, so that the other components are still drawn.
        const bool wasDrawn = TryRun([&] { return component.ClassName(); }, [&] { component.Draw(canvas); });
        if (!wasDrawn) {
            // An error may leave the canvas in any state, which must not spoil the next component.
            canvas.SetView(viewOf(currentLayer));
            canvas.SetGlowing(false);
        }
    }
    canvas.SetHaze({}, 0);
}
