#include "game/modes/tutorial/tutorial.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/joystick.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/application_events.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/prefs_data.h"
#include "game/items/master_controlled_item_box.h"
#include "game/kinds/items.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/player/player_supplies.h"
#include "game/scenery/enemy_spawn_door.h"

namespace Korvane {
namespace {
constexpr float DoorSeconds = 5;
constexpr float EnemyHealth = 80, EnemySpeed = 0.2f, EnemyDamage = 10;
constexpr float AttackDistance = GameSettings::AIAttackDistance * 0.75f, PredelayTime = GameSettings::AIPredelayTimeToAttack * 1.5f;
constexpr float NeverShoots = 1000;          // seconds until he does
constexpr int LastFightGrenadeChance = 3;    // percent
constexpr float DropSeconds = 5;             // until he can hold what falls from the sky
constexpr float GroupSeconds = 8;            // between two groups of the last fight
constexpr int SureDrop = 255;

const auto& Texts() { return LanguageManager::Data().tutorial; }
PlayerController& Player() { return *PlayerController::Instance(); }
/// To be shown and ringed; those that the options don't offer are passed over.
template <class... T>
std::vector<Ref<SceneObject>> Controls(const Ref<T>&... controls)
{
    return {Ref(controls->Object())...};
}
/// What the first enemies cost him shall not decide about the last ones.
void Recover()
{
    auto& player = Player();
    player.Health().Heal(player.ViewId(), player.Health().MaxValue(), HealthHealType::Unknown);
    for (auto* weapon : {player.CurrentWeapon(), player.AltWeapon()}) {
        if (weapon)
            weapon->GiveAmmo(player.ViewId(), AmmoGiveType::Initialize);
    }
}
bool Presses(BattleInput input) { return InGameInputManager::Instance().Is(input); }
bool MovesByJoystick() { return GameSettingManager::Instance().m_MovementControl != Control::MovementControl::Button; }
bool CrouchesByJoystick()
{
    return MovesByJoystick() && GameSettingManager::Instance().m_JoystickCrouchControl != Control::JoystickCrouchControl::Off;
}
}

PlayerKit Tutorial::DescribePlayer() const
{
    auto kit = LessonMode::DescribePlayer();
    kit.Carry(Equipment::Weapon_VZ61, Equipment::Weapon_Glock17);
    return kit;
}

void Tutorial::OnGameStart()
{
    LessonMode::OnGameStart();
    const auto& display = InGameUIManager::Instance();
    m_Unlearned =
        Controls(display.m_SprintButton, display.m_CrouchButton, display.m_LeapingButton, display.m_HealButton, display.m_SwapWeaponButton,
                 display.m_GrenadeButton, display.m_GrenadeJoystick, display.m_ReloadButton, display.m_FireLeftButton,
                 display.m_FireRightButton, display.m_FireButton, display.m_FireJoystick, display.m_FireGadgetWeaponButton);
    HideUnlearned();
    GameSettingManager::Instance().OnGameSettingUpdated().Add(this, &Tutorial::HideUnlearned);    // after the display has shown them
    Start(CoTeach());
}

void Tutorial::HideUnlearned()
{
    for (const auto& control : m_Unlearned)
        control->SetActive(false);
}

/// Of those that do the same, he sees the one that he has chosen.
void Tutorial::Reveal(const std::vector<Ref<SceneObject>>& controls)
{
    for (const auto& control : controls) {
        std::erase(m_Unlearned, control);
        control->SetActive(true);
    }
    InGameUIManager::Instance().m_ArrangedControls.Arrange();
    HideUnlearned();
}

std::optional<Vec2> Tutorial::GetObjective(Vec2 from) const
{
    const auto enemy = LessonMode::GetObjective(from);
    return enemy ? enemy : m_EnemySpawnTrigger->Position();
}

// The lessons.

Routine Tutorial::CoTeach()
{
    const auto& display = InGameUIManager::Instance();
    m_LessonPanel->Instruct(Texts().moveCharacter, Texts().movementTip, Controls(display.m_MoveRightButton, display.m_MovementJoystick),
                            Key::D);
    co_await CoWalkTo(m_MovementTrigger);
    co_await CoTeachShooting();
    co_await CoTeachWeapons();
    co_await CoTeachMoving();
    co_await CoTeachGrenades();
    co_await CoTeachHealing();
    co_await Seconds(2);
    co_await CoFightLastCombat();
    CompleteFirstPlay();
    GameClear();
}

Routine Tutorial::CoTry(Task task, std::string tip, std::function<bool()> isDone, float pause)
{
    m_LessonPanel->Instruct(task.Text, tip, task.Controls, task.StickKey);
    co_await Until(isDone);
    m_LessonPanel->Hide();
    co_await Seconds(pause);
}

Routine Tutorial::CoTryByOptions(Task (*task)(), std::string tip, std::function<bool()> isDone)
{
    const auto tellAnew = [this, task, tip, isDone] {
        if (const auto now = task(); m_LessonPanel->m_Text->Text() != now.Text)
            m_LessonPanel->Instruct(now.Text, tip, now.Controls, now.StickKey);
        return isDone();
    };
    co_await CoTry(task(), tip, tellAnew);
}

Routine Tutorial::CoTeachShooting()
{
    const auto& display = InGameUIManager::Instance();
    const auto triggers = Controls(display.m_FireLeftButton, display.m_FireRightButton, display.m_FireButton, display.m_FireJoystick);
    Reveal(triggers);
    m_LessonPanel->Instruct(Texts().fireWeapon, Texts().fireControlTip, triggers);
    co_await CoWalkTo(m_EnemySpawnTrigger);
    co_await m_LessonPanel->CoInform(Texts().enemySpawn);
    Start(CoSpawnEnemy(0, &Tutorial::m_EnemyKilled, PredelayTime, 0));
    Start(CoSpawnEnemy(1, &Tutorial::m_EnemyKilled, PredelayTime, 0));
    const auto hasFired = [this] { return m_EnemyKilled > 0 || (Player().CurrentWeapon() && Player().CurrentWeapon()->CanReload()); };
    if (!hasFired())    // he has run past the lesson
        co_await CoTry({Texts().fireWeapon, triggers}, Texts().fireControlTip, hasFired, 0);
    co_await Until([this] { return m_EnemyKilled >= 2; });
    Recover();
    co_await Seconds(2);
}

Routine Tutorial::CoTeachWeapons()
{
    const auto holdsAnother = [held = Ref(Player().CurrentWeapon())] {
        return Player().CurrentWeapon() && held != Player().CurrentWeapon();
    };
    co_await m_LessonPanel->CoInform(Texts().switchInfo);
    m_WeaponArrow->SetActive(true);
    co_await CoTry({Texts().tryPickupWeapon}, "", holdsAnother, 0);
    m_WeaponArrow->SetActive(false);
    co_await Seconds(2);
    const auto swap = Controls(InGameUIManager::Instance().m_SwapWeaponButton);
    Reveal(swap);
    const auto swaps = [held = Ref(Player().CurrentWeapon())] { return held != Player().CurrentWeapon(); };
    co_await CoTry({Texts().swapWeapon, swap}, "", swaps);
}

Routine Tutorial::CoTeachMoving()
{
    const auto& display = InGameUIManager::Instance();
    Reveal(Controls(display.m_SprintButton));
    co_await CoTry({Texts().sprint, Controls(display.m_SprintButton)}, "", [] { return Player().Sprinting(); });
    co_await m_LessonPanel->CoInform(Texts().TacticalSprint);
    const auto& texts = LanguageManager::Data();
    const auto tapsUnder = [](const std::string& option) { return FormatText("{0}: {1}", texts.mainView.options, option); };
    co_await CoTry({Texts().TacticalSprintTry, Controls(display.m_SprintButton)}, tapsUnder(texts.optionsView.TacticalSprintDetectSpeed),
                   [] { return Player().TacticalSprinting(); });
    Reveal(Controls(display.m_CrouchButton));
    const auto crouch = [] {
        const auto& pads = InGameUIManager::Instance();
        return CrouchesByJoystick() ? Task{Texts().joystickCrouch, Controls(pads.m_MovementJoystick), Key::S}
                                    : Task{Texts().toggleCrouch, Controls(pads.m_CrouchButton)};
    };
    co_await CoTryByOptions(crouch, Texts().crouchTip, [] { return Player().Crouching(); });
    co_await m_LessonPanel->CoInform(Texts().dodgeWithCrouch);
    co_await m_LessonPanel->CoInform(Texts().evasiveJumpInfo);
    Reveal(Controls(display.m_LeapingButton));
    const auto leap = [] {
        const auto& pads = InGameUIManager::Instance();
        return MovesByJoystick() ? Task{Texts().doEvasiveJumpJoystick, Controls(pads.m_LeapingButton)}
                                 : Task{Texts().doEvasiveJumpButton, Controls(pads.m_MoveLeftButton, pads.m_MoveRightButton)};
    };
    co_await CoTryByOptions(leap, tapsUnder(texts.optionsView.evasiveJumpDetectSpeed), [] { return Player().Leaping(); });
    Reveal(Controls(display.m_ReloadButton));
    co_await CoTry({Texts().reload, Controls(display.m_ReloadButton)}, "", [] { return Presses(BattleInput::Reload); });
}

Routine Tutorial::CoTeachGrenades()
{
    const auto& display = InGameUIManager::Instance();
    co_await m_LessonPanel->CoInform(Texts().grenadeInfo);
    Start(CoSpawnGrenadeCarrierUntilPlayerPickupGrenade());
    co_await CoTry({Texts().killAndPickupGrenade}, "", [] { return !Player().Supplies().Grenades().empty(); }, 0);
    m_PlayerPickupGrenade = true;
    Reveal(Controls(display.m_GrenadeButton, display.m_GrenadeJoystick));
    const bool throwsByStick = GameSettingManager::Instance().m_GrenadeControl == Control::GrenadeControl::Joystick;
    (throwsByStick ? display.m_GrenadeButton->Object() : display.m_GrenadeJoystick->Object()).SetActive(false);
    co_await CoTry(
        {Texts().throwGrenade, Controls(display.m_GrenadeButton, display.m_GrenadeJoystick)}, "",
        [] { return Player().Supplies().IsThrowingGrenade(); }, 5);
}

Routine Tutorial::CoTeachHealing()
{
    co_await m_LessonPanel->CoInform(Texts().medikitInfo);
    auto& player = Player();
    player.Supplies().AddHealItem(Equipment::Med_FirstAidKitSmall);
    player.Supplies().AddHealItem(Equipment::Med_FirstAidKitSmall);
    const auto heal = Controls(InGameUIManager::Instance().m_HealButton);
    Reveal(heal);
    if (player.Health().FullHealth()) {    // there must be something to heal
        player.SetInvulnerable(0);         // as he was while he read
        player.Health().TakeDamage({.Damage = 10, .DamageType = Weapon::DamageType::System});
    }
    co_await CoTry({Texts().useMedikit, heal}, "", [] { return Presses(BattleInput::Heal); }, 0);
}

/// The reward is paid and saved with the match, once in the life of a profile.
void Tutorial::CompleteFirstPlay()
{
    auto& profile = PlayerDataManager::SavedData();
    const bool isFirst = !std::exchange(profile.tutorialPlayed, true);
    PrefsData::ShowTutorialReward.Set(isFirst);
    if (isFirst)
        ApplicationEvents::OnTutorialCompleted.Raise();
}

// The last fight.

Routine Tutorial::CoFightLastCombat()
{
    Recover();
    DropWeaponsAndAmmo();
    m_AreaBlock->Destroy();
    Start(CoCountLastCombat());
    co_await Seconds(DropSeconds);
    const int doors = static_cast<int>(InGameUnitManager::Instance().m_SpawnPoints.size());
    for (int i = 0; i < NumberToLastCombatEnemies; ++i) {
        Start(CoSpawnEnemy(i % doors, &Tutorial::m_LastEnemiesKilled, PredelayTime, LastFightGrenadeChance));
        if (i % doors == doors - 1)
            co_await Seconds(GroupSeconds);
    }
    co_await Until([this] { return m_LastEnemiesKilled >= NumberToLastCombatEnemies; });
    m_LessonPanel->Hide();
}

Routine Tutorial::CoCountLastCombat()
{
    for (int told = -1; m_LastEnemiesKilled < NumberToLastCombatEnemies;) {
        if (std::exchange(told, m_LastEnemiesKilled) != m_LastEnemiesKilled)
            m_LessonPanel->Instruct(FormatText(Texts().LastCombat, NumberToLastCombatEnemies - m_LastEnemiesKilled));
        co_await NextFrame();
    }
}

void Tutorial::DropWeaponsAndAmmo()
{
    for (const auto weapon : {Equipment::Weapon_MK18, Equipment::Weapon_AK47})
        CreateMasterSupplyBox().m_ItemDropInfoList = {{InGamePoolManager::Instance().GetWeaponPoolName(weapon), SureDrop}};
    CreateAmmoSupplyBox(2);
    CreateSupplyBox().m_ItemDropInfoList = {{"FullArmor", 100}};
}

// His enemies.

Routine Tutorial::CoSpawnEnemy(int spawnIndex, int Tutorial::* killed, float predelayTime, int grenadeChance)
{
    auto& units = InGameUnitManager::Instance();
    auto& place = units.GetSpawnPointByIndex(spawnIndex);
    if (const auto door = place.GetInChildren<EnemySpawnDoor>())
        door->Warn(DoorSeconds);
    co_await Seconds(DoorSeconds);

    auto unit = Units::Usual(UnitTeam::Enemy, place.Position());
    unit.Health = EnemyHealth;
    unit.MoveSpeed = EnemySpeed;
    unit.AttackDistance = AttackDistance;
    unit.PredelayTimeToAttack = predelayTime;
    unit.Weapon = Equipment::Weapon_Glock17;
    unit.Damage = EnemyDamage;
    unit.Gadgets = GadgetChoice::None;
    unit.LeavesWeapon = true;
    unit.BringsGifts = unit.WearsSantaHat = false;
    unit.Wear(Equipment::None, Equipment::None);
    auto& enemy = Units::SpawnSoldier(unit);
    enemy.CurrentWeapon()->m_DestroyOnThrow = false;    // the player may want it
    WhenDead(enemy, *this, [this, killed] { ++(this->*killed); });
    std::erase_if(enemy.m_ItemDropInfoList, [](const ItemDropInfo& drop) { return drop.itemName == "Grenade"; });
    if (grenadeChance > 0)
        enemy.m_ItemDropInfoList.push_back({"Grenade", grenadeChance});
}

Routine Tutorial::CoSpawnGrenadeCarrierUntilPlayerPickupGrenade()
{
    for (int carriers = 1; !m_PlayerPickupGrenade; ++carriers) {
        co_await CoSpawnEnemy(0, &Tutorial::m_CarriersKilled, NeverShoots, 100);
        co_await Until([this, carriers] { return m_CarriersKilled >= carriers; });
        co_await Seconds(DoorSeconds);    // to get there
    }
}
}
