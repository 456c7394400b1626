#include "tools/sound/loop.h"

Stereo CloseLoop(const Stereo& sound, size_t length)
{
    Stereo round(length);
    for (size_t i = 0; i < sound.Length(); ++i) {
        round.Left[i % length] += sound.Left[i];
        round.Right[i % length] += sound.Right[i];
    }
    return round;
}
