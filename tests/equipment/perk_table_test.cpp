#include "content/scenes/managers.h"
#include "engine/core/text_format.h"
#include "game/equipment/item_drawings.h"
#include "game/equipment/perk_table.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/language_manager.h"
#include "tests/frame/frame_test.h"

#include <filesystem>
#include <fstream>
#include <set>

using namespace Korvane;

namespace {
const SceneContent Managers("PerkTableTest", [](SceneBuilder& scene) { AddManagers(scene); });

class PerkTableTest : public FrameTest {
protected:
    PerkTableTest() : FrameTest("PerkTableTest") {}
};

/// Returns the phrase with which perk pages describe this number. The page of each perk that has the number must contain the phrase.
std::string_view PhraseOf(PerkStat stat)
{
    switch (stat) {
    case PerkStat::Damage: return "+{0}% damage";
    case PerkStat::ReloadTime: return "-{0}% reload time";
    case PerkStat::FireRate: return "+{0}% fire rate";
    case PerkStat::Spread: return "+{0}% accuracy";
    case PerkStat::Range: return "+{0}% range";
    case PerkStat::Penetration: return "+{0} penetration";
    case PerkStat::PenetrationDamage: return "+{0}% penetration damage";
    case PerkStat::StoppingPower: return "+{0} stopping power";
    case PerkStat::PickupAmmo: return "+{0}% ammo from pickups";
    case PerkStat::BurningDamage: return "+{0}% burning damage";
    case PerkStat::MoveSpeed: return "{0}% movement speed";
    case PerkStat::Healing: return "+{0}% healing";
    case PerkStat::HealthRegeneration: return "+{0} health per second";
    case PerkStat::Armor: return "+{0} armor";
    case PerkStat::ExtraHealingItems: return "+{0}% healing items";
    case PerkStat::Grenades: return "+{0} grenades";
    case PerkStat::Dodge: return "+{0}% dodge";
    case PerkStat::Shield: return "+{0}% shield protection";
    case PerkStat::DamageTakenLeaping: return "-{0}% damage taken while leaping";
    case PerkStat::DamageTakenStanding: return "-{0}% damage taken while standing still";
    case PerkStat::FlameDamageTaken: return "-{0}% damage taken from flames";
    case PerkStat::MaxDamagePerHit: return "No hit costs you more than {0} health";
    default: return "";    // each page describes the others in its own words
    }
}

/// Two numbers of a perk that its page shows as one.
struct SharedNumber {
    PerkType Perk;
    PerkStat ShownStat, OtherStat;
    float Times = 1;    // the other number is this many times as large: 100 if one is a share and the other counts in points
};
constexpr SharedNumber SharedNumbers[] = {
    {PerkType::Juggernaut, PerkStat::Health, PerkStat::MaxArmor},
    {PerkType::Specialist, PerkStat::Health, PerkStat::Armor},
    {PerkType::Corpsman, PerkStat::Damage, PerkStat::ReloadTime},
    {PerkType::Corpsman, PerkStat::Damage, PerkStat::StoppingPower, 100},
    {PerkType::CQCSpecialist, PerkStat::HealthPerKill, PerkStat::ArmorPerKill},
};

/// The numbers in the perk table that the game's code reads from perks and from privileges.
struct UsedStats {
    std::set<std::string> FromPerks, FromPrivileges;
};
bool IsInName(char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; }

/// Returns the name of the function in whose argument list `at` lies: "OfPrivilege" in "kit.OfPrivilege(PerkStat::Damage".
std::string CallAround(const std::string& code, size_t at)
{
    int open = 0;
    while (at > 0 && open < 1) {
        --at;
        open += (code[at] == '(') - (code[at] == ')');
        if (code[at] == ';')
            return "";
    }
    size_t begin = at;
    while (begin > 0 && IsInName(code[begin - 1]))
        --begin;
    return code.substr(begin, at - begin);
}

UsedStats ReadUsedStats()
{
    constexpr std::string_view Enumeration = "PerkStat::";
    UsedStats usedStats;
    for (const auto& file : std::filesystem::recursive_directory_iterator(std::filesystem::path(KORVANE_SOURCE) / "game")) {
        std::ifstream text(file.path());
        std::string code;
        for (std::string line; std::getline(text, line);)
            code += line.substr(0, line.find("//")) + "\n";
        for (size_t at = code.find(Enumeration); at != code.npos; at = code.find(Enumeration, at + 1)) {
            const auto call = CallAround(code, at);
            size_t begin = at + Enumeration.size(), end = begin;
            while (IsInName(code[end]))
                ++end;
            if (!call.empty())
                (call.find("rivilege") != call.npos ? usedStats.FromPrivileges : usedStats.FromPerks)
                    .insert(code.substr(begin, end - begin));
        }
    }
    return usedStats;
}
}

/// Perk pages insert the numbers in the order of the table's rows: a row in the wrong place would make the page promise something else.
TEST_F(PerkTableTest, EachPageTellsWhatItsPerkDoes)
{
    for (const auto type : EnumValues<PerkType>()) {
        SCOPED_TRACE(EnumName(type));
        const auto* entry = FindPerk(type);
        ASSERT_TRUE(entry) << "has no block in perk_table.cpp";
        EXPECT_TRUE(Drawing::Exists("icons/perks/" + DrawingName(EnumName(type)))) << "has no picture";

        const PerkData perk{.perkType = type, .level = 50};
        const auto page = LanguageManager::GetPerkText(perk);
        const auto texts = page + "\n" + LanguageManager::GetPrivilegedSkillText(type);
        EXPECT_EQ(texts.find('{'), texts.npos) << "has fewer rows than placeholders in its texts:\n" << texts;

        std::vector<PerkStat> told;
        for (const auto& effect : entry->Effects) {
            if (std::ranges::count(told, effect.Stat) == 0)
                told.push_back(effect.Stat);
        }
        const auto numbers = PerkNumbers(perk);
        ASSERT_EQ(numbers.size(), told.size());
        for (size_t i = 0; i < told.size(); ++i) {
            const auto phrase = FormatText(PhraseOf(told[i]), numbers[i]);
            const bool isAside =
                std::ranges::any_of(SharedNumbers, [&](const auto& row) { return row.Perk == type && row.OtherStat == told[i]; });
            if (!isAside)
                EXPECT_NE(page.find(phrase), page.npos) << "lacks \"" << phrase << "\"\n" << page;
        }
    }
}

TEST_F(PerkTableTest, WhatIsSaidInOneNumberIsOneNumber)
{
    for (const auto& [perk, told, asWell, times] : SharedNumbers) {
        const auto change = [type = perk](PerkStat stat) { return std::abs(PerkChange({type, 1}, stat) + PrivilegeChange(type, stat)); };
        EXPECT_FLOAT_EQ(change(told) * times, change(asWell)) << EnumName(perk);
    }
}

/// The shop would promise an effect that doesn't exist if the game's code never read its number.
TEST(PerkTable, TheFightAsksForEachNumber)
{
    const auto usedStats = ReadUsedStats();
    for (const auto type : EnumValues<PerkType>()) {
        for (const auto& effect : FindPerk(type)->Effects)
            EXPECT_TRUE(usedStats.FromPerks.contains(EnumName(effect.Stat)))
                << EnumName(type) << " has " << EnumName(effect.Stat) << " for nothing";
        for (const auto& effect : FindPerk(type)->Privilege)
            EXPECT_TRUE(usedStats.FromPrivileges.contains(EnumName(effect.Stat)))
                << EnumName(type) << "'s privilege has " << EnumName(effect.Stat) << " for nothing";
    }
}
