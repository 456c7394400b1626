#pragma once

class Canvas;

/// Lays out and draws all controls on the screen, and passes input on to them.
namespace Interface {
/// Passes the player's input of this frame to the controls.
void Advance();
/// Lays out all controls if new ones have appeared, so that these know their size and position in `OnStart`.
void LayOutNew();
void Draw(Canvas& canvas);

/// Called by controls that have just appeared: the next `LayOutNew` lays them out.
void RequestLayout();
}
