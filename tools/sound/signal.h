#pragma once

#include "engine/core/math.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

constexpr int SampleRate = 44100;    // samples a second
using Samples = std::vector<float>;

struct Stereo {
    Samples Left, Right;

    explicit Stereo(size_t length = 0) : Left(length), Right(length) {}
    size_t Length() const { return Left.size(); }
    void Resize(size_t length)
    {
        Left.resize(length);
        Right.resize(length);
    }
    void Amplify(float gain)
    {
        for (auto* side : {&Left, &Right})
            for (float& sample : *side)
                sample *= gain;
    }
};

inline size_t ToSamples(float seconds) { return static_cast<size_t>(std::lround(std::max(seconds, 0.0f) * SampleRate)); }
inline float FromDecibels(float decibels) { return std::pow(10.0f, decibels / 20); }
inline float ToDecibels(float gain) { return 20 * std::log10(std::max(gain, 1e-6f)); }

/// Returns the highest absolute value of all samples.
float PeakOf(const Stereo& sound);
/// Limits a sample to values between -`limit` and `limit`. Quiet samples don't change; loud ones approach the limit smoothly.
float SoftLimit(float sample, float limit);
