#pragma once

#include <memory>
#include <optional>

/// A value that arrives later, such as the choice in a dialog or the reply to a web request. All copies share the value: `Give` sets
/// it, and routines wait for it with `co_await`.
template <class T>
class AsyncResult {
public:
    bool IsGiven() const { return m_Value->has_value(); }
    void Give(T value) const { *m_Value = std::move(value); }
    /// Must only be called when `IsGiven()` is true.
    const T& Value() const { return **m_Value; }

private:
    std::shared_ptr<std::optional<T>> m_Value = std::make_shared<std::optional<T>>();
};
