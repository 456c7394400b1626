#include "game/frame/escape_manager.h"

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/interface/drop_down.h"
#include "engine/scene/scenes.h"

namespace Korvane {
namespace {
/// Closes an open drop-down list, which lies on top of everything else. Returns false if there is none.
bool TryCloseDropDown()
{
    for (const auto& dropDown : Scenes::FindAll<DropDown>()) {
        if (dropDown->IsOpen()) {
            dropDown->Close();
            return true;
        }
    }
    return false;
}
}

void EscapeManager::Register(const Component& owner, EscapeOrder order, std::function<bool()> isOpen, std::function<void()> close)
{
    std::erase_if(s_Receivers, [](const Receiver& receiver) { return !receiver.Owner; });
    const auto position = std::ranges::upper_bound(s_Receivers, order, {}, &Receiver::Order);
    s_Receivers.insert(position, {owner, order, std::move(isOpen), std::move(close)});
}

void EscapeManager::IgnoreBriefly()
{
    constexpr double IgnoredSeconds = 0.1;
    s_IgnoredUntil = Time::RealNow() + IgnoredSeconds;
}

/// When Escape is pressed, closes only what lies on top of the screen.
void EscapeManager::OnFrame()
{
    const bool isIgnored = Time::RealNow() < s_IgnoredUntil;    // the same press has just started or ended a pause
    if (!Input::WasPressed(Key::Escape) || isIgnored)
        return;
    const bool hasClosedDropDown = TryCloseDropDown();
    if (hasClosedDropDown)
        return;
    // The receivers are sorted: the first open one lies on top.
    const auto receiver = std::ranges::find_if(s_Receivers, [](const Receiver& each) { return each.Owner && each.IsOpen(); });
    if (receiver == s_Receivers.end())
        return;
    const auto close = receiver->Close;    // a copy, since the call may register receivers, which moves this one in memory
    close();
}
}
