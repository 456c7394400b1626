#pragma once

#include "engine/core/event.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// Collects the root objects of a new scene. Their callbacks are called only after the whole scene is built.
class SceneBuilder {
public:
    /// Adds an object without components.
    SceneObject& Add(std::string name);
    /// Adds an object from a template. The caller may still change its fields.
    SceneObject& Place(const Template& objectTemplate, Vec2 position = {}, Turn rotation = {}, const Properties& properties = {});
    SceneObject& Place(std::string_view templateName, Vec2 position = {}, Turn rotation = {});
    /// Adds all objects of `levels/NAME.json`.
    void PlaceLevel(std::string_view name);
    /// Returns the objects with this name, in the order in which they were added. An object that has no name in the level has the name
    /// of its template.
    std::vector<Ref<SceneObject>> All(std::string_view name) const;
    /// Returns the objects with this name, sorted from left to right.
    std::vector<Ref<SceneObject>> AllFromLeft(std::string_view name) const;
    /// Returns the only object with this name. If there is none, or more than one, this throws an error, and the scene doesn't open.
    Ref<SceneObject> GetOnly(std::string_view name) const;
    template <class T>
    Ref<T> GetOnly(std::string_view name) const
    {
        return GetOnly(name)->template Get<T>();
    }
    /// Calls `add` and returns the objects that it has added to the scene, so that they can be shown and hidden together.
    std::vector<Ref<SceneObject>> Collect(const std::function<void()>& add);

private:
    friend class LevelMap;
    friend class SceneContent;
    std::vector<std::unique_ptr<SceneObject>> m_Roots;
    std::string m_LevelFile = "The scene";    // begins the messages of errors; a level puts the name of its file here
};

/// Registers a scene: its name and the function that builds it. All scenes register when the program starts.
class SceneContent {
public:
    SceneContent(std::string name, std::function<void(SceneBuilder&)> build);
    /// Builds the root objects of a registered scene. Throws the errors of its build function.
    static std::vector<std::unique_ptr<SceneObject>> Build(std::string_view name);
};

/// The scenes by name. One scene is open at a time. An object stays when another scene opens if
/// `SceneObject::KeepAcrossScenes` was called for it.
namespace Scenes {
const std::string& ActiveName();
bool Exists(std::string_view name);
std::vector<std::string> Names();

/// Opens a scene at the end of this frame: builds the new objects, destroys those of the old scene, raises `OnUnloaded`, and then calls
/// `OnCreate` of the new objects. If the new scene can't be built, the old one stays open.
void Load(std::string name);
/// Raised with the name of the scene that has just ended.
Event<const std::string&>& OnUnloaded();

/// Called by the frame loop: opens the scene that `Load` has asked for, if any.
void OpenPending();

/// Adds the components of class `T` on the object and below it to `found`. Inactive objects are left out.
template <class T>
void CollectIn(const SceneObject& object, std::vector<Ref<T>>& found)
{
    if (!object.IsActive())
        return;
    object.Each<T>([&](T& component) { found.push_back(component); });
    for (const auto& child : object.Children())
        CollectIn(*child, found);
}

/// Returns all components of a class or interface on active objects, in the order of the tree.
template <class T>
std::vector<Ref<T>> FindAll()
{
    std::vector<Ref<T>> found;
    for (const auto& root : World::Get().Roots())
        CollectIn(*root, found);
    return found;
}

/// Returns the first component of class `T` on the object or below it. Inactive objects are left out.
template <class T>
Ref<T> FindIn(const SceneObject& object)
{
    if (!object.IsActive())
        return nullptr;
    auto found = object.Get<T>();
    for (size_t i = 0; !found && i < object.Children().size(); ++i)
        found = FindIn<T>(*object.Children()[i]);
    return found;
}

/// Returns the first component of a class or interface on an active object, or an empty `Ref`.
template <class T>
Ref<T> Find()
{
    for (const auto& root : World::Get().Roots()) {
        if (const auto found = FindIn<T>(*root))
            return found;
    }
    return nullptr;
}
}
