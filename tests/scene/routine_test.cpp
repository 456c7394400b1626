#include "tests/scene_test.h"

namespace {
/// Has routines for the tests and records what they do.
class Worker : public Component {
public:
    std::string m_Trace;
    bool m_Open = false;
    RoutineHandle m_Own;

    void Note(std::string_view what) { m_Trace += std::string(what) + " "; }

    Routine CoAtOnce(std::string text)
    {
        Note(text);
        co_return;
    }
    Routine CoPause(std::string text)
    {
        Note(text + "1");
        co_await NextFrame();
        Note(text + "2");
    }
    Routine CoNested()
    {
        Note("a");
        co_await CoAtOnce("b");
        co_await CoPause("c");
        Note("d");
    }
    Routine CoFails()
    {
        co_await NextFrame();
        throw Error("broken on purpose");
    }
    Routine CoCatches()
    {
        try {
            co_await CoFails();
        } catch (const Error& error) {
            Note("caught");
        }
        co_await CoFails();
        Note("never");
    }
    Routine CoWaitsForDoor()
    {
        const std::string captured = "a text that is too long to lie inside the string object";
        co_await Until([this, captured] { return m_Open && !captured.empty(); });
        Note(captured.substr(0, 6));
    }
    Routine CoStopsItself()
    {
        co_await NextFrame();
        Stop(m_Own);
        Note("still");
        co_await NextFrame();
        Note("never");
    }
    Routine CoTimed(Seconds& pause)
    {
        for (;;) {
            co_await pause;
            Note("tick");
        }
    }
};

class RoutineTest : public SceneTest {
protected:
    Ref<Worker> m_Worker = CreateObject("Worker").Add<Worker>();
};
}

TEST_F(RoutineTest, RunsToItsFirstWaitInsideStartAndANestedOneCostsNoFrame)
{
    m_Worker->m_Own = m_Worker->Start(m_Worker->CoNested());
    EXPECT_EQ(m_Worker->m_Trace, "a b c1 ");
    Frames(1);
    EXPECT_EQ(m_Worker->m_Trace, "a b c1 c2 d ");
    EXPECT_FALSE(m_Worker->m_Own.IsRunning());
}

TEST_F(RoutineTest, StoppedHalfWayItEndsWithWhatItAwaits)
{
    m_Worker->m_Own = m_Worker->Start(m_Worker->CoNested());
    m_Worker->Stop(m_Worker->m_Own);
    m_Worker->Stop(m_Worker->m_Own);
    Frames(3);
    EXPECT_EQ(m_Worker->m_Trace, "a b c1 ");
}

TEST_F(RoutineTest, MayStopItselfAndRunsOnToItsNextWait)
{
    m_Worker->m_Own = m_Worker->Start(m_Worker->CoStopsItself());
    Frames(3);
    EXPECT_EQ(m_Worker->m_Trace, "still ");
}

TEST_F(RoutineTest, AnErrorPassesToTheAwaiterAndElseEndsOnlyTheRoutine)
{
    m_Worker->Start(m_Worker->CoCatches());
    const int errors = Log::ErrorCount();
    Frames(3);
    EXPECT_EQ(m_Worker->m_Trace, "caught ");
    EXPECT_EQ(Log::ErrorCount(), errors + 1);
}

TEST_F(RoutineTest, WaitsForAConditionWithACapturedText)
{
    m_Worker->Start(m_Worker->CoWaitsForDoor());
    Frames(3);
    EXPECT_EQ(m_Worker->m_Trace, "");
    m_Worker->m_Open = true;
    Frames(1);
    EXPECT_EQ(m_Worker->m_Trace, "a text ");
}

TEST_F(RoutineTest, OneWaitServesManyAndChangesTheirPace)
{
    Seconds pause(0.1f);
    m_Worker->Start(m_Worker->CoTimed(pause));
    m_Worker->Start(m_Worker->CoTimed(pause));
    Advance(0.21f);
    EXPECT_EQ(m_Worker->m_Trace, "tick tick tick tick ");
    m_Worker->m_Trace.clear();
    Time::SetScale(0);
    Advance(1);
    EXPECT_EQ(m_Worker->m_Trace, "");
    Time::SetScale(1);
}

TEST_F(RoutineTest, EndsWithItsObjectsActivityAndADelayedCallDoesnt)
{
    m_Worker->m_Own = m_Worker->Start(m_Worker->CoPause("x"));
    m_Worker->CallLater(0.05f, [this] { m_Worker->Note("later"); });
    m_Worker->Object().SetActive(false);
    EXPECT_FALSE(m_Worker->m_Own.IsRunning());
    Advance(0.1f);
    EXPECT_EQ(m_Worker->m_Trace, "x1 later ");
}
