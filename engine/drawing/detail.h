#pragma once

/// What the picture does without for the sake of speed, or has more of. The player chooses the level; smoke and cover are
/// the same in all of them, so that nobody sees more than others.
struct Detail {
    int Samples;     // a pixel with anti-aliasing, where a graphics card draws
    float Pieces;    // times the sparks, chips, drops and flakes
    bool HasMist;    // before the far land
    bool HasFarLand;

    static const Detail& Chosen() { return Levels[s_Chosen]; }
    /// 0 costs least, 5 looks best; other levels change nothing.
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
    {2, 0.25f, false, false}, {2, 0.5f, false, true}, {4, 1, true, true}, {4, 1.25f, true, true}, {8, 1.5f, true, true}, {8, 2, true, true},
};
