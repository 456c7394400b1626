#include "game/scenery/aircraft.h"

#include "engine/motion/animator.h"

namespace Korvane {
namespace {
constexpr float TakeOffSeconds = 7;    // until the aircraft is out of sight
}

/// Shows the aircraft and lets it land at this position within `seconds`.
Routine Aircraft::CoLand(Ref<Animator> aircraft, Vec2 position, float seconds)
{
    aircraft->Object().Parent()->SetPosition(position);    // where the animation ends
    aircraft->Object().SetActive(true);
    aircraft->SetSpeed(aircraft->ClipLength("Landing") / seconds);    // the animation then takes `seconds`
    aircraft->Play("Landing");
    co_await Seconds(seconds);
    aircraft->SetSpeed(1);
}

Routine Aircraft::CoLeave(Ref<Animator> aircraft)
{
    aircraft->Play("TakeOff");
    co_await Seconds(TakeOffSeconds);
    aircraft->Object().SetActive(false);
}
}
