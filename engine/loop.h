#pragma once

/// The order of a frame. `app/` runs it at 60 a second, tests step it by hand.
namespace Loop {
/// Takes in what has happened to the window and its devices since the last frame. Closing the window quits.
void PollEvents();
/// One whole frame of this many real seconds.
void Frame(float realSeconds);
/// Asks for the end of the program, after this frame.
void Quit();
bool HasQuit();
}
