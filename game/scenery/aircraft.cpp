#include "game/scenery/aircraft.h"

#include "engine/motion/animator.h"

namespace Korvane {
namespace {
constexpr float LeavingSeconds = 7;
}

Routine Aircraft::CoLand(Ref<Animator> aircraft, Vec2 place, float seconds)
{
    aircraft->Object().Parent()->SetPosition(place);
    aircraft->Object().SetActive(true);
    aircraft->SetSpeed(aircraft->ClipLength("Landing") / seconds);
    aircraft->Play("Landing");
    co_await Seconds(seconds);
    aircraft->SetSpeed(1);
}

Routine Aircraft::CoLeave(Ref<Animator> aircraft)
{
    aircraft->Play("TakeOff");
    co_await Seconds(LeavingSeconds);
    aircraft->Object().SetActive(false);
}
}
