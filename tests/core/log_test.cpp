#include "engine/core/log.h"

#include <gtest/gtest.h>

TEST(Log, ANameBeginsNoLineAndCommandsNoTerminal)
{
    testing::internal::CaptureStderr();
    Log::Line("Player \"x\nerror: lost\x1b[2J\" has gone");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "Player \"x\n    error: lost\xef\xbf\xbd[2J\" has gone\n");
}
