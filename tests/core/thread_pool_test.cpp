#include "engine/core/thread_pool.h"

#include <gtest/gtest.h>

TEST(Crew, DoesEachPartOnceBeforeItReturns)
{
    ThreadPool pool;
    for (const int parts : {0, 1, 7, 1000, 3}) {
        std::vector<int> done(static_cast<size_t>(parts));
        std::atomic<int> strangers = 0;
        pool.ForEachPart(parts, [&](int part, int worker) {
            ++done[static_cast<size_t>(part)];
            strangers += worker < 0 || worker >= pool.ThreadCount();
        });
        EXPECT_EQ(done, std::vector<int>(static_cast<size_t>(parts), 1));
        EXPECT_EQ(strangers, 0);
    }
}
