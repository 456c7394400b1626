#pragma once

/// Effects that change the finished picture of the world. The interface is drawn over it, without effects.
struct PostEffects {
    bool AntiAliasing = true;
    int BloomRounds = 0;          // how far bright places glow; 0: not at all
    int OcclusionSamples = 0;     // quality of the soft shadows around dark things (ambient occlusion); 0: none
    float DownScale = 1;          // divides the width and height at which the world is drawn
    bool SmoothScaling = true;    // whether the smaller picture is blurred when it is enlarged

    bool operator==(const PostEffects&) const = default;
    /// Whether the world must first be drawn into a picture of its own, which the effects then change.
    bool NeedsWorldPicture() const { return BloomRounds > 0 || OcclusionSamples > 0 || DownScale > 1; }
};
