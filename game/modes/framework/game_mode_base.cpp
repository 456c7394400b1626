#include "game/modes/framework/game_mode_base.h"

int Korvane::GameModeBase::CountGadgets(Equipment firstLevel) const
{
    int count = 0;
    for (int place = 1; place <= 4; ++place)
        count += static_cast<int>(GetCharacterGadget(place)) == static_cast<int>(firstLevel) + place - 1;
    return count;
}
