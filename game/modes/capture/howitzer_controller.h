#pragma once

#include "engine/scene/component.h"

class Animator;

namespace Korvane {
/// A howitzer in the background. It only plays its motion and sound; its shots hit nothing.
class HowitzerController : public Component {
public:
    Ref<Animator> m_Animator;    // set in `content/templates`

    void Fire();
};
}
