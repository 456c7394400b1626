#include "engine/platform/local_games.h"
#include "tests/saved_text.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <unistd.h>

namespace {
using Mood = LocalGames::Behavior;

class GamesTest : public testing::Test {
protected:
    GamesTest() : m_Folder(std::filesystem::temp_directory_path() / ("korvane-games-" + std::to_string(getpid())))
    {
        Files::SetFolder(m_Folder);
    }
    ~GamesTest() override
    {
        Files::Flush();
        std::filesystem::remove_all(m_Folder);
    }
    bool Save(const std::string& content)
    {
        const auto isSaved = m_Games.Save("slot", [content] { return content; }, "Saved game at : noon");
        Files::Flush();
        return isSaved.Value();
    }
    std::string File(const std::string& name) { return SavedText("cloud/" + name).value_or(""); }

    std::filesystem::path m_Folder;
    LocalGames m_Games;
};
}

TEST_F(GamesTest, AnAccountThatCantBeReadIsNotAnEmptyOne)
{
    EXPECT_FALSE(m_Games.Load("slot").Value().WasRead);
    EXPECT_TRUE(m_Games.SignIn(true).Value());
    EXPECT_TRUE(m_Games.Load("slot").Value().WasRead);
    EXPECT_EQ(m_Games.Load("slot").Value().Content, std::nullopt);
    EXPECT_TRUE(Save("first"));
    EXPECT_TRUE(Save("profile"));
    EXPECT_EQ(m_Games.Load("slot").Value().Content, "profile");
    EXPECT_EQ(File("slot.json"), R"({"description":"Saved game at : noon","playedMinutes":2,"content":"profile"})");

    m_Games.m_Behavior = Mood::Fails;
    EXPECT_FALSE(m_Games.Load("slot").Value().WasRead);
    EXPECT_FALSE(Save("empty"));
    m_Games.m_Behavior = Mood::Works;
    EXPECT_EQ(m_Games.Load("slot").Value().Content, "profile");
}

TEST_F(GamesTest, ADamagedAccountIsKeptAndGoesOnFromTheSaveBefore)
{
    m_Games.SignIn(true);
    const std::filesystem::path files[] = {m_Folder / "cloud/slot.json", m_Folder / "cloud/achievements.json"};
    const std::function<void(const std::filesystem::path&)> accidents[] = {
        [](const auto& file) { std::filesystem::resize_file(file, 10); },
        [](const auto& file) {    // even root can't read a link to itself
            std::filesystem::remove(file);
            std::filesystem::create_symlink(file, file);
        }};
    for (const auto& happen : accidents) {
        Save("first");
        Save("second");
        m_Games.UnlockAchievement("LevelUp");
        m_Games.UnlockAchievement("Hardcore");
        Files::Flush();
        std::ranges::for_each(files, happen);
        m_Games.UnlockAchievement("Siege");
        EXPECT_EQ(m_Games.UnlockedAchievements(), (std::set<std::string>{"LevelUp", "Siege"}));
        EXPECT_EQ(m_Games.Load("slot").Value().Content, "first");
        EXPECT_TRUE(Save("third"));
        EXPECT_EQ(m_Games.Load("slot").Value().Content, "third");
        for (const auto& file : files)
            EXPECT_TRUE(std::filesystem::remove(file.string() + ".broken"));
        std::filesystem::remove_all(m_Folder);
    }
}

TEST_F(GamesTest, APlayerIsKnownAskedOrLeftAlone)
{
    struct {
        Mood Mood;
        bool Silently, Asked;
        std::string EmailAnswer;
    } const cases[] = {{Mood::Works, true, true, ""},
                       {Mood::Asks, false, true, ""},
                       {Mood::Refuses, false, false, "NotAvailable"},
                       {Mood::Fails, false, false, "NotAvailable"}};
    for (const auto& expected : cases) {
        m_Games.m_Behavior = expected.Mood;
        EXPECT_EQ(m_Games.SignIn(false).Value(), expected.Silently);
        EXPECT_EQ(m_Games.SignIn(true).Value(), expected.Asked);
        EXPECT_EQ(m_Games.IsSignedIn(), expected.Asked);
        EXPECT_EQ(m_Games.UserId().empty() || m_Games.Email().empty(), !expected.Asked);
        EXPECT_EQ(m_Games.AskForEmail().Value(), expected.EmailAnswer);
        EXPECT_EQ(m_Games.MayUseEmail(), expected.Asked);
        m_Games.SignOut();
        EXPECT_TRUE(m_Games.UserId().empty());
    }
    m_Games.m_Behavior = Mood::Works;
    m_Games.SignIn(false);
    m_Games.m_Behavior = Mood::Refuses;
    EXPECT_EQ(m_Games.AskForEmail().Value(), "Canceled");
    EXPECT_FALSE(m_Games.MayUseEmail());
}

TEST_F(GamesTest, TheBestScoreAndEveryAchievementStay)
{
    EXPECT_FALSE(m_Games.UnlockAchievement("early").Value());    // nobody is signed in
    m_Games.SignIn(false);
    for (const int64_t score : {-5l, 9000000000l, 3l})
        m_Games.SubmitScore("Bodycount", score);
    m_Games.SubmitScore("Siege", -5);
    m_Games.UnlockAchievement("LevelUp");
    m_Games.UnlockAchievement("Hardcore");
    EXPECT_EQ(File("leaderboards.json"), R"({"Bodycount":9000000000,"Siege":-5})");
    EXPECT_EQ(File("achievements.json"), R"({"Hardcore":true,"LevelUp":true})");
}
