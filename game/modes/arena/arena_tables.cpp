#include "game/modes/arena/arena_tables.h"

#include "engine/core/assets.h"
#include "engine/core/sheet.h"
#include "game/frame/global_data.h"
#include "game/frame/utils.h"
#include "game/kinds/items.h"

namespace Korvane {
namespace {
Sheet ReadSheet(const std::string& file) { return Sheet(file, Assets::ReadText("modes/" + file).value_or("")); }

/// Replaces values with which the match couldn't go on. They come from mistakes in the table.
void ReplaceUnusableValues(const SheetRow& row, ArenaPhase& phase)
{
    phase.spawnCount = std::max(1, phase.spawnCount);    // units in the whole phase
    phase.maxSpawn = std::max(1, phase.maxSpawn);        // units alive at once
    // Zombies have no weapons, so their cell is empty on purpose. In a row with too few cells, the weapons were forgotten.
    const bool areZombies = row.IsEmpty("weapons") && row.IsComplete();
    if (phase.weapons.empty() && !areZombies)
        phase.weapons = {Equipment::Weapon_Glock17};
}
}

std::vector<ArenaPhase> ArenaPhase::AllOf(GameMode mode)
{
    std::vector<ArenaPhase> phases;
    const auto sheet = ReadSheet("arena_phases.csv");
    for (size_t i = 0; i < sheet.RowCount(); ++i) {
        const SheetRow row(sheet, i);
        const bool isForMode = std::ranges::count(row.List<GameMode>("Modes"), mode) > 0;
        if (!isForMode)
            continue;
        auto& phase = phases.emplace_back();
        phase.weapons = row.List<Equipment>("weapons");
        phase.spawnCount = row.Get<int>("spawnCount");    // units in the whole phase
        phase.enemyHP = row.Get<float>("enemyHP");
        phase.enemyAP = row.Get<float>("enemyAP");
        phase.armorChance = row.Get<int>("armorChance");
        phase.enemySpeed = row.Get<float>("enemySpeed");
        phase.respawnTime = row.Get<float>("respawnTime");
        phase.maxSpawn = row.Get<int>("maxSpawn");    // units alive at once
        phase.initialDelay = row.Get<float>("initialDelay");
        phase.AmmoDrops = row.List<int>("AmmoDrops");           // boxes: one number for each supply helicopter
        phase.SureAmmoBoxes = row.Get<int>("SureAmmoBoxes");    // unlike `AmmoDrops`, not fewer in short matches
        phase.WeaponBoxes = row.Get<int>("WeaponBoxes");
        ReplaceUnusableValues(row, phase);
    }
    return phases;
}

std::vector<PhaseSpecialUnitDesign> GetSpecialUnits(GameMode mode)
{
    std::vector<PhaseSpecialUnitDesign> units;
    const auto sheet = ReadSheet("special_units.csv");
    for (size_t i = 0; i < sheet.RowCount(); ++i) {
        const SheetRow row(sheet, i);
        // Each mode has a column with the first phase in which the unit may appear. If the mode doesn't have the unit, the cell is empty.
        const std::string modeColumn = EnumName(mode);
        const bool isForMode = !row.IsEmpty(modeColumn);
        const bool isTooEasy = !row.IsEmpty("Easiest") && GlobalData::Difficulty < row.Get<Difficulty>("Easiest");
        const bool isTooHard = !row.IsEmpty("Hardest") && GlobalData::Difficulty > row.Get<Difficulty>("Hardest");
        if (!isForMode || isTooEasy || isTooHard)
            continue;
        auto& unit = units.emplace_back();
        unit.Name = row.Get<std::string>("Name");
        unit.Rank = row.Get<BossRank>("Boss");
        unit.HP = row.Get<float>("HP");
        unit.AP = row.Get<float>("AP");
        unit.MoveSpeed = row.Get<float>("MoveSpeed");
        unit.Weapons = row.List<Equipment>("Weapons");
        unit.UnitColor = ColorUtil::HexToColor(row.Get<std::string>("UnitColor"));
        unit.HeadGear = row.Get<Equipment>("HeadGear");
        unit.BackGear = row.Get<Equipment>("BackGear");
        if (!row.IsEmpty("UnitScale"))
            unit.UnitScale = row.Get<float>("UnitScale");
        unit.SpawnPhase = row.Get<int>(modeColumn);
    }
    return units;
}
}
