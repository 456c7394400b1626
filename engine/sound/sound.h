#pragma once

#include <string>
#include <string_view>

/// A sound or a piece of music, addressed by its name: the file `sounds/NAME.ogg` (or .wav, .flac). The file is read when it
/// is first needed. If it is missing, this is logged once and the sound is silent.
class Sound {
public:
    Sound() = default;
    explicit Sound(std::string_view name) : m_Name(name) {}

    const std::string& Name() const { return m_Name; }
    bool IsNone() const { return m_Name.empty(); }
    /// Returns the length in seconds; 0 without a name.
    float Length() const;
    bool operator==(const Sound&) const = default;

private:
    std::string m_Name;
};

enum class SoundGroup : unsigned char { Effects, Music };
