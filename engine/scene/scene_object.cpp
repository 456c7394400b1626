#include "engine/scene/scene_object.h"

#include "engine/scene/world.h"

#include <algorithm>

namespace {
constexpr int LayerCount = 32;    // layer masks have 32 bits

float DivideOrZero(float number, float divisor) { return divisor == 0 ? 0 : number / divisor; }

bool IsBelow(const SceneObject& object, const SceneObject& ancestor)
{
    for (const SceneObject* parent = object.Parent(); parent; parent = parent->Parent()) {
        if (parent == &ancestor)
            return true;
    }
    return false;
}
}

SceneObject::~SceneObject()
{
    --World::Get().m_LiveObjects;
    // The children are destroyed before this object's components, because their destructors may use the components. They are destroyed one
    // by one, so that `m_Children` never contains a destroyed one.
    while (!m_Children.empty())
        m_Children.pop_back();
    RemoveFromParentsFreshList();    // the parent's list of children whose world poses are up to date
    // Children that `Destroy` has removed may exist longer than this object, and must not use its list of fresh children then.
    for (const SceneObject* child = m_FirstFreshChild; child; child = child->m_NextFreshSibling)
        child->m_IsInFreshList = false;
}

void SceneObject::SetLayer(int layer)
{
    if (layer < 0 || layer >= LayerCount)
        throw Error("There is no layer " + std::to_string(layer));
    m_Layer = static_cast<uint8_t>(layer);
    NotifyPoseListeners();
}

/// Moves the object below another parent, or makes it a root if `parent` is null.
void SceneObject::SetParent(SceneObject* parent, Keep keep)
{
    if (parent == m_Parent || parent == this)
        return;
    if (parent && IsBelow(*parent, *this))
        throw Error("\"" + m_Name + "\" can't be put below its own child \"" + parent->m_Name + "\"");
    const auto oldWorldPose = Pose();
    MoveBelow(parent);
    if (keep == Keep::WorldPose)
        SetWorldPose(oldWorldPose);
    World::Get().UpdateActivity(*this);
}

/// Puts the object below `parent`, or among the roots if that is null. Its local pose stays the same.
void SceneObject::MoveBelow(SceneObject* parent)
{
    auto& world = World::Get();
    auto self = world.TakeFromTree(*this);    // throws an error while the object is being built
    RemoveFromParentsFreshList();             // the old parent's list of children whose world poses are up to date
    m_Parent = parent;
    m_SurvivesSceneChanges = false;    // only roots can: `KeepAcrossScenes` turns this on after the object has become a root
    auto& siblings = parent ? parent->m_Children : world.m_Roots;
    siblings.push_back(std::move(self));
    InvalidatePose();
    NotifyAncestorChanged();
    const bool isParentDestroyPending = parent && parent->m_IsDestroyPending;
    UpdateDestroyPending(isParentDestroyPending);
}

void SceneObject::SetWorldPose(const WorldPose& pose)
{
    const Vec2 parentScale = m_Parent ? m_Parent->Scale() : Vec2{1, 1};
    SetPosition(pose.Position);
    SetRotation(pose.Rotation);
    SetLocalScale({DivideOrZero(pose.Scale.x, parentScale.x), DivideOrZero(pose.Scale.y, parentScale.y)});
}

/// Adds an empty child. It has no components yet, so there are no callbacks to call.
SceneObject& SceneObject::AddChild(std::string name)
{
    auto child = World::Get().NewObject(std::move(name));
    auto& added = *child;
    added.m_Parent = this;
    added.m_Layer = m_Layer;
    added.m_IsInScene = m_IsInScene;
    added.m_IsActive = m_IsActive;    // a child of an inactive object becomes active together with it
    m_Children.push_back(std::move(child));
    return added;
}

void SceneObject::AddLazyChild(std::string name, Builder builder) { m_UnbuiltChildren.push_back({std::move(name), std::move(builder)}); }

/// Returns the child with this name, or null if there is none. Builds the child first if it was added by `AddLazyChild`.
Ref<SceneObject> SceneObject::FindChild(std::string_view name)
{
    for (const auto& child : m_Children) {
        if (child->m_Name == name)
            return *child;
    }
    const auto unbuilt =
        std::find_if(m_UnbuiltChildren.begin(), m_UnbuiltChildren.end(), [&](const auto& child) { return child.Name == name; });
    if (unbuilt == m_UnbuiltChildren.end())
        return nullptr;
    const auto description = std::move(*unbuilt);
    m_UnbuiltChildren.erase(unbuilt);
    return BuildChild(description);
}

/// Builds a child that was added by `AddLazyChild`. It is inactive at first.
Ref<SceneObject> SceneObject::BuildChild(const UnbuiltChild& description)
{
    auto child = World::Get().NewObject(description.Name);
    child->m_Layer = m_Layer;
    child->m_IsSelfActive = false;
    description.Build(*child);
    if (m_IsInScene)
        return World::Get().AddToScene(std::move(child), this);
    // This object is still being built, too. The child is added to the scene together with it.
    child->m_Parent = this;
    child->InvalidatePose();
    m_Children.push_back(std::move(child));
    return *m_Children.back();
}

/// Returns the object with this path below this one, such as "Sprite/Magazine", or null if there is none. Objects on the path that were
/// added by `AddLazyChild` are built now, if they aren't yet.
Ref<SceneObject> SceneObject::Find(std::string_view path)
{
    Ref<SceneObject> found = *this;
    while (found && !path.empty()) {
        const auto slash = path.find('/');
        const auto name = path.substr(0, slash);    // the whole path if it has no slash
        found = found->FindChild(name);
        path = slash == path.npos ? std::string_view{} : path.substr(slash + 1);
    }
    return found;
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
    World::Get().UpdateActivity(*this);
}

void SceneObject::Destroy()
{
    if (m_IsDestroyRequested)
        return;
    m_IsDestroyRequested = true;
    UpdateDestroyPending(true);
    World::Get().m_ObjectsToDestroy.push_back(*this);
}

void SceneObject::UpdateDestroyPending(bool isParentPending)
{
    m_IsDestroyPending = isParentPending || m_IsDestroyRequested;
    for (const auto& child : m_Children)
        child->UpdateDestroyPending(m_IsDestroyPending);
}

void SceneObject::KeepAcrossScenes()
{
    SetParent(nullptr);
    m_SurvivesSceneChanges = true;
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
    InvalidatePose();
}

/// Sets the position in the world, by converting it to a position relative to the parent.
void SceneObject::SetPosition(Vec2 position)
{
    if (!m_Parent) {
        SetLocalPosition(position);
        return;
    }
    const auto& parentPose = m_Parent->Pose();
    const Vec2 offset = parentPose.Rotation.Inverse() * (position - parentPose.Position);
    SetLocalPosition({DivideOrZero(offset.x, parentPose.Scale.x), DivideOrZero(offset.y, parentPose.Scale.y)});
}

void SceneObject::SetRotation(Turn rotation) { SetLocalRotation(m_Parent ? m_Parent->Rotation().Inverse() * rotation : rotation); }

Vec2 SceneObject::ToLocal(Vec2 worldPoint) const
{
    const Affine& toWorld = ToWorld();
    const Vec2 offset = worldPoint - Vec2{toWorld.tx, toWorld.ty};
    // Applies the inverse of the matrix `toWorld`.
    const float determinant = toWorld.a * toWorld.d - toWorld.b * toWorld.c;
    if (determinant == 0)    // the object is scaled to nothing
        return {};
    return {(toWorld.d * offset.x - toWorld.c * offset.y) / determinant, (toWorld.a * offset.y - toWorld.b * offset.x) / determinant};
}

/// Computes the world pose from the parent's. Only called when the pose is read after a change.
void SceneObject::UpdateWorldPose() const
{
    m_IsPoseStale = false;
    if (m_Parent) {
        const auto& parentPose = m_Parent->Pose();
        AddToParentsFreshList();    // so that the parent marks this pose as stale when it moves
        m_WorldPose.Position = parentPose.Map * m_LocalPosition;
        m_WorldPose.Rotation = parentPose.Rotation * m_LocalRotation;
        m_WorldPose.Scale = parentPose.Scale * m_LocalScale;
    } else {
        m_WorldPose.Position = m_LocalPosition;
        m_WorldPose.Rotation = m_LocalRotation;
        m_WorldPose.Scale = m_LocalScale;
    }
    // One rotation is enough, because the x axis is perpendicular to the y axis.
    const Vec2 yDirection = m_WorldPose.Rotation * Vec2{0, 1};
    const Vec2 xDirection = m_WorldPose.Rotation.IsMirrored ? Vec2{-yDirection.y, yDirection.x} : Vec2{yDirection.y, -yDirection.x};
    const Vec2 xAxis = xDirection * m_WorldPose.Scale.x;
    const Vec2 yAxis = yDirection * m_WorldPose.Scale.y;
    m_WorldPose.Map = {xAxis.x, xAxis.y, yAxis.x, yAxis.y, m_WorldPose.Position.x, m_WorldPose.Position.y};
}

/// Called when the object has moved. Marks its world pose and those of its children as stale: they are computed anew when they are read.
void SceneObject::InvalidatePose() const
{
    if (m_IsPoseStale)    // then the children's poses are stale, too
        return;
    m_IsPoseStale = true;
    NotifyPoseListeners();
    const SceneObject* child = m_FirstFreshChild;    // a linked list of the children whose poses aren't stale yet
    m_FirstFreshChild = nullptr;
    while (child) {
        // Read first: a listener that reads the child's pose puts the child into the list again.
        const SceneObject* next = child->m_NextFreshSibling;
        child->m_IsInFreshList = false;
        child->InvalidatePose();
        child = next;
    }
}

/// Adds this object to its parent's list of children whose world poses are up to date.
void SceneObject::AddToParentsFreshList() const
{
    if (m_IsInFreshList)
        return;
    m_IsInFreshList = true;
    m_NextFreshSibling = m_Parent->m_FirstFreshChild;
    m_Parent->m_FirstFreshChild = this;
}

/// Removes this object from its parent's list of children whose world poses are up to date.
void SceneObject::RemoveFromParentsFreshList()
{
    if (!m_IsInFreshList)
        return;
    m_IsInFreshList = false;
    const SceneObject** linkToThis = &m_Parent->m_FirstFreshChild;
    while (*linkToThis != this)
        linkToThis = &(*linkToThis)->m_NextFreshSibling;
    *linkToThis = m_NextFreshSibling;
}

void SceneObject::NotifyPoseListeners() const
{
    for (PoseListener* listener = m_FirstPoseListener; listener; listener = listener->m_Next)
        listener->OnPoseChanged();
}

void SceneObject::NotifyAncestorChanged() const
{
    for (const auto& component : m_Components) {
        if (component->m_IsRunning)
            component->OnParentChanged();
    }
    for (const auto& child : m_Children)
        child->NotifyAncestorChanged();
}

void SceneObject::AddPoseListener(PoseListener& listener)
{
    listener.m_Next = m_FirstPoseListener;
    m_FirstPoseListener = &listener;
}

void SceneObject::RemovePoseListener(PoseListener& listener)
{
    PoseListener** link = &m_FirstPoseListener;
    while (*link != &listener)
        link = &(*link)->m_Next;
    *link = listener.m_Next;
}

/// Adds a component. If this object is in the scene and active, calls the component's `OnCreate` and `OnEnable` immediately.
void SceneObject::Attach(std::unique_ptr<Component> component, ComponentClass& componentClass)
{
    auto& added = *component;
    added.m_Object = this;
    added.m_Class = &componentClass;
    m_Components.push_back(std::move(component));
    if (!m_IsInScene)    // components get no callbacks while their object is being built
        return;
    auto& world = World::Get();
    if (m_IsActive)    // otherwise `OnCreate` is called when the object is activated for the first time
        world.CallOnCreateOnce(added);
    world.EnableIfActive(added);
}
