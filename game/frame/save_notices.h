#pragma once

#include "game/frame/singletons.h"

namespace Korvane {
/// Tells the player when his files are in trouble, once for each kind.
class SaveNotices : public PersistentManager<SaveNotices> {
    void OnFrame() override;
};
}
