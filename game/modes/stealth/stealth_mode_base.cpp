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
constexpr float BannerSeconds = 5, UsualMaxArmor = 100, GuardSpeed = 0.3f;
constexpr int CCTVDisableTime[] = {600, 540, 480, 420, 360, 300, 300};    // seconds, by difficulty
constexpr int SpecialUnitChance[] = {0, 15, 30, 50, 75, 100, 100};        // percent
constexpr Color StatusTints[] = {Color::Hex(0xb8c0c8), Color::Hex(0xff7a45), Color::Hex(0xff2d2d)};
}

void StealthModeBase::OnAwake()
{
    Receive("SwitchStealthToLoud", &StealthModeBase::SwitchStealthToLoud, From::Master);
    Receive("SyncDisableCCTVInteraction", &StealthModeBase::SyncDisableCCTVInteraction,
            [this](int sender) { return !m_DisableCCTVsInteraction || IsInReach(sender, m_DisableCCTVsInteraction->Object().Position()); });
    Receive("SyncHide", &StealthModeBase::SyncHide, From::Anyone);
}

void StealthModeBase::OnGameStart()
{
    if (m_EscapeTrigger)
        m_EscapeTrigger->GetInChildren<WorldLabel>()->SetText(LanguageManager::Data().game.escape);
    if (IsMaster()) {
        for (const auto& creator : Scenes::FindAll<StealthCCTVCreator>()) {
            const auto& camera = m_CCTVs.emplace_back(creator->Create());
            camera->OnAlarm().Add(this, &StealthModeBase::SwitchStealthToLoud);
            AddDetector(camera->StealthDetector());
        }
    }
    for (const auto& hidable : Scenes::FindAll<Interaction::Hidable>())
        hidable->OnInteracted().Add(this, [this, hidable](Interaction::Interactable&) { Hide(*hidable); });
    m_DisableCCTVsInteraction = Scenes::Find<Interaction::DisableCCTVsInteraction>();
    if (m_DisableCCTVsInteraction) {
        if (m_DisableCCTVTriggerHandled || m_StealthStatus == StealthStatus::Loud)    // while this slow machine was loading
            m_DisableCCTVsInteraction->Object().SetActive(false);
        m_DisableCCTVsInteraction->OnInteracted().Add(this, [this](Interaction::Interactable&) {
            if (m_StealthStatus == StealthStatus::Stealth)
                Send("SyncDisableCCTVInteraction", To::All);
        });
    }
    InGameManager::Instance().OnPlayerDead().Add(this, [this](PlayerController& player) {
        if (m_CurrentHidable && &player == PlayerController::Instance().Get())
            EndHiding();    // a fire may reach him there; he comes back beside a friend
    });
}

void StealthModeBase::OnUpdate()
{
    if (m_CurrentHidable && InGameInputManager::Instance().Is(BattleInput::Unhide))
        Unhide();
    if (const auto status = std::exchange(m_Reported, std::nullopt))
        ShowVisibilityText(*status);
    if (m_VisibilityText && Time::Now() >= m_VisibilityTextEnd)
        m_VisibilityText->Object().SetActive(false);
}

// Who could notice them.

void StealthModeBase::AddDetector(StealthDetector& detector)
{
    m_StealthEnemies.emplace_back(detector);
    const auto report = [this](Event<>& event, DetectedStatus status) {
        event.RemoveAll();
        event.Add(this, [this, status] { m_Reported = std::max(m_Reported.value_or(status), status); });
    };
    report(detector.OnTargetLost(), DetectedStatus::Hidden);
    report(detector.OnTargetVisible(), DetectedStatus::Visible);
    report(detector.OnTargetDetected(), DetectedStatus::Detected);
}

void StealthModeBase::ShowVisibilityText(DetectedStatus status)
{
    const auto& texts = LanguageManager::Data().game;
    m_SyncDetectedStatus = status;
    m_VisibilityText->SetText(status == DetectedStatus::Hidden    ? texts.Hidden
                              : status == DetectedStatus::Visible ? texts.Visible
                                                                  : texts.Detected);
    m_VisibilityText->SetTint(StatusTints[static_cast<int>(status)]);
    m_VisibilityText->Object().SetActive(true);
    m_VisibilityTextEnd = Time::Now() + BannerSeconds;
}

void StealthModeBase::HideVisibilityText()
{
    m_Reported.reset();    // whoever still sees somebody says so in the next frame
    m_SyncDetectedStatus = DetectedStatus::Hidden;
    m_VisibilityTextEnd = 0;
}

void StealthModeBase::WriteState(StateWriter& state) { state.Write(static_cast<int>(m_SyncDetectedStatus)); }

void StealthModeBase::ReadState(StateReader& state)
{
    const auto status = static_cast<DetectedStatus>(state.Read<int>());
    if (status == m_SyncDetectedStatus || status < DetectedStatus::Hidden || status > DetectedStatus::Detected)
        return;
    if (status == DetectedStatus::Hidden)
        HideVisibilityText();
    else
        ShowVisibilityText(status);
}

// The alarm.

void StealthModeBase::SwitchStealthToLoud()
{
    if (!MayRespawn() || std::exchange(m_StealthStatus, StealthStatus::Loud) == StealthStatus::Loud)
        return;    // who is out by now has left unnoticed
    if (IsMaster())
        Send("SwitchStealthToLoud", To::Others);
    const auto alarm = Object().GetOrAdd<AudioSource>();
    alarm->SetClip(Sound("AlarmSound"));
    alarm->SetLoops(true);
    alarm->Play();
    if (m_DisableCCTVsInteraction)
        m_DisableCCTVsInteraction->Object().SetActive(false);
    const auto enemies = m_StealthEnemies;
    for (const auto& enemy : enemies)
        enemy->Detect();
    if (m_CurrentHidable)
        Unhide();
    for (const auto& hidable : Scenes::FindAll<Interaction::Hidable>())
        hidable->Object().SetActive(false);
    OnLoud();
}

// The cameras.

void StealthModeBase::SyncDisableCCTVInteraction()
{
    if (std::exchange(m_DisableCCTVTriggerHandled, true))
        return;
    SetCCTVsEnabled(false);
    if (m_DisableCCTVsInteraction)
        m_DisableCCTVsInteraction->Object().SetActive(false);
    AudioManager::PlaySoundOneShot(Sound("SystemShutdownSound"));
    const int seconds = ByDifficulty(CCTVDisableTime);
    DisplayNotices::Instance().ShowNotifier(Color::Hex(0), FormatText(LanguageManager::Data().game.CamDisabled, seconds / 60), 2, false);
    Start(CoDisableCCTVs(seconds));
}

Routine StealthModeBase::CoDisableCCTVs(int disableTime)
{
    m_DisabledCameraTimeText->Object().SetActive(true);
    for (int left = disableTime; left > 0 && m_StealthStatus == StealthStatus::Stealth; --left) {
        m_DisabledCameraTimeText->SetText(FormatText(LanguageManager::Data().game.CamDisabledTime, left));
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

// Hiding.

void StealthModeBase::Hide(Interaction::Hidable& hidable)
{
    if (m_StealthStatus == StealthStatus::Loud)
        return;
    AudioManager::PlaySoundOneShot(Sound("HideSound"));
    m_CurrentHidable = hidable;
    hidable.ShowExitIndicator();
    auto& player = *PlayerController::Instance();
    player.Agility().StopLeap();    // else it ends beside the floor there
    Send("SyncHide", To::All, player.ViewId(), hidable.Object().Position(), true);
    player.Teleport(m_HidingDestination->Position());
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
    player.Teleport(EndHiding()->Object().Position());
    PlayerCameraController::Instance().m_Target = player.Object().Find("CameraFollowTarget");
}

/// The spot is free, and his controls are his own again. Where he is, and what he sees, is up to the caller.
Ref<Interaction::Hidable> StealthModeBase::EndHiding()
{
    const auto hidable = std::exchange(m_CurrentHidable, nullptr);
    hidable->ShowHideIndicator();
    auto& input = InGameInputManager::Instance();
    input.EnableAllInputs();
    input.ForceReset();
    InGameUIManager::Instance().HideUnhideButton();
    Send("SyncHide", To::All, PlayerController::Instance()->ViewId(), hidable->Object().Position(), false);
    return hidable;
}

void StealthModeBase::SyncHide(int playerViewID, Vec2 position, bool hidden)
{
    const auto player = NetworkIdentity::Find(playerViewID);
    if (!player || player->Owner() != Caller())
        return;
    if (hidden && (!IsMaster() || IsInReach(Caller(), position)))    // on a slow machine he may not have walked there yet
        m_HiddenPlayerPositions[playerViewID] = position;
    else
        m_HiddenPlayerPositions.erase(playerViewID);
}

Vec2 StealthModeBase::GetPlaceOf(const PlayerController& player) const
{
    const auto hidden = m_HiddenPlayerPositions.find(player.ViewId());
    return hidden == m_HiddenPlayerPositions.end() ? player.Object().Position() : hidden->second;
}

// The guards.

UnitSpawnData StealthModeBase::DescribeGuard(Vec2 place, Equipment weapon, Equipment hat, float health, float armor)
{
    auto unit = Units::Usual(UnitTeam::Enemy, place);
    unit.UnitName = "StealthEnemy";
    unit.Health = Scaled::Toughness(health);
    unit.Armor = Scaled::Toughness(armor);
    unit.MaxArmor = UsualMaxArmor;
    unit.MoveSpeed = Scaled::Speed(GuardSpeed);
    unit.Weapon = weapon;
    unit.Gadgets = GadgetChoice::None;
    unit.BringsGifts = unit.WearsSantaHat = false;
    unit.Wear(hat, Equipment::None, Equipment::Chest_Radio);
    return unit;
}

HumanoidStealthCharacter& StealthModeBase::SpawnStealthEnemy(const UnitSpawnData& unit)
{
    auto& guard = *Units::SpawnSoldier(unit).As<HumanoidStealthCharacter>();
    WhenDead(guard, *this, [this, detector = Ref(guard.StealthDetector())] { RemoveStealthEnemy(detector); });
    AddDetector(guard.StealthDetector());
    return guard;
}

void StealthModeBase::RemoveStealthEnemy(Ref<StealthDetector> detector)
{
    m_StealthKilled += m_StealthStatus == StealthStatus::Stealth;
    std::erase(m_StealthEnemies, detector);
    HideVisibilityText();
}

int StealthModeBase::GetStealthSpecialUnitChance() const { return ByDifficulty(SpecialUnitChance); }
}
