#include "game/ai/humanoid_character_controller.h"
#include "game/frame/global_data.h"
#include "game/frame/mode_table.h"
#include "game/modes/framework/game_mode_base.h"

// Halloween and Christmas.

namespace Korvane {
namespace {
constexpr int PresentChance = 1;    // percent

void ShowAll(const std::vector<Ref<SceneObject>>& decorations, bool isSeason)
{
    for (const auto& decoration : decorations)
        decoration->SetActive(isSeason);
}

/// For this life only: the pool brings the soldier back as somebody else.
void AddDrop(GameModeBase& mode, HumanoidCharacterController& soldier, const std::string& itemName, int chance)
{
    soldier.m_ItemDropInfoList.push_back({itemName, chance});
    WhenDead(soldier, mode, [soldier = Ref(soldier), itemName] {
        std::erase_if(soldier->m_ItemDropInfoList, [&](const ItemDropInfo& drop) { return drop.itemName == itemName; });
    });
}
}

void GameModeBase::InitGameEvents()
{
    ShowAll(m_HalloweenEventMapObjects, GlobalData::IsHalloween());
    ShowAll(m_ChristmasEventMapObjects, GlobalData::IsChristmas());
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
