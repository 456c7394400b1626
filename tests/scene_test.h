#pragma once

#include "engine/core/random.h"
#include "engine/input/input.h"
#include "engine/loop.h"
#include "engine/scene/scenes.h"

#include <gtest/gtest.h>

/// A test that lives in the engine: it steps the frames by hand, 60 a second.
class SceneTest : public testing::Test {
protected:
    SceneTest() { Random::Seed(1); }
    ~SceneTest() override { World::Get().Clear(); }

    void Frames(int count)
    {
        for (int i = 0; i < count; ++i)
            Loop::Frame(1 / 60.0f);
    }
    void Advance(float seconds) { Frames(static_cast<int>(std::ceil(seconds * 60 - 0.001f))); }

    static void Push(Key key, bool down)
    {
        Input::Feed({.What = down ? InputEvent::Kind::KeyDown : InputEvent::Kind::KeyUp, .Button = key});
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
