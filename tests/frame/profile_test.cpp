#include "engine/core/enum_name.h"
#include "engine/core/time.h"
#include "game/frame/ledgers.h"
#include "game/frame/local_time.h"
#include "game/frame/player_data_manager.h"
#include "game/kinds/content.h"
#include "game/kinds/items.h"
#include "game/weapons/weapon_base.h"
#include "tests/frame/frame_test.h"

#include <fstream>

using namespace Korvane;

namespace {
const SceneContent ProfileScene("ProfileTest", [](SceneBuilder& scene) {
    scene.Add("PlayerDataManager").Add<PlayerDataManager>();
    scene.Add("AccountBookManager").Add<AccountBookManager>();
});

class ProfileTest : public FrameTest {
protected:
    ProfileTest() : FrameTest("ProfileTest") { setenv("TZ", "Europe/Paris", 1); }
    static int64_t At(std::string_view text) { return *LocalTime::Read(text); }
};
}

TEST_F(ProfileTest, ANewPlayerHasWhatEverybodyStartsWith)
{
    PlayerDataManager::Instance().Migrate();
    std::string owned;
    for (const auto item : Data().ownedEquipment)
        owned += EnumName(item) + " ";
    EXPECT_EQ(owned, "Weapon_VZ61 Weapon_Glock17 Med_Bandage Grenade_Frag Weapon_SentryGun Shield_BallisticShield Ally_Rifleman ");
    EXPECT_EQ(Data().perks.size(), EnumCount<PerkType>());
    EXPECT_EQ(Data().characterUpgrades.size(), 5u);
    EXPECT_EQ(Data().GetPerkEquipment(PerkType::Shield).DedicatedEquipment, Equipment::Shield_BallisticShield);
    for (const auto& loadout : Data().perkEquipment)
        EXPECT_EQ(loadout.Grenade, Equipment::Grenade_Frag);
    const std::string once = Records::ToText(Data());
    PlayerDataManager::Instance().Migrate();
    EXPECT_EQ(Records::ToText(Data()), once);
}

TEST_F(ProfileTest, AnOlderProfileGainsWhatHasComeSince)
{
    // A profile from a version with two perks fewer and only five upgrades for each
    // weapon. It counted ads in other fields and has keys that no longer exist.
    PlayerData old;
    ASSERT_TRUE(Records::FromText(R"({"cash":40,"removedLongAgo":[1],"ownedEquipment":[1604,6],"WatchCashAds":7,
        "Analystics":{"WatchCashAds":2,"BestDamage":{"SchemeVersion":0,"Value":99}},"playableContent":{"HardDifficulty":true},
        "perks":[{"perkType":0,"level":12,"exp":3,"tier":1}],
        "weaponUpgrades":[{"Equipment":6,"Upgrades":[{"UpgradeType":1,"Level":2},{"UpgradeType":2,"Level":5}]}]})",
                                  old));
    PlayerDataManager::SetSavedData(old);
    PlayerDataManager::Instance().Migrate();
    EXPECT_EQ(Data().cash, 40);
    EXPECT_EQ(Data().perks.size(), EnumCount<PerkType>());
    EXPECT_EQ(Data().GetPerkData(PerkType::Gunslinger).level, 12);
    EXPECT_EQ(Data().perkEquipment.size(), EnumCount<PerkType>());
    EXPECT_EQ(Data().GetPerkEquipment(PerkType::Rifleman).Med, Equipment::Med_Bandage);
    EXPECT_TRUE(Data().playableContent.IsUnlocked(Content::NormalDifficulty));
    EXPECT_EQ(Data().Analytics.WatchCashAds, 9);
    EXPECT_EQ(Data().WatchCashAds, 0);
    EXPECT_EQ(Data().Analytics.BestDamage.Value, 0);
    EXPECT_EQ(Data().GetWeaponUpgradeLevel(Equipment::Weapon_Glock17, WeaponUpgradeType::Damage), 5);
    EXPECT_NO_THROW(Data().GetWeaponUpgrade(Equipment::Weapon_Glock17, WeaponUpgradeType::BurningDamage));
}

TEST_F(ProfileTest, KeepsWhatANewerVersionHasStored)
{
    Files::Write("userdata", R"({"cash":70,"medals":{"worn":[3]}})");
    Restart();
    Data().cash = 80;
    PlayerDataManager::Instance().Save();
    Restart();
    EXPECT_EQ(Data().cash, 80);
    EXPECT_TRUE(Records::ToText(Data()).ends_with(R"(,"medals":{"worn":[3]}})"));
}

TEST_F(ProfileTest, OutlastsARestartAndADamagedFile)
{
    Data().AddCash(TransactionType::GameClearReward, 1200);
    Data().BannedUsers = {"Мира|device"};
    PlayerDataManager::Instance().Save();
    Restart();
    EXPECT_EQ(Data().cash, 1200);
    EXPECT_EQ(Data().BannedUsers, std::vector<std::string>{"Мира|device"});
    ASSERT_EQ(AccountBookManager::AccountBook().c.size(), 1u);

    const std::function<void()> accidents[] = {[this] { std::filesystem::resize_file(m_Folder / "userdata", 300); },    // truncated
                                               [this] { std::ofstream(m_Folder / "userdata") << "7"; }};
    for (const auto& happen : accidents) {
        Data().cash = 5000;
        PlayerDataManager::Instance().Save();
        Files::Flush();
        happen();
        Restart();
        EXPECT_EQ(Data().cash, 1200);    // the value of the save before
        EXPECT_TRUE(std::filesystem::remove(m_Folder / "userdata.broken"));
    }
}

TEST_F(ProfileTest, EveryChangeOfMoneyIsInTheBook)
{
    auto& data = Data();
    const int errors = Log::ErrorCount();
    EXPECT_FALSE(data.AddCash(TransactionType::GameClearReward, 0));
    EXPECT_EQ(Log::ErrorCount(), errors + 1);
    data.AddCash(TransactionType::GameClearReward, 100);
    data.SpendCash(TransactionType::PurchaseEquipment, 250);
    data.RefundSpentCash(TransactionType::RefundAbility, 40);
    data.ForceSetGold(TransactionType::DataRecovery, 0);
    EXPECT_EQ(data.cash, -110);
    EXPECT_EQ(data.spentCash, 210);
    const auto& book = AccountBookManager::AccountBook();
    ASSERT_EQ(book.c.size(), 3u);
    EXPECT_EQ(book.c[1].a, -250);
    EXPECT_EQ(book.c[1].b, -150);
    EXPECT_EQ(book.g.size(), 1u);

    constexpr int Most = std::numeric_limits<int>::max();
    data.AddCash(TransactionType::GameClearReward, Most);
    data.AddCash(TransactionType::GameClearReward, Most);
    EXPECT_EQ(data.cash, Most);
}

TEST_F(ProfileTest, UpgradesStopAtTheirHighestLevel)
{
    auto& data = Data();
    EXPECT_EQ(data.GetWeaponUpgradeLevel(Equipment::Weapon_MK18, WeaponUpgradeType::Damage), 0);
    EXPECT_TRUE(data.weaponUpgrades.empty());
    for (int i = 0; i < 5; ++i)
        data.IncreaseWeaponUpgradeLevel(Equipment::Weapon_MK18, WeaponUpgradeType::Damage);
    EXPECT_THROW(data.IncreaseWeaponUpgradeLevel(Equipment::Weapon_MK18, WeaponUpgradeType::Damage), Error);
    EXPECT_EQ(data.GetWeaponUpgradeLevel(Equipment::Weapon_MK18, WeaponUpgradeType::Damage), 5);
    EXPECT_EQ(data.weaponUpgrades.size(), 1u);
    EXPECT_THROW(data.GetWeaponUpgrade(Equipment::Weapon_MK18, WeaponUpgradeType::None), Error);
}

TEST_F(ProfileTest, RewardsFollowTheDays)
{
    auto& data = Data();
    const auto play = [&](const char* time) {
        Time::SetUnixSeconds(At(time));
        data.UpdateDailyReward();
        return data.cash;
    };
    EXPECT_EQ(play("2024/03/30 20:00:00"), 50);
    EXPECT_EQ(play("2024/03/30 23:59:59"), 50);
    EXPECT_EQ(play("2024/03/31 10:00:00"), 150);    // the second day; it is an hour shorter because of summer time
    EXPECT_EQ(play("2024/04/03 10:00:00"), 150);    // the player missed some days
    EXPECT_EQ(play("2024/04/03 10:00:01"), 200);    // the series of rewards starts again with the first day

    data = PlayerDataManager::CreateNewPlayerData();
    EXPECT_EQ(play("2024/10/26 10:00:00"), 50);
    EXPECT_EQ(play("2024/10/27 23:30:00"), 150);    // late on the second day, which is an hour longer
    constexpr int Most = std::numeric_limits<int>::max();
    data.cash = Most;
    EXPECT_EQ(play("2024/10/28 10:00:00"), Most);
}

TEST_F(ProfileTest, AClockThatWasWrongCostsADayAtMost)
{
    auto& data = Data();
    const auto start = [&](const char* time) {
        Time::SetUnixSeconds(At(time));
        data.UpdateDailyReward();
        data.UpdateDailyMissions();
        return data.cash;
    };
    const int first = start("2036/12/20 10:00:00");
    data.SetMissionClear(DailyMission::PlayAnyGameMode1);
    EXPECT_EQ(start("2026/12/20 10:00:00"), first);    // setting the clock back brings no reward
    EXPECT_TRUE(data.IsMissionCleared(DailyMission::PlayAnyGameMode1));
    EXPECT_GT(start("2026/12/21 10:00:00"), first);
    EXPECT_FALSE(data.IsMissionCleared(DailyMission::PlayAnyGameMode1));
}

TEST_F(ProfileTest, MissionsBeginAnewAtMidnight)
{
    auto& data = Data();
    int resets = 0;
    PlayerDataManager::Instance().OnDailyMissionReset().Add([&] { ++resets; });
    Time::SetUnixSeconds(At("2024/12/31 22:00:00"));
    data.UpdateDailyMissions();
    EXPECT_EQ(data.missionExpireTime, "2025/01/01 00:00:00");
    data.SetMissionClear(DailyMission::PlayAnyGameMode1);
    data.SetMissionClear(DailyMission::PlayAnyGameMode1);
    EXPECT_EQ(data.clearedDailyMissions.size(), 1u);
    data.UpdateDailyMissions();
    EXPECT_TRUE(data.IsMissionCleared(DailyMission::PlayAnyGameMode1));
    Time::SetUnixSeconds(At("2025/01/01 00:00:00"));
    data.UpdateDailyMissions();
    EXPECT_FALSE(data.IsMissionCleared(DailyMission::PlayAnyGameMode1));
    EXPECT_EQ(resets, 1);
    data.missionExpireTime = "01.01.2025";    // the date format of another language
    data.UpdateDailyMissions();
    EXPECT_EQ(data.missionExpireTime, "2025/01/02 00:00:00");
}

TEST_F(ProfileTest, DatesAreStoredAsTicksOfALocalTime)
{
    const int64_t moment = At("2024/12/24 18:00:00");
    EXPECT_EQ(LocalTime::Serialized(moment), "-8584665472854775808");
    EXPECT_EQ(LocalTime::FromSerialized(LocalTime::Serialized(moment)), moment);
    for (const char* broken : {"", "2024/13/01 00:00:00", "2024/12/24", "2024/12/24 18:00:00 PM", "2024/12/24 -1:00:00"})
        EXPECT_EQ(LocalTime::Read(broken), std::nullopt) << broken;
}
