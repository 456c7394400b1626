#pragma once

/// The main loop of the program, one frame at a time. `app/main.cpp` runs 60 frames a second; tests run each frame themselves.
namespace Loop {
/// Passes the new events of the window, the mouse and the keyboard to the engine. Closing the window ends the program.
void PollEvents();
/// Runs one frame. `realSeconds` is the time since the last frame.
void RunFrame(float realSeconds);
/// Ends the program after this frame.
void Quit();
/// Whether the program ends after this frame.
bool HasQuit();
}
