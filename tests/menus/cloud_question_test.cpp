#include "engine/interface/label.h"
#include "game/frame/social_manager.h"
#include "game/menus/perk_badges.h"
#include "tests/menus/menu_test.h"
#include "tests/saved_text.h"

using namespace Korvane;

using CloudQuestionTest = MenuTest;

TEST_F(CloudQuestionTest, AnotherAccountsCopyIsOfferedAsSoonAsTheMenuIsThere)
{
    PlayerData other = Data();
    other.LoginID = "somebody else";
    other.cash = 9;
    other.GetPerkData(PerkType::Gunslinger).level = 7;
    PutIntoCloud(other);
    StartAgain();
    Files::Flush();
    Frames(20);
    AnswerDialog(true);
    Files::Flush();
    Frames(20);
    EXPECT_EQ(Data().cash, 9);
    EXPECT_EQ(Data().LoginID, GamesService::Current().UserId());
    EXPECT_EQ(Scenes::Find<PerkBadges>()->m_Badges.at(PerkType::Gunslinger).Level->Text(), "Lv7");
}

TEST_F(CloudQuestionTest, ADamagedCopyGivesWayWhenThePlayerSaysSo)
{
    const std::string damaged(16, 'x');
    GamesService::Current().Save("kv_save_1", [damaged] { return damaged; }, "");
    Files::Flush();
    for (const bool confirms : {false, true}) {
        SocialManager::ResetAutoSignIn();
        StartAgain();
        Data().cash = 4321;
        PlayerDataManager::Instance().Save();
        Files::Flush();
        Frames(20);
        EXPECT_EQ(GamesService::Current().Load("kv_save_1").Value().Content, damaged);    // the player hasn't answered yet
        AnswerDialog(confirms);
        Files::Flush();
        Frames(20);
        EXPECT_EQ(GamesService::Current().IsSignedIn(), confirms);
    }
    EXPECT_EQ(InCloud()->cash, 4321);
    EXPECT_EQ(SavedText("kv_save_1.damaged"), damaged);
}
