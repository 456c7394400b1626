#include "game/frame/dependency_controller.h"

#include "engine/scene/scenes.h"

#include <algorithm>
#include <map>

namespace {
using Table = std::map<std::string, DependencyType, std::less<>>;

Table& Entries()
{
    static Table entries;
    static const int listener = Scenes::OnUnloaded().Add([](const std::string&) {
        std::erase_if(Entries(), [](const auto& entry) { return entry.second == DependencyType::Local; });
    });
    (void)listener;
    return entries;
}
}

void DependencyController::SetLoaded(std::string_view name, DependencyType type)
{
    Entries().insert_or_assign(std::string(name), type);
}

bool DependencyController::IsLoaded(std::string_view name) { return Entries().find(name) != Entries().end(); }

bool DependencyController::AreLoaded(const std::vector<std::string>& names)
{
    return std::all_of(names.begin(), names.end(), [](const auto& name) { return IsLoaded(name); });
}

Routine DependencyController::WaitUntilDependenciesLoaded(std::vector<std::string> names)
{
    while (!AreLoaded(names))
        co_await NextFrame();
}
