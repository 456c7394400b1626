#pragma once

#include "engine/scene/component.h"
#include "game/modes/mess/trm_mutation.h"

class Image;
class Label;

namespace Korvane {
/// Shows the players which enemies and rules the next wave has. Its reels roll for some seconds before each stops at what was chosen.
class SlotMachine : public Component {
public:
    // Set in `content/screens`.
    Ref<SceneObject> m_Panel;
    Ref<Label> m_RollingText;
    struct Reel {
        Ref<Image> Icon;
        Ref<Label> Text;
    };
    std::array<Reel, 3> m_Reels;    // one for the enemies, two for the rules

    /// Shows the slot machine and hides it some seconds after the last reel has stopped. `chosen` contains one value for each reel.
    Routine CoRoll(std::array<TRMMutation, 3> chosen);

private:
    Routine CoRunSlot(size_t reel, TRMMutation chosen);
    void Show(const Reel& reel, const MutationInfo& info) const;
};
}
