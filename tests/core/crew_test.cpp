#include "engine/core/crew.h"

#include <gtest/gtest.h>

TEST(Crew, DoesEachPartOnceBeforeItReturns)
{
    Crew crew;
    for (const int parts : {0, 1, 7, 1000, 3}) {
        std::vector<int> done(static_cast<size_t>(parts));
        std::atomic<int> strangers = 0;
        crew.Share(parts, [&](int part, int worker) {
            ++done[static_cast<size_t>(part)];
            strangers += worker < 0 || worker >= crew.Size();
        });
        EXPECT_EQ(done, std::vector<int>(static_cast<size_t>(parts), 1));
        EXPECT_EQ(strangers, 0);
    }
}
