#pragma once

/// What happens to the picture of the world after it is drawn. The interface stays untouched.
struct PostEffects {
    bool AntiAliasing = true;
    int BloomRounds = 0;     // 0 is off; more is wider
    int ShadeSamples = 0;    // 0 is off; soft shade around things
    float DownScale = 1;     // the world is drawn this much smaller
    bool SmoothScaling = true;

    bool operator==(const PostEffects&) const = default;
    bool NeedsWorldPicture() const { return BloomRounds > 0 || ShadeSamples > 0 || DownScale > 1; }
};
