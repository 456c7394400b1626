#include "game/modes/capture/howitzer_controller.h"

#include "engine/motion/animator.h"
#include "game/frame/audio_manager.h"

namespace Korvane {
void HowitzerController::Fire()
{
    m_Animator->SetTrigger("Fire");
    AudioManager::PlayDistanceSound(Object().Position(), Sound("HowitzerFireSound"));
}
}
