#pragma once

#include "engine/sound/sound.h"

#include <optional>
#include <string>

/// Plays sounds. Each playing sound is a voice with a number. The engine's clock decides how long a voice plays, even if there
/// is no sound card. The sound card plays the most important voices, with the volumes that `Mix` gives them.
namespace SoundDevice {
enum class Output : unsigned char { Speakers, Silent };

/// Chooses whether sounds are heard. If there is no sound card for `Output::Speakers`, logs this, and the game is silent.
void Open(Output output);
/// Writes the sound into a WAV file instead of playing it. The recording follows the engine's clock, also if the game runs faster than real
/// time.
void OpenRecording(const std::string& file);
/// Closes the speakers or the recording. The voices go on, and can be heard again if another device is opened.
void Close();

/// Sets the volume of a group in decibels: 0 leaves its sounds as they are, -80 and less is silence.
void SetGroupVolume(SoundGroup group, float decibels);

/// Starts a sound and returns the number of its voice, never 0. `side` is the sound's position in units to the right of the
/// listener, who sees 10 units to each side. Without it, the sound comes from everywhere.
int Start(const Sound& sound, SoundGroup group, float volume, bool loops, std::optional<float> side = {});
void Stop(int voice);
bool IsPlaying(int voice);
void SetVolume(int voice, float volume);
void SetSide(int voice, float side);

/// For the frame loop: ends the voices that are over, and updates the others.
void Advance();
}
