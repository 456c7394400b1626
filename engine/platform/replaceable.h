#pragma once

#include <memory>

/// Base class of a platform service `T` that can be replaced, for example by a test. One service is in use at a time; the first
/// one comes from `T::MakeDefault`.
template <class T>
class Replaceable {
public:
    static T& Current()
    {
        if (!s_InUse)
            s_InUse = T::MakeDefault();
        return *s_InUse;
    }
    static void Use(std::unique_ptr<T> service) { s_InUse = std::move(service); }

private:
    inline static std::unique_ptr<T> s_InUse;
};
