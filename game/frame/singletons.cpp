#include "game/frame/singletons.h"

namespace Korvane {
void RaiseNoManager(std::string_view className) { throw Error("Failed to get instance of type " + std::string(className)); }
}
