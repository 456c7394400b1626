#pragma once

#include "engine/core/answer.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

/// A sound file: its length at once, its samples later, since a long piece takes a while.
class SoundFile {
public:
    struct Samples {
        std::vector<int16_t> Values;    // left and right in turn
        int Rate = 44100;               // a second
        float Power = 0, Peak = 0;      // mean square and highest, full scale being 1
    };

    /// The file of this sound, read once. A missing one is logged and has no length.
    static std::shared_ptr<SoundFile> Named(const std::string& name);

    static bool Exists(const std::string& name);
    /// Whether `Read` waits until they are there, for output that follows the engine's clock.
    static void SetWaits(bool waits) { s_Waits = waits; }

    float Length() const { return m_Length; }
    /// The samples, or null while they are being read.
    const Samples* Read();
    /// Frees the samples until somebody wants them again.
    void Forget() { m_Samples.reset(); }
    /// Of its samples; 0 while they are being read.
    float Power() { return Read() ? Read()->Power : 0; }
    float Peak() { return Read() ? Read()->Peak : 0; }

private:
    inline static bool s_Waits = false;

    std::string m_Path;
    float m_Length = 0;                          // seconds
    std::optional<Answer<Samples>> m_Samples;    // none before somebody wants them
};
