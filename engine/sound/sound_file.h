#pragma once

#include <cstdint>
#include <future>
#include <memory>
#include <string>
#include <vector>

/// A sound file: its length at once, its samples from a thread of their own, since a long piece takes a while.
class SoundFile {
public:
    struct Samples {
        std::vector<int16_t> Values;    // left and right in turn
        int Rate = 44100;    // a second
        float Power = 0;     // mean square, full scale being 1
    };

    /// The file of this sound, read once. A missing one is logged and has no length.
    static std::shared_ptr<SoundFile> Named(const std::string& name);

    static bool Exists(const std::string& name);

    float Length() const { return m_Length; }
    /// The samples, or null while they are being read.
    const Samples* Read();
    /// Waits for them, for output that follows the engine's clock.
    const Samples* ReadNow();

private:
    std::string m_Path;
    float m_Length = 0;    // seconds
    std::shared_future<Samples> m_Samples;
};
