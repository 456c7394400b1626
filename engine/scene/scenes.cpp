#include "engine/scene/scenes.h"

#include "engine/scene/level_map.h"

#include <map>

namespace {
std::map<std::string, std::function<void(SceneBuilder&)>, std::less<>>& Registry()
{
    static std::map<std::string, std::function<void(SceneBuilder&)>, std::less<>> registry;
    return registry;
}

std::string g_ActiveName;
std::string g_Next;    // opens at the end of this frame
}

SceneObject& SceneBuilder::Add(std::string name)
{
    m_Roots.push_back(World::Get().NewObject(std::move(name)));
    return *m_Roots.back();
}

SceneObject& SceneBuilder::Place(const Template& from, Vec2 position, Turn rotation, const Properties& properties)
{
    m_Roots.push_back(from.Build(properties));
    auto& object = *m_Roots.back();
    object.SetLocalPose(position, rotation, object.LocalScale());
    return object;
}

SceneObject& SceneBuilder::Place(std::string_view templateName, Vec2 position, Turn rotation)
{
    return Place(Template::Named(templateName), position, rotation);
}

void SceneBuilder::PlaceLevel(std::string_view name) { LevelMap::Named(name).PlaceInto(*this); }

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
    std::ranges::stable_sort(found, {}, [](const auto& object) { return object->LocalPosition().x; });
    return found;
}

Ref<SceneObject> SceneBuilder::The(std::string_view name) const
{
    const auto found = All(name);
    if (found.size() != 1)
        throw Error(m_LevelFile + (found.empty() ? " has no \"" : " has more than one \"") + std::string(name) + "\"");
    return found.front();
}

std::vector<Ref<SceneObject>> SceneBuilder::Collect(const std::function<void()>& add)
{
    const auto known = static_cast<std::ptrdiff_t>(m_Roots.size());
    add();
    std::vector<Ref<SceneObject>> added;
    std::for_each(m_Roots.begin() + known, m_Roots.end(), [&](const auto& root) { added.emplace_back(*root); });
    return added;
}

SceneContent::SceneContent(std::string name, std::function<void(SceneBuilder&)> build)
{
    if (!Registry().emplace(name, std::move(build)).second)
        Log::Error("Two scenes are named \"" + name + "\"; the first one holds");
}

std::vector<std::unique_ptr<SceneObject>> SceneContent::Build(std::string_view name)
{
    SceneBuilder builder;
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
    g_Next = std::move(name);
}

void Scenes::ChangePending()
{
    const std::string next = std::exchange(g_Next, {});
    std::vector<std::unique_ptr<SceneObject>> roots;
    if (next.empty() || !Guarded("the builder of scene " + next, [&] { roots = SceneContent::Build(next); }))
        return;
    auto& world = World::Get();
    world.EndScene();
    const std::string unloaded = std::exchange(g_ActiveName, next);
    if (!unloaded.empty())
        OnUnloaded().Raise(unloaded);
    world.Awaken(std::move(roots));
}

Event<const std::string&>& Scenes::OnUnloaded()
{
    static Event<const std::string&> event;
    return event;
}
