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

constexpr float SandbagHealth = 2000;    // they outlive the fight for their flag, and then cover its new owners
constexpr float DrainShare = 0.2f;       // of the time that it takes to gain as much

struct SideFacts {
    std::string Texts::* Name;
    Color Flag;
    const char* SandbagLayer;    // they stop the shots of the others
};
const SideFacts Sides[] = {{&Texts::ally, UnitColor::AllyFlagColor, "Obstacle"},
                           {&Texts::neutral, Color::Hex(0xffffff), "Enemy"},
                           {&Texts::enemy, Color::Hex(0x000000), "Enemy"}};
constexpr std::string Texts::* Kinds[] = {&Texts::headquarters, &Texts::capturePoint, &Texts::resupplyPoint};

const SideFacts& FactsOf(CaptureState state)
{
    const auto index = static_cast<size_t>(state);
    if (index >= std::size(Sides))
        throw Error("Invalid Capture State: " + EnumName(state));
    return Sides[index];
}

const std::string& NameOf(CapturePointType type)
{
    const auto index = static_cast<size_t>(type);
    if (index >= std::size(Kinds))
        throw Error("Invalid Capture Point Type: " + EnumName(type));
    return LanguageManager::Data().game.*Kinds[index];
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
    Send("SyncCaptureState", To::All, m_CaptureState);
}

void CapturePoint::InitializeInternal(int cpIndex)
{
    auto& mode = CaptureMode::Instance();
    m_Creator = mode.m_CapturePointCreators.at(static_cast<size_t>(cpIndex));
    mode.SetCapturePoint(cpIndex, *this);
    SyncCaptureState(m_Creator->m_CaptureState);
}

void CapturePoint::SpawnSandbags()
{
    for (const auto& place : m_Creator->m_SandbagSpawnPoints) {
        const auto bags = NetworkObjects::Create("Sandbags", place->Position()).Get<DestroyableObstacle>();
        bags->ForceInitialize();
        bags->OverrideHealth(SandbagHealth);
        m_Sandbags.push_back(bags);
    }
}

// How it is taken.

void CapturePoint::OnFrame()
{
    if (!m_Creator)
        return;
    if (IsMaster() && m_CaptureState != CaptureState::Ally)
        HandleCapture();
    ShowText();
}

void CapturePoint::HandleCapture()
{
    const float x = Object().Position().x;
    const auto near = static_cast<int>(std::ranges::count_if(InGameManager::Instance().Players(), [&](const InGameManager::Player& player) {
        return player.Character && player.Character->Health().Alive() &&
               std::abs(player.Character->Object().Position().x - x) <= m_CaptureDistance;
    }));
    const bool isBlocked = m_PreviousCapturePoint && m_PreviousCapturePoint->CaptureState() != CaptureState::Ally;
    if (near > 0 && !isBlocked) {
        m_CaptureProgress += GetGain(Time::Delta(), near, GameModeBase::Players());
        const bool isTaken = m_CaptureProgress >= FullProgress;
        m_CapturePointTextType = isTaken ? CapturePointTextType::None : CapturePointTextType::Capturing;
        if (isTaken)
            SetCaptureState(CaptureState::Ally);
        return;
    }
    m_CaptureProgress = std::max(m_CaptureProgress - Time::Delta() * DrainShare, 0.0f);
    if (near > 0)
        m_CapturePointTextType = CapturePointTextType::CapturePrevious;
    else
        m_CapturePointTextType = m_CaptureProgress > 0 ? CapturePointTextType::Capturing : CapturePointTextType::None;
}

void CapturePoint::SetCaptureState(Korvane::CaptureState state)
{
    Send("SyncCaptureState", To::All, state);
    m_OnCaptured.Raise(*this);
}

void CapturePoint::SyncCaptureState(Korvane::CaptureState state)
{
    const auto& side = FactsOf(state);
    m_CaptureState = state;
    m_Creator->m_FlagSpriteRenderer->SetTint(side.Flag);
    m_Creator->m_AllyMark->SetActive(state == CaptureState::Ally);
    m_Creator->m_EnemyMark->SetActive(state == CaptureState::Enemy);
    for (const auto& cabinet : m_Creator->m_ResupplyCabinets)
        cabinet->m_IsHeld = state == CaptureState::Ally;
    for (const auto& bags : m_Sandbags)
        bags->SetLayer(Layers::Index(side.SandbagLayer));
}

// What everybody sees.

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

std::string CapturePoint::GetText() const
{
    const auto& texts = LanguageManager::Data().game;
    const std::string name = FormatText("{0} {1}", texts.*FactsOf(m_CaptureState).Name, NameOf(m_Creator->m_CapturePointType));
    switch (m_CapturePointTextType) {
    case CapturePointTextType::CapturePrevious: return FormatText("<color=#FF2800>{0}</color>\n{1}", texts.mustCapturePreviousCP, name);
    case CapturePointTextType::Capturing:
        return FormatText("<color=#008EFF>{0} {1}%...</color>\n{2}", texts.capturing,
                          static_cast<int>(m_CaptureProgress * 100 / FullProgress), name);
    default: return name;
    }
}

void CapturePoint::ShowText()
{
    if (std::string text = GetText(); text != m_Creator->m_CapturePointText->Text())
        m_Creator->m_CapturePointText->SetText(std::move(text));
}
}
