#include "engine/interface/button.h"
#include "engine/motion/animator.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/language_manager.h"
#include "game/modes/capture/capture_mode.h"
#include "game/modes/capture/war_shop_manager.h"
#include "tests/room/room_server_test.h"

using namespace Korvane;

namespace {
/// The game fights as a guest. The host is a bare client, whose flags come as late as the test wants.
class CaptureRoomTest : public RoomServerTest {
protected:
    CaptureRoomTest()
    {
        Create(m_Host, "Quay");
        Join(Connect(RoomClient::Main(), "Guest"), "Quay");
        Scenes::Load("FrontLine");
        Frames(2);
        m_Host.TellOthers(RoomNews::Created, {m_Host.AllocateId(), std::string("Player"), Vec2{22, 0}, Turn{}});
        constexpr uint8_t readyCode = 6;
        m_Host.SendEvent(readyCode, {}, To::All);
    }
    void RaiseFlag(int number)
    {
        const int id = m_Host.AllocateId();
        m_Host.TellOthers(RoomNews::Created, {id, std::string("CapturePoint"), Vec2{}, Turn{}});
        m_Host.TellOthers(RoomNews::Called, {id, std::string("Initialize"), ValueList{number}});
    }
    static bool IsBlack() { return InGameUIManager::Instance().m_BlackscreenAnimator != nullptr; }

    RoomClient& m_Host = Connect("Host");
};
}

TEST_F(CaptureRoomTest, AGuestSeesTheBattleOnceAllFlagsHaveReachedHim)
{
    const int errors = Log::ErrorCount();
    const auto count = static_cast<int>(CaptureMode::Instance().m_CapturePointCreators.size());
    for (int i = 0; i < count - 1; ++i)
        RaiseFlag(i);
    EXPECT_TRUE(Until([&] { return CaptureMode::Instance().CapturePoints()[static_cast<size_t>(count) - 2] != nullptr; }));
    Frames(30);
    EXPECT_TRUE(IsBlack());
    RaiseFlag(count - 1);
    EXPECT_TRUE(Until([] { return !IsBlack(); }));
    EXPECT_NE(CaptureMode::Instance().CapturePoints().back()->GetText().find(LanguageManager::Data().game.headquarters), std::string::npos);
    EXPECT_FALSE(WarShopManager::Instance().m_OpenWarShopButton->Object().IsActive());    // the host's matter
    EXPECT_EQ(Log::ErrorCount(), errors);
}
