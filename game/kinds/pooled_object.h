#pragma once

namespace Korvane {
/// What a pooled object does at the steps of its life. The pool asks the first component of the object's root that has
/// these hooks.
class IPooledObject {
public:
    virtual ~IPooledObject() = default;
    /// Once, right after the copy was made and put away.
    virtual void OnPooledObjectInstantiated() {}
    /// Each time it is taken, placed but not yet active.
    virtual void OnPooledObjectBeforeActive() {}
    /// Each time it is taken for this machine alone, right after its activation.
    virtual void OnPooledObjectAfterActive() {}
    /// Each time it is given back and put away.
    virtual void OnPooledObjectReturn() {}
};
}
