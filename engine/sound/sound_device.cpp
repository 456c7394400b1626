#include "engine/sound/sound_device.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/sound/sound_file.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <map>

namespace {
constexpr int HeardAtOnce = 48;
constexpr int RecordingRate = 44100;    // samples a second
constexpr float Inaudible = 0.001f;

struct Voice {
    std::shared_ptr<SoundFile> File;
    SoundGroup Group;
    float Volume;
    bool Loops;
    double StartedAt;    // real seconds
    ALuint Source = 0;   // 0 while nobody hears it
};

std::map<int, Voice> g_Voices;    // in the order of starting
int g_NextVoice = 1;
float g_GroupGain[2] = {1, 1};

ALCdevice* g_Device = nullptr;
ALCcontext* g_Context = nullptr;
std::vector<ALuint> g_FreeSources;
std::map<const SoundFile*, ALuint> g_Buffers;
SNDFILE* g_Recording = nullptr;
LPALCRENDERSAMPLESSOFT g_RenderSamples = nullptr;
double g_RecordedFrames = 0;

float Gain(const Voice& voice) { return voice.Volume * g_GroupGain[static_cast<int>(voice.Group)]; }

bool IsOver(const Voice& voice)
{
    return !voice.Loops && Time::RealNow() >= voice.StartedAt + voice.File->Length();
}

void Mute(Voice& voice)
{
    if (!voice.Source)
        return;
    alSourceStop(voice.Source);
    alSourcei(voice.Source, AL_BUFFER, 0);
    g_FreeSources.push_back(voice.Source);
    voice.Source = 0;
}

ALuint BufferOf(SoundFile& file)
{
    if (const auto known = g_Buffers.find(&file); known != g_Buffers.end())
        return known->second;
    const auto* samples = g_Recording ? file.ReadNow() : file.Read();
    if (!samples || samples->Values.empty())
        return 0;
    ALuint buffer = 0;
    alGenBuffers(1, &buffer);
    alBufferData(buffer, samples->Channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples->Values.data(),
                 static_cast<ALsizei>(samples->Values.size() * sizeof(int16_t)), samples->Rate);
    return g_Buffers[&file] = buffer;
}

void Hear(Voice& voice)
{
    if (!voice.Source) {
        const ALuint buffer = g_FreeSources.empty() ? 0 : BufferOf(*voice.File);
        if (!buffer)
            return;
        voice.Source = g_FreeSources.back();
        g_FreeSources.pop_back();
        const double at = std::fmod(Time::RealNow() - voice.StartedAt, std::max(voice.File->Length(), 0.001f));
        alSourcei(voice.Source, AL_BUFFER, static_cast<ALint>(buffer));
        alSourcei(voice.Source, AL_LOOPING, voice.Loops);
        alSourcei(voice.Source, AL_SOURCE_RELATIVE, AL_TRUE);
        alSourcef(voice.Source, AL_SEC_OFFSET, static_cast<float>(at));
        alSourcef(voice.Source, AL_GAIN, Gain(voice));
        alSourcePlay(voice.Source);
    } else {
        alSourcef(voice.Source, AL_GAIN, Gain(voice));
    }
}

/// What would be missed of it: of an old shot only its tail, of a warning its second half.
float StillToCome(const Voice& voice)
{
    constexpr double Endless = 1000;    // seconds
    const double left = voice.Loops ? Endless : voice.StartedAt + voice.File->Length() - Time::RealNow();
    return Gain(voice) * static_cast<float>(left);
}

/// Gives the sources of the device to the voices that would be missed most.
void ChooseHeard()
{
    std::vector<Voice*> audible;
    for (auto& [number, voice] : g_Voices) {
        if (Gain(voice) > Inaudible)
            audible.push_back(&voice);
        else
            Mute(voice);
    }
    std::stable_sort(audible.begin(), audible.end(), 
                     [](const Voice* a, const Voice* b) { return StillToCome(*a) > StillToCome(*b); });
    for (size_t i = HeardAtOnce; i < audible.size(); ++i)
        Mute(*audible[i]);
    for (size_t i = 0; i < std::min<size_t>(audible.size(), HeardAtOnce); ++i)
        Hear(*audible[i]);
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
}

float Sound::Length() const { return IsNone() ? 0 : SoundFile::Named(m_Name)->Length(); }

void SoundDevice::Open(Output output)
{
    Close();
    if (output == Output::Silent)
        return;
    g_Device = alcOpenDevice(nullptr);
    MakeContext(nullptr);
}

void SoundDevice::OpenRecording(const std::string& file)
{
    Close();
    const auto open = reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    g_RenderSamples = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    g_Device = open ? open(nullptr) : nullptr;
    const ALCint attributes[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT,
                                 ALC_FREQUENCY, RecordingRate, 0};
    SF_INFO info{};
    info.samplerate = RecordingRate;
    info.channels = 2;
    info.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    if (!MakeContext(attributes))
        return;
    g_Recording = sf_open(file.c_str(), SFM_WRITE, &info);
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
    if (g_Context) {
        alDeleteSources(static_cast<ALsizei>(g_FreeSources.size()), g_FreeSources.data());
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(std::exchange(g_Context, nullptr));
    }
    if (g_Device)
        alcCloseDevice(std::exchange(g_Device, nullptr));
    g_FreeSources.clear();
    g_Buffers.clear();
}

void SoundDevice::SetGroupVolume(SoundGroup group, float decibels)
{
    g_GroupGain[static_cast<int>(group)] = decibels <= -80 ? 0 : std::pow(10.0f, decibels / 20);
}

int SoundDevice::Start(const Sound& sound, SoundGroup group, float volume, bool loops)
{
    g_Voices[g_NextVoice] = {SoundFile::Named(sound.Name()), group, volume, loops, Time::RealNow(), 0};
    return g_NextVoice++;
}

void SoundDevice::Stop(int number)
{
    const auto voice = g_Voices.find(number);
    if (voice == g_Voices.end())
        return;
    Mute(voice->second);
    g_Voices.erase(voice);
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

void SoundDevice::Advance()
{
    for (auto voice = g_Voices.begin(); voice != g_Voices.end();) {
        if (IsOver(voice->second)) {
            Mute(voice->second);
            voice = g_Voices.erase(voice);
        } else {
            ++voice;
        }
    }
    if (!g_Context)
        return;
    ChooseHeard();
    if (g_Recording)
        Record();
}
