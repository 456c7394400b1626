#pragma once

#include "engine/scene/properties.h"
#include "engine/scene/scene_object.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

/// How an object of one kind is built: a function that adds its parts. Registered by name when the program starts.
///
///     static const Template Lamp("SignalLamp", [](SceneObject& lamp) { lamp.Add<Sprite>(...); });
///
/// One that stands in levels may take what the designer set there as a second argument, `const Properties&`.
class Template {
public:
    using Builder = std::function<void(SceneObject&, const Properties&)>;

    Template(std::string name, Builder build);
    Template(std::string name, SceneObject::Builder build)
        : Template(std::move(name), Builder([build = std::move(build)](SceneObject& object, const Properties&) { build(object); }))
    {
    }
    ~Template();
    Template(const Template&) = delete;
    Template& operator=(const Template&) = delete;

    const std::string& Name() const { return m_Name; }
    /// A copy that lives outside every scene and gets no callbacks, for reading what its components hold.
    const SceneObject& Master() const;
    /// Before the world ends: they are a part of it.
    static void DropMasters();
    /// A new object, built but not yet awake.
    std::unique_ptr<SceneObject> Build(const Properties& properties = {}) const;

    /// The template of this name, or null.
    static const Template* Find(std::string_view name);
    /// The template of this name; a missing one is an error.
    static const Template& Named(std::string_view name);

private:
    std::string m_Name;
    Builder m_Build;
    mutable std::unique_ptr<SceneObject> m_Master;
};

/// Where a new object stands: in the world, or relative to its parent if it has one.
struct Placement {
    Vec2 Position;
    Turn Rotation;
    SceneObject* Parent = nullptr;
};

/// Makes an object from a template. It is active when this returns; its creator may write fields afterwards, and it
/// starts on the next frame.
SceneObject& Create(const Template& from, const Placement& at = {});
SceneObject& Create(std::string_view templateName, const Placement& at = {});
/// Makes one that got its creation callbacks but waits inactive, for a pool.
SceneObject& CreateInactive(const Template& from, SceneObject* parent = nullptr);
/// An empty object, active at once.
SceneObject& CreateObject(std::string name, SceneObject* parent = nullptr);

template <class T>
Ref<T> Create(std::string_view templateName, const Placement& at = {})
{
    return Create(templateName, at).template Get<T>();
}
