#pragma once

#include "engine/scene/properties.h"
#include "engine/scene/scene_object.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

/// A named function that builds objects of one kind: it adds components and children to an empty object. All templates register when
/// the program starts.
///
///     static const Template Lamp("SignalLamp", [](SceneObject& lamp) { lamp.Add<Sprite>(...); });
///
/// The function may take a second argument, `const Properties&`: what a designer has set on the object in the level.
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
    /// Returns a prototype: an object that is in no scene and gets no callbacks. It is for reading the fields that the template sets.
    const SceneObject& Prototype() const;
    /// Destroys the prototypes of all templates. The world calls this before it is destroyed, because the destructors of the prototypes
    /// use the world.
    static void DestroyPrototypes();
    /// Builds a new object that isn't in the scene yet and gets no callbacks.
    std::unique_ptr<SceneObject> Build(const Properties& properties = {}) const;

    /// Returns the template with this name, or null.
    static const Template* Find(std::string_view name);
    /// Returns the template with this name. Throws an error if there is none.
    static const Template& Named(std::string_view name);

private:
    std::string m_Name;
    Builder m_Build;
    mutable std::unique_ptr<SceneObject> m_Prototype;
};

/// Where a new object stands: in the world, or relative to its parent if it has one.
struct Placement {
    Vec2 Position{};
    Turn Rotation{};
    SceneObject* Parent = nullptr;
};

/// Creates an object in the scene. `OnCreate` and `OnEnable` of its components are called before this returns. `OnStart` comes later, so
/// the caller can still set fields that `OnStart` reads.
SceneObject& Create(const Template& objectTemplate, const Placement& placement = {});
SceneObject& Create(std::string_view templateName, const Placement& placement = {});
/// Creates an inactive object, for a pool. `OnCreate` of its components is called now, not only at the first activation, because the pool
/// already uses them.
SceneObject& CreateInactive(const Template& objectTemplate, SceneObject* parent = nullptr);
/// Creates an object without components.
SceneObject& CreateObject(std::string name, SceneObject* parent = nullptr);

template <class T>
Ref<T> Create(std::string_view templateName, const Placement& placement = {})
{
    return Create(templateName, placement).template Get<T>();
}
