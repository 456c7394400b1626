#pragma once

#include "engine/room/network_objects.h"
#include "game/frame/singletons.h"
#include "game/kinds/equipment.h"
#include "game/kinds/pooled_object.h"

#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Korvane {
/// Copies of one template, used again and again.
struct PoolGroup {
    std::string name;
    std::string targetTemplate{};    // empty: the one of the same name
    int defaultSize = 10;            // copies made when the battle begins
    int extendSize = 10;             // made whenever none is free

    std::vector<Ref<SceneObject>> objectList{};    // in the order of making, active or not
};

/// The battle's reusable objects. It is also where the room takes its objects from, so that a unit made for all players
/// comes from the group of its name on every machine.
class InGamePoolManager : public SceneManager<InGamePoolManager>, public NetworkPool {
public:
    /// The groups of this battle; the first of a name serves it. Those of all weapons come by themselves.
    std::vector<PoolGroup> m_PoolGroups;
    /// The group of a weapon has its short name.
    const std::string& GetWeaponPoolName(Equipment weapon) const;

    /// An object of the group, placed, hooked and active. An unknown group is an error.
    SceneObject& Get(std::string_view name, Vec2 position = {}, Turn rotation = {});
    /// Gives it back, now or after some game seconds; a later request replaces an earlier one.
    void Return(SceneObject& object) override;
    void Return(SceneObject& object, float seconds);
    /// Takes it away for all players after some game seconds, unless it comes back earlier.
    void DestroyFromNetworkAfter(SceneObject& object, float seconds);

private:
    struct Entry {
        IPooledObject* Hooks = nullptr;    // a component of the object, or none
        int ReturnCall = 0;                // a pending delayed call
        int DestroyCall = 0;
    };

    StartOrder WhenToStart() const override { return StartOrder::Pool; }
    void OnStart() override;
    void OnDisable() override;
    SceneObject& Take(std::string_view name, Vec2 position, Turn rotation) override;
    bool MayCreate(int player, std::string_view name) const override;
    bool MayGive(const SceneObject& object) const override;
    void AddWeaponGroups();
    void ExtendPool(PoolGroup& group, int count);
    PoolGroup& GetPoolGroup(std::string_view name);
    static SceneObject* GetAvailableFromPool(const PoolGroup& group);
    void CancelCalls(Entry& entry);

    std::unordered_map<const SceneObject*, Entry> m_Entries;
    std::map<std::string, size_t, std::less<>> m_GroupByName;
};
}
