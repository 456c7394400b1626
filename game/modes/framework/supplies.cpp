#include "engine/core/random.h"
#include "engine/physics/physics.h"
#include "engine/room/network_objects.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/items/master_controlled_item_box.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

// What a helicopter drops for the players.

namespace Korvane {
using Item::ItemBox;
using Item::MasterControlledItemBox;

namespace {
constexpr float DropHeight = 20;          // units above the player
constexpr float HighestLanding = 0.7f;    // units: on a higher crate nobody reaches it
constexpr float FieldMargin = 1;          // units from the end of the field, where nothing falls
constexpr int AdvancedHelicopterBoxes = 2, HellsHighwayBoxes = 1;

bool IsWithinReach(float x)
{
    const auto ground = Physics::Ray({x, DropHeight}, {0, -1}, DropHeight * 2, Layers::Mask("Ground"));
    return ground && ground->Point.y < HighestLanding;
}

/// Near the place, and where somebody can get to.
Vec2 Scatter(Vec2 place, float offset)
{
    constexpr int Tries = 10;
    const Rect& limits = PlayerCameraController::Instance().m_Limits;
    Vec2 found = place;
    for (int i = 0; i < Tries; ++i) {
        found = place + Vec2{Random::Float(-offset, offset), Random::Float(-offset, offset)};
        found.x = std::clamp(found.x, limits.Min.x + FieldMargin, limits.Max.x - FieldMargin);
        if (IsWithinReach(found.x))
            break;
    }
    return found;
}
}

Vec2 GameModeBase::GetSupplyAirDropPosition() { return PlayerController::Instance()->Object().Position() + Vec2{0, DropHeight}; }

int GameModeBase::GetSupplyCountBasedOnGameLength(int supplyCount)
{
    const auto share = [supplyCount](float part) { return static_cast<int>(static_cast<float>(supplyCount) * part); };
    switch (GlobalData::GameLength) {
    case GameLength::VeryShort: return share(0.25f);
    case GameLength::Short: return share(0.5f);
    case GameLength::Long: return share(1.75f);
    case GameLength::VeryLong: return share(2.5f);
    default: return supplyCount;
    }
}

ItemBox& GameModeBase::CreateSupplyBox(Vec2 position, float randomOffset)
{
    return *InGamePoolManager::Instance().Get("ItemBox", Scatter(position, randomOffset)).Get<ItemBox>();
}

void GameModeBase::CreateSupplyBoxAt(Vec2 spawnPos, int supplyCount)
{
    for (int i = 0; i < supplyCount; ++i)
        CreateSupplyBox(spawnPos).m_ItemDropInfoList = {{"AmmoBox", 100}};
}

MasterControlledItemBox& GameModeBase::CreateMasterSupplyBox(Vec2 position, float randomOffset)
{
    return *NetworkObjects::Create("MasterControlledItemBox", Scatter(position, randomOffset)).Get<MasterControlledItemBox>();
}

void GameModeBase::CreateAmmoSupplyBox(int supplyCount, Vec2 spawnPos)
{
    if (IsMaster() && supplyCount > 0)
        Send("CreateAmmoSupplyBoxInternal", To::All, supplyCount, spawnPos);
}

/// Each player gets his own, by what his kit adds. No place means above himself.
void GameModeBase::CreateAmmoSupplyBoxInternal(int supplyCount, Vec2 spawnPos)
{
    constexpr int MostBoxes = 50;    // that a helicopter brings, whatever a host says
    supplyCount = std::min(supplyCount, MostBoxes);
    if (spawnPos == Vec2{})
        spawnPos = GetSupplyAirDropPosition();
    AudioManager::PlaySoundOneShot(Sound("HelicopterFlyBySound"));
    if (PlayerKit::Own().Devices.AdvancedResupplyHelo)
        supplyCount += AdvancedHelicopterBoxes;
    if (GlobalData::Difficulty == Difficulty::HellsHighway)
        supplyCount += HellsHighwayBoxes;
    CreateSupplyBoxAt(spawnPos, supplyCount);
    if (Random::Percent(static_cast<int>(PlayerKit::Own().Of(Skill::EmergencyMedicalDrop))))
        CreateSupplyBox(spawnPos).m_ItemDropInfoList = {{"FullMedikit", 100}};
}
}
