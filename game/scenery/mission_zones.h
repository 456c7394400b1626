#pragma once

#include "engine/room/network_component.h"

#include <functional>
#include <vector>

namespace Korvane {
class ColliderTrigger;

/// The zones along a mission's way. Each is served once a match, whoever comes into it first: his machine reports it, and the
/// master acts. Then the zone is gone for everybody.
class MissionZones : public NetworkComponent {
public:
    /// In the same order on every machine. `onEntered` runs on the master.
    void Watch(ColliderTrigger& zone, std::function<void()> onEntered);

private:
    struct Zone {
        Ref<ColliderTrigger> Trigger;
        std::function<void()> OnEntered;
        bool IsServed = false;
    };

    void OnCreate() override;
    void ReportZone(int number);
    Routine CoServe(size_t number);
    void CloseZone(int number);

    std::vector<Zone> m_Zones;
};
}
