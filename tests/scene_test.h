#pragma once

#include "engine/core/random.h"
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
};
