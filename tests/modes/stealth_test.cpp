#include "engine/interface/label.h"
#include "game/ai/humanoid_stealth_character.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/characters/armor.h"
#include "game/characters/hit_vfx.h"
#include "game/frame/language_manager.h"
#include "game/frame/local_time.h"
#include "game/frame/toast.h"
#include "game/kinds/items.h"
#include "game/kinds/unit_color.h"
#include "game/modes/framework/passenger.h"
#include "game/modes/stealth/assassination.h"
#include "game/modes/stealth/base_infiltration.h"
#include "game/modes/stealth/sabotage.h"
#include "game/modes/stealth/search_and_destroy.h"
#include "game/player/escorting_allies.h"
#include "game/player/player_camera_controller.h"
#include "game/scenery/ai_teleporter.h"
#include "game/scenery/hidable.h"
#include "game/scenery/loot.h"
#include "game/scenery/mission_interactions.h"
#include "game/scenery/security_cameras.h"
#include "game/weapons/weapon_base.h"
#include "tests/modes/battle_fixture.h"

using namespace Korvane;
using AI::AIState;

namespace {
class StealthTest : public BattleFixture {
protected:
    StealthTest() : BattleFixture("BaseInfiltration") { Advance(1); }

    static BaseInfiltration& Mode() { return *GameModeBase::Instance()->As<BaseInfiltration>(); }
    static bool IsLoud() { return Mode().m_StealthStatus == StealthStatus::Loud; }
    /// The first guard looks away from the entrance.
    static HumanoidStealthCharacter& Guard() { return *Enemies().front()->As<HumanoidStealthCharacter>(); }
    void StandFrom(const HumanoidStealthCharacter& guard, float units)
    {
        Player().Teleport(guard.Object().Position() + Vec2{units, 0});
        Advance(0.1f);
    }
};
}

TEST_F(StealthTest, WhoStaysInSightIsDetected)
{
    StandFrom(Guard(), -3);
    Advance(3);
    EXPECT_EQ(Guard().StealthDetector().State(), AIState::Idle);    // the player stands behind the guard
    StandFrom(Guard(), 3);
    Advance(1);
    EXPECT_EQ(Guard().StealthDetector().State(), AIState::Idle);
    Advance(1);
    EXPECT_EQ(Guard().StealthDetector().State(), AIState::Detected);
    EXPECT_FALSE(IsLoud());    // the guard is so near that he fights instead of raising the alarm
    auto& detector = Guard().StealthDetector();
    EXPECT_TRUE(detector.IsAlert());
    Guard().Health().Kill();
    EXPECT_FALSE(detector.IsAlert());    // dead guards show no sign
}

TEST_F(StealthTest, NoWeaponReachesBeyondTheNextStreetInAnyLife)
{
    Player().m_Kit.SetWeapons(Equipment::Weapon_M24, Equipment::Weapon_Glock17);
    Player().EquipLoadout();    // as after a respawn
    EXPECT_EQ(Player().CurrentWeapon()->m_Range, 15);
    EXPECT_EQ(Player().AltWeapon()->m_Range, 11);
}

TEST_F(StealthTest, NoGuardHearsACrossbow)
{
    using enum Equipment;
    for (const auto weapon : {Weapon_Crossbow, Weapon_TacticalCrossbow, Weapon_BarnettTS380, Weapon_M24}) {
        Scenes::Load("BaseInfiltration");
        Advance(1);
        Player().m_Kit.SetWeapons(weapon, Weapon_Glock17);
        Player().EquipLoadout();
        Player().CurrentWeapon()->Fire();
        Advance(0.5f);
        EXPECT_EQ(Guard().StealthDetector().State() == AIState::Detected, weapon == Weapon_M24) << EnumName(weapon);
    }
}

TEST_F(StealthTest, ThePictureEndsAtTheWallOfTheNextHouse)
{
    const auto walls = PlayerCameraController::Instance().m_Walls;
    ASSERT_FALSE(walls.empty());
    const auto view = [this](float x) {
        Player().Teleport({x, 0});
        Advance(3);
        return Camera::Main()->VisibleArea();
    };
    EXPECT_LE(view(walls.front() - 3).Max.x, walls.front() + 0.1f);
    EXPECT_GE(view(walls.front() + 3).Min.x, walls.front() - 0.1f);
}

TEST_F(StealthTest, NobodyIsNoticedThroughAWall)
{
    const float wall = Scenes::Find<AITeleporter>()->Object().Position().x;
    auto& guard = Guard();
    guard.Object().SetPosition({wall - 2, 0});
    for (const bool isBehindIt : {true, false}) {
        guard.m_IdleFacingLeft = !isBehindIt;
        Player().Teleport({wall + (isBehindIt ? 7 : -4), 0});
        Advance(3);
        EXPECT_NE(guard.StealthDetector().State() == AIState::Detected, isBehindIt);
    }
}

TEST_F(StealthTest, AGuardWhoReportsMustBeStoppedInFiveSeconds)
{
    for (const bool isStopped : {true, false}) {
        Scenes::Load("BaseInfiltration");
        Advance(1);
        auto& guard = Guard();
        for (const auto& camera : Scenes::FindAll<StealthCCTV>())
            camera->SetWatching(false);    // cameras would raise the alarm, too
        InGameEnvironmentManager::Instance().OnGunShotResonated().Raise(Player().Object());
        Advance(4);
        for (const auto& enemy : InGameUnitManager::UnitList(InGameUnitManager::Instance().SpawnedEnemies())) {
            if (isStopped)
                enemy->Health().Kill();
        }
        EXPECT_EQ(guard.Health().Dead(), isStopped);
        Advance(2);
        EXPECT_EQ(IsLoud(), !isStopped);
    }
}

TEST_F(StealthTest, TheStunnedStandAndNoticeNobodyUntilTheLastStunIsOver)
{
    const auto& enemies = InGameUnitManager::Instance().SpawnedEnemies();
    const auto found = std::ranges::find_if(enemies, [](const auto& enemy) {
        return enemy->template As<HumanoidStealthCharacter>()->StealthDetector().State() == AIState::Patrol;
    });
    ASSERT_NE(found, enemies.end());
    auto& guard = *(*found)->As<HumanoidStealthCharacter>();
    const float post = guard.Object().Position().x;
    Advance(11);
    const float place = guard.Object().Position().x;
    EXPECT_GT(std::abs(place - post), 0.5f);    // the guard patrols
    for (int i = 0; i < 2; ++i) {
        guard.Stun(2);
        Advance(1.5f);
    }
    EXPECT_NEAR(guard.Object().Position().x, place, 0.1f);
    EXPECT_EQ(guard.StealthDetector().State(), AIState::Patrol);
    Advance(1);
    EXPECT_EQ(guard.StealthDetector().State(), AIState::Detected);
}

TEST_F(StealthTest, WhoKnowsOfNobodyDoesntLeapOutOfTheWay)
{
    GlobalData::Difficulty = Difficulty::UltraNightmare;
    Scenes::Load("BaseInfiltration");
    Advance(1);
    for (const auto& enemy : InGameUnitManager::UnitList(Enemies())) {
        if (enemy->As<HumanoidStealthCharacter>()->StealthDetector().State() == AIState::Detected)
            continue;    // the guard was alerted by the shots at the one before
        enemy->Armor()->SetValue(0);
        const float health = enemy->Health().Value();
        for (int shot = 0; shot < 2; ++shot)    // if the guard leapt aside after the first shot, the second one would do little damage
            enemy->Health().TakeDamage({.AttackerViewID = Player().ViewId(), .Damage = 150});
        EXPECT_EQ(enemy->Health().Value(), health - 300);
    }
}

TEST_F(StealthTest, ATakeDownIsSilent)
{
    StandFrom(Guard(), -0.8f);
    EXPECT_TRUE(Guard().CanTakeDown());
    auto& guard = Guard();
    guard.TakeDown(Player().ViewId(), false);
    EXPECT_TRUE(guard.Health().Dead());
    EXPECT_EQ(Mode().StealthKilled(), 1);
    EXPECT_EQ(InGameManager::Instance().Bodycount(), 1);
    Advance(8);
    EXPECT_FALSE(IsLoud());
}

TEST_F(StealthTest, TheHiddenAreSeenByNobodyUntilTheAlarm)
{
    const auto spot = Scenes::Find<Interaction::Hidable>();
    const Vec2 place = spot->Object().Position();
    Player().Teleport(place);
    spot->Interact();
    Advance(5);
    EXPECT_GT(Distance(Player().Object().Position(), place), 20);
    EXPECT_FALSE(IsLoud());
    Mode().SwitchStealthToLoud();
    Advance(0.5f);
    EXPECT_LT(Distance(Player().Object().Position(), place), 1);
    EXPECT_FALSE(spot->Object().IsActive());
}

TEST_F(StealthTest, WhoHidesInTheMidstOfALeapStaysWhereNobodyLooks)
{
    Player().m_MoveSpeed = 0.5f;    // as fast as a player with all speed bonuses
    Player().Teleport(Scenes::Find<Interaction::Hidable>()->Object().Position() + Vec2{-0.7f, 0});
    Frames(3);
    Tap(Key::D);
    Tap(Key::D);
    ASSERT_TRUE(Player().Leaping());
    Tap(Key::E);
    Advance(3);
    EXPECT_LT(Player().GetDistance(Mode().m_HidingDestination->Position()), 2) << "the player falls out of the hiding place";
}

TEST_F(StealthTest, TheAlliesOfAFieldOfficerDontRaiseTheAlarm)
{
    GlobalData::ActivePerk = PerkType::FieldOfficer;
    Scenes::Load("SearchAndDestroy");
    Advance(1);
    Player().SetInvulnerable(100);
    const auto& mode = *GameModeBase::Instance()->As<StealthModeBase>();
    const auto& ally = *Player().Get<EscortingAllies>()->Unit();
    const int rounds = ally.CurrentWeapon()->m_CurrentAmmoInClip;
    Advance(8);
    EXPECT_EQ(mode.m_StealthStatus, StealthStatus::Stealth);
    GameModeBase::Instance()->As<StealthModeBase>()->SwitchStealthToLoud();
    Advance(2);
    EXPECT_LT(ally.CurrentWeapon()->m_CurrentAmmoInClip, rounds) << "the ally fights after the alarm";
}

TEST_F(StealthTest, WhoDiesInAHidingSpotIsFreeInHisNextLife)
{
    const auto spot = Scenes::Find<Interaction::Hidable>();
    Player().Teleport(spot->Object().Position());
    spot->Interact();
    Player().Health().Kill();
    Advance(0.2f);
    Player().Respawn({3, 0});
    InGameUIManager::Instance().ShowCharacterControls();
    Hold({Key::D}, 1);
    EXPECT_GT(Player().Object().Position().x, 4);
}

TEST_F(StealthTest, WhoDiesAfterTheAlarmHearsWhyAndWhyNothingIsPaid)
{
    Mode().SwitchStealthToLoud();
    Player().Health().Kill();
    Advance(0.2f);
    EXPECT_EQ(Mode().Failure(), MissionFailureType::DeadAfterAlarm);
    EXPECT_TRUE(DisplayNotices::Instance().m_NotifierText->Object().IsActive());
    Advance(6);
    EXPECT_EQ(Scenes::ActiveName(), "Loading");
    EXPECT_EQ(Toast::Instance().m_Text->Text(), "You died after the alarm\nMission failed\nNo kills, no pay");
}

TEST_F(StealthTest, NoWallKeepsReinforcementsFromThePlayer)
{
    const float wall = Scenes::Find<AITeleporter>()->Object().Position().x;
    Player().SetInvulnerable(1000);
    Player().Teleport({wall - 4, 0});
    Mode().SwitchStealthToLoud();
    Advance(60);
    auto waiting = InGameUnitManager::Instance().SpawnedEnemies();
    EXPECT_GE(waiting.size(), 10u);
    for (int second = 0; second < 40; ++second) {    // some enemies go back through the wall and return
        Advance(1);
        std::erase_if(waiting, [wall](const auto& enemy) { return enemy->Object().Position().x < wall + 1; });
    }
    EXPECT_EQ(waiting.size(), 0u);

    Player().Teleport({wall + 8, 0});    // enemies who had stopped right behind the wall would never reach the player on its other side
    Advance(10);
    waiting = InGameUnitManager::Instance().SpawnedEnemies();
    for (int second = 0; second < 20; ++second) {
        Advance(1);
        std::erase_if(waiting, [wall](const auto& enemy) { return enemy->Object().Position().x > wall + 1; });
    }
    EXPECT_EQ(waiting.size(), 0u);

    // Enemies who came out right beside the player would go back through the wall several times a second.
    Player().Teleport({wall + 5, 0});
    Advance(10);
    std::map<const void*, bool> isBehind;
    int changes = 0;
    for (int moment = 0; moment < 100; ++moment) {
        Advance(0.1f);
        for (const auto& enemy : InGameUnitManager::Instance().SpawnedEnemies()) {
            const bool behind = enemy->Object().Position().x < wall + 1;
            changes += isBehind.try_emplace(enemy.Get(), behind).first->second != behind;
            isBehind[enemy.Get()] = behind;
        }
    }
    EXPECT_LT(changes, 2 * std::ssize(isBehind));
}

TEST_F(StealthTest, AtHalloweenSomeReinforcementsArePossessed)
{
    Time::SetUnixSeconds(*LocalTime::Read("2026/10/30 12:00:00"));
    GlobalData::LoadWorldDateTime();
    Advance(0.1f);
    ASSERT_TRUE(GlobalData::IsHalloween());
    Player().SetInvulnerable(1000);
    Mode().SwitchStealthToLoud();
    int possessed = 0;
    for (int second = 0; second < 120 && possessed == 0; ++second) {
        Advance(1);
        for (const auto& enemy : InGameUnitManager::UnitList(InGameUnitManager::Instance().SpawnedEnemies())) {
            if (enemy->HitVFX().OriginalSpriteColor() == UnitColor::PossessedEnemyUnitColor) {
                ++possessed;
                EXPECT_EQ(enemy->As<HumanoidGunnerController>()->CosmeticController()->CosmeticHat(), Equipment::Hat_JackOLanternPossessed);
            } else if (!enemy->As<HumanoidStealthCharacter>()) {
                enemy->Health().Kill();    // makes room for the next reinforcements
            }
        }
    }
    EXPECT_GT(possessed, 0);
}

TEST_F(StealthTest, ACameraHangsAboveThePlayersAndFacesWhereItsPlaceSays)
{
    Scenes::Load("Assassination");
    Advance(1);
    const auto camera = Scenes::Find<StealthCCTV>();
    EXPECT_GT(camera->Object().Position().y, 3);
    EXPECT_TRUE(camera->StealthDetector().m_FacingLeft);
    const auto place = CreateObject("Place").Add<StealthCCTVCreator>();
    place->FacingLeft = false;
    const auto other = place->Create();
    Advance(0.1f);
    EXPECT_FALSE(other->StealthDetector().m_FacingLeft);
    EXPECT_LT(other->Object().Right().x, 0);    // other machines receive the direction as this rotation
}

TEST_F(StealthTest, WithAllLootTheWayOutOpens)
{
    Player().SetInvulnerable(1000);
    EXPECT_FALSE(Mode().m_EscapeTrigger->IsActive());
    const auto loots = Scenes::FindAll<Interaction::Loot>();
    ASSERT_EQ(loots.size(), Mode().m_LootSpots.size());
    for (const auto& loot : loots)
        loot->Interact();
    Advance(0.1f);
    EXPECT_TRUE(Mode().m_EscapeTrigger->IsActive());
    EXPECT_EQ(Mode().ExtraCashReward(), 10 * static_cast<int>(loots.size()));
    Player().Teleport(Mode().m_EscapeTrigger->Position());
    Advance(0.1f);
    EXPECT_TRUE(Mode().IsCleared());
}

TEST_F(StealthTest, WithTheOfficerDeadTheWayOutOpens)
{
    Scenes::Load("Assassination");
    Advance(1);
    auto& mission = *GameModeBase::Instance()->As<Assassination>();
    const auto& officer = std::ranges::find_if(InGameUnitManager::Instance().SpawnedEnemies(), [&](const auto& enemy) {
        return Distance(enemy->Object().Position(), mission.m_TargetSpawnPoint->Position()) < 1;
    });
    ASSERT_NE(officer, InGameUnitManager::Instance().SpawnedEnemies().end());
    EXPECT_FALSE(mission.m_EscapeTrigger->IsActive());
    (*officer)->As<HumanoidStealthCharacter>()->TakeDown(Player().ViewId(), false);
    Advance(0.1f);
    EXPECT_TRUE(mission.m_EscapeTrigger->IsActive());
    EXPECT_EQ(mission.ExtraCashReward(), 7);
    mission.SwitchStealthToLoud();
    EXPECT_EQ(mission.ExtraCashReward(), 0);
}

TEST_F(StealthTest, WhoPlantedAllBombsIsFlownOutBeforeTheyGoOff)
{
    Scenes::Load("Sabotage");
    Advance(1);
    Player().SetInvulnerable(1000);
    auto& mission = *GameModeBase::Instance()->As<Sabotage>();
    const auto spots = mission.m_PlantBombInteractions;
    ASSERT_EQ(std::ssize(spots), Sabotage::BombCount);
    spots[0]->Interact();
    spots[0]->Interact();    // as two players may do at the same time
    for (size_t i = 1; i + 1 < spots.size(); ++i)
        spots[i]->Interact();
    Advance(5);
    EXPECT_FALSE(mission.m_EscapeTrigger->IsActive());
    spots.back()->Interact();
    Advance(3.8f);
    EXPECT_FALSE(mission.m_EscapeTrigger->IsActive());    // the helicopter hasn't landed yet
    Advance(0.4f);
    EXPECT_TRUE(mission.m_EscapeTrigger->IsActive());
    EXPECT_TRUE(mission.MayRespawn());
    Player().Teleport(mission.m_EscapeTrigger->Position());
    Advance(11);
    EXPECT_FALSE(mission.MayRespawn());    // dead players are already aboard
    EXPECT_FALSE(mission.IsCleared());
    Advance(2);
    EXPECT_TRUE(mission.IsCleared());
}

TEST_F(StealthTest, NoAlarmReachesWhoIsOut)
{
    Mode().GameClear();
    Mode().SwitchStealthToLoud();
    EXPECT_FALSE(IsLoud());    // a mission without an alarm pays more, so a late alarm must not count
    Scenes::Load("Sabotage");
    Advance(1);
    auto& mission = *GameModeBase::Instance()->As<Sabotage>();
    Scenes::Find<Interaction::Hidable>()->Interact();
    mission.Send("PlayEndCutscene", To::All);    // another player has reached the helicopter
    mission.SwitchStealthToLoud();
    EXPECT_TRUE(Passenger::IsInCabin(Player().Object().Position()));
}

TEST_F(StealthTest, TheHelicopterIsCalledWhenAllObjectivesAreDone)
{
    Scenes::Load("SearchAndDestroy");
    Advance(1);
    Player().SetInvulnerable(1000);
    auto& mission = *GameModeBase::Instance()->As<SearchAndDestroy>();
    const auto caches = mission.m_DestroyCacheInteractions;
    for (const auto& cache : caches)
        cache->Interact();
    for (const auto& loot : Scenes::FindAll<Interaction::Loot>())
        loot->Interact();
    for (const auto& enemy : InGameUnitManager::UnitList(InGameUnitManager::Instance().SpawnedEnemies())) {
        if (enemy->As<HumanoidStealthCharacter>()->m_DontMoveOnLoud)
            enemy->Health().Kill();
    }
    Advance(2.5f);
    EXPECT_FALSE(mission.m_CallExtractionTrigger->IsActive());    // the caches are still burning
    Advance(1);
    EXPECT_TRUE(mission.m_CallExtractionTrigger->IsActive());
    EXPECT_GE(mission.ExtraCashReward(), 5 * 7);

    Player().Teleport(mission.m_EscapeTrigger->Position());
    Advance(18.5f);
    EXPECT_FALSE(mission.m_EscapeTrigger->IsActive());
    EXPECT_EQ(DisplayNotices::Instance().m_ObjectiveText->Text(), LanguageManager::Data().game.readyForExtraction);
    Advance(6);
    EXPECT_TRUE(mission.IsCleared());
}
