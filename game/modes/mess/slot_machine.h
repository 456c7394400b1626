#pragma once

#include "engine/scene/component.h"
#include "game/modes/mess/trm_mutation.h"

class Image;
class Label;

namespace Korvane {
/// Shows a while what might come, and then what does.
class SlotMachine : public Component {
public:
    // Set by the screen.
    Ref<SceneObject> m_Panel;
    Ref<Label> m_RollingText;
    struct Reel {
        Ref<Image> Icon;
        Ref<Label> Text;
    };
    std::array<Reel, 3> m_Reels;    // the enemy, and two rules

    /// Ends some seconds after the last reel has stopped.
    Routine CoRoll(std::array<TRMMutation, 3> chosen);

private:
    Routine CoRunSlot(size_t reel, TRMMutation chosen);
    void Show(const Reel& reel, const MutationFace& face) const;
};
}
