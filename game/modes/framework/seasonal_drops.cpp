#include "game/ai/humanoid_character_controller.h"
#include "game/frame/global_data.h"
#include "game/frame/mode_table.h"
#include "game/modes/framework/game_mode_base.h"

// The decorations and the item drops of Halloween and Christmas.

namespace Korvane {
namespace {
constexpr int PresentChance = 1;    // percent

void SetVisible(const std::vector<Ref<SceneObject>>& decorations, bool isVisible)
{
    for (const auto& decoration : decorations)
        decoration->SetActive(isVisible);
}

/// Makes the soldier drop the item with this chance, in percent, when it dies.
void AddDrop(GameModeBase& mode, HumanoidCharacterController& soldier, const std::string& itemName, int chance)
{
    soldier.m_ItemDropInfoList.push_back({itemName, chance});
    // Runs after the drop. The pool uses the same object for other soldiers, which must not drop the item.
    WhenDead(soldier, mode, [soldier = Ref(soldier), itemName] {
        std::erase_if(soldier->m_ItemDropInfoList, [&](const ItemDropInfo& drop) { return drop.itemName == itemName; });
    });
}
}

void GameModeBase::InitGameEvents()
{
    SetVisible(m_HalloweenEventMapObjects, GlobalData::IsHalloween());
    SetVisible(m_ChristmasEventMapObjects, GlobalData::IsChristmas());
}

void GameModeBase::ApplyHalloweenEventSoulDrop(HumanoidCharacterController& soldier)
{
    if (soldier.m_UnitTeam != UnitTeam::Ally)
        AddDrop(*this, soldier, "HalloweenSoul", m_Facts.SoulChance);
}

void GameModeBase::ApplyChristmasEventPresentDrop(HumanoidCharacterController& soldier)
{
    AddDrop(*this, soldier, "ChristmasGiftbox", PresentChance);
}
}
