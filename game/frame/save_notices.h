#pragma once

#include "game/frame/singletons.h"

namespace Korvane {
/// Tells the player when his files are in trouble.
class SaveNotices : public PersistentManager<SaveNotices> {
    void OnFrame() override;
};
}
