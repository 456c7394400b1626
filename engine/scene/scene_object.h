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

/// What a re-parented object keeps: its place in the world, or its place relative to its parent.
enum class Keep : uint8_t { WorldPose, LocalPose };

/// Hears at once when an object's world pose or layer changes. It must read the new pose before it can hear of the next
/// change.
class PoseListener {
public:
    virtual void OnPoseChanged() = 0;

protected:
    ~PoseListener() = default;

private:
    friend class SceneObject;
    PoseListener* m_Next = nullptr;
};

/// A thing in the scene: a place in a tree, and components that give it a look and a life.
class SceneObject final : public Referable {
public:
    using Builder = std::function<void(SceneObject&)>;

    ~SceneObject() override;

    const std::string& Name() const { return m_Name; }
    void SetName(std::string name) { m_Name = std::move(name); }
    int Layer() const { return m_Layer; }
    void SetLayer(int layer);

    // The tree. Names are exact; a path is "Sprite/Magazine". Inactive children are found too.
    SceneObject* Parent() const { return m_Parent; }
    /// No parent makes it a root.
    void SetParent(SceneObject* parent, Keep keep = Keep::WorldPose);
    std::span<const std::unique_ptr<SceneObject>> Children() const { return m_Children; }
    SceneObject& AddChild(std::string name);
    /// A hidden child that is built when first asked for by name; until then a look-up by class passes over it.
    void AddChildLater(std::string name, Builder builder);
    Ref<SceneObject> Find(std::string_view path);
    /// The first of this name anywhere below, of those that are built.
    Ref<SceneObject> FindBelow(std::string_view name) const;
    /// Like `Find`, but a missing child is an error that names the path.
    SceneObject& Child(std::string_view path);

    // Activity. An object is active if its own flag and those of all its parents are on.
    bool IsActive() const { return m_IsActive; }
    bool IsSelfActive() const { return m_IsSelfActive; }
    void SetActive(bool active);
    /// At the end of the frame, with its children; twice is harmless.
    void Destroy();
    bool IsDoomed() const { return m_IsDoomed; }
    /// Makes it a root that survives scene changes, with its children.
    void KeepAcrossScenes();

    // The pose, relative to the parent or in the world. Angles are degrees.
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
    /// From this object's space to the world.
    const Affine& ToWorld() const { return Pose().Map; }
    Vec2 ToWorld(Vec2 point) const { return Pose().Map * point; }
    Vec2 ToLocal(Vec2 worldPoint) const;
    void AddPoseListener(PoseListener& listener);
    void RemovePoseListener(PoseListener& listener);

    // Components. `T` may be a class, a base class or an interface; none is found as an empty reference.
    template <class T, class... Args>
    Ref<T> Add(Args&&... args);
    template <class T>
    Ref<T> Get() const;
    template <class T>
    Ref<T> GetOrAdd();
    /// The first on this object or below it, in the order of the tree.
    template <class T>
    Ref<T> GetInChildren() const;
    /// The first on this object or above it.
    template <class T>
    Ref<T> GetInParents() const;
    template <class T>
    std::vector<Ref<T>> AllInChildren() const;
    std::span<const std::unique_ptr<Component>> Components() const { return m_Components; }
    /// Calls `visit(T&)` for each on this object.
    template <class T, class Visit>
    void Each(Visit visit) const;

private:
    friend class Component;
    friend class World;

    struct LaterChild {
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
        return m_World;
    }
    void UpdateWorldPose() const;
    void PoseChanged() const;
    void StopFollowing();
    void TellPoseListeners() const;
    void ParentChanged() const;
    void MarkDoomed(bool parentIsDoomed);
    void Attach(std::unique_ptr<Component> component, ComponentClass& componentClass);
    Ref<SceneObject> FindChild(std::string_view name);

    // What a move asks of every object of a figure lies together: a battle has more of them than the processor's cache holds.
    mutable bool m_IsPoseStale = true;
    mutable bool m_IsFollower = false;    // on its parent's list below
    uint8_t m_Layer = 0;
    bool m_IsSelfActive = true;
    bool m_IsActive = false;       // itself and all parents; false while it is being built
    bool m_IsAwake = false;        // built, and in a scene
    bool m_IsDestroyed = false;    // told to go at the end of the frame
    bool m_IsDoomed = false;       // it or a parent
    bool m_IsKept = false;         // a root that survives scene changes
    PoseListener* m_PoseListeners = nullptr;
    mutable const SceneObject* m_Followers = nullptr;    // the children who know their pose from this one's, and hear when it changes
    mutable const SceneObject* m_NextFollower = nullptr;
    SceneObject* m_Parent = nullptr;
    Vec2 m_LocalPosition;
    Turn m_LocalRotation;
    Vec2 m_LocalScale{1, 1};
    mutable WorldPose m_World;

    std::vector<std::unique_ptr<SceneObject>> m_Children;
    std::string m_Name;
    std::vector<LaterChild> m_LaterChildren;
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
    const auto found = Get<T>();
    return found ? found : Add<T>();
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
        const auto below = child->AllInChildren<T>();
        all.insert(all.end(), below.begin(), below.end());
    }
    return all;
}

template <class T, class Visit>
void SceneObject::Each(Visit visit) const
{
    for (size_t i = 0; i < m_Components.size(); ++i) {    // a visit may add components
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
