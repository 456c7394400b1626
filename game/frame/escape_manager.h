#pragma once

#include "game/frame/singletons.h"

/// Gives each press of the back key to one receiver: what lies on top.
class EscapeManager : public PersistentManager<EscapeManager> {
    void OnFrame() override;
};
