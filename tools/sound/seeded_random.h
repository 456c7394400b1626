#pragma once

#include <cstdint>
#include <string_view>

/// A random generator whose seed is a name. The same name gives the same numbers on every machine, so that a sound is the same
/// in every build.
class SeededRandom {
public:
    explicit SeededRandom(std::string_view name)
    {
        // The FNV-1a hash of the name.
        for (const char letter : name)
            m_State = (m_State ^ static_cast<unsigned char>(letter)) * 1099511628211u;
    }

    float PlusMinusOne() { return 2 * ZeroToOne() - 1; }
    float ZeroToOne()
    {
        constexpr int bits = 24;    // as many as a float can store exactly
        return static_cast<float>(Next() >> (64 - bits)) / static_cast<float>(1 << bits);
    }

private:
    /// The xorshift algorithm.
    uint64_t Next()
    {
        m_State ^= m_State << 13;
        m_State ^= m_State >> 7;
        m_State ^= m_State << 17;
        return m_State;
    }

    uint64_t m_State = 14695981039346656037u;
};
