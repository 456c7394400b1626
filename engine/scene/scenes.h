#pragma once

#include "engine/core/event.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// What a scene's builder puts its objects into. None of them lives before all are built.
class SceneBuilder {
public:
    SceneObject& Add(std::string name);
    /// An object from a template, with its fields still to be changed.
    SceneObject& Place(const Template& from, Vec2 position = {}, Turn rotation = {}, const Properties& properties = {});
    SceneObject& Place(std::string_view templateName, Vec2 position = {}, Turn rotation = {});
    /// All objects of `levels/NAME.json`.
    void PlaceLevel(std::string_view name);
    /// All of a name, in their order in the level. What has no name there bears that of its template.
    std::vector<Ref<SceneObject>> All(std::string_view name) const;
    std::vector<Ref<SceneObject>> AllFromLeft(std::string_view name) const;
    /// The only one of its name. Without it, or with two of them, the scene isn't built.
    Ref<SceneObject> The(std::string_view name) const;
    template <class T>
    Ref<T> The(std::string_view name) const
    {
        return The(name)->template Get<T>();
    }
    /// What `add` puts into the scene, to be shown and hidden together.
    std::vector<Ref<SceneObject>> Collect(const std::function<void()>& add);

private:
    friend class LevelMap;
    friend class SceneContent;
    std::vector<std::unique_ptr<SceneObject>> m_Roots;
    std::string m_LevelFile = "The scene";    // for what is said when something lacks
};

/// What a scene holds when it opens. Registered by name when the program starts.
class SceneContent {
public:
    SceneContent(std::string name, std::function<void(SceneBuilder&)> build);
    /// Raises what its builder raises.
    static std::vector<std::unique_ptr<SceneObject>> Build(std::string_view name);
};

/// The scenes by name. One is open at a time, beside the objects kept across changes.
namespace Scenes {
const std::string& ActiveName();
bool Exists(std::string_view name);
std::vector<std::string> Names();

/// Opens a scene at the end of this frame; what follows in this frame still runs. The old scene's objects end first,
/// then `OnUnloaded`, then the new objects are created. If it can't be built, the old one goes on.
void Load(std::string name);
/// Raised with the name of the scene that has just ended.
Event<const std::string&>& OnUnloaded();

/// For the frame loop: changes the scene if one is ready.
void ChangePending();

template <class T>
void CollectAll(const SceneObject& object, std::vector<Ref<T>>& found)
{
    if (!object.IsActive())
        return;
    object.Each<T>([&](T& component) { found.push_back(component); });
    for (const auto& child : object.Children())
        CollectAll(*child, found);
}

/// All components of a class or interface on active objects, in the order of the tree.
template <class T>
std::vector<Ref<T>> FindAll()
{
    std::vector<Ref<T>> found;
    for (const auto& root : World::Get().Roots())
        CollectAll(*root, found);
    return found;
}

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

/// The first of them, or none.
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
