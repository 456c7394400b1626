#include "tests/frame/start_test.h"
#include "engine/input/input.h"
#include "engine/platform/device.h"
#include "game/frame/cloud_data_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/prefs_data.h"
#include "game/frame/social_manager.h"
#include "game/kinds/items.h"

#include <fstream>

using namespace Korvane;
using Mood = LocalGames::Behavior;

TEST_F(StartTest, TheFirstStartMakesAProfileAndKeepsItInTheCloud)
{
    EXPECT_EQ(Data().TotalGameLaunched, 1);
    EXPECT_EQ(Data().LoginID, GamesService::Current().UserId());
    EXPECT_EQ(Data().cash, 50);    // the first daily reward
    EXPECT_EQ(GlobalData::ActivePerk, PerkType::Gunslinger);
    ASSERT_TRUE(InCloud());
    EXPECT_EQ(InCloud()->cash, 50);
}

TEST_F(StartTest, TheCopyThatWasPlayedLongerCounts)
{
    PlayerData played = Data();
    played.cash = 7000;
    played.totalPlayTime = 1e6;
    PutIntoCloud(played);
    PrefsData::CachedPerk.Set(PerkType::Support);
    StartAgain();
    EXPECT_EQ(Data().cash, 7000);
    EXPECT_EQ(GlobalData::ActivePerk, PerkType::Support);

    played.cash = 1;
    played.totalPlayTime = 1;
    PutIntoCloud(played);
    StartAgain();
    EXPECT_EQ(Data().cash, 7000);
    EXPECT_EQ(InCloud()->cash, 7000);
}

TEST_F(StartTest, WhatOnlyANewerVersionKnowsIsReplaced)
{
    constexpr auto unknown = static_cast<Equipment>(987654);
    auto& loadout = Data().GetPerkEquipment(PerkType::Gunslinger);
    loadout.Equipment.primaryWeapon = loadout.Hat = unknown;
    loadout.Equipment.secondaryWeaponGadget2 = Equipment::Weapon_VZ61;    // a weapon where a gadget belongs
    Data().ownedEquipment.push_back(unknown);
    Data().playerColor = "red";
    PlayerDataManager::Instance().SaveLocally();
    PrefsData::CachedPerk.Set(static_cast<PerkType>(77));
    const int errors = Log::ErrorCount();    // the menu that is still open has already logged errors about these values
    StartAgain();
    EXPECT_EQ(GlobalData::ActivePerk, PerkType::Gunslinger);
    const auto& replaced = Data().GetPerkEquipment(PerkType::Gunslinger);
    EXPECT_EQ(replaced.Equipment.primaryWeapon, Equipment::Weapon_VZ61);
    EXPECT_EQ(replaced.Hat, Equipment::None);
    EXPECT_EQ(replaced.Equipment.secondaryWeaponGadget2, Equipment::None);
    EXPECT_EQ(Data().playerColor, GameSettings::PlayerDefaultColor);
    EXPECT_EQ(Log::ErrorCount(), errors);
}

TEST_F(StartTest, WhateverNumbersAProfileHoldsTheGameStarts)
{
    const std::function<void(Json&, int64_t)> spoil = [&](Json& json, int64_t number) {
        if (auto* list = std::get_if<Json::List>(&json.Value)) {
            for (auto& item : *list)
                spoil(item, number);
        } else if (auto* members = std::get_if<Json::Members>(&json.Value)) {
            for (auto& [name, member] : *members)
                spoil(member, number);
        } else if (std::holds_alternative<int64_t>(json.Value) || std::holds_alternative<double>(json.Value)) {
            json.Value = number;
        }
    };
    for (const int64_t number : {-1, 77, INT32_MIN, INT32_MAX}) {
        SCOPED_TRACE(number);
        auto spoilt = Records::ToJson(Data());
        spoil(spoilt, number);
        Records::Read(spoilt, Data());
        Data().totalPlayTime = 1e12;    // so that this profile wins over the copy in the cloud
        PlayerDataManager::Instance().SaveLocally();
        const int errors = Log::ErrorCount();    // the menu that is still open has already logged errors about these values
        StartAgain();
        EXPECT_EQ(Log::ErrorCount(), errors);
        EXPECT_GE(PlayerDataManager::ActivePerk().level, 0);
    }
}

TEST_F(StartTest, ACopyThatNobodyCouldReadIsNeverOverwritten)
{
    PlayerData played = Data();
    played.cash = 7000;
    played.totalPlayTime = 1e6;
    PutIntoCloud(played);
    struct HalfDeafGames : LocalGames {
        bool m_IsWell = false;
        AsyncResult<SavedGame> Load(const std::string& slot) override
        {
            const AsyncResult<SavedGame> none;
            none.Give({});
            return m_IsWell ? LocalGames::Load(slot) : none;
        }
    };
    auto games = std::make_unique<HalfDeafGames>();
    auto& service = *games;
    StartAgain(std::move(games));
    EXPECT_FALSE(CloudDataManager::MayOverwriteCloudSave());
    Data().cash = 3;
    PlayerDataManager::Instance().Save();
    Frames(5);
    service.m_IsWell = true;
    EXPECT_EQ(InCloud()->cash, 7000);

    // Saving compares the profile with the copy in the cloud before it overwrites the copy.
    PlayerDataManager::Instance().Save();
    Frames(5);
    EXPECT_EQ(InCloud()->cash, 7000);

    // When the player returns from a match to the menu, the profiles are compared again, and the one with the longer play time is used.
    Scenes::Load("Start");
    Frames(2);
    ReachMenu();
    EXPECT_EQ(Data().cash, 7000);
}

TEST_F(StartTest, SavingGoesOnOnceTheAccountsFileWasDamaged)
{
    const auto slot = (m_Folder / "cloud/kv_save_1.json").string();
    Files::Flush();
    for (const auto& file : {slot, slot + ".previous"})
        std::ofstream(file) << "{";
    StartAgain();
    Data().cash = 3;
    PlayerDataManager::Instance().Save();
    EXPECT_EQ(InCloud()->cash, 3);
    for (const auto& file : {slot, slot + ".previous"})
        EXPECT_EQ(std::filesystem::file_size(file + ".broken"), 1u);
}

TEST_F(StartTest, TwoAccountsNeverMixTheirProfiles)
{
    PlayerData other = Data();
    other.LoginID = "somebody else";
    other.cash = 9;
    other.totalPlayTime = 1e6;
    PutIntoCloud(other);
    const auto owner = Data().LoginID;
    StartAgain();
    EXPECT_NE(Data().cash, 9);
    EXPECT_EQ(Data().LoginID, owner);
    EXPECT_EQ(InCloud()->cash, 9);
}

TEST_F(StartTest, WhoRefusesToSignInIsNotAskedAgain)
{
    StartAgain(Mood::Refuses);
    EXPECT_FALSE(SocialManager::Authenticated());
    EXPECT_EQ(SocialManager::GetUserNickname(), "Local Player");
    StartAgain();
    EXPECT_FALSE(SocialManager::Authenticated());
    SocialManager::ResetAutoSignIn();
    const auto answer = SocialManager::SignIn();
    Frames(3);
    EXPECT_TRUE(answer.Value());
}

TEST_F(StartTest, WithoutANetworkTheChoiceStaysOpen)
{
    Preferences::Remove("gpgs_auto_signin");
    Device::SetHasNetwork(false);
    StartAgain(Mood::Asks);
    EXPECT_FALSE(SocialManager::Authenticated());
    EXPECT_FALSE(Preferences::Has("gpgs_auto_signin"));
}
