#include "engine/core/time.h"
#include "engine/platform/local_games.h"
#include "engine/room/network_objects.h"
#include "game/battle/in_game_manager.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/application_events.h"
#include "game/frame/global_data.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/menus/in_game_pause_view.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"
#include "tests/frame/frame_test.h"

using namespace Korvane;
using Weapon::WeaponType;

namespace {
/// A battle that doesn't start before its player is created, with a profile of its own.
class EmptyFieldTest : public FrameTest {
protected:
    EmptyFieldTest() : FrameTest("EmptyField") {}

    void BeginWith(PerkType perk = PerkType::Gunslinger)
    {
        GlobalData::ActivePerk = perk;
        NetworkObjects::Create("Player", {20, 0});
        Frames(5);
    }
    static InGameManager& Match() { return InGameManager::Instance(); }
    static PlayerController& Player() { return *PlayerController::Instance(); }
    float ReloadSeconds()
    {
        auto& weapon = Weapon::WeaponBase::Create(Equipment::Weapon_AK47);
        Player().PickupWeapon(weapon);
        return weapon.GetReloadTime();
    }
};
}

TEST_F(EmptyFieldTest, WhatThePlayerHasLearnedAndBoughtCountsInThisMatchOnly)
{
    EXPECT_FALSE(InGameManager::HasBegun());
    BeginWith();
    const float beginner = ReloadSeconds();
    EXPECT_FALSE(Player().m_ReactiveArmor);

    Data().SetSkillLevel(Skill::FastReload, 10);
    Data().abilities = {AbilityType::ReactiveArmor, AbilityType::HeavyResponse};
    Scenes::Load("EmptyField");
    Frames(2);
    BeginWith();
    EXPECT_LT(ReloadSeconds(), beginner * 0.8f);
    EXPECT_TRUE(Player().m_ReactiveArmor);
    EXPECT_TRUE(Match().HasAbility(AbilityType::HeavyResponse));
    EXPECT_FALSE(Match().HasAbility(AbilityType::Veteran));
    const auto icons = InGameUIManager::Instance().m_AbilityList->Children();
    ASSERT_EQ(icons.size(), 2u);
    EXPECT_EQ(icons[0]->Get<Image>()->Picture(), SpriteManager::GetAbilityIcon(AbilityType::ReactiveArmor));

    Restart();    // without ending the match first
    EXPECT_TRUE(Data().abilities.empty());
    EXPECT_EQ(Data().GetSkillLevel(Skill::FastReload), 10);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(EmptyFieldTest, WhoNeedsTheMatchWaitsForItsPlayer)
{
    const auto await = [] { return Match().Start(InGameManager::CoAwaitBegin()).IsRunning(); };
    EXPECT_TRUE(await());
    BeginWith();
    EXPECT_FALSE(await());    // once the match has begun, the routine ends without waiting for a frame
}

TEST_F(EmptyFieldTest, ATutorialTakesNothingFromTheProfile)
{
    Data().abilities = {AbilityType::Veteran};
    GlobalData::GameMode = GameMode::Tutorial;
    BeginWith();
    GlobalData::GameMode = GameMode::None;
    EXPECT_EQ(Data().abilities.size(), 1u);
    EXPECT_FALSE(Match().HasAbility(AbilityType::Veteran));
}

TEST_F(EmptyFieldTest, OnlyPerksWithAnAbilityHaveItsButton)
{
    Data().GetPerkEquipment(PerkType::Shield).DedicatedEquipment = Equipment::Shield_BallisticShield;
    const auto hasButton = [&](PerkType perk) {
        Scenes::Load("EmptyField");
        Frames(2);
        BeginWith(perk);
        return InGameUIManager::Instance().m_UsePerkAbilityButton->Object().IsSelfActive();
    };
    EXPECT_FALSE(hasButton(PerkType::Infiltrator));
    EXPECT_TRUE(hasButton(PerkType::Support));
    EXPECT_FALSE(hasButton(PerkType::Shield));
    Data().GetPerkEquipment(PerkType::Shield).DedicatedEquipment = Equipment::Shield_StunShield;
    EXPECT_TRUE(hasButton(PerkType::Shield));
}

TEST_F(EmptyFieldTest, KillsAreCountedAndHonoured)
{
    auto games = std::make_unique<LocalGames>();
    games->SignIn(true);
    GamesService::Use(std::move(games));
    std::string honours;
    ApplicationEvents::OnAchievementUnlocked.Add([&](const std::string& name) { honours += name + " "; });
    struct {
        WeaponType Type;
        int Kills;
        const char* Honours;
    } cases[] = {
        {WeaponType::Pistol, 1, ""},
        {WeaponType::SMG, 2, "DoubleKill "},
        {WeaponType::HandGrenade, 3, "DoubleKill TripleKill "},
        {WeaponType::RocketLauncher, 5, "BigBadaBoom DoubleKill TripleKill "},
        {WeaponType::ReactiveArmor, 2, "NoTodayDude DoubleKill "},
        {WeaponType::Melee, 2, "DoubleKill "},
    };
    for (const auto& [type, kills, expected] : cases) {
        honours.clear();
        InGameManager::IncreaseKillCount(type, kills);
        EXPECT_EQ(honours, expected);
    }
    EXPECT_EQ(Data().killedRocketLauncher, 5);
    EXPECT_EQ(Data().killedReactiveArmor, 1);
}

TEST_F(EmptyFieldTest, WhoTurnsToAnotherWindowFindsHisMatchPaused)
{
    BeginWith();
    World::Get().NotifyPause(true);
    EXPECT_TRUE(Match().Paused());
    World::Get().NotifyPause(false);
    EXPECT_TRUE(Match().Paused());
    Match().ResumeGame();
    World::Get().NotifyPause(false);    // the window may report its return late
    EXPECT_FALSE(Match().Paused());
}

TEST_F(EmptyFieldTest, AMatchWaitsForWhoTurnedToAnotherWindowWhileItLoaded)
{
    World::Get().NotifyPause(true);
    BeginWith();
    World::Get().NotifyPause(false);
    EXPECT_TRUE(Match().Paused());
}

TEST_F(EmptyFieldTest, APauseKeepsTheModesPaceAndItsKeyWaitsAMoment)
{
    BeginWith();
    Match().PauseGame();
    Match().SetWorldTimeScale(0.5f);    // as a mode does that starts during the pause
    EXPECT_EQ(Time::Scale(), 0);
    EXPECT_TRUE(View::InGamePauseView::Instance()->IsShown());
    Advance(0.3f);
    Match().ResumeGame();
    EXPECT_EQ(Time::Scale(), 0.5f);
    Tap(Key::Escape);
    EXPECT_FALSE(Match().Paused());
    Advance(0.2f);
    Tap(Key::Escape);
    EXPECT_TRUE(Match().Paused());
}
