#pragma once

class Canvas;

/// The controls on the screen as a whole, for the frame loop.
namespace Interface {
/// Hands what the player did in this frame to the controls.
void Advance();
/// Gives new controls their place, so that they can read it when they start.
void LayOutNew();
void Draw(Canvas& canvas);

/// For the controls: one has appeared.
void AddNew();
}
