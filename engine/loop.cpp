#include "engine/loop.h"

#include "engine/core/background.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/drawing/window.h"
#include "engine/input/input.h"
#include "engine/interface/interface.h"
#include "engine/motion/animator.h"
#include "engine/physics/physics.h"
#include "engine/room/network_objects.h"
#include "engine/room/room_client.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/sound_device.h"
#include "engine/storage/preferences.h"

#include <SDL_events.h>

static bool g_HasQuit = false;

void Loop::Quit() { g_HasQuit = true; }
bool Loop::HasQuit() { return g_HasQuit; }

void Loop::PollEvents()
{
    Window::PollEvents([](const SDL_Event& event) {
        Input::AddEvent(event);
        if (event.type == SDL_QUIT)
            Quit();
        const auto windowEvent = event.type == SDL_WINDOWEVENT ? event.window.event : SDL_WINDOWEVENT_NONE;
        const bool hasLeft = windowEvent == SDL_WINDOWEVENT_MINIMIZED || windowEvent == SDL_WINDOWEVENT_FOCUS_LOST;
        const bool hasReturned = windowEvent == SDL_WINDOWEVENT_RESTORED || windowEvent == SDL_WINDOWEVENT_FOCUS_GAINED;
        if (hasLeft)
            World::Get().NotifyPause(true);
        if (hasReturned)
            World::Get().NotifyPause(false);
    });
}

void Loop::RunFrame(float realSeconds)
{
    auto& world = World::Get();
    Time::Advance(realSeconds);
    Log::Flush();

    Input::Advance();
    Interface::Advance();
    RoomClient::Main().Deliver();
    Background::DeliverAnswers();
    Interface::LayOutNew();
    world.StartPending();
    Physics::Advance();
    // Again, for the objects that were created during the physics steps.
    Interface::LayOutNew();
    world.StartPending();
    world.CallOnFrame();
    world.StepRoutines(Wait::Phase::Frame);
    Animator::AdvanceAll();
    world.CallOnLateFrame();    // after the animation, so that they can change the pose that it has set
    AudioSource::UpdatePositions();
    SoundDevice::Advance();
    world.StepRoutines(Wait::Phase::EndOfFrame);
    world.DestroyPending();
    NetworkObjects::StreamStates();
    Scenes::OpenPending();
    RoomClient::Main().Flush();
    Preferences::Advance();
}
