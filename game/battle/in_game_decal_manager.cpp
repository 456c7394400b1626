#include "game/battle/in_game_decal_manager.h"

#include "engine/core/random.h"
#include "engine/drawing/scenery_point.h"
#include "engine/physics/physics.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/frame/game_setting_manager.h"
#include "game/modes/framework/game_mode_base.h"

namespace Korvane {
namespace {
constexpr size_t MaxDecals[] = {15, 30, 60, 120};    // one value for each setting of the player's option `MaxBloodDecals`
constexpr float WallStainRadius = 0.35f;             // units; the wall must be solid this far around the stain
constexpr float ExtraFallAcceleration = 5;           // units per second squared, in addition to gravity
constexpr float MaxFall = 20;                        // units; without ground within this distance, a drop lands at this depth
}

/// Puts a stain on the wall that is in the background at this position. Returns null if there is no wall, or if the mode shows no stains
/// now.
Ref<SceneObject> InGameDecalManager::CreateWallBloodDecal(Vec2 position, Turn rotation)
{
    const auto mode = GameModeBase::Instance();
    const bool showsWallStains = !mode || mode->m_ShouldDecalStay;
    if (!showsWallStains)
        return nullptr;
    const auto wall = SceneryPoint::FindBehind(position, WallStainRadius);
    if (!wall)
        return nullptr;
    RemoveExcessDecal();
    auto& decal = InGamePoolManager::Instance().Get("WallBloodDecal", wall->Position, rotation);
    decal.SetParent(wall->Object.Get());    // so that the stain moves with a wall in a scrolling backdrop
    return m_BloodDecals.emplace_back(decal);
}

SceneObject& InGameDecalManager::CreateFloorBloodDecalCreator(Vec2 position)
{
    RemoveExcessDecal();    // makes room for the stain that the drop will leave
    return m_Drops.Add("FloorBloodDecalCreator", position, {});
}

SceneObject& InGameDecalManager::CreateFloorBloodDecal(Vec2 position)
{
    RemoveExcessDecal();
    return *m_BloodDecals.emplace_back(InGamePoolManager::Instance().Get("FloorBloodDecal", position));
}

/// Removes the oldest stain if there are more stains than the player's options allow. It removes only one, so that many stains don't vanish
/// at once after the player has lowered the limit.
void InGameDecalManager::RemoveExcessDecal()
{
    const auto storedOption = static_cast<size_t>(GameSettingManager::Instance().m_MaxBloodDecals);
    const size_t option = std::min(storedOption, std::size(MaxDecals) - 1);    // the preferences may contain any number
    const size_t limit = MaxDecals[option];
    if (m_BloodDecals.size() <= limit)
        return;
    const auto oldest = m_BloodDecals.front();
    m_BloodDecals.pop_front();
    if (oldest)
        InGamePoolManager::Instance().Return(*oldest);
}

void InGameDecalManager::RemoveAllDecal()
{
    for (const auto& decal : m_BloodDecals) {
        if (decal)
            InGamePoolManager::Instance().Return(*decal);
    }
    m_BloodDecals.clear();
}

/// Chooses a random shape and one of four shades of red.
void BloodDecal::SetDecal()
{
    const auto sprite = Get<Sprite>();
    if (!m_BloodSprites.empty())
        sprite->SetPicture(EffectRandom::Pick(m_BloodSprites));
    constexpr int shades = 4;
    const int shade = EffectRandom::Int(0, shades);    // 0 to 3
    const float red = 0.55f + 0.05f * static_cast<float>(shade);
    sprite->SetTint({red, 0, 0, m_Opacity});
}

void FloorBloodDecalCreator::OnEnable()
{
    const Vec2 start = Object().Position();
    const auto ground = Physics::Ray(start, {0, -1}, MaxFall, Layers::Mask("Ground"));
    m_GroundHeight = start.y - (ground ? ground->Distance : MaxFall);
    m_Speed = 0;
}

/// Lets the drop fall. Where it lands, a stain on the floor replaces it.
void FloorBloodDecalCreator::OnFrame()
{
    const float downwardGravity = -Physics::Gravity().y;
    m_Speed += (ExtraFallAcceleration + downwardGravity) * Time::Delta();
    const Vec2 position = Object().Position() - Vec2{0, m_Speed * Time::Delta()};
    if (position.y > m_GroundHeight) {
        Object().SetPosition(position);
        return;
    }
    InGameDecalManager::Instance().CreateFloorBloodDecal({position.x, m_GroundHeight});
    InGamePoolManager::Instance().Return(Object());
}
}
