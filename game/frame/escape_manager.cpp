#include "game/frame/escape_manager.h"

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/interface/drop_down.h"
#include "engine/scene/scenes.h"

namespace Korvane {
namespace {
/// Of a drop-down, which lies over everything else.
bool CloseList()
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
    const auto place = std::ranges::upper_bound(s_Receivers, order, {}, &Receiver::Order);
    s_Receivers.insert(place, {owner, order, std::move(isOpen), std::move(close)});
}

void EscapeManager::Rest()
{
    constexpr double RestSeconds = 0.1;
    s_RestsUntil = Time::RealNow() + RestSeconds;
}

void EscapeManager::OnFrame()
{
    if (!Input::WasPressed(Key::Escape) || Time::RealNow() < s_RestsUntil || CloseList())
        return;
    const auto receiver = std::ranges::find_if(s_Receivers, [](const Receiver& known) { return known.Owner && known.IsOpen(); });
    if (receiver != s_Receivers.end())
        std::function(receiver->Close)();    // a copy: what closes may register the next
}
}
