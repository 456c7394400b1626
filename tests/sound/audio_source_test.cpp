#include "engine/core/assets.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/sound_device.h"
#include "tests/scene_test.h"

#include <unistd.h>

#include <filesystem>
#include <fstream>

namespace {
/// A folder of assets with one sound, a square wave of one second.
class AudioSourceTest : public SceneTest {
protected:
    AudioSourceTest()
    {
        std::filesystem::create_directories(m_Folder + "/sounds");
        std::ofstream file(m_Folder + "/sounds/beep.wav", std::ios::binary);
        const auto number = [&](uint32_t value, int bytes) { file.write(reinterpret_cast<const char*>(&value), bytes); };
        constexpr uint32_t rate = 8000;
        file << "RIFF", number(36 + rate * 2, 4), file << "WAVEfmt ", number(16, 4), number(1, 2), number(1, 2);
        number(rate, 4), number(rate * 2, 4), number(2, 2), number(16, 2), file << "data", number(rate * 2, 4);
        for (uint32_t i = 0; i < rate; ++i)
            number(i / 10 % 2 ? 8000 : 57536, 2);
        file.close();
        Assets::SetFolder(m_Folder);
    }
    ~AudioSourceTest() override
    {
        SoundDevice::Close();
        std::filesystem::remove_all(m_Folder);
    }

    /// Returns the highest sample of the left and the right channel between two times in seconds.
    std::pair<int, int> Loudest(const std::string& file, float from, float to) const
    {
        std::ifstream heard(file, std::ios::binary);
        const std::string bytes(std::istreambuf_iterator<char>(heard), {});
        int peaks[2] = {};
        for (auto frame = static_cast<size_t>(from * 44100); frame < static_cast<size_t>(to * 44100); ++frame)
            for (size_t side = 0; side < 2; ++side) {
                int16_t sample;
                std::memcpy(&sample, &bytes.at(44 + frame * 4 + side * 2), 2);
                peaks[side] = std::max(peaks[side], std::abs(static_cast<int>(sample)));
            }
        return {peaks[0], peaks[1]};
    }

    std::string m_Folder = testing::TempDir() + "korvane_sounds_" + std::to_string(getpid());
    Ref<AudioSource> m_Source = CreateObject("Radio").Add<AudioSource>();
};
}

TEST_F(AudioSourceTest, PlaysAsLongAsItsClipAlsoWhilePaused)
{
    m_Source->SetClip(Sound("beep"));
    m_Source->Play();
    Time::SetScale(0);
    Advance(0.9f);
    EXPECT_TRUE(m_Source->IsPlaying());
    Advance(0.2f);
    EXPECT_FALSE(m_Source->IsPlaying());
    m_Source->SetLoops(true);
    m_Source->Play();
    Advance(3);
    EXPECT_TRUE(m_Source->IsPlaying());
    m_Source->Object().SetActive(false);
    EXPECT_FALSE(m_Source->IsPlaying());
    Time::SetScale(1);
}

TEST_F(AudioSourceTest, ARecordingHoldsWhatWasHeard)
{
    const std::string file = m_Folder + "/heard.wav";
    SoundDevice::OpenRecording(file);
    Advance(0.5f);
    m_Source->PlayOneShot(Sound("beep"));
    m_Source->PlayOneShot(Sound("no such sound"));
    Advance(1);
    SoundDevice::Close();

    EXPECT_LT(Loudest(file, 0, 0.45f).first, 50);
    EXPECT_GT(Loudest(file, 0.6f, 1.4f).first, 3000);
}

TEST_F(AudioSourceTest, WhatPlaysIsHeardFromAnotherDeviceToo)
{
    SoundDevice::OpenRecording(m_Folder + "/lost.wav");
    m_Source->SetLoops(true);
    m_Source->SetClip(Sound("beep"));
    m_Source->Play();
    Advance(0.5f);
    const std::string file = m_Folder + "/next.wav";
    SoundDevice::OpenRecording(file);
    Advance(1);
    SoundDevice::Close();
    EXPECT_GT(Loudest(file, 0.2f, 0.8f).first, 3000);
}

TEST_F(AudioSourceTest, MusicIsHeardAgainAfterItWasStopped)
{
    const std::string file = m_Folder + "/again.wav";
    SoundDevice::OpenRecording(file);
    const auto music = CreateObject("Band").Add<AudioSource>(SoundGroup::Music);
    music->SetLoops(true);
    music->SetClip(Sound("beep"));
    music->Play();
    Advance(1);
    music->Stop();
    Advance(1);
    music->Play();
    Advance(1);
    SoundDevice::Close();
    EXPECT_GT(Loudest(file, 2.2f, 2.8f).first, 3000);
}

TEST_F(AudioSourceTest, ASoundComesFromItsSide)
{
    const std::string file = m_Folder + "/sides.wav";
    SoundDevice::OpenRecording(file);
    m_Source->SetLoops(true);
    m_Source->SetClip(Sound("beep"));
    CreateObject("Ears").Add<AudioListener>();
    m_Source->SetPositional(true);
    m_Source->Object().SetPosition({-10, 0});
    m_Source->Play();
    Advance(1);
    m_Source->Object().SetPosition({10, 0});
    Advance(1);
    SoundDevice::Close();

    const auto [left, quiet] = Loudest(file, 0.2f, 0.8f);
    EXPECT_GT(left, quiet * 2);
    const auto [soft, right] = Loudest(file, 1.2f, 1.8f);
    EXPECT_GT(right, soft * 2);
}
