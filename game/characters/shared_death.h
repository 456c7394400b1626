#pragma once

namespace Korvane {
class BaseCharacterController;

/// On every machine that hears of his death: he is dead there too, and shots pass him by.
void LearnOfDeath(BaseCharacterController& character);
}
