#include "tools/sound/clip_writer.h"

#include "engine/core/error.h"

#include <sndfile.h>

#include <memory>

namespace {
constexpr size_t BlockSize = 4096;    // samples of each channel
constexpr double OggQuality = 0.5;    // 0 to 1; higher sounds better and makes larger files
}

/// Writes a sound in blocks, because the Vorbis encoder overflows its stack if it gets a long sound in one call.
void WriteSound(const std::string& path, const Stereo& sound)
{
    const bool isOgg = path.ends_with(".ogg");
    SF_INFO info{};
    info.samplerate = SampleRate;
    info.channels = 2;
    info.format = isOgg ? SF_FORMAT_OGG | SF_FORMAT_VORBIS : SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    const std::unique_ptr<SNDFILE, decltype(&sf_close)> file(sf_open(path.c_str(), SFM_WRITE, &info), sf_close);
    if (!file)
        throw Error("Can't write the sound " + path + ": " + sf_strerror(nullptr));
    double quality = OggQuality;
    if (isOgg)
        sf_command(file.get(), SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    std::vector<float> block;
    for (size_t start = 0; start < sound.Length(); start += BlockSize) {
        block.clear();    // gets left and right samples by turns, as the library expects them
        for (size_t i = start; i < std::min(start + BlockSize, sound.Length()); ++i) {
            block.push_back(sound.Left[i]);
            block.push_back(sound.Right[i]);
        }
        const auto frames = static_cast<sf_count_t>(block.size() / 2);
        if (sf_writef_float(file.get(), block.data(), frames) != frames)
            throw Error("Can't write the sound " + path + ": " + sf_strerror(file.get()));
    }
}
