#include "game/battle/in_game_pool_manager.h"

#include "engine/room/room_client.h"
#include "game/weapons/weapon_table.h"

#include <algorithm>

namespace Korvane {
void InGamePoolManager::OnStart()
{
    NetworkObjects::SetPool(this);
    AddWeaponGroups();
    for (size_t i = 0; i < m_PoolGroups.size(); ++i) {
        auto& group = m_PoolGroups[i];
        const bool isFirstOfItsName = m_GroupByName.emplace(group.name, i).second;
        if (isFirstOfItsName)    // a level may repeat a group that all battles have; the repetition is never used
            ExtendPool(group, group.defaultSize);
    }
}

void InGamePoolManager::AddWeaponGroups()
{
    // Weapons are only created when they are needed.
    for (const auto& weapon : Weapon::WeaponTable::Instance().Rows()) {
        m_PoolGroups.push_back(
            {.name = weapon.m_WeaponName, .targetTemplate = EnumName(weapon.m_EquipmentType), .defaultSize = 0, .extendSize = 1});
    }
}

const std::string& InGamePoolManager::GetWeaponPoolName(Equipment weapon) const
{
    return Weapon::WeaponTable::Instance().Named(EnumName(weapon)).m_WeaponName;
}

void InGamePoolManager::OnDisable() { NetworkObjects::SetPool(nullptr); }

/// Adds `count` inactive objects to the group.
void InGamePoolManager::ExtendPool(PoolGroup& group, int count)
{
    const std::string& templateName = group.targetTemplate.empty() ? group.name : group.targetTemplate;
    const auto& objectTemplate = Template::Named(templateName);
    for (int i = 0; i < count; ++i) {
        auto& object = CreateInactive(objectTemplate);
        auto& entry = m_Entries[&object];
        if (const auto hooks = object.Get<IPooledObject>()) {
            entry.Hooks = hooks.Get();
            entry.Hooks->OnPooledObjectInstantiated();
        }
        group.objectList.emplace_back(object);
    }
}

PoolGroup& InGamePoolManager::GetPoolGroup(std::string_view name)
{
    const auto group = m_GroupByName.find(name);
    if (group == m_GroupByName.end())
        throw Error("Can't find PoolGroup named " + std::string(name));
    return m_PoolGroups[group->second];
}

/// Returns an object that isn't in use, or null. Objects in use are active themselves, even if their parent is hidden at the moment.
SceneObject* InGamePoolManager::GetAvailableFromPool(const PoolGroup& group)
{
    for (const auto& object : group.objectList) {
        if (object && !object->IsSelfActive())
            return object.Get();
    }
    return nullptr;
}

/// Returns an inactive object at this position. The caller activates it.
SceneObject& InGamePoolManager::Take(std::string_view name, Vec2 position, Turn rotation)
{
    auto& group = GetPoolGroup(name);
    SceneObject* object = GetAvailableFromPool(group);
    if (!object) {
        ExtendPool(group, std::max(group.extendSize, 1));
        object = GetAvailableFromPool(group);    // one of the new objects
    }
    object->SetPosition(position);
    object->SetRotation(rotation);
    if (auto* hooks = m_Entries[object].Hooks)
        hooks->OnPooledObjectBeforeActive();
    return *object;
}

/// Whether this player may create an object of this name on the local machine. The master may create any object. Other players may only
/// create one object "Player" each, and a limited number of weapons.
bool InGamePoolManager::MayCreate(int player, std::string_view name) const
{
    constexpr int maxWeapons = 200;    // of each player
    if (player == RoomClient::Main().MasterNumber())
        return true;
    int existingObjects = 0;
    bool hasCharacter = false;
    for (const auto& identity : NetworkIdentity::All()) {
        if (!identity || RoomClient::CreatorOf(identity->Id()) != player)
            continue;
        ++existingObjects;
        if (identity->Object().Name() == "Player")
            hasCharacter = true;
    }
    if (name == "Player")
        return !hasCharacter;
    const bool isWeapon = std::ranges::count(Weapon::WeaponTable::Instance().Rows(), name, &Weapon::WeaponData::m_WeaponName) > 0;
    const bool canHaveMoreWeapons = existingObjects <= maxWeapons;    // one of these objects is the player's character
    return isWeapon && canHaveMoreWeapons;
}

/// Players can't give their own character to the master. Otherwise, the master would control two characters, and one would stay after its
/// player has left the room.
bool InGamePoolManager::MayHandToMaster(const SceneObject& object) const { return object.Name() != "Player"; }

SceneObject& InGamePoolManager::Get(std::string_view name, Vec2 position, Turn rotation)
{
    auto& object = Take(name, position, rotation);
    object.SetActive(true);
    if (auto* hooks = m_Entries[&object].Hooks)
        hooks->OnPooledObjectAfterActive();
    return object;
}

/// Deactivates an object so that it can be used again.
void InGamePoolManager::Return(SceneObject& object)
{
    object.SetParent(nullptr);
    object.SetActive(false);
    const auto entry = m_Entries.find(&object);
    if (entry == m_Entries.end())
        return;                    // the object belongs to no pool group
    CancelCalls(entry->second);    // delayed calls, which could remove the object when it is in use again
    if (entry->second.Hooks)
        entry->second.Hooks->OnPooledObjectReturn();
}

/// Returns the object to its pool after `seconds`. A new delay replaces the previous one.
void InGamePoolManager::Return(SceneObject& object, float seconds)
{
    auto& entry = m_Entries[&object];
    CancelCall(entry.ReturnCall);
    entry.ReturnCall = CallLater(seconds, [this, object = Ref(object)] {
        if (object)    // it may have been destroyed meanwhile
            Return(*object);
    });
}

/// Removes the object on all machines after `seconds`. A new delay replaces the previous one.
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
    CancelCall(entry.ReturnCall);
    CancelCall(entry.DestroyCall);
    entry.ReturnCall = 0;
    entry.DestroyCall = 0;
}
}
