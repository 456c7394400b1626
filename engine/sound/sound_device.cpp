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
constexpr int HeardAtOnce = 48;
constexpr int RecordingRate = 44100;                                              // samples a second
constexpr ALCint SpeakerAttributes[] = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};    // what is still too much is bent, not cut
constexpr float Inaudible = 0.001f;
constexpr float PictureEdge = 10;                     // units from its middle
constexpr float EdgeTurn = 0.45f, MostTurn = 0.6f;    // radians: at the edge, and so that the other ear is never empty
constexpr float Speaker = 0.5236f;                    // radians at which each of the two stands

std::map<int, Voice> g_Voices;    // in the order of starting
int g_NextVoice = 1;
Mix g_Mix;

ALCdevice* g_Device = nullptr;
ALCcontext* g_Context = nullptr;
std::vector<ALuint> g_FreeSources;
std::map<const SoundFile*, ALuint> g_Buffers;
SNDFILE* g_Recording = nullptr;
LPALCRENDERSAMPLESSOFT g_RenderSamples = nullptr;
double g_RecordedFrames = 0;

bool IsOver(const Voice& voice) { return !voice.Loops && Time::RealNow() >= voice.StartedAt + voice.File->Length(); }

void Mute(Voice& voice)
{
    if (!voice.Source)
        return;
    alSourceStop(voice.Source);
    alSourcei(voice.Source, AL_BUFFER, 0);
    g_FreeSources.push_back(voice.Source);
    voice.Source = 0;
}

/// Returns the next voice. Effects stay in memory; of music an evening has too much, and reading it again takes a moment only.
auto End(std::map<int, Voice>::iterator ended)
{
    Mute(ended->second);
    const auto [file, group] = std::pair(ended->second.File, ended->second.Group);
    const auto next = g_Voices.erase(ended);
    if (group == SoundGroup::Effects || std::ranges::any_of(g_Voices, [&](const auto& voice) { return voice.second.File == file; }))
        return next;
    if (const auto buffer = g_Buffers.extract(file.get()))
        alDeleteBuffers(1, &buffer.mapped());
    file->Forget();
    return next;
}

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
    return g_Buffers[&file] = buffer;
}

/// Tells the source only what has changed.
void Adjust(Voice& voice, float gain)
{
    if (voice.HeardGain != gain)
        alSourcef(voice.Source, AL_GAIN, voice.HeardGain = gain);
    const float side = voice.Side.value_or(0);
    if (voice.HeardSide == side)
        return;
    const float turn = std::clamp(side / PictureEdge * EdgeTurn, -MostTurn, MostTurn);
    const float angles[] = {Speaker - turn, -Speaker - turn};
    alSourcefv(voice.Source, AL_STEREO_ANGLES, angles);
    voice.HeardSide = side;
}

void Hear(Voice& voice)
{
    if (voice.Source)
        return Adjust(voice, g_Mix.GainOf(voice));
    const ALuint buffer = g_FreeSources.empty() ? 0 : BufferOf(*voice.File);
    if (!buffer)
        return;
    voice.Source = g_FreeSources.back();
    g_FreeSources.pop_back();
    const double at = std::fmod(Time::RealNow() - voice.StartedAt + voice.Ahead, std::max(voice.File->Length(), 0.001f));
    alSourcei(voice.Source, AL_BUFFER, static_cast<ALint>(buffer));
    alSourcei(voice.Source, AL_LOOPING, voice.Loops);
    alSourcei(voice.Source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(voice.Source, AL_SEC_OFFSET, static_cast<float>(at));
    voice.HeardGain = voice.HeardSide = NAN;
    const bool isUnderWay = at > 0 || voice.Group == SoundGroup::Music;    // its wave doesn't begin at rest, so it swells
    Adjust(voice, isUnderWay ? 0 : g_Mix.GainOf(voice));
    alSourcePlay(voice.Source);
}

/// Down to nothing first, then off: a wave that is cut clicks.
void Fade(Voice& voice)
{
    if (voice.Source && voice.HeardGain > 0)
        Adjust(voice, 0);
    else
        Mute(voice);
}

/// What would be missed of it: of an old shot only its tail, of a warning its second half.
float StillToCome(const Voice& voice)
{
    constexpr double Endless = 1000;    // seconds
    const double left = voice.Loops ? Endless : voice.StartedAt + voice.File->Length() - Time::RealNow();
    return g_Mix.GainOf(voice) * static_cast<float>(left);
}

/// Gives the sources of the device to the voices that would be missed most.
void ChooseHeard()
{
    std::vector<Voice*> audible;
    for (auto& [number, voice] : g_Voices) {
        if (g_Mix.GainOf(voice) > Inaudible)
            audible.push_back(&voice);
        else
            Fade(voice);
    }
    std::ranges::stable_sort(audible, std::greater(), [](const Voice* voice) { return StillToCome(*voice); });
    for (; audible.size() > HeardAtOnce; audible.pop_back())
        Mute(*audible.back());
    g_Mix.Balance(audible);
    for (Voice* voice : audible)
        Hear(*voice);
}

void Record()
{
    g_RecordedFrames += Time::RealDelta() * static_cast<double>(RecordingRate);
    const auto frames = static_cast<ALCsizei>(g_RecordedFrames);
    g_RecordedFrames -= frames;
    std::vector<int16_t> samples(static_cast<size_t>(frames) * 2);
    g_RenderSamples(g_Device, samples.data(), frames);
    sf_writef_short(g_Recording, samples.data(), frames);
}

void SayNothing(const char* /*file*/, int /*line*/, const char* /*function*/, int /*error*/, const char* /*format*/, ...) {}

/// On a machine without a sound card, the libraries would write ten lines to the terminal before our one.
void HushLibraries()
{
    setenv("ALSOFT_LOGLEVEL", "0", 0);    // unless somebody has asked for them
    void* const alsa = dlopen("libasound.so.2", RTLD_LAZY | RTLD_NOLOAD);
    const auto setHandler = alsa ? reinterpret_cast<int (*)(decltype(&SayNothing))>(dlsym(alsa, "snd_lib_error_set_handler")) : nullptr;
    if (setHandler)
        setHandler(&SayNothing);
}

bool MakeContext(const ALCint* attributes)
{
    g_Context = g_Device ? alcCreateContext(g_Device, attributes) : nullptr;
    if (!g_Context || !alcMakeContextCurrent(g_Context)) {
        Log::Warning("There is no sound card to play on; the game is silent");
        SoundDevice::Close();
        return false;
    }
    g_FreeSources.resize(HeardAtOnce);
    alGenSources(HeardAtOnce, g_FreeSources.data());
    return true;
}

/// Where the player has pulled his headset out, what else there is takes over, as soon as there is something.
void ReplaceLostSpeakers()
{
    constexpr double Pause = 2;    // seconds between two looks
    static double nextLook = 0;
    ALCint areThere = ALC_TRUE;
    alcGetIntegerv(g_Device, ALC_CONNECTED, 1, &areThere);
    if (areThere || Time::RealNow() < nextLook)
        return;
    nextLook = Time::RealNow() + Pause;
    ALCdevice* const others = alcOpenDevice(nullptr);
    if (!others)
        return;
    SoundDevice::Close();
    g_Device = others;
    MakeContext(SpeakerAttributes);
}
}

float Sound::Length() const { return IsNone() ? 0 : SoundFile::Named(m_Name)->Length(); }

void SoundDevice::Open(Output output)
{
    Close();
    if (output == Output::Silent)
        return;
    HushLibraries();
    g_Device = alcOpenDevice(nullptr);
    MakeContext(SpeakerAttributes);
}

void SoundDevice::OpenRecording(const std::string& file)
{
    Close();
    const auto open = reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    g_RenderSamples = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    g_Device = open ? open(nullptr) : nullptr;
    const ALCint attributes[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT, ALC_FREQUENCY, RecordingRate, 0};
    SF_INFO info{};
    info.samplerate = RecordingRate;
    info.channels = 2;
    info.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    if (!MakeContext(attributes))
        return;
    g_Recording = sf_open(file.c_str(), SFM_WRITE, &info);
    SoundFile::SetWaits(true);
    if (!g_Recording) {
        Log::Error("Can't record sound to " + file);
        Close();
    }
}

void SoundDevice::Close()
{
    for (auto& [number, voice] : g_Voices)
        voice.Source = 0;
    if (g_Recording)
        sf_close(std::exchange(g_Recording, nullptr));
    SoundFile::SetWaits(false);
    if (g_Context) {
        alDeleteSources(static_cast<ALsizei>(g_FreeSources.size()), g_FreeSources.data());
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(std::exchange(g_Context, nullptr));
    }
    if (g_Device)
        alcCloseDevice(std::exchange(g_Device, nullptr));
    g_FreeSources.clear();
    g_Buffers.clear();
    g_Mix.Forget();
}

void SoundDevice::SetGroupVolume(SoundGroup group, float decibels) { g_Mix.SetGroupVolume(group, decibels); }

int SoundDevice::Start(const Sound& sound, SoundGroup group, float volume, bool loops, std::optional<float> side)
{
    auto& voice = g_Voices[g_NextVoice] = {SoundFile::Named(sound.Name()), group, volume, loops, Time::RealNow(), side};
    Mix::Admit(voice, g_Voices);
    return g_NextVoice++;
}

void SoundDevice::Stop(int number)
{
    if (const auto voice = g_Voices.find(number); voice != g_Voices.end())
        End(voice);
}

bool SoundDevice::IsPlaying(int number)
{
    const auto voice = g_Voices.find(number);
    return voice != g_Voices.end() && !IsOver(voice->second);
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

void SoundDevice::Advance()
{
    for (auto voice = g_Voices.begin(); voice != g_Voices.end();)
        voice = IsOver(voice->second) ? End(voice) : std::next(voice);
    if (g_Context)
        ReplaceLostSpeakers();
    if (!g_Context)
        return;
    ChooseHeard();
    if (g_Recording)
        Record();
}
