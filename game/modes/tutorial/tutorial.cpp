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
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
constexpr float PauseSeconds = 2;    // between two lessons
constexpr float DoorSeconds = 5;     // from the warning at a door until an enemy comes out
constexpr float EnemyHealth = 80, EnemyDamage = 10;
constexpr float EnemySpeed = 0.2f;    // 1 is 10 units a second
constexpr float AttackDistance = GameSettings::AIAttackDistance * 0.75f;
constexpr int LastCombatGrenadeDropChance = 3;    // percent
constexpr float FirstGroupDelay = 5;              // seconds in which the player can pick up the supplies for the last combat
constexpr float GroupInterval = 8;                // seconds between two groups of enemies in the last combat
constexpr float NoDelayAfterTask = 0;
constexpr const char* NoTip = "";

const auto& Texts() { return LanguageManager::Data().tutorial; }
PlayerController& Player() { return *PlayerController::Instance(); }
template <class... T>
std::vector<Ref<SceneObject>> ObjectsOf(const Ref<T>&... controls)
{
    return {Ref(controls->Object())...};
}
/// Returns a tip that tells the player which option to change if the task is too hard.
std::string TipForOption(const std::string& option) { return FormatText("{0}: {1}", LanguageManager::Data().mainView.options, option); }

void RestoreHealthAndAmmo()
{
    auto& player = Player();
    player.Health().Heal(player.ViewId(), player.Health().MaxValue(), HealthHealType::Unknown);
    for (auto* weapon : player.Weapons())
        weapon->GiveAmmo(AmmoGiveType::Initialize);    // fills the reserve
}

/// Hides the grenade button or the grenade joystick: the player's options select one of the two.
void HideUnusedGrenadeControl()
{
    const auto& display = InGameUIManager::Instance();
    const bool usesJoystick = GameSettingManager::Instance().m_GrenadeControl == Control::GrenadeControl::Joystick;
    auto& unusedControl = usesJoystick ? display.m_GrenadeButton->Object() : display.m_GrenadeJoystick->Object();
    unusedControl.SetActive(false);
}

/// Takes some health from the player, even while the player is invulnerable.
void TakeSomeHealth()
{
    Player().RemoveInvulnerability();
    Player().Health().TakeDamage({.Damage = 10, .DamageType = Weapon::DamageType::System});
}

bool IsPressed(BattleInput input) { return InGameInputManager::Instance().IsOn(input); }

/// Returns the spawn data of an enemy. The caller sets the delay before the first shot.
UnitSpawnData DescribeEnemy(Vec2 position)
{
    auto unit = Units::Soldier(UnitTeam::Enemy, position);
    unit.Health = EnemyHealth;
    unit.MoveSpeed = EnemySpeed;
    unit.AttackDistance = AttackDistance;
    unit.Weapon = Equipment::Weapon_Glock17;
    unit.Damage = EnemyDamage;
    unit.RandomAttachments = AttachmentChoice::None;
    unit.DropsWeapon = true;
    unit.DropsPresentsAtChristmas = false;
    unit.WearsHatAtChristmas = false;
    unit.SetGear(Equipment::None, Equipment::None);
    return unit;
}

/// Sets the chance in percent that the dead enemy leaves a grenade.
void SetGrenadeDropChance(HumanoidCharacterController& enemy, int chance)
{
    auto& drops = enemy.m_ItemDropInfoList;
    std::erase_if(drops, [](const ItemDropInfo& drop) { return drop.itemName == "Grenade"; });
    if (chance > 0)
        drops.push_back({"Grenade", chance});
}

bool MovesByJoystick() { return GameSettingManager::Instance().m_MovementControl != Control::MovementControl::Button; }
bool CrouchesByJoystick()
{
    return MovesByJoystick() && GameSettingManager::Instance().m_JoystickCrouchControl != Control::JoystickCrouchControl::Off;
}
}

PlayerKit Tutorial::DescribePlayer() const
{
    auto kit = LessonMode::DescribePlayer();
    kit.SetWeapons(Equipment::Weapon_VZ61, Equipment::Weapon_Glock17);
    return kit;
}

/// Hides the controls whose lessons are still to come, and starts the first lesson.
void Tutorial::OnGameStart()
{
    LessonMode::OnGameStart();
    const auto& display = InGameUIManager::Instance();
    m_LockedControls =
        ObjectsOf(display.m_SprintButton, display.m_CrouchButton, display.m_LeapingButton, display.m_HealButton, display.m_SwapWeaponButton,
                  display.m_GrenadeButton, display.m_GrenadeJoystick, display.m_ReloadButton, display.m_FireLeftButton,
                  display.m_FireRightButton, display.m_FireButton, display.m_FireJoystick, display.m_FireGadgetWeaponButton);
    HideLockedControls();
    // After a change of the options, the display shows all controls again.
    GameSettingManager::Instance().OnGameSettingUpdated().Add(this, &Tutorial::HideLockedControls);
    Start(CoTeach());
}

void Tutorial::HideLockedControls()
{
    for (const auto& control : m_LockedControls)
        control->SetActive(false);
}

/// Shows these controls from now on, except those that the player's options replace by others.
void Tutorial::UnlockControls(const std::vector<Ref<SceneObject>>& controls)
{
    for (const auto& control : controls) {
        std::erase(m_LockedControls, control);
        control->SetActive(true);
    }
    InGameUIManager::Instance().m_HideableControls.ApplyOptions();
    HideLockedControls();    // `ApplyOptions` also shows locked controls
}

std::optional<Vec2> Tutorial::GetObjective(Vec2 from) const
{
    const auto nearestEnemy = LessonMode::GetObjective(from);
    return nearestEnemy ? nearestEnemy : m_EnemySpawnTrigger->Position();
}

Routine Tutorial::CoTeach()
{
    const auto& display = InGameUIManager::Instance();
    const auto movementControls = ObjectsOf(display.m_MoveRightButton, display.m_MovementJoystick);
    constexpr Key MoveRightKey = Key::D;    // on a keyboard, pushes the joystick to the right
    m_LessonPanel->ShowTask(Texts().moveCharacter, Texts().movementTip, movementControls, MoveRightKey);
    co_await CoAwaitArrival(m_MovementTrigger);
    co_await CoTeachShooting();
    co_await CoTeachWeapons();
    co_await CoTeachSprinting();
    co_await CoTeachCrouching();
    co_await CoTeachLeaping();
    co_await CoTeachReloading();
    co_await CoTeachGrenades();
    co_await CoTeachHealing();
    co_await Seconds(PauseSeconds);
    co_await CoFightLastCombat();
    RecordCompletion();
    GameClear();
}

Routine Tutorial::CoGiveTask(Task task, std::string tip, std::function<bool()> isDone, float pauseSeconds)
{
    m_LessonPanel->ShowTask(task.Text, tip, task.Controls, task.ShownJoystickKey);
    co_await Until(isDone);
    m_LessonPanel->Hide();
    co_await Seconds(pauseSeconds);
}

/// Shows a task that depends on the player's options for the controls. If they change, shows the task for the new options.
Routine Tutorial::CoGiveTaskByOptions(Task (*getTaskForOptions)(), std::string tip, std::function<bool()> isDone)
{
    const auto updateTaskAndCheckDone = [this, getTaskForOptions, tip, isDone] {
        const Task task = getTaskForOptions();
        const bool haveOptionsChanged = m_LessonPanel->m_Text->Text() != task.Text;
        if (haveOptionsChanged)
            m_LessonPanel->ShowTask(task.Text, tip, task.Controls, task.ShownJoystickKey);
        return isDone();
    };
    co_await CoGiveTask(getTaskForOptions(), tip, updateTaskAndCheckDone);
}

Routine Tutorial::CoTeachShooting()
{
    const auto& display = InGameUIManager::Instance();
    const auto fireControls = ObjectsOf(display.m_FireLeftButton, display.m_FireRightButton, display.m_FireButton, display.m_FireJoystick);
    UnlockControls(fireControls);
    m_LessonPanel->ShowTask(Texts().fireWeapon, Texts().fireControlTip, fireControls);
    co_await CoAwaitArrival(m_EnemySpawnTrigger);
    co_await m_LessonPanel->CoShowExplanation(Texts().enemySpawn);
    Start(CoSpawnEnemy({.Door = 0, .DeathCounter = &m_EnemyKilled}));
    Start(CoSpawnEnemy({.Door = 1, .DeathCounter = &m_EnemyKilled}));
    if (!HasFired())    // shows the task again, because the explanation has replaced it
        co_await CoGiveTask({Texts().fireWeapon, fireControls}, Texts().fireControlTip, [this] { return HasFired(); }, NoDelayAfterTask);
    co_await Until([this] { return m_EnemyKilled >= 2; });
    RestoreHealthAndAmmo();
    co_await Seconds(PauseSeconds);
}

/// Whether the player has fired: an enemy is dead, or the magazine isn't full.
bool Tutorial::HasFired() const
{
    const auto* weapon = Player().CurrentWeapon();
    const bool isMagazineFull = !weapon || !weapon->CanReload();
    return m_EnemyKilled > 0 || !isMagazineFull;
}

Routine Tutorial::CoTeachWeapons()
{
    const auto hasPickedUpWeapon = [firstWeapon = Ref(Player().CurrentWeapon())] {
        return Player().CurrentWeapon() && Player().CurrentWeapon() != firstWeapon;
    };
    co_await m_LessonPanel->CoShowExplanation(Texts().switchInfo);
    m_WeaponArrow->SetActive(true);
    co_await CoGiveTask({Texts().tryPickupWeapon}, NoTip, hasPickedUpWeapon, NoDelayAfterTask);
    m_WeaponArrow->SetActive(false);
    co_await Seconds(PauseSeconds);
    co_await CoTeachSwappingWeapons();
}

Routine Tutorial::CoTeachSwappingWeapons()
{
    const auto swapButton = ObjectsOf(InGameUIManager::Instance().m_SwapWeaponButton);
    UnlockControls(swapButton);
    const auto hasSwappedWeapon = [oldWeapon = Ref(Player().CurrentWeapon())] { return Player().CurrentWeapon() != oldWeapon; };
    co_await CoGiveTask({Texts().swapWeapon, swapButton}, NoTip, hasSwappedWeapon);
}

Routine Tutorial::CoTeachSprinting()
{
    const auto sprintButton = ObjectsOf(InGameUIManager::Instance().m_SprintButton);
    UnlockControls(sprintButton);
    co_await CoGiveTask({Texts().sprint, sprintButton}, NoTip, [] { return Player().Sprinting(); });
    co_await m_LessonPanel->CoShowExplanation(Texts().TacticalSprint);
    const std::string tip = TipForOption(LanguageManager::Data().optionsView.TacticalSprintDetectSpeed);
    co_await CoGiveTask({Texts().TacticalSprintTry, sprintButton}, tip, [] { return Player().TacticalSprinting(); });
}

Routine Tutorial::CoTeachCrouching()
{
    UnlockControls(ObjectsOf(InGameUIManager::Instance().m_CrouchButton));
    const auto getCrouchTask = [] {
        const auto& controls = InGameUIManager::Instance();
        constexpr Key CrouchKey = Key::S;    // on a keyboard, pushes the joystick down
        if (CrouchesByJoystick())
            return Task{Texts().joystickCrouch, ObjectsOf(controls.m_MovementJoystick), CrouchKey};
        return Task{Texts().toggleCrouch, ObjectsOf(controls.m_CrouchButton)};
    };
    co_await CoGiveTaskByOptions(getCrouchTask, Texts().crouchTip, [] { return Player().Crouching(); });
    co_await m_LessonPanel->CoShowExplanation(Texts().dodgeWithCrouch);
}

Routine Tutorial::CoTeachLeaping()
{
    co_await m_LessonPanel->CoShowExplanation(Texts().evasiveJumpInfo);
    UnlockControls(ObjectsOf(InGameUIManager::Instance().m_LeapingButton));
    // The leaping button only exists beside the joystick. Players who move by buttons leap by a double tap on one of them.
    const auto getLeapTask = [] {
        const auto& controls = InGameUIManager::Instance();
        if (MovesByJoystick())
            return Task{Texts().doEvasiveJumpJoystick, ObjectsOf(controls.m_LeapingButton)};
        return Task{Texts().doEvasiveJumpButton, ObjectsOf(controls.m_MoveLeftButton, controls.m_MoveRightButton)};
    };
    const std::string tip = TipForOption(LanguageManager::Data().optionsView.evasiveJumpDetectSpeed);
    co_await CoGiveTaskByOptions(getLeapTask, tip, [] { return Player().Leaping(); });
}

Routine Tutorial::CoTeachReloading()
{
    const auto reloadButton = ObjectsOf(InGameUIManager::Instance().m_ReloadButton);
    UnlockControls(reloadButton);
    co_await CoGiveTask({Texts().reload, reloadButton}, NoTip, [] { return IsPressed(BattleInput::Reload); });
}

Routine Tutorial::CoTeachGrenades()
{
    const auto& display = InGameUIManager::Instance();
    co_await m_LessonPanel->CoShowExplanation(Texts().grenadeInfo);
    Start(CoSpawnGrenadeCarrierUntilPlayerPickupGrenade());
    co_await CoGiveTask({Texts().killAndPickupGrenade}, NoTip, [] { return !Player().Supplies().Grenades().empty(); }, NoDelayAfterTask);
    m_PlayerPickupGrenade = true;    // no more enemies with grenades come
    const auto grenadeControls = ObjectsOf(display.m_GrenadeButton, display.m_GrenadeJoystick);
    UnlockControls(grenadeControls);
    HideUnusedGrenadeControl();    // `UnlockControls` has shown both
    constexpr float ExplosionPause = 5;
    co_await CoGiveTask(
        {Texts().throwGrenade, grenadeControls}, NoTip, [] { return Player().Supplies().IsThrowingGrenade(); }, ExplosionPause);
}

Routine Tutorial::CoTeachHealing()
{
    co_await m_LessonPanel->CoShowExplanation(Texts().medikitInfo);
    auto& player = Player();
    constexpr int HealItems = 2;    // one for this task, and one for the last combat
    for (int i = 0; i < HealItems; ++i)
        player.Supplies().AddHealItem(Equipment::Med_FirstAidKitSmall);
    const auto healButton = ObjectsOf(InGameUIManager::Instance().m_HealButton);
    UnlockControls(healButton);
    if (player.Health().IsFull())
        TakeSomeHealth();    // so that the medikit has something to heal
    co_await CoGiveTask({Texts().useMedikit, healButton}, NoTip, [] { return IsPressed(BattleInput::Heal); }, NoDelayAfterTask);
}

/// Records that the tutorial is completed. Only the first time brings a reward.
void Tutorial::RecordCompletion()
{
    auto& profile = PlayerDataManager::SavedData();
    const bool isFirst = !profile.tutorialPlayed;
    profile.tutorialPlayed = true;
    PrefsData::ShowTutorialReward.Set(isFirst);    // the match only pays if this is set
    if (isFirst)
        ApplicationEvents::OnTutorialCompleted.Raise();
}

Routine Tutorial::CoFightLastCombat()
{
    RestoreHealthAndAmmo();
    DropSuppliesForPlayer();
    m_AreaBlock->Destroy();    // opens the way
    Start(CoShowEnemiesLeft());
    co_await Seconds(FirstGroupDelay);
    const int doorCount = static_cast<int>(InGameUnitManager::Instance().m_SpawnPoints.size());
    for (int i = 0; i < LastCombatEnemyCount; ++i) {
        const int door = i % doorCount;
        Start(CoSpawnEnemy({.Door = door, .DeathCounter = &m_LastCombatKills, .GrenadeDropChance = LastCombatGrenadeDropChance}));
        const bool isLastOfGroup = door == doorCount - 1;
        if (isLastOfGroup)
            co_await Seconds(GroupInterval);
    }
    co_await Until([this] { return m_LastCombatKills >= LastCombatEnemyCount; });
    m_LessonPanel->Hide();
}

/// Shows how many enemies of the last combat the player still has to kill, until there are none.
Routine Tutorial::CoShowEnemiesLeft()
{
    int shownEnemies = 0;
    while (m_LastCombatKills < LastCombatEnemyCount) {
        const int enemiesLeft = LastCombatEnemyCount - m_LastCombatKills;
        if (enemiesLeft != shownEnemies)
            m_LessonPanel->ShowTask(FormatText(Texts().LastCombat, enemiesLeft));
        shownEnemies = enemiesLeft;
        co_await NextFrame();
    }
}

void Tutorial::DropSuppliesForPlayer()
{
    constexpr int always = 100;    // percent
    for (const auto weapon : {Equipment::Weapon_MK18, Equipment::Weapon_AK47})
        CreateMasterSupplyBox().m_ItemDropInfoList = {{InGamePoolManager::Instance().GetWeaponPoolName(weapon), always}};
    CreateAmmoSupplyBox(2);
    CreateSupplyBox().m_ItemDropInfoList = {{"FullArmor", always}};
}

/// Opens a door and spawns an enemy behind it.
Routine Tutorial::CoSpawnEnemy(EnemyPlan plan)
{
    auto& spawnPoint = InGameUnitManager::Instance().GetSpawnPointByIndex(plan.Door);
    if (const auto door = spawnPoint.GetInChildren<EnemySpawnDoor>())
        door->OpenAfterWarning(DoorSeconds);
    co_await Seconds(DoorSeconds);

    auto unit = DescribeEnemy(spawnPoint.Position());
    unit.PredelayTimeToAttack = plan.SecondsBeforeFirstShot;
    auto& enemy = Units::SpawnHumanoid(unit);
    enemy.CurrentWeapon()->m_DestroyOnThrow = false;    // the dropped weapon stays on the ground, for the player
    WhenDead(enemy, *this, [counter = plan.DeathCounter] { ++*counter; });
    SetGrenadeDropChance(enemy, plan.GrenadeDropChance);
}

/// Spawns harmless enemies that drop a grenade, one after another, until the player has picked one up.
Routine Tutorial::CoSpawnGrenadeCarrierUntilPlayerPickupGrenade()
{
    constexpr float longerThanTheyLive = 1000;    // seconds
    constexpr int always = 100;                   // percent
    constexpr float pickupSeconds = 5;            // the player needs time to reach the grenade
    while (!m_PlayerPickupGrenade) {
        const int killedBefore = m_CarriersKilled;
        co_await CoSpawnEnemy(
            {.Door = 0, .DeathCounter = &m_CarriersKilled, .SecondsBeforeFirstShot = longerThanTheyLive, .GrenadeDropChance = always});
        co_await Until([this, killedBefore] { return m_CarriersKilled > killedBefore; });
        co_await Seconds(pickupSeconds);
    }
}
}
