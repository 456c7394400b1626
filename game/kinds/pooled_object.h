#pragma once

namespace Korvane {
/// Callbacks for objects of `InGamePoolManager`. If several components of an object implement them, only the first component is
/// called. Components of child objects are never called.
class IPooledObject {
public:
    virtual ~IPooledObject() = default;
    /// Called once, after the pool has created the object. The object is inactive.
    virtual void OnPooledObjectInstantiated() {}
    /// Called each time the object is taken from the pool. It has its position, but is still inactive.
    virtual void OnPooledObjectBeforeActive() {}
    /// Called each time the object is taken from the pool and activated. Isn't called for objects that exist on all machines.
    virtual void OnPooledObjectAfterActive() {}
    /// Called each time the object has been returned to the pool and deactivated.
    virtual void OnPooledObjectReturn() {}
};
}
