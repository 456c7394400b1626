#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"
#include "engine/scene/component.h"

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// Which pose an object keeps when it gets another parent: the one in the world, or the one relative to its parent.
enum class Keep : uint8_t { WorldPose, LocalPose };

/// Base class of components that react to changes of an object's world pose or layer.
class PoseListener {
public:
    /// Called immediately when the world pose or the layer has changed. After a change of the pose, further changes of the pose aren't
    /// reported until the new pose has been read.
    virtual void OnPoseChanged() = 0;

protected:
    ~PoseListener() = default;

private:
    friend class SceneObject;
    PoseListener* m_Next = nullptr;
};

/// An object in the scene. It has a pose, components that give it a look and a behavior, and children that move with it.
class SceneObject final : public Referable {
public:
    using Builder = std::function<void(SceneObject&)>;

    ~SceneObject() override;

    const std::string& Name() const { return m_Name; }
    void SetName(std::string name) { m_Name = std::move(name); }
    /// Returns the index of the physics layer, which decides what the object's colliders can touch. It has nothing to do with drawing.
    int Layer() const { return m_Layer; }
    /// Sets the physics layer of this object, but not of the children that it has already. `AddChild` gives new children their parent's
    /// layer.
    void SetLayer(int layer);

    // The tree of objects. A path consists of names of children, for example "Sprite/Magazine". Inactive children are found, too.
    SceneObject* Parent() const { return m_Parent; }
    /// Puts the object below `parent`, or makes it a root if that is null.
    void SetParent(SceneObject* parent, Keep keep = Keep::WorldPose);
    std::span<const std::unique_ptr<SceneObject>> Children() const { return m_Children; }
    SceneObject& AddChild(std::string name);
    /// Adds an inactive child that is built when `Find` or `Child` looks for it. Until then, nothing else finds it or its components.
    void AddLazyChild(std::string name, Builder builder);
    /// Returns the object with this path, or an empty `Ref`.
    Ref<SceneObject> Find(std::string_view path);
    /// Returns the first object with this name anywhere below this object, or an empty `Ref`.
    Ref<SceneObject> FindBelow(std::string_view name) const;
    /// Returns the object with this path. Throws an error if there is none.
    SceneObject& Child(std::string_view path);

    // Activity. An object is active if its own flag (`IsSelfActive`) and those of all objects above it are on.
    bool IsActive() const { return m_IsActive; }
    bool IsSelfActive() const { return m_IsSelfActive; }
    void SetActive(bool active);
    /// Destroys the object and its children at the end of the frame. Further calls do nothing.
    void Destroy();
    /// Whether the object will be destroyed at the end of the frame, alone or with a parent.
    bool IsDestroyPending() const { return m_IsDestroyPending; }
    /// Makes the object a root that survives scene changes, together with its children.
    void KeepAcrossScenes();

    // The pose: "Local" is relative to the parent, all else is in the world.
    Vec2 LocalPosition() const { return m_LocalPosition; }
    Turn LocalRotation() const { return m_LocalRotation; }
    Vec2 LocalScale() const { return m_LocalScale; }
    void SetLocalPosition(Vec2 position);
    void SetLocalRotation(Turn rotation);
    void SetLocalScale(Vec2 scale);
    void SetLocalScale(float both) { SetLocalScale(Vec2{both, both}); }
    void SetLocalPose(Vec2 position, Turn rotation = {}, Vec2 scale = {1, 1});
    Vec2 Position() const { return Pose().Position; }
    Turn Rotation() const { return Pose().Rotation; }
    Vec2 Scale() const { return Pose().Scale; }
    void SetPosition(Vec2 position);
    void SetRotation(Turn rotation);
    Vec2 Right() const { return Rotation() * Vec2{1, 0}; }
    Vec2 Up() const { return Rotation() * Vec2{0, 1}; }
    const Affine& ToWorld() const { return Pose().Map; }
    Vec2 ToWorld(Vec2 point) const { return Pose().Map * point; }
    Vec2 ToLocal(Vec2 worldPoint) const;
    void AddPoseListener(PoseListener& listener);
    void RemovePoseListener(PoseListener& listener);

    // Components. `T` may be a class, a base class or an interface. Look-ups that find nothing return an empty `Ref`.
    /// Adds a component. If the object is already active, `OnCreate` and `OnEnable` are called before this returns.
    template <class T, class... Args>
    Ref<T> Add(Args&&... args);
    template <class T>
    Ref<T> Get() const;
    template <class T>
    Ref<T> GetOrAdd();
    /// Returns the first component of this class on this object or below it, in the order of the tree.
    template <class T>
    Ref<T> GetInChildren() const;
    /// Returns the first component of this class on this object, its parent, the parent's parent and so on.
    template <class T>
    Ref<T> GetInParents() const;
    /// Returns all components of this class on this object and below it, in the order of the tree.
    template <class T>
    std::vector<Ref<T>> AllInChildren() const;
    std::span<const std::unique_ptr<Component>> Components() const { return m_Components; }
    /// Calls `visit(T&)` for each component of class `T` on this object.
    template <class T, class Visit>
    void Each(Visit visit) const;

private:
    friend class Component;
    friend class World;

    struct UnbuiltChild {
        std::string Name;
        Builder Build;
    };
    struct WorldPose {
        Vec2 Position;
        Turn Rotation;
        Vec2 Scale{1, 1};
        Affine Map;
    };

    explicit SceneObject(std::string name) : m_Name(std::move(name)) {}
    const WorldPose& Pose() const
    {
        if (m_IsPoseStale)
            UpdateWorldPose();
        return m_WorldPose;
    }
    void UpdateWorldPose() const;
    /// Marks the world pose of this object and of its children as stale, and calls the listeners.
    void InvalidatePose() const;
    void AddToParentsFreshList() const;
    void RemoveFromParentsFreshList();
    void SetWorldPose(const WorldPose& pose);
    void MoveBelow(SceneObject* parent);
    void NotifyPoseListeners() const;
    void NotifyAncestorChanged() const;
    void UpdateDestroyPending(bool isParentPending);
    void Attach(std::unique_ptr<Component> component, ComponentClass& componentClass);
    /// Returns the child with this name, or an empty `Ref`. Builds it first if it was added by `AddLazyChild`.
    Ref<SceneObject> FindChild(std::string_view name);
    Ref<SceneObject> BuildChild(const UnbuiltChild& description);

    // The fields that `InvalidatePose` reads lie together. It visits all parts of each moving figure, and a battle has more objects than
    // fit into the processor's cache.
    mutable bool m_IsPoseStale = true;       // `m_WorldPose` must be computed again
    mutable bool m_IsInFreshList = false;    // the parent's list `m_FirstFreshChild` contains this object
    uint8_t m_Layer = 0;
    bool m_IsSelfActive = true;
    bool m_IsActive = false;                // its own flag and those of all its parents are on; false while it is being built
    bool m_IsInScene = false;               // false while it is being built
    bool m_IsDestroyRequested = false;      // `Destroy` was called
    bool m_IsDestroyPending = false;        // `Destroy` was called for the object or one of its parents
    bool m_SurvivesSceneChanges = false;    // only set for roots
    PoseListener* m_FirstPoseListener = nullptr;
    // Linked list of the children whose world poses are up to date. Those of the other children are stale already.
    mutable const SceneObject* m_FirstFreshChild = nullptr;
    mutable const SceneObject* m_NextFreshSibling = nullptr;    // the next object in the parent's list, not in this object's
    SceneObject* m_Parent = nullptr;
    Vec2 m_LocalPosition;
    Turn m_LocalRotation;
    Vec2 m_LocalScale{1, 1};
    mutable WorldPose m_WorldPose;

    std::vector<std::unique_ptr<SceneObject>> m_Children;
    std::string m_Name;
    std::vector<UnbuiltChild> m_UnbuiltChildren;    // see `AddLazyChild`
    std::vector<std::unique_ptr<Component>> m_Components;
};

template <class T, class... Args>
Ref<T> SceneObject::Add(Args&&... args)
{
    auto component = std::make_unique<T>(std::forward<Args>(args)...);
    T* added = component.get();
    Attach(std::move(component), ComponentClassOf<T>());
    return added;
}

template <class T>
Ref<T> SceneObject::Get() const
{
    for (const auto& component : m_Components) {
        if (T* found = component->As<T>())
            return found;
    }
    return nullptr;
}

template <class T>
Ref<T> SceneObject::GetOrAdd()
{
    const auto existing = Get<T>();
    return existing ? existing : Add<T>();
}

template <class T>
Ref<T> SceneObject::GetInChildren() const
{
    if (auto found = Get<T>())
        return found;
    for (const auto& child : m_Children) {
        if (auto found = child->GetInChildren<T>())
            return found;
    }
    return nullptr;
}

template <class T>
Ref<T> SceneObject::GetInParents() const
{
    for (const SceneObject* object = this; object; object = object->m_Parent) {
        if (auto found = object->Get<T>())
            return found;
    }
    return nullptr;
}

template <class T>
std::vector<Ref<T>> SceneObject::AllInChildren() const
{
    std::vector<Ref<T>> all;
    Each<T>([&](T& found) { all.push_back(found); });
    for (const auto& child : m_Children) {
        const auto foundBelow = child->AllInChildren<T>();
        all.insert(all.end(), foundBelow.begin(), foundBelow.end());
    }
    return all;
}

template <class T, class Visit>
void SceneObject::Each(Visit visit) const
{
    for (size_t i = 0; i < m_Components.size(); ++i) {    // no iterators: `visit` may add components
        if (T* found = m_Components[i]->As<T>())
            visit(*found);
    }
}

template <class T>
Ref<T> Component::Get() const
{
    return m_Object->Get<T>();
}

template <class T>
Ref<T> Component::GetInChildren() const
{
    return m_Object->GetInChildren<T>();
}
