#include "game/battle/in_game_pool_manager.h"

#include "engine/room/room_client.h"
#include "game/weapons/weapon_table.h"

#include <algorithm>

namespace Korvane {
void InGamePoolManager::OnStart()
{
    NetworkObjects::SetPool(this);
    AddWeaponGroups();
    for (auto& group : m_PoolGroups) {
        m_GroupByName.emplace(group.name, static_cast<size_t>(&group - m_PoolGroups.data()));
        ExtendPool(group, group.defaultSize);
    }
}

void InGamePoolManager::AddWeaponGroups()
{
    for (const auto& weapon : Weapon::WeaponTable::Instance().Rows())
        m_PoolGroups.push_back({weapon.m_WeaponName, EnumName(weapon.m_EquipmentType), 0, 1});    // made when somebody first carries it
}

const std::string& InGamePoolManager::GetWeaponPoolName(Equipment weapon) const
{
    return Weapon::WeaponTable::Instance().Named(EnumName(weapon)).m_WeaponName;
}

void InGamePoolManager::OnDisable() { NetworkObjects::SetPool(nullptr); }

void InGamePoolManager::ExtendPool(PoolGroup& group, int count)
{
    const auto& from = Template::Named(group.targetTemplate.empty() ? group.name : group.targetTemplate);
    for (int i = 0; i < count; ++i) {
        auto& copy = CreateInactive(from);
        auto& entry = m_Entries[&copy];
        if (const auto hooks = copy.Get<IPooledObject>()) {
            entry.Hooks = hooks.Get();
            entry.Hooks->OnPooledObjectInstantiated();
        }
        group.objectList.emplace_back(copy);
    }
}

PoolGroup& InGamePoolManager::GetPoolGroup(std::string_view name)
{
    const auto group = m_GroupByName.find(name);
    if (group == m_GroupByName.end())
        throw Error("Can't find PoolGroup named " + std::string(name));
    return m_PoolGroups[group->second];
}

/// Free means that the object's own flag is off, whatever its parent does.
SceneObject* InGamePoolManager::GetAvailableFromPool(const PoolGroup& group)
{
    for (const auto& object : group.objectList) {
        if (object && !object->IsSelfActive())
            return object.Get();
    }
    return nullptr;
}

SceneObject& InGamePoolManager::Take(std::string_view name, Vec2 position, Turn rotation)
{
    auto& group = GetPoolGroup(name);
    SceneObject* object = GetAvailableFromPool(group);
    if (!object) {
        ExtendPool(group, std::max(group.extendSize, 1));
        object = GetAvailableFromPool(group);
    }
    object->SetPosition(position);
    object->SetRotation(rotation);
    if (auto* hooks = m_Entries[object].Hooks)
        hooks->OnPooledObjectBeforeActive();
    return *object;
}

/// Friends bring their soldier and what he holds. All else in a battle is the master's.
bool InGamePoolManager::MayCreate(int player, std::string_view name) const
{
    constexpr int MostWeapons = 200;    // of one player: each of his lives leaves one on the ground
    if (player == RoomClient::Main().MasterNumber())
        return true;
    const bool isWeapon = std::ranges::count(Weapon::WeaponTable::Instance().Rows(), name, &Weapon::WeaponData::m_WeaponName) > 0;
    const auto known = NetworkIdentity::All();
    const auto count = std::ranges::count_if(known, [&](const auto& identity) {
        return identity && RoomClient::IssuerOf(identity->Id()) == player && (isWeapon || identity->Object().Name() == name);
    });
    return isWeapon ? count <= MostWeapons : name == "Player" && count == 0;
}

/// Else the host would steer two soldiers, and one would stay when his player has left.
bool InGamePoolManager::MayGive(const SceneObject& object) const { return object.Name() != "Player"; }

SceneObject& InGamePoolManager::Get(std::string_view name, Vec2 position, Turn rotation)
{
    auto& object = Take(name, position, rotation);
    object.SetActive(true);
    if (auto* hooks = m_Entries[&object].Hooks)
        hooks->OnPooledObjectAfterActive();
    return object;
}

void InGamePoolManager::Return(SceneObject& object)
{
    object.SetParent(nullptr);
    object.SetActive(false);
    const auto entry = m_Entries.find(&object);
    if (entry == m_Entries.end())
        return;
    // A pending removal belongs to the life that ends here; it must not hit the next one.
    CancelCalls(entry->second);
    if (entry->second.Hooks)
        entry->second.Hooks->OnPooledObjectReturn();
}

void InGamePoolManager::Return(SceneObject& object, float seconds)
{
    auto& entry = m_Entries[&object];
    CancelCall(entry.ReturnCall);
    entry.ReturnCall = CallLater(seconds, [this, object = Ref(object)] {
        if (object)
            Return(*object);
    });
}

void InGamePoolManager::DestroyFromNetworkAfter(SceneObject& object, float seconds)
{
    auto& entry = m_Entries[&object];
    CancelCall(entry.DestroyCall);
    entry.DestroyCall = CallLater(seconds, [object = Ref(object)] {
        if (object)
            NetworkObjects::Destroy(*object);
    });
}

void InGamePoolManager::CancelCalls(Entry& entry)
{
    CancelCall(std::exchange(entry.ReturnCall, 0));
    CancelCall(std::exchange(entry.DestroyCall, 0));
}
}
