#pragma once

#include "engine/scene/component.h"

class Animator;

namespace Korvane {
/// A gun far behind the fight. It hits nothing, but one feels it when one passes by.
class HowitzerController : public Component {
public:
    Ref<Animator> m_Animator;    // set by the template

    void Fire();
};
}
