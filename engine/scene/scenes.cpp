/*
 * Keeps scenes as named build functions and changes scenes in two steps. `Load` checks a name and
 * stores it; `OpenPending` later runs the build function on a fresh `SceneBuilder`, takes the root
 * objects out of it and hands them to the world. The old scene is destroyed only after the build
 * has succeeded.
 */
#include "engine/scene/scenes.h"

#include "engine/scene/level_map.h"

#include <map>

namespace {
std::map<std::string, std::function<void(SceneBuilder&)>, std::less<>>& Registry()
{
    // Created on first use, so `SceneContent` objects in other source files can register before
    // `main`, in whatever order they are initialized.
    static std::map<std::string, std::function<void(SceneBuilder&)>, std::less<>> registry;
    return registry;
}

std::string g_ActiveName;
std::string g_PendingName;    // the scene that opens at the end of this frame
}

SceneObject& SceneBuilder::Add(std::string name)
{
    m_Roots.push_back(World::Get().NewObject(std::move(name)));
    return *m_Roots.back();
}

SceneObject& SceneBuilder::Place(const Template& objectTemplate, Vec2 position, Turn rotation, const Properties& properties)
{
    m_Roots.push_back(objectTemplate.Build(properties));
    auto& object = *m_Roots.back();
    // Position and rotation replace those of the template, but its scale is kept.
    object.SetLocalPose(position, rotation, object.LocalScale());
    return object;
}

SceneObject& SceneBuilder::Place(std::string_view templateName, Vec2 position, Turn rotation)
{
    return Place(Template::Named(templateName), position, rotation);
}

void SceneBuilder::PlaceLevel(std::string_view name) { LevelMap::Named(name).PlaceInto(*this); }

/// Returns all root objects of the new scene that have this name.
std::vector<Ref<SceneObject>> SceneBuilder::All(std::string_view name) const
{
    std::vector<Ref<SceneObject>> found;
    for (const auto& root : m_Roots) {
        if (root->Name() == name)
            found.emplace_back(*root);
    }
    return found;
}

std::vector<Ref<SceneObject>> SceneBuilder::AllFromLeft(std::string_view name) const
{
    auto found = All(name);
    // Stable, so objects with equal x keep the order in which they were added: x of 3, 1, 3 gives
    // 1, the first 3, the second 3.
    std::ranges::stable_sort(found, {}, [](const auto& object) { return object->LocalPosition().x; });
    return found;
}

Ref<SceneObject> SceneBuilder::GetOnly(std::string_view name) const
{
    const auto found = All(name);
    if (found.size() != 1)
        throw Error(m_LevelFile + (found.empty() ? " has no \"" : " has more than one \"") + std::string(name) + "\"");
    return found.front();
}

/// Calls `add`, and returns the root objects that it has added to the new scene.
std::vector<Ref<SceneObject>> SceneBuilder::Collect(const std::function<void()>& add)
{
    // `m_Roots` only grows at its end, so an index marks the start: with 4 roots before and 6
    // after, those at 4 and 5 are new.
    const size_t countBefore = m_Roots.size();
    add();
    std::vector<Ref<SceneObject>> added;
    for (size_t i = countBefore; i < m_Roots.size(); ++i)
        added.emplace_back(*m_Roots[i]);
    return added;
}

SceneContent::SceneContent(std::string name, std::function<void(SceneBuilder&)> build)
{
    // `emplace` keeps an existing entry, so a duplicate is only logged.
    if (!Registry().emplace(name, std::move(build)).second)
        Log::Error("Two scenes are named \"" + name + "\"; only the first one can be opened");
}

std::vector<std::unique_ptr<SceneObject>> SceneContent::Build(std::string_view name)
{
    SceneBuilder builder;
    // The name must be registered, because the result of `find` is used unchecked. `Load` has
    // checked the names that `OpenPending` passes.
    Registry().find(name)->second(builder);
    return std::move(builder.m_Roots);
}

const std::string& Scenes::ActiveName() { return g_ActiveName; }
bool Scenes::Exists(std::string_view name) { return Registry().find(name) != Registry().end(); }

std::vector<std::string> Scenes::Names()
{
    std::vector<std::string> names;
    for (const auto& [name, build] : Registry())
        names.push_back(name);
    return names;
}

void Scenes::Load(std::string name)
{
    if (!Exists(name))
        throw Error("There is no scene \"" + name + "\"");
    // A later call in the same frame replaces this request.
    g_PendingName = std::move(name);
}

/// Opens the scene that `Load` has requested, if any, in place of the old one.
void Scenes::OpenPending()
{
    // Cleared before the build, so a scene that fails isn't tried again every frame, and a `Load`
    // made by a callback below stays for the next call.
    const std::string newName = std::exchange(g_PendingName, {});
    if (newName.empty())
        return;
    std::vector<std::unique_ptr<SceneObject>> roots;
    // `RunOrLogError` logs an error and then returns false.
    const bool isBuilt = RunOrLogError("the builder of scene " + newName, [&] { roots = SceneContent::Build(newName); });
    if (!isBuilt)    // the old scene stays open
        return;

    auto& world = World::Get();
    world.DestroyScene();
    const std::string oldName = g_ActiveName;
    // `OnDestroy` callbacks still saw the old name. Handlers of `OnUnloaded` and the new objects'
    // `OnCreate` see the new one.
    g_ActiveName = newName;
    if (!oldName.empty())
        OnUnloaded().Raise(oldName);
    world.AddToScene(std::move(roots));
}

Event<const std::string&>& Scenes::OnUnloaded()
{
    static Event<const std::string&> event;
    return event;
}
