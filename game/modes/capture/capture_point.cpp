#include "game/modes/capture/capture_point.h"

#include "engine/core/text_format.h"
#include "engine/core/time.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/physics/layers.h"
#include "engine/room/network_objects.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/language_manager.h"
#include "game/kinds/unit_color.h"
#include "game/modes/capture/capture_mode.h"
#include "game/player/player_controller.h"
#include "game/scenery/destroyable_obstacle.h"
#include "game/scenery/resupply_cabinet.h"

namespace Korvane {
namespace {
using Texts = decltype(I18N::LanguageScheme::game);

constexpr float SandbagHealth = 2000;            // enough to survive the capture, so that they protect the new owners
constexpr float ProgressLossPerSecond = 0.2f;    // how much `m_CaptureProgress` falls while nobody captures the flag

struct SideFacts {
    std::string Texts::* Name;
    Color FlagColor;
    const char* SandbagLayer;    // decides whose shots the sandbags stop: "Obstacle" those of enemies, "Enemy" those of players
};
const SideFacts Sides[] = {{&Texts::ally, UnitColor::AllyFlagColor, "Obstacle"},
                           {&Texts::neutral, Color::Hex(0xffffff), "Enemy"},
                           {&Texts::enemy, Color::Hex(0x000000), "Enemy"}};
constexpr std::string Texts::* TypeNames[] = {&Texts::headquarters, &Texts::capturePoint, &Texts::resupplyPoint};

const SideFacts& FactsOf(CaptureState state)
{
    const auto index = static_cast<size_t>(state);
    if (index >= std::size(Sides))
        throw Error("Invalid Capture State: " + EnumName(state));
    return Sides[index];
}

const std::string& NameOf(CaptureState state) { return LanguageManager::Data().game.*FactsOf(state).Name; }

const std::string& NameOf(CapturePointType type)
{
    const auto index = static_cast<size_t>(type);
    if (index >= std::size(TypeNames))
        throw Error("Invalid Capture Point Type: " + EnumName(type));
    return LanguageManager::Data().game.*TypeNames[index];
}
}

void CapturePoint::OnCreate()
{
    Receive("Initialize", &CapturePoint::InitializeInternal, From::Master);
    Receive("SyncCaptureState", &CapturePoint::SyncCaptureState, From::Master);
}

void CapturePoint::Initialize(int cpIndex)
{
    Send("Initialize", To::All, cpIndex);
    SpawnSandbags();
    Send("SyncCaptureState", To::All, m_CaptureState);    // sets the layer of the new sandbags
}

void CapturePoint::InitializeInternal(int cpIndex)
{
    auto& mode = CaptureMode::Instance();
    m_VisibleFlag = mode.m_CapturePointCreators.at(static_cast<size_t>(cpIndex));
    mode.SetCapturePoint(cpIndex, *this);
    SyncCaptureState(m_VisibleFlag->m_CaptureState);
}

void CapturePoint::SpawnSandbags()
{
    for (const auto& spawnPoint : m_VisibleFlag->m_SandbagSpawnPoints) {
        const auto sandbags = NetworkObjects::Create("Sandbags", spawnPoint->Position()).Get<DestroyableObstacle>();
        sandbags->ForceInitialize();    // must come first, because it sets the health as well
        sandbags->SetHealthBeforeBonuses(SandbagHealth);
        m_Sandbags.push_back(sandbags);
    }
}

void CapturePoint::OnFrame()
{
    if (!m_VisibleFlag)
        return;
    if (IsMaster() && m_CaptureState != CaptureState::Ally)
        HandleCapture();
    UpdateText();
}

/// Returns the number of living players who are near enough to capture the flag.
int CapturePoint::CountNearbyPlayers() const
{
    const auto players = InGameManager::Instance().GetAlivePlayers();
    const auto isNear = [this](const auto& player) {
        return std::abs(player->Object().Position().x - Object().Position().x) <= m_CaptureDistance;
    };
    return static_cast<int>(std::ranges::count_if(players, isNear));
}

/// Raises the progress while players capture the flag, and slowly lowers it while they don't.
void CapturePoint::HandleCapture()
{
    const int nearbyPlayers = CountNearbyPlayers();
    const bool mustCapturePreviousFlag = m_PreviousCapturePoint && m_PreviousCapturePoint->CaptureState() != CaptureState::Ally;
    const bool isCapturing = nearbyPlayers > 0 && !mustCapturePreviousFlag;
    if (isCapturing)
        m_CaptureProgress += GetProgressGain(Time::Delta(), nearbyPlayers, GameModeBase::PlayerCount());
    else
        m_CaptureProgress = std::max(m_CaptureProgress - Time::Delta() * ProgressLossPerSecond, 0.0f);

    if (isCapturing && m_CaptureProgress >= FullProgress) {
        m_CapturePointTextType = CapturePointTextType::None;
        SetCaptureState(CaptureState::Ally);
        return;
    }
    if (nearbyPlayers > 0 && mustCapturePreviousFlag)
        m_CapturePointTextType = CapturePointTextType::CapturePrevious;
    else if (isCapturing || m_CaptureProgress > 0)
        m_CapturePointTextType = CapturePointTextType::Capturing;
    else
        m_CapturePointTextType = CapturePointTextType::None;
}

void CapturePoint::SetCaptureState(Korvane::CaptureState state)
{
    Send("SyncCaptureState", To::All, state);
    m_OnCaptured.Raise(*this);
}

/// Shows whose flag it is, unlocks its cabinets for the players if it is theirs, and sets whose shots its sandbags stop.
void CapturePoint::SyncCaptureState(Korvane::CaptureState state)
{
    const auto& side = FactsOf(state);
    m_CaptureState = state;
    m_VisibleFlag->m_FlagSpriteRenderer->SetTint(side.FlagColor);
    m_VisibleFlag->m_AllyMark->SetActive(state == CaptureState::Ally);
    m_VisibleFlag->m_EnemyMark->SetActive(state == CaptureState::Enemy);
    for (const auto& cabinet : m_VisibleFlag->m_ResupplyCabinets)
        cabinet->m_IsCaptured = state == CaptureState::Ally;
    for (const auto& sandbags : m_Sandbags)    // only on the master; `SetLayer` changes them on all machines
        sandbags->SetLayer(Layers::Index(side.SandbagLayer));
}

// The synchronized state, and the text that shows it.

void CapturePoint::WriteState(StateWriter& state)
{
    state.Write(m_CaptureProgress);
    state.Write(m_CapturePointTextType);
}

void CapturePoint::ReadState(StateReader& state)
{
    m_CaptureProgress = state.Read<float>();
    m_CapturePointTextType = state.Read<CapturePointTextType>();
}

/// Returns the text above the flag: its side and type and, while players capture it, the progress or why they can't.
std::string CapturePoint::GetText() const
{
    const auto& texts = LanguageManager::Data().game;
    const std::string& side = NameOf(m_CaptureState);
    const std::string& type = NameOf(m_VisibleFlag->m_CapturePointType);
    const std::string name = FormatText("{0} {1}", side, type);
    const int percent = static_cast<int>(m_CaptureProgress * 100 / FullProgress);
    switch (m_CapturePointTextType) {
    case CapturePointTextType::CapturePrevious: return FormatText("<color=#FF2800>{0}</color>\n{1}", texts.mustCapturePreviousCP, name);
    case CapturePointTextType::Capturing: return FormatText("<color=#008EFF>{0} {1}%...</color>\n{2}", texts.capturing, percent, name);
    default: return name;
    }
}

void CapturePoint::UpdateText()
{
    const std::string text = GetText();
    if (text != m_VisibleFlag->m_CapturePointText->Text())
        m_VisibleFlag->m_CapturePointText->SetText(text);
}
}
