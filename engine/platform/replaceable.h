#pragma once

#include <memory>

/// A service of the platform: one is in use at a time, and another can take its place, a trial's for example.
/// `T::MakeUsual` makes the first.
template <class T>
class Replaceable {
public:
    static T& Current()
    {
        if (!s_InUse)
            s_InUse = T::MakeUsual();
        return *s_InUse;
    }
    static void Use(std::unique_ptr<T> service) { s_InUse = std::move(service); }

private:
    inline static std::unique_ptr<T> s_InUse;
};
