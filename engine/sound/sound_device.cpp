#include "engine/sound/sound_device.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/sound/mix.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>
#include <sndfile.h>

namespace {
constexpr int MaxAudibleVoices = 48;
constexpr int RecordingRate = 44100;                                              // samples per second and channel
constexpr ALCint SpeakerAttributes[] = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};    // the limiter keeps loud moments from crackling
constexpr float InaudibleGain = 0.001f;
constexpr float ViewHalfWidth = 10;        // units from the middle of the picture to its edge
constexpr float TurnAtEdge = 0.45f;        // radians by which a sound at the edge of the picture is turned to its side
constexpr float MaxTurn = 0.6f;            // radians; no sound is turned farther, so that both speakers always play it
constexpr float SpeakerAngle = 0.5236f;    // radians between straight ahead and each speaker

std::map<int, Voice> g_Voices;    // by number, in the order in which they started
int g_NextVoice = 1;
Mix g_Mix;

ALCdevice* g_Device = nullptr;
ALCcontext* g_Context = nullptr;
std::vector<ALuint> g_FreeSources;
std::map<const SoundFile*, ALuint> g_Buffers;
SNDFILE* g_Recording = nullptr;
LPALCRENDERSAMPLESSOFT g_RenderSamples = nullptr;
double g_DueSamples = 0;    // samples per channel that the recording still lacks

bool HasEnded(const Voice& voice) { return !voice.Loops && Time::RealNow() >= voice.StartedAt + voice.File->Length(); }

/// Frees the OpenAL source of a voice for other voices. The voice itself goes on, unheard.
void ReleaseSource(Voice& voice)
{
    if (!voice.Source)
        return;
    alSourceStop(voice.Source);
    alSourcei(voice.Source, AL_BUFFER, 0);    // takes its buffer away: OpenAL doesn't delete a buffer that a source still has
    g_FreeSources.push_back(voice.Source);
    voice.Source = 0;
}

/// Frees the samples of a file, unless a voice still plays it.
void FreeIfUnused(SoundFile& file)
{
    const bool isPlaying = std::ranges::any_of(g_Voices, [&](const auto& voice) { return voice.second.File.get() == &file; });
    if (isPlaying)
        return;
    if (const auto buffer = g_Buffers.extract(&file))    // takes the file's buffer out of the map, if there is one
        alDeleteBuffers(1, &buffer.mapped());
    file.FreeSamples();
}

/// Removes a voice and returns the next one in `g_Voices`.
auto EndVoice(std::map<int, Voice>::iterator voice)
{
    ReleaseSource(voice->second);
    const auto file = voice->second.File;
    const bool isMusic = voice->second.Group == SoundGroup::Music;
    const auto next = g_Voices.erase(voice);
    if (isMusic)    // effects stay in memory, but all music together would take too much of it
        FreeIfUnused(*file);
    return next;
}

/// Returns the OpenAL buffer with the samples of a file, or 0 if they are still being read or can't be read.
ALuint BufferOf(SoundFile& file)
{
    if (const auto known = g_Buffers.find(&file); known != g_Buffers.end())
        return known->second;
    const auto* samples = file.Read();
    if (!samples || samples->Values.empty())
        return 0;
    ALuint buffer = 0;
    alGenBuffers(1, &buffer);
    alBufferData(buffer, AL_FORMAT_STEREO16, samples->Values.data(), static_cast<ALsizei>(samples->Values.size() * sizeof(int16_t)),
                 samples->Rate);
    g_Buffers[&file] = buffer;
    return buffer;
}

/// Sets gain and direction of the voice's source, if they have changed.
void UpdateSource(Voice& voice, float gain)
{
    if (voice.SourceGain != gain) {
        alSourcef(voice.Source, AL_GAIN, gain);
        voice.SourceGain = gain;
    }
    const float side = voice.Side.value_or(0);
    if (voice.SourceSide == side)
        return;
    const float turn = std::clamp(side / ViewHalfWidth * TurnAtEdge, -MaxTurn, MaxTurn);
    // Turns the sound's left and right channel towards its side. In OpenAL, positive angles are to the left.
    const float speakerAngles[] = {SpeakerAngle - turn, -SpeakerAngle - turn};
    alSourcefv(voice.Source, AL_STEREO_ANGLES, speakerAngles);
    voice.SourceSide = side;
}

/// Returns the position in its file that a voice has reached by now, in seconds.
double PositionOf(const Voice& voice)
{
    const double playedSeconds = Time::RealNow() - voice.StartedAt + voice.LoopOffset;    // the offset keeps equal loops out of step
    const float fileSeconds = std::max(voice.File->Length(), 0.001f);                     // never 0, because `fmod` divides by it
    return std::fmod(playedSeconds, fileSeconds);                                         // a loop repeats its file
}

/// Plays a voice on a free source, from the position that the voice has reached by now. Does nothing if no source is free or if the
/// samples are still being read; the next frame tries again.
void StartSource(Voice& voice)
{
    const ALuint buffer = g_FreeSources.empty() ? 0 : BufferOf(*voice.File);
    if (!buffer)
        return;
    voice.Source = g_FreeSources.back();
    g_FreeSources.pop_back();
    const double position = PositionOf(voice);
    alSourcei(voice.Source, AL_BUFFER, static_cast<ALint>(buffer));
    alSourcei(voice.Source, AL_LOOPING, voice.Loops);
    alSourcei(voice.Source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(voice.Source, AL_SEC_OFFSET, static_cast<float>(position));
    // NAN differs from every value, so `UpdateSource` sets gain and side in any case.
    voice.SourceGain = NAN;
    voice.SourceSide = NAN;
    // Music, and a sound that starts in the middle, would begin with a click. So they start with gain 0, and get their real gain in the
    // next frame.
    const bool wouldClick = position > 0 || voice.Group == SoundGroup::Music;
    UpdateSource(voice, wouldClick ? 0 : g_Mix.GainOf(voice));
    alSourcePlay(voice.Source);
}

/// Makes a voice silent, and releases its source at the next call, a frame later: a sound that stops abruptly would click.
void FadeOut(Voice& voice)
{
    if (voice.Source && voice.SourceGain > 0)
        UpdateSource(voice, 0);
    else
        ReleaseSource(voice);
}

/// Returns how much a player would miss a voice: its gain times the seconds that it will still play.
float ImportanceOf(const Voice& voice)
{
    constexpr double LoopSeconds = 1000;    // loops have no end, and count as if they played so long
    const double secondsLeft = voice.Loops ? LoopSeconds : voice.StartedAt + voice.File->Length() - Time::RealNow();
    return g_Mix.GainOf(voice) * static_cast<float>(secondsLeft);
}

/// Plays the most important voices on the sources of the sound card.
void UpdateAudibleVoices()
{
    std::vector<Voice*> audible;
    for (auto& [number, voice] : g_Voices) {
        if (g_Mix.GainOf(voice) > InaudibleGain)
            audible.push_back(&voice);
        else
            FadeOut(voice);    // if it was audible until now
    }
    // The most important first, as `Mix::Update` needs them.
    std::ranges::stable_sort(audible, std::greater(), [](const Voice* voice) { return ImportanceOf(*voice); });
    while (audible.size() > MaxAudibleVoices) {
        ReleaseSource(*audible.back());    // without fading out, because a more important voice needs the source now
        audible.pop_back();
    }
    g_Mix.Update(audible);
    for (Voice* voice : audible) {
        if (voice->Source)
            UpdateSource(*voice, g_Mix.GainOf(*voice));
        else
            StartSource(*voice);
    }
}

void RecordFrame()
{
    g_DueSamples += Time::RealDelta() * static_cast<double>(RecordingRate);
    const auto count = static_cast<ALCsizei>(g_DueSamples);
    g_DueSamples -= count;                                           // the fraction stays for the next frame
    std::vector<int16_t> samples(static_cast<size_t>(count) * 2);    // for the left and the right channel
    g_RenderSamples(g_Device, samples.data(), count);
    sf_writef_short(g_Recording, samples.data(), count);
}

void IgnoreError(const char* /*file*/, int /*line*/, const char* /*function*/, int /*error*/, const char* /*format*/, ...) {}

/// Keeps the sound libraries from writing to the terminal: without a sound card, they would print ten lines beside the game's own warning.
void HideLibraryMessages()
{
    constexpr int KeepExisting = 0;    // developers may set the variable to see the messages
    setenv("ALSOFT_LOGLEVEL", "0", KeepExisting);
    void* const alsa = dlopen("libasound.so.2", RTLD_LAZY | RTLD_NOLOAD);    // null if OpenAL doesn't use ALSA
    if (!alsa)
        return;
    const auto setErrorHandler = reinterpret_cast<int (*)(decltype(&IgnoreError))>(dlsym(alsa, "snd_lib_error_set_handler"));
    if (setErrorHandler)
        setErrorHandler(&IgnoreError);
}

/// Prepares `g_Device` for playing. If that fails, logs it, closes the device and returns false.
bool TryCreateContext(const ALCint* attributes)
{
    g_Context = g_Device ? alcCreateContext(g_Device, attributes) : nullptr;
    if (!g_Context || !alcMakeContextCurrent(g_Context)) {
        Log::Warning("There is no sound card to play on; the game is silent");
        SoundDevice::Close();
        return false;
    }
    g_FreeSources.resize(MaxAudibleVoices);
    alGenSources(MaxAudibleVoices, g_FreeSources.data());
    return true;
}

/// If the speakers are gone, for example because the player has unplugged a headset, goes on with other ones as soon
/// as there are any.
void ReplaceLostDevice()
{
    constexpr double SearchInterval = 2;    // seconds
    static double nextSearchAt = 0;
    ALCint isConnected = ALC_TRUE;
    alcGetIntegerv(g_Device, ALC_CONNECTED, 1, &isConnected);
    if (isConnected || Time::RealNow() < nextSearchAt)
        return;
    nextSearchAt = Time::RealNow() + SearchInterval;
    ALCdevice* const replacement = alcOpenDevice(nullptr);
    if (!replacement)
        return;
    SoundDevice::Close();
    g_Device = replacement;
    TryCreateContext(SpeakerAttributes);    // if this fails, the game is silent
}
}

float Sound::Length() const { return IsNone() ? 0 : SoundFile::Named(m_Name)->Length(); }

/// Opens the speakers, or closes the device if there should be no sound.
void SoundDevice::Open(Output output)
{
    Close();
    if (output == Output::Silent)
        return;
    HideLibraryMessages();
    g_Device = alcOpenDevice(nullptr);
    TryCreateContext(SpeakerAttributes);    // if this fails, the game is silent
}

/// Writes the sound into a WAV file instead of playing it.
void SoundDevice::OpenRecording(const std::string& file)
{
    Close();
    // Renders to memory instead of the speakers.
    const auto openLoopback = reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    g_RenderSamples = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    if (openLoopback)    // otherwise, `g_Device` stays null and `TryCreateContext` fails
        g_Device = openLoopback(nullptr);
    const ALCint attributes[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT, ALC_FREQUENCY, RecordingRate, 0};
    if (!TryCreateContext(attributes))
        return;
    SF_INFO info{};
    info.samplerate = RecordingRate;
    info.channels = 2;
    info.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    g_Recording = sf_open(file.c_str(), SFM_WRITE, &info);
    SoundFile::SetReadsSynchronously(true);    // sounds read in the background would come too late for the recording
    if (!g_Recording) {
        Log::Error("Can't record sound to " + file);
        Close();
    }
}

void SoundDevice::Close()
{
    for (auto& [number, voice] : g_Voices)
        voice.Source = 0;    // the voices go on, and are heard again if another device is opened
    if (g_Recording)
        sf_close(g_Recording);
    g_Recording = nullptr;
    SoundFile::SetReadsSynchronously(false);    // `OpenRecording` may have turned it on
    if (g_Context) {
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(g_Context);    // OpenAL Soft also deletes its sources
    }
    g_Context = nullptr;
    if (g_Device)
        alcCloseDevice(g_Device);    // OpenAL Soft also deletes its buffers
    g_Device = nullptr;
    g_FreeSources.clear();
    g_Buffers.clear();
    g_Mix.Reset();
}

void SoundDevice::SetGroupVolume(SoundGroup group, float decibels) { g_Mix.SetGroupVolume(group, decibels); }

int SoundDevice::Start(const Sound& sound, SoundGroup group, float volume, bool loops, std::optional<float> side)
{
    const int number = g_NextVoice++;
    auto& voice = g_Voices[number];
    voice = {SoundFile::Named(sound.Name()), group, volume, loops, Time::RealNow(), side};
    Mix::SeparateDuplicates(voice, g_Voices);
    return number;
}

void SoundDevice::Stop(int number)
{
    if (const auto voice = g_Voices.find(number); voice != g_Voices.end())
        EndVoice(voice);
}

bool SoundDevice::IsPlaying(int number)
{
    const auto voice = g_Voices.find(number);
    return voice != g_Voices.end() && !HasEnded(voice->second);
}

void SoundDevice::SetVolume(int number, float volume)
{
    if (const auto voice = g_Voices.find(number); voice != g_Voices.end())
        voice->second.Volume = volume;
}

void SoundDevice::SetSide(int number, float side)
{
    if (const auto voice = g_Voices.find(number); voice != g_Voices.end())
        voice->second.Side = side;
}

/// Ends the voices that are over and plays the others. Without a sound device, voices still end when their sound would be over.
void SoundDevice::Advance()
{
    for (auto voice = g_Voices.begin(); voice != g_Voices.end();) {
        if (HasEnded(voice->second))
            voice = EndVoice(voice);
        else
            ++voice;
    }
    if (g_Context)
        ReplaceLostDevice();
    if (!g_Context)    // there never was a device, or the lost one couldn't be replaced
        return;
    UpdateAudibleVoices();
    if (g_Recording)
        RecordFrame();
}
