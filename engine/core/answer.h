#pragma once

#include <memory>
#include <optional>

/// An answer that somebody gives later: a dialog's button, a web reply. Copies share it; a routine awaits it.
template <class T>
class Answer {
public:
    bool IsGiven() const { return m_Value->has_value(); }
    void Give(T value) const { *m_Value = std::move(value); }
    const T& Value() const { return **m_Value; }

private:
    std::shared_ptr<std::optional<T>> m_Value = std::make_shared<std::optional<T>>();
};
