#include "game/menus/update_notice.h"

#include "engine/core/enum_name.h"
#include "engine/core/log.h"
#include "engine/interface/button.h"
#include "engine/motion/animator.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/toast.h"

namespace Korvane {
using Availability = UpdateService::Availability;

void UpdateNotice::OnCreate() { m_UpdateNotifierButton->OnClick().Add(this, &UpdateNotice::UpdateGame); }

void UpdateNotice::CheckAvailability()
{
    if (m_HasAskedPlatform)
        ShowIfAvailable();
    else
        Start(CoCheckForUpdate());
}

/// Asks the platform whether there is a newer version, and shows the notice if so.
Routine UpdateNotice::CoCheckForUpdate()
{
    m_HasAskedPlatform = true;
    Log::Line("Check for update...");
    m_Availability = co_await UpdateService::Current().Check();
    if (m_Availability == Availability::Unknown)
        Log::Line("Failed to get update availability.");
    else
        Log::Line("Update Availability: " + EnumName(m_Availability));
    ShowIfAvailable();
}

void UpdateNotice::ShowIfAvailable()
{
    if (m_Availability != Availability::UpdateAvailable)
        return;
    m_UpdateNotifierAnimator->Object().SetActive(true);    // an inactive object can't play animations
    m_UpdateNotifierAnimator->CrossFade("Show", Animator::WithinOneFrame);
}

/// Called when the player clicks the notice: installs the newer version.
void UpdateNotice::UpdateGame()
{
    if (m_Availability == Availability::UpdateAvailable) {
        Start(CoStartUpdate());
        return;
    }
    Toast::Show("Update is not available.");
    AudioManager::PlayErrorSound();
}

Routine UpdateNotice::CoStartUpdate()
{
    co_await UpdateService::Current().Install();
    Toast::Show(LanguageManager::Data().mainView.UpdateFailure);    // a successful installation ends the program
}
}
