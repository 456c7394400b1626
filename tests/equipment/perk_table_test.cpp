#include "content/scenes/managers.h"
#include "engine/core/text_format.h"
#include "game/equipment/item_drawings.h"
#include "game/equipment/perk_table.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/language_manager.h"
#include "tests/frame/frame_test.h"

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

using namespace Korvane;

namespace {
const SceneContent Managers("PerkTableTest", [](SceneBuilder& scene) { AddManagers(scene); });

class PerkTableTest : public FrameTest {
protected:
    PerkTableTest() : FrameTest("PerkTableTest") {}
};

/// How the pages say it. What stands here must be told so by the page of each perk that has it.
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
    case PerkStat::Meds: return "+{0}% heal items";
    case PerkStat::Grenades: return "+{0} grenades";
    case PerkStat::Dodge: return "+{0}% dodge";
    case PerkStat::Shield: return "+{0}% shield protection";
    case PerkStat::HurtsLeaping: return "-{0}% damage taken while leaping";
    case PerkStat::HurtsStanding: return "-{0}% damage taken while standing still";
    case PerkStat::FlameHurts: return "-{0}% damage taken from flames";
    case PerkStat::WorstHit: return "No hit costs you more than {0} health";
    default: return "";    // each page in words of its own
    }
}

/// Where a text has one number for several things.
struct SaidTogether {
    PerkType Perk;
    PerkStat Told, AsWell;
    float Times = 1;    // a hundredth in one is a point in the other
};
constexpr SaidTogether Together[] = {
    {PerkType::Juggernaut, PerkStat::Health, PerkStat::MaxArmor},
    {PerkType::Specialist, PerkStat::Health, PerkStat::Armor},
    {PerkType::Corpsman, PerkStat::Damage, PerkStat::ReloadTime},
    {PerkType::Corpsman, PerkStat::Damage, PerkStat::StoppingPower, 100},
    {PerkType::CQCSpecialist, PerkStat::KillHeals, PerkStat::KillRepairs},
};

/// What the game's code asks perks for, and what it asks their privileges: by the call in which the name stands.
struct Questions {
    std::set<std::string> ToPerks, ToPrivileges;
};
Questions ReadQuestions()
{
    Questions questions;
    const std::regex question(R"re((\w+)\((?:[^()]|\([^()]*\))*?PerkStat::(\w+))re");    // "OfPrivilege(PerkStat::Damage"
    for (const auto& file : std::filesystem::recursive_directory_iterator(std::filesystem::path(KORVANE_SOURCE) / "game")) {
        std::ifstream text(file.path());
        for (std::string line; std::getline(text, line);) {
            if (line.find("PerkStat::") == line.npos)
                continue;
            for (std::sregex_iterator at(line.begin(), line.end(), question), end; at != end; ++at) {
                const bool isPrivilege = at->str(1).find("rivilege") != std::string::npos;
                (isPrivilege ? questions.ToPrivileges : questions.ToPerks).insert(at->str(2));
            }
        }
    }
    return questions;
}
}

/// The page takes its numbers in the order of the rows: a row in the wrong place would promise something else.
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
        EXPECT_EQ(texts.find('{'), texts.npos) << "has fewer rows than places in its texts:\n" << texts;

        std::vector<PerkStat> told;
        for (const auto& effect : entry->Effects) {
            if (std::ranges::count(told, effect.Stat) == 0)
                told.push_back(effect.Stat);
        }
        const auto numbers = PerkNumbers(perk);
        ASSERT_EQ(numbers.size(), told.size());
        for (size_t i = 0; i < told.size(); ++i) {
            const auto phrase = FormatText(PhraseOf(told[i]), numbers[i]);
            const bool isAside = std::ranges::any_of(Together, [&](const auto& row) { return row.Perk == type && row.AsWell == told[i]; });
            if (!isAside)
                EXPECT_NE(page.find(phrase), page.npos) << "lacks \"" << phrase << "\"\n" << page;
        }
    }
}

TEST_F(PerkTableTest, WhatIsSaidInOneNumberIsOneNumber)
{
    for (const auto& [perk, told, asWell, times] : Together) {
        const auto change = [type = perk](PerkStat stat) { return std::abs(PerkChange({type, 1}, stat) + PrivilegeChange(type, stat)); };
        EXPECT_FLOAT_EQ(change(told) * times, change(asWell)) << EnumName(perk);
    }
}

/// A number that nobody asks for would be a promise of the shop alone.
TEST(PerkTable, TheFightAsksForEachNumber)
{
    const auto questions = ReadQuestions();
    for (const auto type : EnumValues<PerkType>()) {
        for (const auto& effect : FindPerk(type)->Effects)
            EXPECT_TRUE(questions.ToPerks.contains(EnumName(effect.Stat)))
                << EnumName(type) << " has " << EnumName(effect.Stat) << " for nothing";
        for (const auto& effect : FindPerk(type)->Privilege)
            EXPECT_TRUE(questions.ToPrivileges.contains(EnumName(effect.Stat)))
                << EnumName(type) << "'s privilege has " << EnumName(effect.Stat) << " for nothing";
    }
}
