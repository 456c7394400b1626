#include "engine/sound/sound_file.h"

#include "engine/core/assets.h"
#include "engine/core/background.h"
#include "engine/core/log.h"

#include <sndfile.h>

#include <filesystem>
#include <map>

namespace {
constexpr float FullScale = 32768;

/// Returns the path of a sound's file, or an empty path if there is none.
std::string FindPath(const std::string& name)
{
    for (const char* ending : {".ogg", ".wav", ".flac"}) {
        const auto path = Assets::Path("sounds/" + name + ending);
        if (std::filesystem::exists(path))
            return path;
    }
    return {};
}

std::vector<int16_t> CopyToBothChannels(const std::vector<int16_t>& mono)
{
    std::vector<int16_t> stereo;
    stereo.reserve(2 * mono.size());
    for (const int16_t value : mono) {
        stereo.push_back(value);    // left
        stereo.push_back(value);    // right
    }
    return stereo;
}

void MeasurePowerAndPeak(SoundFile::Samples& samples)
{
    double squares = 0;
    for (const int16_t value : samples.Values) {
        const float sample = static_cast<float>(value) / FullScale;
        squares += sample * sample;
        samples.Peak = std::max(samples.Peak, std::abs(sample));
    }
    samples.Power = static_cast<float>(squares / static_cast<double>(std::max<size_t>(samples.Values.size(), 1)));
}

/// Reads a whole file as stereo samples. Returns no samples if the file can't be read.
SoundFile::Samples ReadSamples(const std::string& path)
{
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file)
        return {};
    SoundFile::Samples samples;
    samples.Rate = info.samplerate;
    auto& values = samples.Values;
    values.resize(static_cast<size_t>(info.frames * info.channels));
    const auto frames = sf_readf_short(file, values.data(), info.frames);
    values.resize(static_cast<size_t>(std::max<sf_count_t>(frames, 0) * info.channels));    // a damaged file has fewer than it says
    sf_close(file);
    const bool isMono = info.channels == 1;
    if (isMono)
        values = CopyToBothChannels(values);
    MeasurePowerAndPeak(samples);
    return samples;
}
}

/// Returns the file of a sound. The first call for a sound finds out the length, which is 0 if the file is missing or damaged. The samples
/// are read later, by `Read`.
std::shared_ptr<SoundFile> SoundFile::Named(const std::string& name)
{
    static std::map<std::string, std::shared_ptr<SoundFile>> files;
    auto& file = files[name];
    if (file)
        return file;
    file = std::make_shared<SoundFile>();
    file->m_Path = FindPath(name);
    SF_INFO info{};
    SNDFILE* opened = file->m_Path.empty() ? nullptr : sf_open(file->m_Path.c_str(), SFM_READ, &info);
    if (opened && info.channels <= 2 && info.samplerate > 0)
        file->m_Length = static_cast<float>(info.frames) / static_cast<float>(info.samplerate);
    else
        Log::Error("Can't read the sound \"" + name + "\"");
    sf_close(opened);    // does nothing if it is null
    return file;
}

bool SoundFile::Exists(const std::string& name) { return !FindPath(name).empty(); }

/// Returns the samples, or null if they aren't read yet or can't be read. The first call starts to read them.
const SoundFile::Samples* SoundFile::Read()
{
    const bool isReadable = m_Length > 0;
    if (!isReadable)
        return nullptr;
    if (!m_ReadResult)
        StartReading();
    return m_ReadResult->IsGiven() ? &m_ReadResult->Value() : nullptr;
}

void SoundFile::StartReading()
{
    if (s_ReadsSynchronously) {
        m_ReadResult.emplace();
        m_ReadResult->Give(ReadSamples(m_Path));
    } else {
        m_ReadResult = Background::Run([path = m_Path](const std::stop_token&) { return ReadSamples(path); });
    }
}
