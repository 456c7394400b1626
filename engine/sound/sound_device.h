#pragma once

#include "engine/sound/sound.h"

#include <optional>
#include <string>

/// All that sounds at the moment. What plays and for how long is counted by the engine's clock; the device only makes
/// the loudest of it heard, as `Mix` balances it.
namespace SoundDevice {
enum class Output : unsigned char { Speakers, Silent };

/// Opens the speakers; without a sound card that is one line in the log, and the game goes on silently.
void Open(Output output);
/// Renders by the engine's clock into a WAV file instead.
void OpenRecording(const std::string& file);
void Close();

/// Loudness of a group in decibels; 0 leaves it as it is, -80 is silence.
void SetGroupVolume(SoundGroup group, float decibels);

/// Starts a sound and returns its number, never 0. `side` is its place in units to the right of the listener, who sees
/// 10 units to both sides; without it, the sound is everywhere.
int Start(const Sound& sound, SoundGroup group, float volume, bool loops, std::optional<float> side = {});
void Stop(int voice);
bool IsPlaying(int voice);
void SetVolume(int voice, float volume);
void SetSide(int voice, float side);

/// For the frame loop.
void Advance();
}
