#pragma once

#include <string>
#include <string_view>

/// A sound or a piece of music by its name: the file `sounds/NAME.ogg` (or .wav, .flac). It is read when first needed;
/// a missing one is logged once and is silent.
class Sound {
public:
    Sound() = default;
    explicit Sound(std::string_view name) : m_Name(name) {}

    const std::string& Name() const { return m_Name; }
    bool IsNone() const { return m_Name.empty(); }
    /// Seconds; 0 for none.
    float Length() const;
    bool operator==(const Sound&) const = default;

private:
    std::string m_Name;
};

enum class SoundGroup : unsigned char { Effects, Music };
