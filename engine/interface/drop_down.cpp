#include "engine/interface/drop_down.h"

#include "engine/interface/area.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/interface/pointer_relay.h"

namespace {
constexpr float Gap = 8;    // units between the control and its list
}

void DropDown::OnCreate()
{
    List().SetActive(false);
    List().GetOrAdd<PointerRelay>()->OnDown().Add(this, [this](const Pointer&) { Close(); });
    SetSilently(m_Index);    // shows the chosen option
}

void DropDown::SetOptions(std::vector<Option> options)
{
    Close();
    m_Options = std::move(options);
    SetSilently(m_Index);
}

void DropDown::SetSilently(int index)
{
    m_Index = std::clamp(index, 0, std::max(0, static_cast<int>(m_Options.size()) - 1));
    ShowOption(Object().Child("Chosen"), m_Options.empty() ? Option{} : m_Options[static_cast<size_t>(m_Index)]);
}

void DropDown::SetIndex(int index)
{
    const int old = m_Index;
    SetSilently(index);
    if (m_Index != old)
        m_OnChanged.Raise(m_Index);
}

void DropDown::ShowOption(SceneObject& parent, const Option& option)
{
    parent.Child("Caption").Get<Label>()->SetText(option.Text);
    auto& icon = parent.Child("Icon");
    icon.SetActive(!option.Icon.IsNone());
    icon.Get<Image>()->SetPicture(option.Icon);
}

bool DropDown::IsOpen() const { return List().IsSelfActive(); }

void DropDown::OnPointerUp(const Pointer& pointer)
{
    if (pointer.IsClick)
        Open();
}

/// Shows the list, with a row for each option. A click on a row closes the list and chooses the option.
void DropDown::Open()
{
    if (IsOpen() || m_Options.empty())
        return;
    auto& rows = List().Child("Rows");
    for (size_t i = 0; i < m_Options.size(); ++i) {
        auto& row = m_MakeRow(rows);    // a new child of `rows`
        ShowOption(row, m_Options[i]);
        row.Get<Button>()->OnClick().Add(this, [this, i] {
            Close();
            SetIndex(static_cast<int>(i));
        });
    }
    List().SetActive(true);
    PlaceRows();
}

/// Places the list below the control, or above it if there isn't enough room below.
void DropDown::PlaceRows()
{
    const auto rows = List().Child("Rows").Get<Area>();
    const Vec2 controlSize = Get<Area>()->Size();
    const float height = rows->WantedSize(controlSize.x).y;         // of all rows together, if they are as wide as the control
    const float distance = controlSize.y / 2 + Gap + height / 2;    // between the middles of the control and its list
    // On the screen, whose lower edge is at y = 0.
    const float bottomIfBelow = Object().ToWorld({0, -distance - height / 2}).y;
    const bool fitsBelow = bottomIfBelow >= 0;
    rows->SetPlacement({Anchor::Middle, {0, fitsBelow ? -distance : distance}, {controlSize.x, height}});
}

void DropDown::Close()
{
    if (!IsOpen())
        return;
    List().SetActive(false);
    for (const auto& row : List().Child("Rows").Children())
        row->Destroy();
}
