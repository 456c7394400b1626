#pragma once

#include "engine/scene/component.h"
#include "game/kinds/perk_type.h"

#include <map>

class Button;
class Label;

namespace Korvane {
/// Shows the player's level and tier in each perk.
class PerkBadges : public Component {
public:
    struct Badge {
        Ref<Button> BadgeButton;
        Ref<Label> Name, Level, Tier;
    };

    // Set in `content/screens`.
    std::map<PerkType, Badge> m_Badges;
    std::function<void(const Badge& badge, bool isActive)> m_SetHighlighted;

    void Refresh();
};
}
