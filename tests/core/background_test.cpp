#include "engine/core/background.h"

#include <gtest/gtest.h>

#include <unistd.h>

TEST(Background, WorkInOrderWaitsForNothingElse)
{
    const auto endless = Background::Run([](const std::stop_token& stop) {
        while (!stop.stop_requested())
            usleep(1000);
        return 1;
    });
    std::string order;
    for (const char letter : {'a', 'b', 'c'})
        Background::RunInOrder([&order, letter] { return order += letter; });
    const auto broken = Background::RunInOrder([]() -> int { throw std::runtime_error("The disk is full"); });
    const auto last = Background::RunInOrder([&order] { return order + "."; });
    EXPECT_FALSE(last.IsGiven());    // answers arrive only between frames
    Background::FinishOrdered();
    EXPECT_EQ(last.Value(), "abc.");
    EXPECT_EQ(broken.Value(), 0);
    EXPECT_FALSE(endless.IsGiven());
    Background::Finish();
}
