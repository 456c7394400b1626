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
    const Backdrop* ParentBackdrop = nullptr;    // null if the component belongs to no backdrop
    float HazeAmount = 0;                        // of the component's sorting group
    bool IsVisible = true;    // a copy of `Visible::m_IsVisible`: most components are hidden, and asking each of them would take time
};

std::vector<Entry> g_Entries;
uint32_t g_NextDrawNumber = 1;    // for `m_DrawNumber` of visible components and sorting groups
bool g_AreSorted = true;

/// Returns a number that is higher for what is drawn later. `order` counts most, then `level`, `drawNumber` and `levelInGroup`.
uint64_t PackSortKey(DrawOrder order, int level, uint32_t drawNumber, int levelInGroup = 0)
{
    // -128 becomes 0, 127 becomes 255.
    const auto toByte = [](int number) { return static_cast<uint64_t>(std::clamp(number + 128, 0, 255)); };
    return static_cast<uint64_t>(order) << 56 | toByte(level) << 48 | uint64_t{drawNumber} << 8 | toByte(levelInGroup);
}

/// Returns the transform to the screen from a backdrop, or from the world if `backdrop` is null.
Affine ViewOf(const Backdrop* backdrop)
{
    const auto camera = Camera::Main();
    if (!camera)
        return Camera::DefaultToScreen();
    return backdrop ? camera->ToScreen(backdrop->m_Parallax) : camera->ToScreen();
}

void FillBackground(Canvas& canvas)
{
    constexpr float SharpCorners = 0;
    const auto camera = Camera::Main();
    if (camera && camera->m_Background)
        canvas.Box(camera->VisibleArea(), SharpCorners, *camera->m_Background);
}

bool IsShown(const Entry& entry)
{
    return entry.IsVisible && (entry.Component->Order() != DrawOrder::FarScenery || Detail::Chosen().HasFarScenery);
}

/// Sets the haze that is mixed into the colors of a component: the haze of its backdrop, or that of the place if it has no backdrop.
void SetHazeOf(const Entry& entry, Canvas& canvas)
{
    if (entry.ParentBackdrop)
        canvas.SetHaze(entry.ParentBackdrop->m_Haze, entry.ParentBackdrop->m_HazeAmount);
    else
        canvas.SetHaze(canvas.Light().HazeColor, entry.HazeAmount);
}
}

void Visible::SetVisible(bool visible)
{
    m_IsVisible = visible;
    if (IsListed())
        g_Entries[m_EntryIndex].IsVisible = visible;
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
        UpdateEntry();    // the component may belong to another sorting group or backdrop now
}

/// Updates the sort key, the haze and the backdrop in the component's entry. Called when `m_Order`, `m_Level` or a parent has changed.
void Visible::UpdateEntry() const
{
    const auto group = Object().GetInParents<SortingGroup>();
    const bool needsNumber = group && group->m_DrawNumber == SortingGroup::NoNumber;
    if (needsNumber)
        group->m_DrawNumber = g_NextDrawNumber++;    // newer groups are drawn over older ones
    auto& entry = g_Entries[m_EntryIndex];
    entry.SortKey = SortKeyIn(group.Get());
    entry.HazeAmount = group ? group->m_HazeAmount : 0;
    entry.ParentBackdrop = Object().GetInParents<Backdrop>().Get();
    g_AreSorted = false;
}

void Visible::OnEnable()
{
    m_DrawNumber = g_NextDrawNumber++;
    m_EntryIndex = g_Entries.size();
    g_Entries.push_back({.Component = this, .IsVisible = m_IsVisible});
    UpdateEntry();
}

void Visible::OnDisable()
{
    m_DrawNumber = NotListed;
    // The last entry takes the place of this component's entry.
    g_Entries.back().Component->m_EntryIndex = m_EntryIndex;
    g_Entries[m_EntryIndex] = g_Entries.back();
    g_Entries.pop_back();
    g_AreSorted = false;
}

/// Returns a number that is higher for components that are drawn later. A group is drawn as a whole; inside it, `m_Level` decides.
uint64_t Visible::SortKeyIn(const SortingGroup* group) const
{
    if (group)
        return PackSortKey(group->m_Order, group->m_Level, group->m_DrawNumber, m_Level);
    return PackSortKey(m_Order, m_Level, m_DrawNumber);
}

void Visible::SortEntries()
{
    const auto isDrawnBefore = [](const Entry& a, const Entry& b) {
        if (a.SortKey != b.SortKey)
            return a.SortKey < b.SortKey;
        return a.Component->m_DrawNumber < b.Component->m_DrawNumber;    // the older one first
    };
    std::sort(g_Entries.begin(), g_Entries.end(), isDrawnBefore);
    for (size_t i = 0; i < g_Entries.size(); ++i)
        g_Entries[i].Component->m_EntryIndex = i;
    g_AreSorted = true;
}

/// Fills the screen with the background color of the main camera, then draws all visible components from back to front.
void Visible::DrawAll(Canvas& canvas)
{
    if (!g_AreSorted)
        SortEntries();
    const Backdrop* currentBackdrop = nullptr;    // null: the view shows the world itself
    canvas.SetView(ViewOf(currentBackdrop));
    FillBackground(canvas);
    constexpr size_t PrefetchDistance = 8;    // components lie far apart in memory, so those to come are fetched in advance
    for (size_t i = 0; i < g_Entries.size(); ++i) {
        const auto& entry = g_Entries[i];
        __builtin_prefetch(g_Entries[std::min(i + PrefetchDistance, g_Entries.size() - 1)].Component);
        if (!IsShown(entry))
            continue;
        if (entry.ParentBackdrop != currentBackdrop) {
            currentBackdrop = entry.ParentBackdrop;
            canvas.SetView(ViewOf(currentBackdrop));
        }
        SetHazeOf(entry, canvas);
        const Visible& component = *entry.Component;
        // An error in one component is logged with the name of its class. The others are still drawn.
        const bool wasDrawn = RunOrLogError([&] { return component.ClassName(); }, [&] { component.Draw(canvas); });
        if (!wasDrawn) {    // the component may have changed these settings before the error
            canvas.SetView(ViewOf(currentBackdrop));
            canvas.SetGlowing(false);
        }
    }
    constexpr float NoHaze = 0;
    canvas.SetHaze({}, NoHaze);
}
