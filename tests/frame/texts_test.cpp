#include "content/scenes/managers.h"
#include "engine/core/assets.h"
#include "engine/core/utf8.h"
#include "engine/storage/json.h"
#include "engine/text/font.h"
#include "game/equipment/equipment_catalogue.h"
#include "game/frame/language_manager.h"
#include "game/frame/platform_settings.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "tests/frame/frame_test.h"
#include "tests/logged.h"

#include <fstream>
#include <set>

using namespace Korvane;

namespace {
/// Returns the keys of all texts that the code uses, like "common.close".
std::set<std::string> WantedTexts()
{
    std::string record;
    std::set<std::string> wanted;
    const auto add = [&](std::string names) {
        for (size_t at = 0; at < names.size();) {
            const size_t end = std::min(names.find(", ", at), names.size());
            wanted.insert(record + names.substr(at, end - at));
            at = end + 2;
        }
    };
#define RECORD(name) record += #name ".";
#define TEXTS(...) add(#__VA_ARGS__);
#define LIST(name) add(#name);
#define END(name) record.resize(record.size() - sizeof #name);
#include "game/frame/texts.inc"
    return wanted;
}

/// Returns the placeholders and the tags of a text, in any order.
std::multiset<std::string> PlacesAndTags(const std::string& text)
{
    std::multiset<std::string> found;
    for (size_t at = text.find_first_of("{<"); at != text.npos; at = text.find_first_of("{<", at + 1))
        found.insert(text.substr(at, text.find_first_of("}>", at) + 1 - at));
    return found;
}

std::string LettersWithoutPicture(const std::string& text)
{
    std::string missing;
    for (size_t at = 0; at < text.size();) {
        const char32_t letter = NextCharacter(text, at);
        if (letter != '\n' && !Font::Has(letter))
            AppendCharacter(missing, letter);
    }
    return missing;
}

void Collect(const Json& json, const std::string& path, std::map<std::string, std::string>& texts)
{
    if (const auto* members = json.GetIf<Json::Members>()) {
        for (const auto& [name, member] : *members)
            Collect(member, path.empty() ? name : path + "." + name, texts);
    } else if (const auto* text = json.GetIf<std::string>()) {
        texts[path] = *text;
    } else if (const auto* list = json.GetIf<Json::List>()) {
        for (const auto& entry : *list)
            texts[path] += *entry.GetIf<std::string>() + "\n";
    }
}

std::map<std::string, std::string> TextsOf(const std::string& file)
{
    std::map<std::string, std::string> texts;
    const auto json = Json::Parse(*Assets::ReadText(file));
    EXPECT_TRUE(json) << file;
    if (json)
        Collect(*json, "", texts);
    return texts;
}

const SceneContent Managers("TextsTest", [](SceneBuilder& scene) { AddManagers(scene); });

class LanguageTest : public FrameTest {
protected:
    LanguageTest() : FrameTest("TextsTest") {}
};
}

TEST(Texts, EveryLanguageHasThemAll)
{
    const auto wanted = WantedTexts();
    EXPECT_FALSE(wanted.empty());
    const auto english = TextsOf("Texts/us-en.json");
    for (const auto& entry : std::filesystem::directory_iterator(Assets::Path("Texts"))) {
        if (entry.path().extension() != ".json")
            continue;    // the glossary for translators
        const auto texts = TextsOf("Texts/" + entry.path().filename().string());
        for (const auto& key : wanted)
            EXPECT_TRUE(texts.contains(key)) << entry.path() << " lacks " << key;
        for (const auto& [key, text] : texts) {
            const bool isKnown = key.starts_with("equipment.") ? english.contains(key) : wanted.contains(key);
            ASSERT_TRUE(isKnown) << entry.path() << " has a text that the code never uses: " << key;
            EXPECT_FALSE(text.empty()) << entry.path() << " " << key;
            EXPECT_EQ(PlacesAndTags(text), PlacesAndTags(english.at(key))) << entry.path() << " " << key;
            EXPECT_EQ(std::ranges::count(text, '\n'), std::ranges::count(english.at(key), '\n')) << entry.path() << " " << key;
            EXPECT_EQ(LettersWithoutPicture(text), "") << entry.path() << " " << key;
        }
        EXPECT_EQ(texts.size(), english.size()) << entry.path();
    }
}

TEST_F(LanguageTest, NamesAreInTheChosenLanguage)
{
    EXPECT_EQ(LanguageManager::Language(), I18N::Language::English);
    EXPECT_EQ(LanguageManager::Data().common.close, "Close");
    EXPECT_FALSE(LanguageManager::Data().loading.tips.empty());
    EXPECT_EQ(LanguageManager::Data().Multiplayer.Regions.Japan, "Japan");
    for (const auto perk : EnumValues<PerkType>()) {
        EXPECT_FALSE(LanguageManager::GetPerkName(perk).empty());
        EXPECT_FALSE(LanguageManager::GetPrivilegedSkillText(perk).empty());
    }
    EXPECT_THROW(LanguageManager::GetPerkName(static_cast<PerkType>(99)), Error);
    EXPECT_EQ(LanguageManager::GetGameModeName(GameMode::KillingField), LanguageManager::Data().gameMode.KillingField);
    EXPECT_EQ(LanguageManager::GetGameModeName(GameMode::StealthTutorial), LanguageManager::Data().gameMode.StealthTutorial);
    EXPECT_EQ(LanguageManager::GetGameModeName(GameMode::ShootingRange), "Unknown");
    EXPECT_EQ(LanguageManager::GetDifficultyName(Difficulty::None), "Unknown");
    EXPECT_EQ(LanguageManager::GetAuthenticatorName(PlatformAuthenticator::GooglePlayGames),
              LanguageManager::Data().Platform.Authenticator.GooglePlayGames);
    const View::EquipmentCatalogue catalogue(LanguageManager::GetItemText);
    EXPECT_EQ(catalogue.GetEquipmentInfo(Equipment::Weapon_Glock17).name, LanguageManager::Data().equipment.at("glock17"));
}

TEST_F(LanguageTest, WhatCantBeReadShowsEnglish)
{
    Preferences::SetInt("Language", 77);
    Restart();
    EXPECT_EQ(LanguageManager::Language(), I18N::Language::English);
    EXPECT_EQ(LanguageManager::Data().common.close, "Close");

    int changes = 0;
    LanguageManager::Instance().OnLanguageChanged().Add([&](const I18N::LanguageScheme&) { ++changes; });
    LanguageManager::Instance().SetLanguage(I18N::Language::English);    // raises the event even if the language stays the same
    EXPECT_EQ(changes, 1);

    I18N::LanguageScheme texts;
    EXPECT_FALSE(I18N::LanguageScheme::Read("{", texts));
    EXPECT_TRUE(I18N::LanguageScheme::Read(
        R"({"common":{"close":"Zu","Confirm":"Ja"},"loading":{"tips":["a","b"]},"equipment":{"glock17":"G"}})", texts));
    EXPECT_EQ(texts.common.close, "Zu");
    EXPECT_EQ(texts.common.confirm, "");    // keys are case-sensitive
    EXPECT_EQ(texts.loading.tips.size(), 2u);
    EXPECT_EQ(texts.equipment.at("glock17"), "G");
}

TEST_F(LanguageTest, AMissingCommaNamesItsLineAndTheButtonsStillHaveTexts)
{
    const auto folder = m_Folder / "assets";
    std::filesystem::create_directories(folder / "Texts");
    std::ofstream(folder / "Texts/us-en.json") << "{\"common\": {\n\"close\": \"Close\"\n\"confirm\": \"OK\"}}";
    std::ofstream(folder / "Texts/de-de.json") << "{\"common\": {\"close\": \"Zu\"}}";
    Assets::SetFolder(folder);
    const auto log = Logged([] { LanguageManager::Instance().SetLanguage(I18N::Language::English); });
    Assets::SetFolder(KORVANE_ASSETS);
    EXPECT_NE(log.find("Texts/us-en.json: "), log.npos) << log;
    EXPECT_NE(log.find("line 3"), log.npos) << log;
    EXPECT_NE(log.find("expected ',' or '}'"), log.npos) << log;
    EXPECT_EQ(LanguageManager::Data().common.close, "Zu");
}
