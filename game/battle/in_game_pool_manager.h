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
/// Reusable objects that were created from one template.
struct PoolGroup {
    std::string name;
    std::string targetTemplate{};    // empty: the template has the name of the group
    int defaultSize = 10;            // number of objects created at the start of the battle
    int extendSize = 10;             // number of objects created whenever no inactive object is left

    std::vector<Ref<SceneObject>> objectList{};    // active ones are in use
};

/// Manages the reusable objects of the battle. `NetworkObjects` uses it, too: an object that is created for all players comes from the
/// group of the same name on each machine.
class InGamePoolManager : public SceneManager<InGamePoolManager>, public NetworkPool {
public:
    /// The groups of this battle. If several have the same name, only the first one is used. Groups for all weapons are added on start.
    std::vector<PoolGroup> m_PoolGroups;
    const std::string& GetWeaponPoolName(Equipment weapon) const;

    /// Takes an object from the group of this name and activates it at this position. Throws an error if there is no such group.
    SceneObject& Get(std::string_view name, Vec2 position = {}, Turn rotation = {});
    /// Deactivates an object, now or after `seconds` of game time. Then it can be used again. A new delay replaces the previous one.
    void Return(SceneObject& object) override;
    void Return(SceneObject& object, float seconds);
    /// Removes the object on all machines after `seconds` of game time. Returning it earlier cancels this.
    void DestroyFromNetworkAfter(SceneObject& object, float seconds);

private:
    struct Entry {
        IPooledObject* Hooks = nullptr;    // the component with the callbacks, or null
        // For `CancelCall`: the delayed calls that haven't run yet; 0: none.
        int ReturnCall = 0;
        int DestroyCall = 0;
    };

    StartOrder GetStartOrder() const override { return StartOrder::Pool; }
    void OnStart() override;
    void OnDisable() override;
    SceneObject& Take(std::string_view name, Vec2 position, Turn rotation) override;
    bool MayCreate(int player, std::string_view name) const override;
    bool MayHandToMaster(const SceneObject& object) const override;
    void AddWeaponGroups();
    void ExtendPool(PoolGroup& group, int count);
    PoolGroup& GetPoolGroup(std::string_view name);
    static SceneObject* GetAvailableFromPool(const PoolGroup& group);
    void CancelCalls(Entry& entry);

    std::unordered_map<const SceneObject*, Entry> m_Entries;
    std::map<std::string, size_t, std::less<>> m_GroupByName;
};
}
