#include "engine/scene/properties.h"

namespace {
template <class T, class Values>
const T* Value(const Values& values, std::string_view name)
{
    const auto found = values.find(name);
    return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}
}

float Properties::Number(std::string_view name, float otherwise) const
{
    const auto* number = Value<float>(m_Values, name);
    return number ? *number : otherwise;
}

bool Properties::Flag(std::string_view name, bool otherwise) const
{
    const auto* flag = Value<bool>(m_Values, name);
    return flag ? *flag : otherwise;
}

std::string Properties::Text(std::string_view name, std::string_view otherwise) const
{
    const auto* text = Value<std::string>(m_Values, name);
    return text ? *text : std::string(otherwise);
}

void Properties::Link(std::string_view name, std::function<void(SceneObject&)> use) const
{
    if (const auto* target = Value<ObjectId>(m_Values, name))
        m_Links.push_back({target->Id, std::move(use)});
}
