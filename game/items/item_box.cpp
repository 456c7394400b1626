#include "game/items/item_box.h"

#include "engine/core/random.h"
#include "engine/physics/body.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/frame/audio_manager.h"
#include "game/player/player_controller.h"

namespace Korvane::Item {
void ItemBox::OnPooledObjectBeforeActive()
{
    m_ItemGenerated = false;
    m_OnItemDropped.RemoveAll();    // listeners from the box's previous use
}

void ItemBox::OnFrame()
{
    if (!m_ItemGenerated && IsPlayerNear())
        GenerateItem();
}

bool ItemBox::IsPlayerNear() const
{
    const auto player = PlayerController::Instance();
    return player && player->GetDistance(Object().Position()) <= m_DestroyDistance;
}

SceneObject& ItemBox::CreateItem(const std::string& name) const
{
    return InGamePoolManager::Instance().Get(name, Object().Position(), Object().Rotation());
}

void ItemBox::RemoveBox() { InGamePoolManager::Instance().Return(Object()); }

void ItemBox::GenerateItem()
{
    m_ItemGenerated = true;
    AudioManager::PlaySoundOneShot(m_OpeningSound);
    const std::string name = ChooseItem();
    if (name.empty())
        throw Error("Drop Item must be specified.");
    auto& item = CreateItem(name);
    constexpr Vec2 jumpImpulse{0, 1};
    if (const auto body = item.Get<Body>())
        body->AddImpulse(jumpImpulse);
    m_OnItemDropped.Raise(item);
    RemoveBox();
}

/// Tries the items in the order of the list, each with its own chance. If none succeeds, returns the item with the highest chance.
std::string ItemBox::ChooseItem() const
{
    const ItemDropInfo* likeliest = nullptr;
    for (const auto& drop : m_ItemDropInfoList) {
        if (Random::Percent(drop.chance))
            return drop.itemName;
        if (!likeliest || drop.chance > likeliest->chance)
            likeliest = &drop;
    }
    return likeliest ? likeliest->itemName : "";
}
}
