#include "game/scenery/mission_zones.h"

#include "game/player/interactor.h"
#include "game/scenery/event_trigger.h"

namespace Korvane {
void MissionZones::OnCreate()
{
    ReceiveOnMaster("ReportZone", &MissionZones::ReportZone, From::Anyone);
    Receive("CloseZone", &MissionZones::CloseZone, From::Master);
}

void MissionZones::Watch(ColliderTrigger& zone, std::function<void()> onEntered)
{
    const int number = static_cast<int>(m_Zones.size());
    zone.m_DestroyOnTriggered = false;    // it stays until the master has heard of it
    zone.OnTriggered().Add(this, [this, number] { Send("ReportZone", To::Master, number); });
    m_Zones.push_back({zone, std::move(onEntered)});
}

void MissionZones::ReportZone(int number)
{
    if (number < 0 || number >= std::ssize(m_Zones))
        return;
    auto& zone = m_Zones[static_cast<size_t>(number)];
    if (zone.IsServed || !zone.Trigger || !IsInReach(Caller(), zone.Trigger->Object().Position()))
        return;
    zone.IsServed = true;
    Start(CoServe(static_cast<size_t>(number)));
}

/// A zone that appears during the match may do so a moment earlier for somebody else.
Routine MissionZones::CoServe(size_t number)
{
    co_await Until([this, number] { return m_Zones[number].Trigger->Object().IsActive(); });
    Send("CloseZone", To::All, static_cast<int>(number));
    m_Zones[number].OnEntered();
}

void MissionZones::CloseZone(int number)
{
    if (number >= 0 && number < std::ssize(m_Zones) && m_Zones[static_cast<size_t>(number)].Trigger)
        m_Zones[static_cast<size_t>(number)].Trigger->Object().Destroy();
}
}
