#pragma once

#include <cstdint>
#include <string_view>

/// Chance that gives the same numbers for the same name on every machine, so that a sound is the same in every build.
class Chance {
public:
    explicit Chance(std::string_view name)
    {
        for (const char letter : name)
            m_State = (m_State ^ static_cast<unsigned char>(letter)) * 1099511628211u;
    }

    /// From -1 to 1.
    float Either() { return static_cast<float>(Next() >> 40) / 8388608.0f - 1; }
    /// From 0 to 1.
    float Share() { return static_cast<float>(Next() >> 40) / 16777216.0f; }

private:
    uint64_t Next()
    {
        m_State ^= m_State << 13;
        m_State ^= m_State >> 7;
        m_State ^= m_State << 17;
        return m_State;
    }

    uint64_t m_State = 14695981039346656037u;
};
