#include "engine/core/log.h"
#include "tools/sound/harmony.h"
#include "tools/sound/meter.h"
#include "tools/sound/recipe.h"
#include "tools/sound/song.h"
#include "tools/sound/sound_folder.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

namespace {
namespace fs = std::filesystem;

/// A folder with two sounds to render.
class SoundFolder : public testing::Test {
protected:
    SoundFolder() { Write("effects/beeps.sound", "sound Beep\n    sine pitch 440 decay 0.1\nsound Boop\n    sine pitch 220 decay 0.1\n"); }
    ~SoundFolder() override { fs::remove_all(m_Folder); }

    void Write(const std::string& name, const std::string& text)
    {
        fs::create_directories((m_Folder / name).parent_path());
        std::ofstream(m_Folder / name, std::ios::binary) << text;
    }
    bool Render() { return RenderSounds(m_Folder, m_Folder / "out"); }
    fs::path Out(const std::string& name) { return m_Folder / "out" / name; }

    const fs::path m_Folder = fs::temp_directory_path() / ("korvane_recipes_" + std::to_string(getpid()));
};
}

TEST_F(SoundFolder, RendersOnlyWhatHasChanged)
{
    ASSERT_TRUE(Render());
    const auto beep = fs::last_write_time(Out("Beep.wav")), boop = fs::last_write_time(Out("Boop.wav"));
    Write("effects/beeps.sound", "sound Beep\n    sine pitch 440 decay 0.1\nsound Boop\n    sine pitch 110 decay 0.1\n");
    ASSERT_TRUE(Render());
    EXPECT_EQ(fs::last_write_time(Out("Beep.wav")), beep);
    EXPECT_NE(fs::last_write_time(Out("Boop.wav")), boop);

    Write("effects/beeps.sound", "sound Beep\n    sine pitch 440 decay 0.1\n");
    ASSERT_TRUE(Render());
    EXPECT_FALSE(fs::exists(Out("Boop.wav")));
}

TEST_F(SoundFolder, ARecordingTakesThePlaceOfItsRecipe)
{
    ASSERT_TRUE(Render());
    fs::create_directories(m_Folder / "recordings");
    fs::copy_file(Out("Boop.wav"), m_Folder / "recordings/Beep.wav");
    ASSERT_TRUE(Render());
    EXPECT_EQ(fs::file_size(Out("Beep.wav")), fs::file_size(Out("Boop.wav")));
    fs::remove_all(m_Folder / "recordings");
    ASSERT_TRUE(Render());
    EXPECT_NE(fs::file_size(Out("Beep.wav")), fs::file_size(Out("Boop.wav")));
}

TEST_F(SoundFolder, AMistakeStopsTheBuildAndKeepsTheSounds)
{
    ASSERT_TRUE(Render());
    Write("effects/beeps.sound", "sound Beep\n    sine tone 440\n");
    EXPECT_FALSE(Render());
    EXPECT_TRUE(fs::exists(Out("Boop.wav")));
}

TEST(Recipes, AFamilyMakesSoundsThatDiffer)
{
    const auto recipes = ReadRecipes("drums.sound", "family Drum pitch loud\n    sine pitch $pitch*2>$pitch decay 0.2\n    loud $loud\n"
                                                    "Drum Low 2 80 -20\nDrum High 1 240 -26\n");
    ASSERT_EQ(recipes.size(), 3u);
    EXPECT_EQ(recipes[1].Name, "Low_2");
    EXPECT_EQ(recipes[2].Name, "High");
    EXPECT_FLOAT_EQ(recipes[2].Layers.at(0).Pitch.From, 480);
    EXPECT_NE(Render(recipes[0]).Left, Render(recipes[1]).Left);
    EXPECT_NEAR(LoudestMoment(Render(recipes[2])), -26, 0.1f);
}

TEST(Harmony, NotesFollowTheChord)
{
    const Tonality key = Tonality::Named("D", "minor");
    struct {
        const char* Chord;
        int Degree, Pitch;
    } const cases[] = {
        {"i", 3, 65},   {"i", 7, 72},  {"V", 7, 73},    // the chord of the fifth degree raises the seventh
        {"bII", 2, 63}, {"VI", 8, 74}, {"IV", 6, 71},
    };
    for (const auto& [chord, degree, pitch] : cases)
        EXPECT_EQ(Chord::Named(chord, key).PitchOf(degree, key), pitch) << chord << " " << degree;
    EXPECT_EQ(Chord::Named("V/7", key).PitchFromBass(1, key), 61);
    EXPECT_EQ(Chord::Named("i5", key).TonesAround(50, key), (std::vector{50, 57, 62}));
}

TEST(Songs, SectionsFollowTheForm)
{
    const std::string text = "instrument horn horn\nmelody call | 1 5 |\nsection a\n    chords i | V\n    horn call\n"
                             "section b like a without horn\nsection c like a up 2\nform a b c a\n";
    const int errors = Log::ErrorCount();
    const Song song = ReadSong("test.song", "", text);
    EXPECT_EQ(song.BarCount(), 8);
    ASSERT_EQ(song.Sections.size(), 4u);
    EXPECT_TRUE(song.Sections[1].Parts.empty());
    EXPECT_EQ(song.Sections[2].Up, 2);
    EXPECT_EQ(Log::ErrorCount(), errors);
    ReadSong("test.song", "", "section a\n    chords i\n    tuba call\n");
    EXPECT_EQ(Log::ErrorCount(), errors + 1);
}
