#include "game/modes/stealth/stealth_mode_base.h"

#include "engine/core/text_format.h"
#include "engine/core/time.h"
#include "engine/drawing/world_label.h"
#include "engine/interface/label.h"
#include "engine/sound/audio_source.h"
#include "game/ai/humanoid_stealth_character.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/language_manager.h"
#include "game/kinds/items.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/player/agility.h"
#include "game/player/interactor.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"
#include "game/scenery/hidable.h"
#include "game/scenery/security_cameras.h"

namespace Korvane {
namespace {
constexpr float VisibilityTextSeconds = 5, CamerasOffNoticeSeconds = 2;
constexpr Color NoticeBackground = Color::Hex(0x000000);
constexpr float GuardMaxArmor = 100;
constexpr float GuardSpeed = 0.3f;    // 1 is 10 units a second

// One value for each difficulty, from `Easy` to `HellsHighway`.
constexpr int CCTVDisableTime[] = {600, 540, 480, 420, 360, 300, 300};    // seconds
constexpr int SpecialGuardChance[] = {0, 15, 30, 50, 75, 100, 100};       // percent

/// One color for each `DetectedStatus`.
constexpr Color StatusTints[] = {Color::Hex(0xb8c0c8), Color::Hex(0xff7a45), Color::Hex(0xff2d2d)};

const std::string& TextOf(StealthModeBase::DetectedStatus status)
{
    using enum StealthModeBase::DetectedStatus;
    const auto& texts = LanguageManager::Data().game;
    if (status == Hidden)
        return texts.Hidden;
    if (status == Visible)    // a guard or camera sees a player, but needs some more time to detect the player
        return texts.Visible;
    return texts.Detected;
}
}

void StealthModeBase::OnAwake()
{
    Receive("SwitchStealthToLoud", &StealthModeBase::SwitchStealthToLoud, From::Master);
    const auto canReachSwitch = [this](int sender) {
        const bool isSwitchKnown = m_DisableCCTVsInteraction != nullptr;
        if (!isSwitchKnown)
            return true;    // this machine is still loading, so it can't check the message and accepts it
        return IsInReach(sender, m_DisableCCTVsInteraction->Object().Position());
    };
    Receive("SyncDisableCCTVInteraction", &StealthModeBase::SyncDisableCCTVInteraction, canReachSwitch);
    // `SyncHide` ignores messages about other players than the sender.
    Receive("SyncHide", &StealthModeBase::SyncHide, From::Anyone);
}

void StealthModeBase::OnGameStart()
{
    if (m_EscapeTrigger)
        m_EscapeTrigger->GetInChildren<WorldLabel>()->SetText(LanguageManager::Data().game.escape);
    if (IsMaster())
        CreateCameras();
    for (const auto& hidingPlace : Scenes::FindAll<Interaction::Hidable>())
        hidingPlace->OnInteracted().Add(this, [this, hidingPlace](Interaction::Interactable&) { Hide(*hidingPlace); });
    m_DisableCCTVsInteraction = Scenes::Find<Interaction::DisableCCTVsInteraction>();
    if (m_DisableCCTVsInteraction)
        PrepareCameraSwitch();
    InGameManager::Instance().OnPlayerDead().Add(this, [this](PlayerController& player) {
        const bool isLocalPlayer = &player == PlayerController::Instance().Get();
        if (m_CurrentHidable && isLocalPlayer)
            EndHiding();    // a burning player can die in the hiding place
    });
}

void StealthModeBase::CreateCameras()
{
    for (const auto& cameraCreator : Scenes::FindAll<StealthCCTVCreator>()) {
        const auto& camera = m_CCTVs.emplace_back(cameraCreator->Create());
        camera->OnAlarm().Add(this, &StealthModeBase::SwitchStealthToLoud);
        AddDetector(camera->StealthDetector());
    }
}

/// Lets the players use the switch that turns the cameras off, but only once and only before the alarm.
void StealthModeBase::PrepareCameraSwitch()
{
    const bool wasUsedByOthers = IsCameraSwitchUsed();    // while this machine was still loading
    if (wasUsedByOthers || m_StealthStatus == StealthStatus::Loud) {
        RemoveCameraSwitch();
        return;
    }
    m_DisableCCTVsInteraction->OnInteracted().Add(this, [this](Interaction::Interactable&) {
        if (m_StealthStatus == StealthStatus::Stealth)
            Send("SyncDisableCCTVInteraction", To::All);    // also removes the switch
    });
}

/// Lets a hidden player come out, and shows what the guards and cameras have noticed in this frame.
void StealthModeBase::OnUpdate()
{
    if (m_CurrentHidable && InGameInputManager::Instance().IsOn(BattleInput::Unhide))
        Unhide();
    if (m_HighestReportedStatus)
        ShowVisibilityText(*m_HighestReportedStatus);
    m_HighestReportedStatus.reset();
    if (m_VisibilityText && Time::Now() >= m_VisibilityTextEnd)
        m_VisibilityText->Object().SetActive(false);
}

/// From now on, the text that tells how visible the players are also takes account of this guard or camera, whenever it notices a player.
void StealthModeBase::AddDetector(StealthDetector& detector)
{
    m_StealthEnemies.emplace_back(detector);
    const auto reportOn = [this](Event<>& event, DetectedStatus status) {
        event.RemoveAll();    // a guard from the pool still has the listener of its previous life
        event.Add(this, [this, status] {
            const bool isHighest = !m_HighestReportedStatus || status > *m_HighestReportedStatus;
            if (isHighest)
                m_HighestReportedStatus = status;
        });
    };
    reportOn(detector.OnTargetLost(), DetectedStatus::Hidden);
    reportOn(detector.OnTargetVisible(), DetectedStatus::Visible);
    reportOn(detector.OnTargetDetected(), DetectedStatus::Detected);
}

void StealthModeBase::ShowVisibilityText(DetectedStatus status)
{
    m_SyncDetectedStatus = status;
    m_VisibilityText->SetText(TextOf(status));
    m_VisibilityText->SetTint(StatusTints[static_cast<int>(status)]);
    m_VisibilityText->Object().SetActive(true);
    m_VisibilityTextEnd = Time::Now() + VisibilityTextSeconds;
}

void StealthModeBase::HideVisibilityText()
{
    m_HighestReportedStatus.reset();    // guards who still see a player report it again in the next frame
    m_SyncDetectedStatus = DetectedStatus::Hidden;
    m_VisibilityTextEnd = 0;    // `OnUpdate` hides the text
}

void StealthModeBase::WriteState(StateWriter& state) { state.Write(static_cast<int>(m_SyncDetectedStatus)); }

/// Shows the same visibility text as the master's machine, or hides it.
void StealthModeBase::ReadState(StateReader& state)
{
    const auto status = static_cast<DetectedStatus>(state.Read<int>());
    const bool isValid = status >= DetectedStatus::Hidden && status <= DetectedStatus::Detected;
    const bool isShownAlready = status == m_SyncDetectedStatus;
    if (!isValid || isShownAlready)
        return;
    // Both functions also store the new status.
    if (status == DetectedStatus::Hidden)
        HideVisibilityText();
    else
        ShowVisibilityText(status);
}

/// Raises the alarm. The master calls this function when a guard or a camera reports a player. Its message then calls it on the other
/// machines.
void StealthModeBase::SwitchStealthToLoud()
{
    if (IsMatchDecided() || m_StealthStatus == StealthStatus::Loud)
        return;
    m_StealthStatus = StealthStatus::Loud;
    if (IsMaster())
        Send("SwitchStealthToLoud", To::Others);
    PlayAlarmSound();
    RemoveCameraSwitch();
    const auto detectors = m_StealthEnemies;    // a copy, because `Detect` could change the list
    for (const auto& detector : detectors)
        detector->Detect();
    CloseHidingPlaces();
    OnLoud();
}

/// From now on, nobody can use the switch that turns off the cameras.
void StealthModeBase::RemoveCameraSwitch() const
{
    if (m_DisableCCTVsInteraction)
        m_DisableCCTVsInteraction->Object().SetActive(false);
}

void StealthModeBase::PlayAlarmSound()
{
    const auto alarm = Object().GetOrAdd<AudioSource>();
    alarm->SetClip(Sound("AlarmSound"));
    alarm->SetLoops(true);
    alarm->Play();
}

void StealthModeBase::CloseHidingPlaces()
{
    if (m_CurrentHidable)
        Unhide();
    for (const auto& hidable : Scenes::FindAll<Interaction::Hidable>())
        hidable->Object().SetActive(false);
}

/// Turns the cameras off for some minutes. Runs on all machines when a player has used the switch, which works only once.
void StealthModeBase::SyncDisableCCTVInteraction()
{
    if (IsCameraSwitchUsed())
        return;
    m_DisableCCTVTriggerHandled = true;    // the switch is used now
    SetCCTVsEnabled(false);
    RemoveCameraSwitch();
    AudioManager::PlaySoundOneShot(Sound("SystemShutdownSound"));
    const int seconds = ByDifficulty(CCTVDisableTime);
    const int minutes = seconds / 60;
    const std::string notice = FormatText(LanguageManager::Data().game.CamDisabled, minutes);
    DisplayNotices::Instance().ShowNotifier(NoticeBackground, notice, CamerasOffNoticeSeconds, DisplayNotices::InGameTime);
    Start(CoEnableCCTVsAfter(seconds));
}

/// Shows the seconds until the cameras turn on again, and then turns them on. They stay off if the alarm is raised before.
Routine StealthModeBase::CoEnableCCTVsAfter(int seconds)
{
    m_DisabledCameraTimeText->Object().SetActive(true);
    for (int secondsLeft = seconds; secondsLeft > 0 && m_StealthStatus == StealthStatus::Stealth; --secondsLeft) {
        m_DisabledCameraTimeText->SetText(FormatText(LanguageManager::Data().game.CamDisabledTime, secondsLeft));
        co_await Seconds(1);
    }
    m_DisabledCameraTimeText->Object().SetActive(false);
    if (m_StealthStatus == StealthStatus::Stealth)
        SetCCTVsEnabled(true);
}

void StealthModeBase::SetCCTVsEnabled(bool enabled) const
{
    for (const auto& camera : m_CCTVs)
        camera->SetWatching(enabled);
}

/// Hides the local player in this hiding place until the player comes out or dies, or the alarm is raised.
void StealthModeBase::Hide(Interaction::Hidable& hidable)
{
    if (m_StealthStatus == StealthStatus::Loud)
        return;
    AudioManager::PlaySoundOneShot(Sound("HideSound"));
    m_CurrentHidable = hidable;
    hidable.ShowExitIndicator();
    auto& player = *PlayerController::Instance();
    player.Agility().StopLeap();    // otherwise the leap would go on at `m_HidingDestination`
    constexpr bool IsHidden = true;
    Send("SyncHide", To::All, player.ViewId(), hidable.Object().Position(), IsHidden);
    player.Teleport(m_HidingDestination->Position());    // far below the level, where no enemy sees the player
    PlayerCameraController::Instance().m_Target = hidable.m_CameraPosition;
    auto& input = InGameInputManager::Instance();
    input.DisableAllInputs();
    input.SetEnabled(BattleInput::Unhide, true);
    InGameUIManager::Instance().ShowUnhideButton();
}

void StealthModeBase::Unhide()
{
    AudioManager::PlaySoundOneShot(Sound("HideSound"));
    auto& player = *PlayerController::Instance();
    const auto hidable = EndHiding();
    player.Teleport(hidable->Object().Position());
    PlayerCameraController::Instance().m_Target = player.Object().Find("CameraFollowTarget");
}

/// Gives the local player the controls back, and returns the hiding place. For a living player, call `Unhide`: it also moves the player and
/// the camera back.
Ref<Interaction::Hidable> StealthModeBase::EndHiding()
{
    const auto hidingPlace = m_CurrentHidable;
    m_CurrentHidable = nullptr;
    hidingPlace->ShowHideIndicator();    // its text "Hide"
    auto& input = InGameInputManager::Instance();
    input.EnableAllInputs();
    input.ForceReset();                                // no control counts as pressed any more
    InGameUIManager::Instance().HideUnhideButton();    // the button for coming out
    constexpr bool IsHidden = false;
    Send("SyncHide", To::All, PlayerController::Instance()->ViewId(), hidingPlace->Object().Position(), IsHidden);
    return hidingPlace;
}

/// Stores where a player hides, or that the player doesn't hide any more. Runs on all machines.
void StealthModeBase::SyncHide(int playerViewID, Vec2 position, bool hidden)
{
    const auto player = NetworkIdentity::Find(playerViewID);
    if (!player || player->Owner() != Caller())
        return;
    // The places where enemies appear depend on this position, so the master only accepts one near the player. Other machines don't check
    // it, because they may not know yet where the player is.
    const bool isTooFarAway = IsMaster() && !IsInReach(Caller(), position);
    if (hidden && !isTooFarAway)
        m_HiddenPlayerPositions[playerViewID] = position;
    else
        m_HiddenPlayerPositions.erase(playerViewID);
}

Vec2 StealthModeBase::GetPositionOrHidingPlace(const PlayerController& player) const
{
    const auto hidingPlace = m_HiddenPlayerPositions.find(player.ViewId());
    const bool isHidden = hidingPlace != m_HiddenPlayerPositions.end();
    return isHidden ? hidingPlace->second : player.Object().Position();
}

/// Returns the spawn data of a guard. `health` and `armor` are basic values, which this function adapts to the match.
UnitSpawnData StealthModeBase::DescribeGuard(Vec2 position, Equipment weapon, Equipment hat, float health, float armor)
{
    auto unit = Units::Soldier(UnitTeam::Enemy, position);
    unit.UnitName = "StealthEnemy";    // the name of a pool
    unit.Health = Scaled::TeamToughness(health);
    unit.Armor = Scaled::TeamToughness(armor);
    unit.MaxArmor = GuardMaxArmor;    // ignored if `Armor` is higher
    unit.MoveSpeed = Scaled::Speed(GuardSpeed);
    unit.Weapon = weapon;
    unit.RandomAttachments = AttachmentChoice::None;
    unit.DropsPresentsAtChristmas = false;
    unit.WearsHatAtChristmas = false;
    unit.SetGear(hat, Equipment::None, Equipment::Chest_Radio);
    return unit;
}

HumanoidStealthCharacter& StealthModeBase::SpawnStealthEnemy(const UnitSpawnData& unit)
{
    auto& guard = *Units::SpawnHumanoid(unit).As<HumanoidStealthCharacter>();
    WhenDead(guard, *this, [this, detector = Ref(guard.StealthDetector())] { RemoveStealthEnemy(detector); });
    AddDetector(guard.StealthDetector());
    return guard;
}

void StealthModeBase::RemoveStealthEnemy(Ref<StealthDetector> detector)
{
    if (m_StealthStatus == StealthStatus::Stealth)
        ++m_StealthKilled;
    std::erase(m_StealthEnemies, detector);
    HideVisibilityText();
}

int StealthModeBase::GetSpecialGuardChance() const { return ByDifficulty(SpecialGuardChance); }
}
