#pragma once

#include "engine/room/network_component.h"

#include <functional>
#include <vector>

namespace Korvane {
class ColliderTrigger;

/// The zones that the players of a mission have to reach. When a player enters a zone, the master gets a report. It then calls
/// the zone's function, once, and removes the zone on all machines.
class MissionZones : public NetworkComponent {
public:
    /// Adds a zone. Every machine must add the same zones in the same order, because messages contain their indices. `onEntered` is only
    /// called on the master.
    void AddZone(ColliderTrigger& zone, std::function<void()> onEntered);

private:
    struct Zone {
        Ref<ColliderTrigger> Trigger;
        std::function<void()> OnEntered;
        bool IsEntered = false;
    };

    void OnCreate() override;
    void ReportZone(int index);
    Routine CoHandleEntry(int index);
    void CloseZone(int index);
    Zone* FindZone(int index);

    std::vector<Zone> m_Zones;
};
}
