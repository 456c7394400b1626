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

/// Passes the events of the window to the engine. Calls `OnPause` of all components: with true when the player leaves the window, and
/// with false when the player returns to it.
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

/// Runs one frame. Most steps use the results of those before them, so don't change their order.
void Loop::RunFrame(float realSeconds)
{
    auto& world = World::Get();
    Time::Advance(realSeconds);
    Log::Flush();

    Input::Advance();    // the events since the last frame become the input of this one
    Interface::Advance();
    RoomClient::Main().Deliver();    // the messages of the server and of other players
    Background::DeliverAnswers();    // the results of finished background work
    Interface::LayOutNew();          // before `OnStart`, in which new controls need their size and position
    world.StartPending();            // calls `OnStart` of new components
    Physics::Advance();
    // Again, for the objects that were created during the physics steps: they need `OnStart` before `OnFrame`.
    Interface::LayOutNew();
    world.StartPending();
    world.CallOnFrame();
    world.StepRoutines(Wait::Phase::Frame);
    Animator::AdvanceAll();
    world.CallOnLateFrame();    // after the animation, so that components can change the animated pose
    AudioSource::UpdatePositions();
    SoundDevice::Advance();
    world.StepRoutines(Wait::Phase::EndOfFrame);
    world.DestroyPending();
    NetworkObjects::StreamStates();    // queues the states of the local player's objects for the other players
    Scenes::OpenPending();             // opens the scene that was requested in this frame
    RoomClient::Main().Flush();        // sends all messages of this frame
    Preferences::Advance();
}
