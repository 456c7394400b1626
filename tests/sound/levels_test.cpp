#include "engine/core/assets.h"
#include "engine/core/thread_pool.h"
#include "engine/sound/sound_device.h"
#include "engine/sound/sound_set.h"
#include "tests/scene_test.h"
#include "tools/sound/filter.h"
#include "tools/sound/meter.h"

#include <unistd.h>

#include <filesystem>

namespace {
const std::string Sounds = KORVANE_ASSETS "/sounds/";
constexpr float ReloadBelowShot = 5;    // decibels by which the sounds of a reload must be quieter than any shot

std::string NameOf(const std::filesystem::path& file) { return file.stem().string(); }

bool Repeats(const std::string& name)
{
    return name.ends_with("Music") || name.find("Musics_") != name.npos || name.ends_with("_loop") || name.ends_with("AmbientSound") ||
           name == "AlarmSound";
}

/// Measures all rendered sounds, using all cores. Returns the results by name.
std::map<std::string, Measure> MeasureAll()
{
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(Sounds))
        if (entry.path().extension() != ".txt")
            files.push_back(entry.path());
    std::vector<Measure> measures(files.size());
    ThreadPool().ForEachPart(static_cast<int>(files.size()), [&](int file, int) {
        const auto i = static_cast<size_t>(file);
        measures[i] = MeasureSound(ReadSound(files[i]));
    });
    std::map<std::string, Measure> byName;
    for (size_t i = 0; i < files.size(); ++i)
        byName[NameOf(files[i])] = measures[i];
    return byName;
}

float LoudnessOf(const std::string& name) { return LoudestMoment(ReadSound(Sounds + name + ".wav")); }
}

TEST(SoundLevels, EveryFileKeepsItsLimits)
{
    const auto sounds = MeasureAll();
    ASSERT_GT(sounds.size(), 300u);
    for (const auto& [name, measure] : sounds) {
        SCOPED_TRACE(name);
        EXPECT_LT(measure.Peak, -0.9f) << "clips";
        EXPECT_GT(measure.Loudest, -40) << "can't be heard";
        if (Repeats(name)) {
            EXPECT_LT(measure.Seam, 1.5f) << "clicks when it repeats";
            EXPECT_LT(measure.SilenceBefore + measure.SilenceAfter, 0.1f) << "is silent for a moment when it repeats";
        } else {
            EXPECT_LT(measure.SilenceBefore, 0.03f) << "begins with silence";
            EXPECT_LT(measure.Ending, 0.01f) << "ends with a click";
        }
        if (name.find("Music") != name.npos) {
            EXPECT_NEAR(measure.Loudness, -25.5f, 2) << "isn't as loud as the other music";
            EXPECT_GT(measure.Length, 45);
        }
    }
}

TEST(SoundLevels, CalibresKeepTheirOrder)
{
    constexpr float Tolerance = 1.5f;    // decibels, because the shots of one set differ
    const char* order[] = {"silenced_subsonic_1", "silenced_rifle_1", "shot_9mm_1",     "shot_556_1",
                           "shot_12ga_1",         "shot_50bmg_1",     "shot_tank_gun_1"};
    for (size_t i = 1; i < std::size(order); ++i)
        EXPECT_GT(LoudnessOf(order[i]), LoudnessOf(order[i - 1]) - Tolerance) << order[i];
    for (const char* step : {"empty_click", "rifle_mag_in", "heavy_bolt_release", "drum_in", "shell_insert_1"})
        EXPECT_LT(LoudnessOf(step), LoudnessOf("shot_9mm_1") - ReloadBelowShot + Tolerance) << step;
}

/// Writes the sound to a file instead of playing it.
class BattleSound : public SceneTest {
protected:
    BattleSound() { Assets::SetFolder(KORVANE_ASSETS); }
    ~BattleSound() override
    {
        SoundDevice::Close();
        std::filesystem::remove(m_File);
    }

    /// Runs one frame of the game in which `start` starts sounds.
    template <class Action>
    static void Frame(Action start)
    {
        Time::Advance(1 / 60.0f);
        start();
        SoundDevice::Advance();
    }

    /// Starts a sound of the set so many times a second, from all sides. Returns the last of four seconds.
    Stereo RecordCrowd(const std::string& set, int timesASecond)
    {
        SoundDevice::OpenRecording(m_File);
        for (int frame = 0; frame < 240; ++frame)
            Frame([&] {
                if (frame % (60 / timesASecond) == 0)
                    SoundDevice::Start(PickSound(set), SoundGroup::Effects, 1, false, static_cast<float>(frame % 21 - 10));
            });
        SoundDevice::Close();
        Stereo sound = ReadSound(m_File);
        for (auto* side : {&sound.Left, &sound.Right})
            side->erase(side->begin(), side->end() - SampleRate);
        return sound;
    }

    /// Records two seconds of battle music with twenty rifles, each with ten shots a second, and the given signal if there is one.
    Stereo Record(const char* signal)
    {
        SoundDevice::OpenRecording(m_File);
        SoundDevice::Start(Sound("BattleMusics_1"), SoundGroup::Music, 1, true);
        if (signal)
            SoundDevice::Start(Sound(signal), SoundGroup::Effects, 1, false);
        constexpr int Weapons = 20, FramesPerShot = 6;
        for (int frame = 0; frame < 120; ++frame)
            Frame([&] {
                for (int weapon = 0; weapon < Weapons; ++weapon)
                    if ((frame + weapon) % FramesPerShot == 0)
                        SoundDevice::Start(Sound("shot_556_" + std::to_string(weapon % 3 + 1)), SoundGroup::Effects, 1, false);
            });
        SoundDevice::Close();
        return ReadSound(m_File);
    }

    const std::string m_File = testing::TempDir() + "korvane_battle_" + std::to_string(getpid()) + ".wav";
};

TEST_F(BattleSound, ManyExplosionsAreHardlyLouderThanFew)
{
    const float few = Loudness(RecordCrowd("ExplosionSounds", 4)), many = Loudness(RecordCrowd("ExplosionSounds", 20));
    EXPECT_NEAR(many, few, 4);
}

TEST_F(BattleSound, GunsThatBreakTheSilenceTogetherKeepBelowTheLimit)
{
    SoundDevice::OpenRecording(m_File);
    Frame([] {
        for (const char* shot : {"shot_12ga_3", "shot_556_2", "shot_545_2", "shot_12ga_auto_3", "shot_32acp_2"})
            SoundDevice::Start(Sound(shot), SoundGroup::Effects, 1, false, 4.5f);
    });
    Frames(30);
    SoundDevice::Close();
    EXPECT_LT(MeasureSound(ReadSound(m_File)).Peak, -1);
}

TEST_F(BattleSound, TwentyRiflesNeitherClipNorDrownAWarning)
{
    const auto battle = Record(nullptr), warned = Record("WarningSound");
    size_t clipped = 0;
    for (const float sample : battle.Left)
        clipped += std::abs(sample) > 0.999f;
    EXPECT_LT(clipped, battle.Length() / 1000);

    // The pitch of the warning must be louder with the warning than without it.
    const auto levelAt = [](const Stereo& sound, float hertz) {
        Filter filter(Filter::Kind::BandPass, 20);
        filter.SetFrequency(hertz);
        float power = 0;
        for (size_t i = 0; i < ToSamples(1); ++i) {
            const float sample = filter.Next(sound.Left[i]);
            power += sample * sample;
        }
        return 10 * std::log10(power);
    };
    EXPECT_GT(levelAt(warned, 988), levelAt(battle, 988) + 6);
    EXPECT_NEAR(LoudestMoment(warned), LoudestMoment(battle), 3) << "the shots must stay as loud during the warning";
}
