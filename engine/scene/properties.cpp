#include "engine/scene/properties.h"

namespace {
template <class T, class Values>
const T* FindValue(const Values& values, std::string_view name)
{
    const auto found = values.find(name);
    return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}
}

float Properties::Number(std::string_view name, float fallback) const
{
    const auto* number = FindValue<float>(m_Values, name);
    return number ? *number : fallback;
}

bool Properties::Flag(std::string_view name, bool fallback) const
{
    const auto* flag = FindValue<bool>(m_Values, name);
    return flag ? *flag : fallback;
}

std::string Properties::Text(std::string_view name, std::string_view fallback) const
{
    const auto* text = FindValue<std::string>(m_Values, name);
    return text ? *text : std::string(fallback);
}

void Properties::Link(std::string_view name, std::function<void(SceneObject&)> callback) const
{
    if (const auto* target = FindValue<ObjectId>(m_Values, name))
        m_PendingLinks.push_back({target->Id, std::move(callback)});
}
