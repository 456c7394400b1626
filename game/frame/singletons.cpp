#include "game/frame/singletons.h"

void RaiseNoManager(std::string_view className) { throw Error("Failed to get instance of type " + std::string(className)); }
