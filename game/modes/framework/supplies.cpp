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

// The supply boxes that a helicopter drops for the players.

namespace Korvane {
using Item::ItemBox;
using Item::MasterControlledItemBox;

namespace {
constexpr float DropHeight = 20;              // units above the player
constexpr float MaxLandingHeight = 0.7f;      // units; players can't reach a box that lands higher
constexpr float LevelMargin = 1;              // units at both ends of the level where no box falls
constexpr int AdvancedHelicopterBoxes = 2;    // more ammo boxes in each drop for a player who has bought the advanced helicopter
constexpr int HellsHighwayBoxes = 1;          // more ammo boxes in each drop on the difficulty `HellsHighway`

/// Whether players who stand at `startX` can reach a box that falls to the ground at `x`.
bool IsWithinReach(float x, float startX)
{
    const auto ground = Physics::Ray({x, DropHeight}, {0, -1}, DropHeight * 2, Layers::Mask("Ground"));
    constexpr float hipHeight = 1;
    const float way = x - startX;
    const auto stop = Physics::Ray({startX, hipHeight}, {way, 0}, std::abs(way), Layers::Mask("PlayerStop"));
    return ground && ground->Point.y < MaxLandingHeight && !stop;
}

/// Returns a random position near `position` where players can reach the box. If a few tries don't find one, returns the last that was
/// tried.
Vec2 ChooseDropPosition(Vec2 position, float maxOffset)
{
    constexpr int Tries = 10;
    const Rect& limits = PlayerCameraController::Instance().m_Limits;
    Vec2 chosen = position;
    for (int i = 0; i < Tries; ++i) {
        chosen = position + Vec2{Random::Float(-maxOffset, maxOffset), Random::Float(-maxOffset, maxOffset)};
        chosen.x = std::clamp(chosen.x, limits.Min.x + LevelMargin, limits.Max.x - LevelMargin);
        if (IsWithinReach(chosen.x, position.x))
            break;
    }
    return chosen;
}
}

Vec2 GameModeBase::GetSupplyAirDropPosition() { return PlayerController::Instance()->Object().Position() + Vec2{0, DropHeight}; }

int GameModeBase::GetSupplyCountBasedOnGameLength(int supplyCount)
{
    const auto times = [supplyCount](float factor) { return static_cast<int>(static_cast<float>(supplyCount) * factor); };
    switch (GlobalData::GameLength) {
    case GameLength::VeryShort: return times(0.25f);
    case GameLength::Short: return times(0.5f);
    case GameLength::Long: return times(1.75f);
    case GameLength::VeryLong: return times(2.5f);
    default: return supplyCount;
    }
}

ItemBox& GameModeBase::CreateSupplyBox(Vec2 position, float randomOffset)
{
    return *InGamePoolManager::Instance().Get("ItemBox", ChooseDropPosition(position, randomOffset)).Get<ItemBox>();
}

/// Drops boxes of ammo.
void GameModeBase::CreateSupplyBoxAt(Vec2 spawnPos, int supplyCount)
{
    for (int i = 0; i < supplyCount; ++i)
        CreateSupplyBox(spawnPos).m_ItemDropInfoList = {{"AmmoBox", CertainDrop}};
}

MasterControlledItemBox& GameModeBase::CreateMasterSupplyBox(Vec2 position, float randomOffset)
{
    return *NetworkObjects::Create("MasterControlledItemBox", ChooseDropPosition(position, randomOffset)).Get<MasterControlledItemBox>();
}

void GameModeBase::CreateAmmoSupplyBox(int supplyCount, Vec2 spawnPos)
{
    if (IsMaster() && supplyCount > 0)
        Send("CreateAmmoSupplyBoxInternal", To::All, supplyCount, spawnPos);
}

/// Runs on each machine and drops `supplyCount` boxes of ammo for the local player. The player's equipment and the difficulty may add some,
/// and a skill may add a medikit.
void GameModeBase::CreateAmmoSupplyBoxInternal(int supplyCount, Vec2 spawnPos)
{
    constexpr int MaxBoxes = 50;    // a manipulated master could send any number
    constexpr Vec2 NoPosition{};
    const Vec2 dropPosition = spawnPos == NoPosition ? GetSupplyAirDropPosition() : spawnPos;
    AudioManager::PlaySoundOneShot(Sound("HelicopterFlyBySound"));
    int boxes = std::min(supplyCount, MaxBoxes);
    if (PlayerKit::OfLocalPlayer().Devices.AdvancedResupplyHelo)
        boxes += AdvancedHelicopterBoxes;
    if (GlobalData::Difficulty == Difficulty::HellsHighway)
        boxes += HellsHighwayBoxes;
    CreateSupplyBoxAt(dropPosition, boxes);    // these contain ammo
    const auto medikitChance = static_cast<int>(PlayerKit::OfLocalPlayer().Bonus(Skill::EmergencyMedicalDrop));
    if (Random::Percent(medikitChance))
        CreateSupplyBox(dropPosition).m_ItemDropInfoList = {{"FullMedikit", CertainDrop}};
}
}
