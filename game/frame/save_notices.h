#pragma once

#include "game/frame/singletons.h"

namespace Korvane {
/// Tells the player if the files with the progress can't be saved or read.
class SaveNotices : public PersistentManager<SaveNotices> {
    void OnFrame() override;
};
}
