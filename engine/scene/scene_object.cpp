#include "engine/scene/scene_object.h"

#include "engine/scene/world.h"

#include <algorithm>

SceneObject::~SceneObject()
{
    --World::Get().m_LiveObjects;
    // Children first, last to first: a child may look at its parent's components while it ends.
    while (!m_Children.empty())
        m_Children.pop_back();
    StopFollowing();
    for (const SceneObject* ended = m_Followers; ended; ended = ended->m_NextFollower)    // which were its children until then
        ended->m_IsFollower = false;
}

void SceneObject::SetLayer(int layer)
{
    if (layer < 0 || layer >= 32)    // as many as a mask has bits
        throw Error("There is no layer " + std::to_string(layer));
    m_Layer = static_cast<uint8_t>(layer);
    TellPoseListeners();
}

void SceneObject::SetParent(SceneObject* parent, Keep keep)
{
    if (parent == m_Parent || parent == this)
        return;
    for (const SceneObject* above = parent; above; above = above->m_Parent) {
        if (above == this)
            throw Error("\"" + m_Name + "\" can't be put below its own child \"" + parent->m_Name + "\"");
    }
    const auto pose = Pose();
    auto& world = World::Get();
    auto self = world.TakeFromTree(*this);
    StopFollowing();
    m_Parent = parent;
    m_IsKept = false;
    (parent ? parent->m_Children : world.m_Roots).push_back(std::move(self));
    PoseChanged();
    ParentChanged();
    MarkDoomed(parent && parent->m_IsDoomed);
    if (keep == Keep::WorldPose) {
        const Vec2 above = parent ? parent->Scale() : Vec2{1, 1};
        const auto part = [](float whole, float by) { return by == 0 ? 0 : whole / by; };
        SetPosition(pose.Position);
        SetRotation(pose.Rotation);
        SetLocalScale({part(pose.Scale.x, above.x), part(pose.Scale.y, above.y)});
    }
    world.RefreshActivity(*this);
}

SceneObject& SceneObject::AddChild(std::string name)
{
    auto child = World::Get().NewObject(std::move(name));
    auto& added = *child;
    added.m_Parent = this;
    added.m_Layer = m_Layer;
    added.m_IsAwake = m_IsAwake;
    added.m_IsActive = m_IsActive;
    m_Children.push_back(std::move(child));
    return added;
}

void SceneObject::AddChildLater(std::string name, Builder builder) { m_LaterChildren.push_back({std::move(name), std::move(builder)}); }

Ref<SceneObject> SceneObject::FindChild(std::string_view name)
{
    for (const auto& child : m_Children) {
        if (child->m_Name == name)
            return *child;
    }
    const auto later = std::find_if(m_LaterChildren.begin(), m_LaterChildren.end(), [&](const auto& child) { return child.Name == name; });
    if (later == m_LaterChildren.end())
        return nullptr;
    const auto found = std::move(*later);
    m_LaterChildren.erase(later);
    auto child = World::Get().NewObject(found.Name);
    child->m_Layer = m_Layer;
    child->m_IsSelfActive = false;
    found.Build(*child);
    if (m_IsAwake)
        return World::Get().Awaken(std::move(child), this);
    child->m_Parent = this;
    child->PoseChanged();
    m_Children.push_back(std::move(child));
    return *m_Children.back();
}

Ref<SceneObject> SceneObject::Find(std::string_view path)
{
    Ref<SceneObject> at = *this;
    while (at && !path.empty()) {
        const auto slash = path.find('/');
        at = at->FindChild(path.substr(0, slash));
        path = slash == path.npos ? std::string_view{} : path.substr(slash + 1);
    }
    return at;
}

Ref<SceneObject> SceneObject::FindBelow(std::string_view name) const
{
    for (const auto& child : m_Children) {
        if (child->m_Name == name)
            return *child;
        if (const auto found = child->FindBelow(name))
            return found;
    }
    return nullptr;
}

SceneObject& SceneObject::Child(std::string_view path)
{
    const auto found = Find(path);
    if (!found)
        throw Error("\"" + m_Name + "\" has no child \"" + std::string(path) + "\"");
    return *found;
}

void SceneObject::SetActive(bool active)
{
    if (m_IsSelfActive == active)
        return;
    m_IsSelfActive = active;
    World::Get().RefreshActivity(*this);
}

void SceneObject::Destroy()
{
    if (m_IsDestroyed)
        return;
    m_IsDestroyed = true;
    MarkDoomed(true);
    World::Get().m_DoomedObjects.push_back(*this);
}

void SceneObject::MarkDoomed(bool parentIsDoomed)
{
    m_IsDoomed = parentIsDoomed || m_IsDestroyed;
    for (const auto& child : m_Children)
        child->MarkDoomed(m_IsDoomed);
}

void SceneObject::KeepAcrossScenes()
{
    SetParent(nullptr);
    m_IsKept = true;
}

void SceneObject::SetLocalPosition(Vec2 position) { SetLocalPose(position, m_LocalRotation, m_LocalScale); }
void SceneObject::SetLocalRotation(Turn rotation) { SetLocalPose(m_LocalPosition, rotation, m_LocalScale); }
void SceneObject::SetLocalScale(Vec2 scale) { SetLocalPose(m_LocalPosition, m_LocalRotation, scale); }

void SceneObject::SetLocalPose(Vec2 position, Turn rotation, Vec2 scale)
{
    if (position == m_LocalPosition && rotation == m_LocalRotation && scale == m_LocalScale)
        return;
    m_LocalPosition = position;
    m_LocalRotation = rotation;
    m_LocalScale = scale;
    PoseChanged();
}

void SceneObject::SetPosition(Vec2 position)
{
    if (!m_Parent)
        return SetLocalPosition(position);
    const auto& above = m_Parent->Pose();
    const Vec2 offset = above.Rotation.Inverse() * (position - above.Position);
    const auto part = [](float whole, float by) { return by == 0 ? 0 : whole / by; };
    SetLocalPosition({part(offset.x, above.Scale.x), part(offset.y, above.Scale.y)});
}

void SceneObject::SetRotation(Turn rotation) { SetLocalRotation(m_Parent ? m_Parent->Rotation().Inverse() * rotation : rotation); }

Vec2 SceneObject::ToLocal(Vec2 worldPoint) const
{
    const Affine& map = ToWorld();
    const Vec2 offset = worldPoint - Vec2{map.tx, map.ty};
    const float area = map.a * map.d - map.b * map.c;
    if (area == 0)
        return {};
    return {(map.d * offset.x - map.c * offset.y) / area, (map.a * offset.y - map.b * offset.x) / area};
}

void SceneObject::UpdateWorldPose() const
{
    m_IsPoseStale = false;
    if (m_Parent) {
        const auto& above = m_Parent->Pose();
        if (!std::exchange(m_IsFollower, true))
            m_NextFollower = std::exchange(m_Parent->m_Followers, this);
        m_World.Position = above.Map * m_LocalPosition;
        m_World.Rotation = above.Rotation * m_LocalRotation;
        m_World.Scale = above.Scale * m_LocalScale;
    } else {
        m_World.Position = m_LocalPosition;
        m_World.Rotation = m_LocalRotation;
        m_World.Scale = m_LocalScale;
    }
    const Vec2 up = m_World.Rotation * Vec2{0, 1};
    const Vec2 x = Vec2{up.y, -up.x} * (m_World.Rotation.IsMirrored ? -m_World.Scale.x : m_World.Scale.x);
    const Vec2 y = up * m_World.Scale.y;
    m_World.Map = {x.x, x.y, y.x, y.y, m_World.Position.x, m_World.Position.y};
}

void SceneObject::PoseChanged() const
{
    if (m_IsPoseStale)
        return;    // then those below it are stale too
    m_IsPoseStale = true;
    TellPoseListeners();
    for (const SceneObject* child = std::exchange(m_Followers, nullptr); child;) {
        const auto* next = child->m_NextFollower;    // a listener may look at the new pose at once, and follow anew
        child->m_IsFollower = false;
        child->PoseChanged();
        child = next;
    }
}

void SceneObject::StopFollowing()
{
    if (!std::exchange(m_IsFollower, false))
        return;
    const SceneObject** at = &m_Parent->m_Followers;
    while (*at != this)
        at = &(*at)->m_NextFollower;
    *at = m_NextFollower;
}

void SceneObject::TellPoseListeners() const
{
    for (PoseListener* listener = m_PoseListeners; listener; listener = listener->m_Next)
        listener->OnPoseChanged();
}

void SceneObject::ParentChanged() const
{
    for (const auto& component : m_Components) {
        if (component->m_IsRunning)
            component->OnParentChanged();
    }
    for (const auto& child : m_Children)
        child->ParentChanged();
}

void SceneObject::AddPoseListener(PoseListener& listener) { listener.m_Next = std::exchange(m_PoseListeners, &listener); }

void SceneObject::RemovePoseListener(PoseListener& listener)
{
    PoseListener** at = &m_PoseListeners;
    while (*at != &listener)
        at = &(*at)->m_Next;
    *at = listener.m_Next;
}

void SceneObject::Attach(std::unique_ptr<Component> component, ComponentClass& componentClass)
{
    auto& added = *component;
    added.m_Object = this;
    added.m_Class = &componentClass;
    m_Components.push_back(std::move(component));
    if (!m_IsAwake)
        return;
    auto& world = World::Get();
    if (m_IsActive)
        world.CreateComponent(added);
    world.EnableComponent(added);
}
