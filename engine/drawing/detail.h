#pragma once

/// How much detail is drawn. The player chooses one of several levels; lower ones are faster. Smoke and the obstacles that soldiers hide
/// behind are drawn alike at all levels, so that no player sees more than others.
struct Detail {
    int Samples;             // samples per pixel for anti-aliasing; only used with a graphics card
    float ParticleFactor;    // multiplies the number of sparks, chips, drops and flakes
    bool HasMist;            // whether mist is drawn in front of distant scenery
    bool HasFarScenery;      // whether distant scenery is drawn (`DrawOrder::FarScenery`)

    static const Detail& Chosen() { return Levels[s_Chosen]; }
    /// Sets the level: 0 is the fastest, 5 looks best. Ignores other numbers.
    static void Choose(int level)
    {
        if (level >= 0 && level < Count)
            s_Chosen = level;
    }

private:
    static constexpr int Count = 6;
    static const Detail Levels[Count];
    inline static int s_Chosen = 2;
};

inline constexpr Detail Detail::Levels[] = {
    {.Samples = 2, .ParticleFactor = 0.25f, .HasMist = false, .HasFarScenery = false},
    {.Samples = 2, .ParticleFactor = 0.5f, .HasMist = false, .HasFarScenery = true},
    {.Samples = 4, .ParticleFactor = 1, .HasMist = true, .HasFarScenery = true},
    {.Samples = 4, .ParticleFactor = 1.25f, .HasMist = true, .HasFarScenery = true},
    {.Samples = 8, .ParticleFactor = 1.5f, .HasMist = true, .HasFarScenery = true},
    {.Samples = 8, .ParticleFactor = 2, .HasMist = true, .HasFarScenery = true},
};
