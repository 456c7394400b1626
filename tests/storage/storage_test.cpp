#include "engine/platform/device.h"
#include "engine/storage/cipher.h"
#include "engine/storage/preferences.h"
#include "engine/storage/record.h"
#include "tests/saved_text.h"

#include <gtest/gtest.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
enum class Mode : int32_t { Calm = 0, Wild = 7 };

struct Medal {
    std::string Name;
    int Count = 1;
    static constexpr auto Fields = FieldTable(Field{"name", &Medal::Name}, Field{"count", &Medal::Count});
};

struct Profile {
    std::string Nickname = "Player";
    int64_t Cash = 500;
    float Volume = 0.1f;
    bool IsNew = true;
    Mode Last = Mode::Calm;
    std::vector<Medal> Medals;
    std::map<std::string, int> Kills;
    static constexpr auto Fields = FieldTable(
        Field{"Nickname", &Profile::Nickname}, Field{"Cash", &Profile::Cash}, Field{"Volume", &Profile::Volume},
        Field{"IsNew", &Profile::IsNew}, Field{"Last", &Profile::Last}, Field{"Medals", &Profile::Medals}, Field{"Kills", &Profile::Kills});
};

class StorageTest : public testing::Test {
protected:
    StorageTest() : m_Folder(std::filesystem::temp_directory_path() / ("korvane-storage-" + std::to_string(getpid())))
    {
        Files::SetFolder(m_Folder);
    }
    ~StorageTest() override
    {
        Files::Flush();
        std::filesystem::remove_all(m_Folder);
    }
    static AsyncResult<bool> AddToLog()
    {
        const auto log = std::make_shared<std::string>();
        const auto take = [log](const std::string& before) {
            *log = before;
            return true;
        };
        return Files::Change("log", take, [log] { return *log + "x"; });
    }
    std::filesystem::path m_Folder;
};
}

TEST(Record, ComesBackAsItWasWritten)
{
    Profile profile{"Мира \"M\"", 9000000000, 0.3f, false, Mode::Wild, {{"First", 3}, {"Last"}}, {{"AK47", 12}}};
    const std::string text = Records::ToText(profile);
    EXPECT_EQ(text, R"({"Nickname":"\u041c\u0438\u0440\u0430 \"M\"","Cash":9000000000,"Volume":0.3,"IsNew":false,"Last":7,)"
                    R"("Medals":[{"name":"First","count":3},{"name":"Last","count":1}],"Kills":{"AK47":12}})");
    Profile read;
    ASSERT_TRUE(Records::FromText(text, read));
    EXPECT_EQ(Records::ToText(read), text);
}

TEST(Record, WhatIsMissingOrOfAnotherKindKeepsItsDefault)
{
    Profile profile;
    EXPECT_TRUE(Records::FromText(R"({"Cash":"much","Volume":1,"Unknown":[1],"Last":99999999999,"Medals":[7,{"count":2}]})", profile));
    EXPECT_EQ(profile.Cash, 500);
    EXPECT_FLOAT_EQ(profile.Volume, 1);
    EXPECT_EQ(profile.Last, Mode::Calm);
    ASSERT_EQ(profile.Medals.size(), 2u);
    EXPECT_EQ(profile.Medals[1].Count, 2);
    EXPECT_FALSE(Records::FromText("{\"Cash\":", profile));
    EXPECT_EQ(profile.Medals.size(), 2u);

    const std::string deep(1000000, '[');
    EXPECT_TRUE(Records::FromText(R"({"Cash":7,"Unknown":)" + deep + std::string(deep.size(), ']') + "}", profile));
    EXPECT_EQ(profile.Cash, 7);
}

TEST(Cipher, OpensWhatOtherToolsHaveClosed)
{
    // The line below was made with this command:
    // printf ... | openssl enc -des-ede -K $(printf 'correct horse battery.' | md5sum) -a -A
    const std::string text = R"({"Cash":1200,"Name":"Mira"})", line = "7Wt+h5AS45aFQo1fTYVafUodZ6kQfkU1XsnmEwU9Jnw=";
    const Cipher cipher("correct horse battery.");
    EXPECT_EQ(cipher.Encrypt(text), line);
    EXPECT_EQ(cipher.Decrypt(line), text);
    EXPECT_EQ(cipher.Decrypt(cipher.Encrypt("")), "");
    EXPECT_EQ(cipher.Decrypt(line.substr(0, 5) + "\r\n " + line.substr(5) + "\n"), text);
    for (const std::string broken : {"", "7Wt+h5AS45aFQo1fTYVafUodZ6kQfkU1XsnmEwU9", "no cipher", "7Wt+", "===="})
        EXPECT_EQ(cipher.Decrypt(broken), std::nullopt) << broken;
    EXPECT_NE(Cipher("another one").Decrypt(line), text);
}

TEST(Cipher, TellsWhatWasNeverClosed)
{
    EXPECT_EQ(Base64::Decode("TWlyYQ=="), "Mira");
    EXPECT_EQ(Base64::Decode(Base64::Encode(std::string("\0\xff", 2))), std::string("\0\xff", 2));
    for (const std::string broken : {R"({"cash":1})", "TWlyYQ", "TW==yYQ=", "TWlyYQ==----", "TWly===="})
        EXPECT_EQ(Base64::Decode(broken), std::nullopt) << broken;
}

TEST_F(StorageTest, TheFileBeforeTheLastSaveIsKept)
{
    EXPECT_EQ(SavedText("userdata"), std::nullopt);
    Files::Write("userdata", "one");
    Files::Write("userdata", [] { return std::string("two"); });
    EXPECT_EQ(SavedText("userdata"), "two");
    EXPECT_EQ(SavedText("userdata.previous"), "one");
    EXPECT_FALSE(Files::Read("userdata", [](const std::string& text) { return text == "one"; }));    // says that the content is unusable
    EXPECT_EQ(SavedText("userdata"), std::nullopt);
    EXPECT_EQ(SavedText("userdata.broken"), "two");
    EXPECT_EQ(SavedText("userdata.previous"), "one");
    Files::Write("userdata", "three");    // the unusable file must not replace the last good one
    EXPECT_EQ(SavedText("userdata.previous"), "one");
}

TEST_F(StorageTest, AFileThatIsALinkStaysOne)
{
    const auto synchronised = m_Folder / "synchronised";
    std::filesystem::create_directories(synchronised);
    std::filesystem::create_symlink("synchronised/userdata", m_Folder / "userdata");
    for (const char* text : {"one", "two"})
        Files::Write("userdata", text);
    EXPECT_EQ(SavedText("userdata"), "two");
    EXPECT_TRUE(std::filesystem::is_symlink(m_Folder / "userdata"));
    EXPECT_EQ(SavedText("synchronised/userdata"), "two");
    EXPECT_EQ(SavedText("synchronised/userdata.previous"), "one");
}

TEST_F(StorageTest, WhoSavesLearnsWhetherItWorked)
{
    const auto first = AddToLog(), second = AddToLog();
    const auto failed = Files::Write("log/below-a-file", "lost");
    EXPECT_FALSE(first.IsGiven());
    Files::Flush();
    EXPECT_TRUE(first.Value() && second.Value());
    EXPECT_FALSE(failed.Value());
    EXPECT_EQ(SavedText("log"), "xx");
}

TEST_F(StorageTest, AFullDiskIsToldAgainAndLosesNothingOnceItHasRoom)
{
    const auto fill = [](bool isFull) {
        rlimit size{isFull ? 0 : RLIM_INFINITY, RLIM_INFINITY};    // limits the size of every file
        setrlimit(RLIMIT_FSIZE, &size);
    };
    std::signal(SIGXFSZ, SIG_IGN);
    Files::Write("userdata", "one");
    AddToLog();
    Files::Flush();
    fill(true);
    for (const char* content : {"two", "three"}) {
        Files::Write("userdata", content);
        AddToLog();
        Files::RetryFailedWrites();
        Files::Flush();
        EXPECT_EQ(Files::TakeTrouble(), FileTrouble::NotSaved);
        EXPECT_EQ(Files::TakeTrouble(), std::nullopt);
    }
    EXPECT_EQ(SavedText("userdata"), "one");
    fill(false);
    Files::RetryFailedWrites();
    EXPECT_EQ(SavedText("userdata"), "three");
    EXPECT_EQ(SavedText("log"), "xxx");
    EXPECT_EQ(Files::TakeTrouble(), std::nullopt);
}

TEST_F(StorageTest, WhatCanNotBeReadIsNeverWrittenOver)
{
    // Links to themselves can't be read, not even by root.
    for (const char* name : {"userdata", "userdata.previous", "userdata.broken"}) {
        std::filesystem::create_directories(m_Folder);
        std::filesystem::create_symlink(name, m_Folder / name);
    }
    EXPECT_FALSE(Files::Read("userdata", [](const std::string&) { return true; }));
    for (const char* content : {"one", "two", "three"})
        Files::Write("userdata", content);
    EXPECT_EQ(SavedText("userdata"), "three");
    EXPECT_EQ(SavedText("userdata.previous"), "two");
    for (const char* name : {"userdata.broken", "userdata.broken2", "userdata.previous.broken"})
        EXPECT_TRUE(std::filesystem::is_symlink(m_Folder / name)) << name;
    EXPECT_EQ(Files::TakeTrouble(), FileTrouble::SetAside);
    EXPECT_EQ(Files::TakeTrouble(), std::nullopt);
}

TEST_F(StorageTest, TheSecondProgramInAFolderSavesNothing)
{
    Files::Write("userdata", "mine");
    Files::Flush();
    int claimed[2];
    ASSERT_EQ(pipe(claimed), 0);
    const pid_t first = fork();
    if (first == 0) {
        Files::LockFolder();
        [[maybe_unused]] const auto told = write(claimed[1], "", 1);
        pause();
    }
    char byte = 0;
    ASSERT_EQ(read(claimed[0], &byte, 1), 1);
    Files::LockFolder();
    const auto isSaved = Files::Write("userdata", "yours");
    EXPECT_FALSE(Files::Read("userdata", [](const std::string&) { return false; }));
    EXPECT_EQ(SavedText("userdata"), "mine");
    EXPECT_FALSE(isSaved.Value());
    EXPECT_EQ(Files::TakeTrouble(), FileTrouble::UsedByOtherProgram);

    kill(first, SIGKILL);
    waitpid(first, nullptr, 0);
    Files::LockFolder();
    Files::Write("userdata", "ours");
    EXPECT_EQ(SavedText("userdata"), "ours");
}

TEST_F(StorageTest, AProgramKilledWhileSavingLosesNothing)
{
    const auto content = [](int number) { return std::string(200000, static_cast<char>('a' + number % 26)); };
    for (int round = 0; round < 40; ++round) {
        std::filesystem::remove(m_Folder / "userdata");
        const pid_t child = fork();
        if (child == 0) {
            alarm(100);    // ends this process even if the test itself was killed
            for (int i = 0;; ++i)
                Files::Write("userdata", content(i));
        }
        while (!std::filesystem::exists(m_Folder / "userdata") && waitpid(child, nullptr, WNOHANG) == 0)
            usleep(200);
        usleep(static_cast<useconds_t>(round * 530));    // counted from the first save, so that slow machines reach it, too
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        std::ifstream file(m_Folder / "userdata");
        const std::string saved{std::istreambuf_iterator<char>(file), {}};
        ASSERT_EQ(saved.size(), 200000u);
        EXPECT_EQ(saved.find_first_not_of(saved[0]), saved.npos);
    }
}

TEST_F(StorageTest, PreferencesOutlastTheProgramAndADamagedFile)
{
    Preferences::Reload();
    Preferences::SetInt("language", 3);
    Preferences::SetFloat("volume", 0.25f);
    Preferences::SetText("region", "eu");
    Preferences::Remove("region");
    const std::string id = Device::Id();
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("language"), 3);
    EXPECT_FLOAT_EQ(Preferences::GetFloat("volume", 1), 0.25f);
    EXPECT_EQ(Preferences::GetText("region", "us"), "us");
    EXPECT_EQ(Preferences::GetText("language", "none"), "none");
    EXPECT_EQ(Device::Id(), id);

    Files::Write("settings.json", "{\"language\": 3");
    for (int start = 0; start < 2; ++start) {    // restored from the file before, and readable from then on
        Preferences::Reload();
        EXPECT_EQ(Preferences::GetInt("language", 1), 3);
        EXPECT_EQ(Device::Id(), id);
    }
    EXPECT_TRUE(std::filesystem::exists(m_Folder / "settings.json.broken"));
}

TEST_F(StorageTest, WhatChangesWhileSettingsAreWrittenFollows)
{
    Preferences::Reload();
    for (int volume = 0; volume <= 9; ++volume) {    // as when the player drags a slider
        Preferences::SetInt("volume", volume);
        Preferences::Advance();
    }
    EXPECT_EQ(SavedText("settings.json"), R"({"volume":0})");
    Preferences::Advance();
    EXPECT_EQ(SavedText("settings.json"), R"({"volume":9})");
}

TEST(JsonTest, ReadsAndWritesManyMembersQuickly)
{
    Json::Members members;
    for (int i = 0; i < 100'000; ++i)
        members.emplace_back(std::to_string(i), Json{int64_t{i}});
    const auto start = std::chrono::steady_clock::now();
    const auto read = Json::Parse(Json{std::move(members)}.Write());
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10));    // a search for each member would take minutes
    ASSERT_TRUE(read);
    EXPECT_EQ(read->GetIf<Json::Members>()->size(), 100'000u);
}
