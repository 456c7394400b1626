#include "game/scenery/mission_zones.h"

#include "game/player/interactor.h"
#include "game/scenery/event_trigger.h"

namespace Korvane {
void MissionZones::OnCreate()
{
    ReceiveOnMaster("ReportZone", &MissionZones::ReportZone, From::Anyone);
    Receive("CloseZone", &MissionZones::CloseZone, From::Master);
}

/// Adds a zone. When a player enters it, the master gets a report and calls `onEntered`, but only once.
void MissionZones::AddZone(ColliderTrigger& zone, std::function<void()> onEntered)
{
    const int index = static_cast<int>(m_Zones.size());
    zone.m_DestroyOnTriggered = false;    // `CloseZone` destroys it, after the master has accepted the report
    zone.OnTriggered().Add(this, [this, index] { Send("ReportZone", To::Master, index); });
    m_Zones.push_back({zone, std::move(onEntered)});
}

/// Returns null if there is no such zone: another machine may send any index.
MissionZones::Zone* MissionZones::FindZone(int index)
{
    const bool exists = index >= 0 && index < std::ssize(m_Zones);
    return exists ? &m_Zones[static_cast<size_t>(index)] : nullptr;
}

/// Runs on the master when a player reports to have entered a zone. Only the first report has an effect.
void MissionZones::ReportZone(int index)
{
    auto* zone = FindZone(index);
    if (!zone || zone->IsEntered || !zone->Trigger)
        return;
    if (!IsInReach(Caller(), zone->Trigger->Object().Position()))
        return;    // the player is dead or not near the zone, so the report is wrong
    zone->IsEntered = true;
    Start(CoHandleEntry(index));
}

/// Waits until the zone is active on the master, too: it may have been activated earlier on the machine of the player who entered it.
Routine MissionZones::CoHandleEntry(int index)
{
    co_await Until([this, index] { return FindZone(index)->Trigger->Object().IsActive(); });
    Send("CloseZone", To::All, index);
    FindZone(index)->OnEntered();
}

void MissionZones::CloseZone(int index)
{
    const auto* zone = FindZone(index);
    if (zone && zone->Trigger)
        zone->Trigger->Object().Destroy();
}
}
