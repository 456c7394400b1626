#include "engine/scene/template.h"

#include "engine/core/log.h"
#include "engine/scene/world.h"

#include <map>

namespace {
std::map<std::string, const Template*, std::less<>>& Registry()
{
    static std::map<std::string, const Template*, std::less<>> registry;
    return registry;
}
}

Template::Template(std::string name, Builder build) : m_Name(std::move(name)), m_Build(std::move(build))
{
    if (!Registry().emplace(m_Name, this).second)
        Log::Error("Two templates are named \"" + m_Name + "\"; the first one holds");
}

Template::~Template()
{
    const auto entry = Registry().find(m_Name);
    if (entry != Registry().end() && entry->second == this)
        Registry().erase(entry);
}

const SceneObject& Template::Master() const
{
    if (!m_Master)
        m_Master = Build();
    return *m_Master;
}

void Template::DropMasters()
{
    for (const auto& [name, known] : Registry())
        known->m_Master.reset();
}

std::unique_ptr<SceneObject> Template::Build(const Properties& properties) const
{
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

SceneObject& Create(const Template& from, const Placement& at)
{
    auto object = from.Build();
    object->SetLocalPose(at.Position, at.Rotation, object->LocalScale());
    return World::Get().Awaken(std::move(object), at.Parent);
}

SceneObject& Create(std::string_view templateName, const Placement& at) { return Create(Template::Named(templateName), at); }

SceneObject& CreateInactive(const Template& from, SceneObject* parent) { return World::Get().AwakenInactive(from.Build(), parent); }

SceneObject& CreateObject(std::string name, SceneObject* parent)
{
    return World::Get().Awaken(World::Get().NewObject(std::move(name)), parent);
}
