#include "game/battle/in_game_decal_manager.h"

#include "engine/core/random.h"
#include "engine/drawing/wall.h"
#include "engine/physics/physics.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/frame/game_setting_manager.h"
#include "game/modes/framework/game_mode_base.h"

namespace Korvane {
namespace {
constexpr size_t MostDecals[] = {15, 30, 60, 120};    // by the option
constexpr float SplashRadius = 0.35f;                 // units; drops may fly farther
constexpr float DropPull = 5;                         // units a second, more in each second than gravity makes it
constexpr float LongestFall = 20;                     // units
}

Ref<SceneObject> InGameDecalManager::CreateWallBloodDecal(Vec2 position, Turn rotation)
{
    const auto mode = GameModeBase::Instance();
    if (mode && !mode->m_ShouldDecalStay)
        return nullptr;
    const auto wall = Wall::Behind(position, SplashRadius);
    if (!wall)
        return nullptr;
    MakeRoom();
    auto& decal = InGamePoolManager::Instance().Get("WallBloodDecal", wall->Place, rotation);
    decal.SetParent(wall->Object.Get());
    return m_BloodDecals.emplace_back(decal);
}

SceneObject& InGameDecalManager::CreateFloorBloodDecalCreator(Vec2 position)
{
    MakeRoom();
    return m_Drops.Add("FloorBloodDecalCreator", position, {});
}

SceneObject& InGameDecalManager::CreateFloorBloodDecal(Vec2 position)
{
    MakeRoom();
    return *m_BloodDecals.emplace_back(InGamePoolManager::Instance().Get("FloorBloodDecal", position));
}

/// Takes away one mark at a time, the oldest.
void InGameDecalManager::MakeRoom()
{
    const auto option = static_cast<size_t>(GameSettingManager::Instance().m_MaxBloodDecals);
    if (m_BloodDecals.size() <= MostDecals[std::min(option, std::size(MostDecals) - 1)])
        return;
    const auto oldest = m_BloodDecals.front();
    m_BloodDecals.pop_front();
    if (oldest)
        InGamePoolManager::Instance().Return(*oldest);
}

void InGameDecalManager::RemoveAllDecal()
{
    for (const auto& decal : std::exchange(m_BloodDecals, {})) {
        if (decal)
            InGamePoolManager::Instance().Return(*decal);
    }
}

void BloodDecal::SetDecal()
{
    const auto sprite = Get<Sprite>();
    if (!m_BloodSprites.empty())
        sprite->SetPicture(EffectRandom::Pick(m_BloodSprites));
    sprite->SetTint({0.55f + 0.05f * static_cast<float>(EffectRandom::Int(0, 4)), 0, 0, m_Strength});
}

void FloorBloodDecalCreator::OnEnable()
{
    const Vec2 from = Object().Position();
    const auto ground = Physics::Ray(from, {0, -1}, LongestFall, Layers::Mask("Ground"));
    m_Ground = from.y - (ground ? ground->Distance : LongestFall);
    m_Speed = 0;
}

void FloorBloodDecalCreator::OnFrame()
{
    m_Speed += (DropPull - Physics::Gravity().y) * Time::Delta();
    const Vec2 place = Object().Position() - Vec2{0, m_Speed * Time::Delta()};
    if (place.y > m_Ground)
        return Object().SetPosition(place);
    InGameDecalManager::Instance().CreateFloorBloodDecal({place.x, m_Ground});
    InGamePoolManager::Instance().Return(Object());
}
}
