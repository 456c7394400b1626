#pragma once

#include "engine/core/random.h"
#include "engine/input/input.h"
#include "engine/loop.h"
#include "engine/scene/scenes.h"
#include "engine/storage/files.h"

#include <gtest/gtest.h>

#include <ctime>
#include <filesystem>
#include <unistd.h>

/// Returns the processor time in seconds that this process has used. Unlike real time, it hardly depends on other programs.
inline double ProcessorSeconds() { return static_cast<double>(std::clock()) / CLOCKS_PER_SEC; }

/// A test that runs the engine frame by frame, 60 frames a second, and has its own folder for the player's files.
class SceneTest : public testing::Test {
protected:
    SceneTest() : m_Folder(std::filesystem::temp_directory_path() / ("korvane-test-" + std::to_string(getpid())))
    {
        Random::Seed(1);
        std::filesystem::remove_all(m_Folder);    // a killed test with the same process id may have left its folder
        Files::SetFolder(m_Folder);
    }
    ~SceneTest() override
    {
        World::Get().Clear();
        Files::Flush();
        std::filesystem::remove_all(m_Folder);
    }

    std::filesystem::path m_Folder;

    void Frames(int count)
    {
        for (int i = 0; i < count; ++i)
            Loop::RunFrame(1 / 60.0f);
    }
    void Advance(float seconds) { Frames(static_cast<int>(std::ceil(seconds * 60 - 0.001f))); }

    static void Push(Key key, bool down)
    {
        Input::AddEvent({.What = down ? InputEvent::Kind::KeyDown : InputEvent::Kind::KeyUp, .KeyCode = key});
    }
    void Hold(std::initializer_list<Key> keys, float seconds)
    {
        for (const auto key : keys)
            Push(key, true);
        Advance(seconds);
        for (const auto key : keys)
            Push(key, false);
        Frames(2);
    }
    void Tap(Key key) { Hold({key}, 0.02f); }
};
