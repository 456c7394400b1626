#include "engine/core/enum_name.h"
#include "engine/core/event.h"

#include <gtest/gtest.h>

namespace {
class Listener : public Referable {
public:
    int m_Heard = 0;
    void Hear(int value) { m_Heard += value; }
};
}

TEST(Event, AListenerThatClearsTheListDoesntSilenceThoseBehindIt)
{
    Event<int> event;
    Listener counter;
    event.Add([&](int) { event.RemoveAll(); });
    event.Add(&counter, &Listener::Hear);
    event.Raise(2);
    event.Raise(2);
    EXPECT_EQ(counter.m_Heard, 2);
}

TEST(Event, AddedTwiceCallsTwiceAndRemovingTakesOne)
{
    Event<int> event;
    Listener listener;
    event.Add(&listener, &Listener::Hear);
    event.Add(&listener, &Listener::Hear);
    event.Raise(1);
    EXPECT_EQ(listener.m_Heard, 2);
    event.Remove(&listener, &Listener::Hear);
    event.Raise(1);
    EXPECT_EQ(listener.m_Heard, 3);
}

TEST(Event, SkipsListenersOfDestroyedOwnersAndGoesOnAfterAnError)
{
    Event<int> event;
    Listener last;
    {
        Listener gone;
        event.Add(&gone, &Listener::Hear);
    }
    event.Add([](int) { throw Error("broken on purpose"); });
    event.Add(&last, &Listener::Hear);
    event.Raise(1);
    EXPECT_EQ(last.m_Heard, 1);
}

TEST(EnumName, KnowsNamedValuesAndPrintsOthersAsDigits)
{
    EXPECT_EQ(EnumName(LogKind::Exception), "Exception");
    EXPECT_EQ(EnumName(static_cast<LogKind>(77)), "77");
    EXPECT_EQ(EnumValue<LogKind>("Warning"), LogKind::Warning);
    EXPECT_EQ(EnumValue<LogKind>("warning"), std::nullopt);
}
