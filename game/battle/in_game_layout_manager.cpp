#include "game/battle/in_game_layout_manager.h"

#include "game/frame/dependency_controller.h"

void InGameLayoutManager::OnStart() { DependencyController::SetLoaded("InGameLayoutManager", DependencyType::Local); }
