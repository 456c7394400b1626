#include "game/modes/arena/kill_count_mode.h"

#include "game/battle/display_notices.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/equipment/equipment_helper.h"
#include "game/frame/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/utils.h"
#include "game/items/master_controlled_item_box.h"
#include "game/modes/framework/difficulty_factors.h"

namespace Korvane {
namespace {
constexpr float NoticeSeconds = 2;
constexpr const char* NextPhaseColor = "C6000A";
}

void KillCountMode::OnAwake()
{
    ArenaMode::OnAwake();
    Receive("SyncNextPhase", &KillCountMode::SyncNextPhase, From::Master);
}

void KillCountMode::OnGameStart()
{
    for (const auto& phase : m_Phases)
        m_TotalKillToClear += Scaled::SpawnCount(phase.spawnCount);
    const int left = m_TotalKillToClear - Kills();    // a slow machine may have heard of some already
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::EnemyLeft, left);
    ArenaMode::OnGameStart();
}

Routine KillCountMode::CoFight()
{
    for (int i = 0; i < static_cast<int>(m_Phases.size()); ++i)
        co_await CoPlayPhase(i);
}

Routine KillCountMode::CoPlayPhase(int index)
{
    const auto& phase = m_Phases[static_cast<size_t>(index)];
    if (GlobalData::GameSpawnSpeed == GameSpawnSpeed::Normal)
        co_await Seconds(phase.initialDelay);
    if (index > 0 && m_Rules.WaitsForLastDeath)
        Send("SyncNextPhase", To::All);
    OnPhaseStart(phase);
    DropSupplies(phase);
    co_await CoSpawnPhase(index);
    if (m_Rules.WaitsForLastDeath)
        co_await Until([this] { return Kills() >= m_Spawned; });
}

void KillCountMode::HandleNewcomerDead(bool isSpecial)
{
    ArenaMode::HandleNewcomerDead(isSpecial);
    DisplayNotices::Instance().SetObjectiveText(ObjectiveTextType::EnemyLeft, m_TotalKillToClear - Kills());
    if (Kills() >= m_TotalKillToClear)
        GameClear();
}

void KillCountMode::DropSupplies(const ArenaPhase& phase)
{
    int sure = phase.SureAmmoBoxes;
    for (const int boxes : phase.AmmoDrops)
        CreateAmmoSupplyBox(GetSupplyCountBasedOnGameLength(boxes * m_Rules.AmmoBoxFactor) + std::exchange(sure, 0));
    auto weapons = phase.weapons;
    const auto own = EquipmentHelper::GetPerkWeapons(PlayerKit::Own().Perk.perkType);
    weapons.insert(weapons.end(), own.begin(), own.end());
    for (int i = GetSupplyCountBasedOnGameLength(phase.WeaponBoxes); i > 0; --i)
        Fill(CreateMasterSupplyBox(), weapons);
}

/// One of these comes out of it, ready for use: the first more often than the others.
void KillCountMode::Fill(Item::ItemBox& box, const std::vector<Equipment>& weapons)
{
    box.m_ItemDropInfoList.clear();
    for (const auto weapon : weapons)
        box.m_ItemDropInfoList.push_back({InGamePoolManager::Instance().GetWeaponPoolName(weapon), 100 / static_cast<int>(weapons.size())});
    box.OnItemDropped().Add([](SceneObject& item) { FitOut(*item.Get<Weapon::WeaponBase>()); });
}

void KillCountMode::SyncNextPhase()
{
    DisplayNotices::Instance().ShowNotifier(ColorUtil::HexToColor(NextPhaseColor), LanguageManager::Data().game.nextPhase, NoticeSeconds,
                                            false);
    AudioManager::PlaySoundOneShot(Sound("NextPhaseSound"));
}
}
