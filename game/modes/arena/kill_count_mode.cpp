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
#include "game/weapons/weapon_base.h"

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
    const int enemiesLeft = m_TotalKillToClear - Kills();    // on a machine that loads slowly, some may be dead already
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::EnemyLeft, enemiesLeft);
    ArenaMode::OnGameStart();    // starts `CoRunMatch` on the master
}

Routine KillCountMode::CoRunMatch()
{
    for (int i = 0; i < static_cast<int>(m_Phases.size()); ++i)
        co_await CoPlayPhase(i);
}

/// Drops the supplies of a phase and spawns its enemies. In some modes, also waits until all enemies are dead.
Routine KillCountMode::CoPlayPhase(int index)
{
    const auto& phase = m_Phases[static_cast<size_t>(index)];
    if (GlobalData::GameSpawnSpeed == GameSpawnSpeed::Normal)    // the higher speeds skip the delay
        co_await Seconds(phase.initialDelay);
    if (index > 0 && m_Rules.WaitsForLastDeath)
        Send("SyncNextPhase", To::All);    // shows a notice; in other modes, the phases overlap
    OnPhaseStart(phase);
    DropSupplies(phase);
    co_await CoSpawnPhase(index);
    const auto areAllDead = [this] { return Kills() >= m_Spawned; };    // both numbers are for the whole match
    if (m_Rules.WaitsForLastDeath)
        co_await Until(areAllDead);
}

void KillCountMode::HandleUnitDead(bool isSpecial)
{
    ArenaMode::HandleUnitDead(isSpecial);    // gives the reward, and counts the kill in `Kills()`
    DisplayNotices::Instance().SetObjectiveText(ObjectiveTextType::EnemyLeft, m_TotalKillToClear - Kills());
    if (Kills() >= m_TotalKillToClear)
        GameClear();
}

/// Drops ammo boxes for each player, and boxes with weapons that all players share.
void KillCountMode::DropSupplies(const ArenaPhase& phase)
{
    int guaranteedBoxes = phase.SureAmmoBoxes;    // don't depend on the length of the match
    for (const int boxes : phase.AmmoDrops) {     // one number for each supply helicopter
        const int boxesForEachPlayer = GetSupplyCountBasedOnGameLength(boxes * m_Rules.AmmoBoxFactor) + guaranteedBoxes;
        CreateAmmoSupplyBox(boxesForEachPlayer);
        guaranteedBoxes = 0;    // only the first helicopter brings them
    }
    // The weapon boxes contain the weapons of the enemies, and those that belong to the perk of the master's player.
    auto weapons = phase.weapons;
    const auto perkWeapons = EquipmentHelper::GetPerkWeapons(PlayerKit::OfLocalPlayer().Perk.perkType);
    weapons.insert(weapons.end(), perkWeapons.begin(), perkWeapons.end());
    const int weaponBoxes = GetSupplyCountBasedOnGameLength(phase.WeaponBoxes);
    for (int i = 0; i < weaponBoxes; ++i) {
        auto& sharedBox = CreateMasterSupplyBox();
        FillWithWeapon(sharedBox, weapons);
    }
}

/// Makes the new box drop one of these weapons at random, with random attachments.
void KillCountMode::FillWithWeapon(Item::ItemBox& newBox, const std::vector<Equipment>& candidates)
{
    // The box tries one weapon after the other, each with this chance. If it takes none of them, it drops the first.
    const int chanceInPercent = 100 / static_cast<int>(candidates.size());
    newBox.m_ItemDropInfoList.clear();
    for (const auto weapon : candidates)
        newBox.m_ItemDropInfoList.push_back({InGamePoolManager::Instance().GetWeaponPoolName(weapon), chanceInPercent});
    newBox.OnItemDropped().Add([](SceneObject& item) {
        auto& weapon = *item.Get<Weapon::WeaponBase>();
        weapon.Initialize();
        weapon.SetRandomAttachments();
        weapon.SyncAttachments();
    });
}

void KillCountMode::SyncNextPhase()
{
    DisplayNotices::Instance().ShowNotifier(ColorUtil::HexToColor(NextPhaseColor), LanguageManager::Data().game.nextPhase, NoticeSeconds,
                                            DisplayNotices::InGameTime);
    AudioManager::PlaySoundOneShot(Sound("NextPhaseSound"));
}
}
