#include "engine/room/network_objects.h"

#include "engine/room/room_client.h"

namespace {
class PlainPool : public NetworkPool {
    SceneObject& Take(std::string_view templateName, Vec3 position, Quat rotation) override
    {
        auto& object = CreateInactive(Template::Named(templateName));
        object.SetLocalPose(position, rotation, object.LocalScale());
        return object;
    }
    void Return(SceneObject& object) override { object.Destroy(); }
};

PlainPool g_PlainPool;
NetworkPool* g_Pool = &g_PlainPool;
}

void NetworkObjects::SetPool(NetworkPool* pool) { g_Pool = pool ? pool : &g_PlainPool; }

SceneObject& NetworkObjects::Create(std::string_view templateName, Vec3 position, Quat rotation)
{
    auto& client = RoomClient::Main();
    auto& object = g_Pool->Take(templateName, position, rotation);
    object.GetOrAdd<NetworkIdentity>()->Assign(client.AllocateId(), client.LocalPlayer().Number);
    object.SetActive(true);
    return object;
}

void NetworkObjects::Destroy(SceneObject& object)
{
    if (const auto identity = object.Get<NetworkIdentity>())
        identity->Assign(0, 0);
    g_Pool->Return(object);
}
