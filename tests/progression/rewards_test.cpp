#include "engine/interface/input_field.h"
#include "engine/interface/label.h"
#include "engine/motion/animator.h"
#include "engine/platform/device.h"
#include "game/frame/data_restoration.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/local_time.h"
#include "game/frame/prefs_data.h"
#include "game/kinds/items.h"
#include "game/menus/seasonal_events.h"
#include "game/online/multiplayer_manager.h"
#include "game/progression/data_recovery_center_view.h"
#include "game/progression/item_discount_view.h"
#include "game/progression/reward_code_view.h"
#include "game/progression/share_view.h"
#include "tests/menus/menu_test.h"
#include "tools/trial_web/trial_web.h"

#include <fstream>

using namespace Korvane;
using namespace Korvane::View;

/// Tests the rewards that the player gets outside matches.
class RewardsTest : public MenuTest {
protected:
    RewardsTest()
    {
        Device::SetHasNetwork(true);
        UseWeb(m_Web.Address());
    }
    ~RewardsTest() override { UseWeb(""); }

    /// Runs frames until the condition holds, because web replies take real time.
    template <class Condition>
    void WaitFor(Condition holds)
    {
        for (int i = 0; i < 2000 && !holds(); ++i) {
            Frames(1);
            usleep(2000);
        }
        EXPECT_TRUE(holds());
    }
    static void SetDate(const char* date) { Time::SetUnixSeconds(*LocalTime::Read(std::string(date) + " 12:00:00")); }
    std::string TryCode(const std::string& code)
    {
        const auto view = Scenes::Find<RewardCodeView>();
        view->m_CodeInputField->SetValue(code);
        Press("CodeSubmitButton");
        Advance(5.1f);
        WaitFor([] { return Find("CodeSubmitButton")->IsInteractable(); });
        return view->m_OutputText->Text();
    }

    TrialWeb m_Web{0};
};

TEST_F(RewardsTest, AClearedMissionPaysOnceADay)
{
    Data().SetMissionClear(DailyMission::KillEnemies250);
    Data().SetMissionClear(DailyMission::KillEnemies2000);
    ViewManager::SwitchView(*ViewManager::CurrentView());
    EXPECT_EQ(Find("DailyMissionsButton")->Caption()->Text(), "Daily Missions (!)");
    Press("DailyMissionsButton");
    const int cash = Data().cash, gold = Data().gold;
    for (int i = 0; i < 2; ++i) {
        for (const auto* name : {"KillEnemies250Button", "KillEnemies2000Button", "KillEnemies500Button"}) {
            if (const auto button = Find(name))
                button->Click();
        }
        Frames(2);
    }
    EXPECT_EQ(Data().cash, cash + 20);
    EXPECT_EQ(Data().gold, gold + 1);

    Time::SetUnixSeconds(LocalTime::NextMidnight(Time::UnixSeconds()));    // midnight passes while the screen is open
    Advance(1.1f);
    ASSERT_TRUE(Find("KillEnemies250Button"));
    EXPECT_FALSE(Find("KillEnemies250Button")->IsInteractable());
    EXPECT_FALSE(Data().IsMissionRewarded(DailyMission::KillEnemies250));
}

TEST_F(RewardsTest, EachAnswerToACodeIsToldAndPaid)
{
    const auto& texts = LanguageManager::Data();
    Press("RewardCodeButton");
    struct Case {
        const char* Code;
        std::string Told;
        int Cash, Gold;
    };
    const std::string bad = "<color=#FF3B3B>", good = "<color=#0BFF4B>", end = "</color>";
    for (const auto& [code, told, cash, gold] : {Case{"coins", good + "Cash +500$, Gold +5G received" + end, 500, 5},
                                                 {"no such code", bad + texts.rewardCodeView.invalidCode + end, 0, 0},
                                                 {"code-401", bad + texts.XHR.AuthError + end, 0, 0},
                                                 {"code-502", bad + texts.XHR.ServerOffline + end, 0, 0},
                                                 {"code-503", bad + texts.XHR.UnknownError + end, 0, 0},
                                                 {"nothing", bad + texts.XHR.FormatError + end, 0, 0},
                                                 {"broken", bad + texts.XHR.FormatError + end, 0, 0},
                                                 {"Campfire", good + "Cash +1,500$, Gold +30G" + end, 1500, 30},
                                                 {"Campfire", bad + texts.rewardCodeView.alreadyUsed + end, 0, 0}}) {
        const int cashBefore = Data().cash, goldBefore = Data().gold;
        EXPECT_EQ(TryCode(code), told) << code;
        EXPECT_EQ(Data().cash, cashBefore + cash) << code;
        EXPECT_EQ(Data().gold, goldBefore + gold) << code;
    }
    TryCode("socom");
    EXPECT_TRUE(Data().HasEquipment(Equipment::Weapon_M1ASocom));
    Press("CodeExitButton");
    Press("EquipmentButton");
    Press("PrimaryWeaponButton");
    EXPECT_TRUE(Find("Weapon_M1ASocom"));    // the perk can carry the weapon, too
}

TEST_F(RewardsTest, ATicketGoesItsWayAndTheProfileGetsWhatWasLost)
{
    const auto view = Scenes::Find<DataRecoveryCenterView>();
    const auto shows = [&](DataRecoveryCenterView::Step step) { return view->m_Panels[static_cast<size_t>(step)]->IsSelfActive(); };
    const auto submit = [&](const std::string& ticket, DataRecoveryCenterView::Step leadsTo) {
        Press("RestorationButton");
        view->m_TicketField->SetValue(ticket);
        Press("TicketSubmitButton");
        Advance(5.1f);
        WaitFor([&] { return shows(leadsTo) && view->m_SubmitButton->IsInteractable(); });
        Dialog::CloseAll();
    };
    using enum DataRecoveryCenterView::Step;
    ViewManager::SwitchView(*ViewManager::CurrentView());    // shows the button only if the web service answers
    Press("DataRecoveryCenterButton");
    Files::Flush();
    Frames(5);
    Press("RestorationButton");    // fails, because there is no snapshot yet
    EXPECT_TRUE(shows(Main));
    Dialog::CloseAll();
    Press("CreateSnapshotButton");
    Files::Flush();
    Frames(5);
    Dialog::CloseAll();

    submit("nonsense", Restoration);
    Escape();
    submit("ticket a/b?", Reviewing);
    EXPECT_FALSE(m_Web.LastFieldsOf("POST /restoration/public/ticket%20a%2Fb%3F").at("snapshot").empty());
    Escape();
    submit("ticket a/b?", Reviewing);
    Escape();
    submit("ticket a/b?", Confirmed);
    Press("RestoreButton");
    WaitFor([&] { return shows(Completed); });
    EXPECT_EQ(Data().cash, 12345);
    EXPECT_EQ(Data().GetPerkData(PerkType::Rifleman).level, 20);
    Escape();

    for (int i = 0; i < 2; ++i) {
        submit("ticket stolen", Reviewing);
        Escape();
    }
    submit("ticket stolen", Rejected);
}

TEST_F(RewardsTest, ARestorationSkipsWhatIsUnknownAndKeepsAllLimits)
{
    using namespace DataRestoration;
    DataRestorationData data;
    data.gold = 5;
    data.skills = {{Skill::Vampire, 99}, {static_cast<Skill>(9999), 3}};
    data.perks = {{static_cast<PerkType>(77), 5, 5}, {PerkType::Support, 500, -3}};
    data.characterUpgrades = {{static_cast<CharacterUpgradeType>(42), 1}, {CharacterUpgradeType::Stamina, 400}};
    data.ownedEquipment = {static_cast<Equipment>(123456), Equipment::Weapon_AK47, Equipment::Weapon_AK47};
    data.weaponUpgrades = {{Equipment::Weapon_AK47, {{WeaponUpgradeType::Damage, 99}, {static_cast<WeaponUpgradeType>(55), 1}}},
                           {static_cast<Equipment>(123456), {{WeaponUpgradeType::Damage, 1}}}};
    const int cash = Data().cash;
    data.Apply(Data());
    EXPECT_EQ(Data().cash, cash);
    EXPECT_EQ(Data().gold, 5);
    EXPECT_EQ(Data().GetSkillLevel(Skill::Vampire), GameSettings::MaxSkillLevel);
    EXPECT_EQ(Data().GetSkillLevel(static_cast<Skill>(9999)), 0);
    EXPECT_EQ(Data().GetPerkData(PerkType::Support).level, GameSettings::MaxPerkLevel);
    EXPECT_EQ(Data().GetPerkData(PerkType::Support).tier, 0);
    EXPECT_EQ(Data().GetCharacterUpgrade(CharacterUpgradeType::Stamina).Level, GameSettings::MaxCharacterUpgradeLevel);
    EXPECT_EQ(std::ranges::count(Data().ownedEquipment, Equipment::Weapon_AK47), 1);
    EXPECT_EQ(Data().GetWeaponUpgradeLevel(Equipment::Weapon_AK47, WeaponUpgradeType::Damage), GameSettings::MaxWeaponUpgradeLevel);
}

TEST_F(RewardsTest, EachSitePaysOnceInADay)
{
    const auto browser = m_Folder / "xdg-open";
    std::ofstream(browser) << "#!/bin/sh\n";
    std::filesystem::permissions(browser, std::filesystem::perms::owner_all);
    setenv("PATH", (m_Folder.string() + ":" + getenv("PATH")).c_str(), 1);
    MenuTest::StartAgain();
    const int cash = Data().cash;
    const auto share = [&](const char* site) {
        Press(site);
        Advance(0.2f);
        Dialog::CloseAll();
        return Data().cash - cash;
    };
    Press("ShareButton");
    EXPECT_EQ(share("ShareFacebookButton"), 100);
    EXPECT_EQ(share("ShareFacebookButton"), 100);
    EXPECT_EQ(share("ShareTwitterButton"), 200);
    Time::SetUnixSeconds(Time::UnixSeconds() + 24 * 60 * 60 - 60);
    EXPECT_EQ(share("ShareFacebookButton"), 200);
    Time::SetUnixSeconds(Time::UnixSeconds() + 120);
    EXPECT_EQ(share("ShareFacebookButton"), 300);
    Time::SetUnixSeconds(Time::UnixSeconds() - 2 * 24 * 60 * 60);
    EXPECT_EQ(share("ShareFacebookButton"), 300);
}

TEST_F(RewardsTest, TheLimitedOfferComesAfterFiveMatchesAndSellsOnce)
{
    PrefsData::LimitedSaleCount.Set(4);
    MenuTest::StartAgain();
    EXPECT_FALSE(Find("DiscountBuyButton"));
    PrefsData::LimitedSaleCount.Set(5);
    Preferences::SetInt("LanguageSelected", 1);    // so that the choice of the language doesn't cover the offer
    Data().cash = Data().gold = 1'000'000;
    PlayerDataManager::Instance().Save();
    Multiplayer::MultiplayerManager::SwitchToOfflineRoom();    // the player is still in this room after a match in single play
    MenuTest::StartAgain();
    ASSERT_TRUE(Find("DiscountBuyButton"));
    EXPECT_EQ(PrefsData::LimitedSaleCount.Get(), 0);
    const auto offer = Scenes::Find<ItemDiscountView>();
    offer->m_DiscountRate = 0.75f;
    EXPECT_EQ(offer->GetDiscountedPrice(1999, false).Amount, 1499);
    EXPECT_EQ(offer->GetDiscountedPrice(60, true).Amount, 1);

    const auto owned = Data().ownedEquipment.size();
    Tap(Key::Return);    // a key press that was meant for the panel before the offer must not buy it
    EXPECT_EQ(Data().ownedEquipment.size(), owned);
    const auto buy = Find("DiscountBuyButton");
    buy->Click();
    buy->Click();
    EXPECT_EQ(Data().ownedEquipment.size(), owned + 1);
}

TEST_F(RewardsTest, NoOfferCoversTheGiftOfTheSeason)
{
    UseWeb("");
    SetDate("2026/12/20");
    MenuTest::StartAgain();
    EXPECT_TRUE(Find("SeasonCloseButton"));
    PrefsData::LimitedSaleCount.Set(5);
    Preferences::SetInt("LanguageSelected", 1);
    Device::SetHasNetwork(false);    // the date is known at once
    MenuTest::StartAgain();
    EXPECT_TRUE(Find("DiscountBuyButton"));    // so the season is announced after it
}

TEST_F(RewardsTest, ChristmasBringsItsGiftOnceAndOpensWhatWasFound)
{
    UseWeb("");
    SetDate("2026/12/20");
    Data().GetGameEventData(2026).Christmas.CollectedGifts = 2;
    PlayerDataManager::Instance().Save();
    const int gold = Data().gold;
    MenuTest::StartAgain();
    const auto announcement = View::ViewManager::TakeDownPopup();
    Press("SkillsButton");
    View::ViewManager::DisplayAsPopup(*announcement);    // as if the date came late
    ASSERT_TRUE(Find("SeasonCloseButton"));
    Press("SeasonCloseButton");
    EXPECT_EQ(Data().gold, gold);    // the gift waits for the menu, which shows it
    Escape();
    EXPECT_TRUE(Find("RewardCloseButton"));
    EXPECT_EQ(Data().gold, gold + 50);
    EXPECT_TRUE(Data().HasReceivedEventReward(GameEventType::Christmas, 2026));
    const int worth = Data().cash + Data().gold * 1000;
    Press("SkillsButton");
    Escape();
    // The gifts are still offered after another screen was open.
    EXPECT_TRUE(Scenes::Find<SeasonalEvents>()->m_CollectedGifts.ContainerAnimator->IsIn("Show"));
    Press("OpenGiftButton");
    Press("OpenGiftButton");
    EXPECT_FALSE(Find("OpenGiftButton"));
    EXPECT_GE(Data().cash + Data().gold * 1000, worth + 2000);

    MenuTest::StartAgain();
    EXPECT_FALSE(Find("SeasonCloseButton"));    // it was already announced in this run of the program
    SetDate("2026/10/30");                      // as when the clock was wrong before
    MenuTest::StartAgain();
    EXPECT_TRUE(Find("HalloweenQuestsButton"));
    Device::SetHasNetwork(false);
    MenuTest::StartAgain();
    EXPECT_TRUE(Find("HalloweenQuestsButton"));
    SetDate("2026/11/01");
    MenuTest::StartAgain();
    EXPECT_FALSE(Find("HalloweenQuestsButton"));    // the season has ended since the program started
}

TEST_F(RewardsTest, SoulsBuyEachHalloweenQuestOnce)
{
    UseWeb("");
    SetDate("2026/10/30");
    Data().GetGameEventData(2026).Halloween.CollectedSouls = 10;
    PlayerDataManager::Instance().Save();
    MenuTest::StartAgain();
    Press("SeasonCloseButton");
    Press("RewardCloseButton");
    Press("HalloweenQuestsButton");
    EXPECT_FALSE(Find("CollectSouls25Button"));
    const int cash = Data().cash, gold = Data().gold;
    Press("CollectSouls5Button");
    Dialog::CloseAll();
    Press("CollectSouls10Button");
    Dialog::CloseAll();
    EXPECT_FALSE(Find("CollectSouls10Button"));
    EXPECT_EQ(Data().cash, cash + 1000);
    EXPECT_EQ(Data().gold, gold + 10);
}
