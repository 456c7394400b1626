/*
 * Keeps a registry of templates by name and turns them into objects. `Build` makes a detached
 * object, which the `Create` functions then pose and hand to the world, where its callbacks begin.
 * `Prototype` keeps one such object per template for reading.
 */
#include "engine/scene/template.h"

#include "engine/core/log.h"
#include "engine/scene/world.h"

#include <map>

namespace {
std::map<std::string, const Template*, std::less<>>& Registry()
{
    // Complete before the first template's constructor ends, so it outlives static templates,
    // whose destructors still use it.
    static std::map<std::string, const Template*, std::less<>> registry;
    return registry;
}
}

Template::Template(std::string name, Builder build) : m_Name(std::move(name)), m_Build(std::move(build))
{
    // Stores the address of this template, which is why templates can't be copied and must remove
    // their entry when destroyed.
    if (!Registry().emplace(m_Name, this).second)
        Log::Error("Two templates are named \"" + m_Name + "\"; only the first one can be used");
}

Template::~Template()
{
    const auto entry = Registry().find(m_Name);
    if (entry != Registry().end() && entry->second == this)    // the entry may belong to another template of the same name
        Registry().erase(entry);
}

const SceneObject& Template::Prototype() const
{
    // Built on the first request with empty properties, then reused.
    if (!m_Prototype)
        m_Prototype = Build();
    return *m_Prototype;
}

void Template::DestroyPrototypes()
{
    // Only registered templates are reached. A later `Prototype` call would build a new one.
    for (const auto& [name, objectTemplate] : Registry())
        objectTemplate->m_Prototype.reset();
}

std::unique_ptr<SceneObject> Template::Build(const Properties& properties) const
{
    // The object starts with the template's name.
    auto object = World::Get().NewObject(m_Name);
    m_Build(*object, properties);
    return object;
}

const Template* Template::Find(std::string_view name)
{
    const auto entry = Registry().find(name);
    return entry == Registry().end() ? nullptr : entry->second;
}

const Template& Template::Named(std::string_view name)
{
    const auto found = Find(name);
    if (!found)
        throw Error("There is no template \"" + std::string(name) + "\"");
    return *found;
}

SceneObject& Create(const Template& objectTemplate, const Placement& placement)
{
    auto object = objectTemplate.Build();
    // Set before the object joins the scene, so that `OnCreate` and `OnEnable` already find it in
    // place.
    object->SetLocalPose(placement.Position, placement.Rotation, object->LocalScale());
    return World::Get().AddToScene(std::move(object), placement.Parent);
}

SceneObject& Create(std::string_view templateName, const Placement& placement) { return Create(Template::Named(templateName), placement); }

SceneObject& CreateInactive(const Template& objectTemplate, SceneObject* parent)
{
    return World::Get().AddInactiveToScene(objectTemplate.Build(), parent);
}

SceneObject& CreateObject(std::string name, SceneObject* parent)
{
    return World::Get().AddToScene(World::Get().NewObject(std::move(name)), parent);
}
