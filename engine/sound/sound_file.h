#pragma once

#include "engine/core/async_result.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

/// A sound file. Its length is known from the start; its samples are read on a background thread when they are needed.
class SoundFile {
public:
    struct Samples {
        std::vector<int16_t> Values;    // alternately for the left and the right channel
        int Rate = 44100;               // samples per second and channel
        float Power = 0;                // mean square of all samples, after scaling them to -1 to 1
        float Peak = 0;                 // highest absolute sample, after the same scaling
    };

    /// Returns the file of the sound with this name, the same object in each call. A missing file is logged and has the length 0.
    static std::shared_ptr<SoundFile> Named(const std::string& name);

    static bool Exists(const std::string& name);
    /// With true, `Read` reads the samples immediately, while its caller waits, and not on a background thread. Needed while `SoundDevice`
    /// writes the game's sound into a file: the game may then run faster than a background thread reads.
    static void SetReadsSynchronously(bool isSynchronous) { s_ReadsSynchronously = isSynchronous; }

    /// Returns the length in seconds.
    float Length() const { return m_Length; }
    /// Returns the samples, or null if they aren't read yet or can't be read. The first call starts reading them.
    const Samples* Read();
    /// Frees the samples. The next call of `Read` reads them again.
    void FreeSamples() { m_ReadResult.reset(); }
    // Like `Read`, these two start reading the samples. They return 0 as long as `Read` returns null.
    float Power() { return Read() ? Read()->Power : 0; }
    float Peak() { return Read() ? Read()->Peak : 0; }

private:
    void StartReading();

    inline static bool s_ReadsSynchronously = false;

    std::string m_Path;
    float m_Length = 0;                                  // seconds
    std::optional<AsyncResult<Samples>> m_ReadResult;    // empty until `Read` is called
};
