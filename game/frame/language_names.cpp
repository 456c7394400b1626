// The names of perks, modes and the like in the player's language.

#include "game/frame/language_manager.h"

#include "engine/core/enum_name.h"
#include "engine/core/text_format.h"
#include "game/frame/game_settings.h"
#include "game/frame/mode_table.h"
#include "game/frame/platform_settings.h"
#include "game/kinds/modes.h"

using namespace Korvane;

namespace {
using Texts = I18N::LanguageScheme;
using PerkTexts = decltype(Texts::perk);
using DifficultyTexts = decltype(Texts::difficulty);
using AccountTexts = decltype(decltype(Texts::Platform)::Authenticator);
using PrivilegeTexts = decltype(Texts::Privilege);

// Each list follows its enumeration.

constexpr std::string PerkTexts::* PerkNames[] = {
    &PerkTexts::gunslinger, &PerkTexts::juggernaut, &PerkTexts::rifleman, &PerkTexts::shotgunner, &PerkTexts::assaultRecon,
    &PerkTexts::machineGunner, &PerkTexts::specialist, &PerkTexts::demolition, &PerkTexts::marksman, &PerkTexts::combatSniper,
    &PerkTexts::pyromaniac, &PerkTexts::Technician, &PerkTexts::Infiltrator, &PerkTexts::FieldMedic, &PerkTexts::Support,
    &PerkTexts::CQCSpecialist, &PerkTexts::Shield, &PerkTexts::Corpsman, &PerkTexts::FieldOfficer, &PerkTexts::Grenadier,
    &PerkTexts::Tactician, &PerkTexts::HeavyWeapon};
static_assert(std::size(PerkNames) == EnumCount<PerkType>(), "each perk needs its name");

constexpr std::string DifficultyTexts::* DifficultyNames[] = {
    &DifficultyTexts::easy, &DifficultyTexts::normal, &DifficultyTexts::hard, &DifficultyTexts::extreme, &DifficultyTexts::nightmare,
    &DifficultyTexts::UltraNightmare, &DifficultyTexts::HellsHighway};

constexpr std::string AccountTexts::* AccountNames[] = {&AccountTexts::TeamBrevantisGames, &AccountTexts::GooglePlayGames,
                                                        &AccountTexts::AppleGameCenter};

/// What a perk can do at its best: its name, its description, and the numbers in that.
struct Privilege {
    std::string PrivilegeTexts::* Name;
    std::string PrivilegeTexts::* Description;
    std::vector<float> Numbers;
};

float Percent(float share) { return std::floor(share * 100); }

const std::vector<Privilege>& Privileges()
{
    using namespace GameSettings;
    using T = PrivilegeTexts;
    static const std::vector<Privilege> privileges = {
        {&T::StoppingPower, &T::GunslingerPrivilegeDescription,
         {Percent(PrivilegeGunslingerDamageBonus), PrivilegeGunslingerPenetrationBonus, Percent(PrivilegeGunslingerPenetrationDamageBonus)}},
        {&T::AdvancedArmor, &T::JuggernautPrivilegeDescription,
         {Percent(PrivilegeJuggernautHealthBonus), Percent(PrivilegeJuggernautArmorBonus), PrivilegeJuggernautDamageIgnoreChance}},
        {&T::DuplexRounds, &T::RiflemanPrivilegeDescription, {PrivilegeRiflemanDuplexChance}},
        {&T::Devastator, &T::ShotgunnerPrivilegeDescription,
         {PrivilegeShotgunnerHealthBonus, Percent(PrivilegeShotgunnerCloseDistanceDamageBonus),
          Percent(PrivilegeShotgunnerObstacleVehicleDamageBonus)}},
        {&T::ArmorPiercingRounds, &T::AssaultReconPrivilegeDescription, {Percent(PrivilegeAssaultReconDamageBonus)}},
        {&T::Overheat, &T::MachineGunnerPrivilegeDescription, {PrivilegeMachineGunnerMaxGauge}},
        {&T::JackOfAllTrades, &T::SpecialistPrivilegeDescription,
         {Percent(PrivilegeSpecialistDamageBonus), PrivilegeSpecialistPenetrationBonus, Percent(PrivilegeSpecialistPenetrationDamageBonus)}},
        {&T::MadBomber, &T::DemolitionPrivilegeDescription,
         {PrivilegeDemolitionPenetrationBonus, Percent(PrivilegeDemolitionPenetrationDamageBonus),
          Percent(PrivilegeDemolitionReloadSpeedBonus)}},
        {&T::BleedingEdge, &T::MarksmanPrivilegeDescription, {Percent(PrivilegeMarksmanDamageBonus)}},
        {&T::FastAction, &T::CombatSniperPrivilegeDescription, {Percent(PrivilegeCombatSniperFireRateBonus)}},
        {&T::Inferno, &T::PyromaniacPrivilegeDescription,
         {Percent(PrivilegePyromaniacBurningDamageBonus), PrivilegePyromaniacFlameExplosionChance}},
        {&T::PartnersInWar, &T::TechnicianPrivilegeDescription,
         {Percent(PrivilegeTechnicianSentryRedeployTimeBonus), PrivilegeTechnicianHealthHealOnSentryDead,
          PrivilegeTechnicianArmorRepairOnSentryDead}},
        {&T::Hitman, &T::InfiltratorPrivilegeDescription, {}},
        {&T::Overheal, &T::FieldMedicPrivilegeDescription, {Percent(PrivilegeFieldMedicOverhealRate), 1}},
        {&T::AdvancedResupplyPackage, &T::SupportPrivilegeDescription, {Percent(PrivilegeSupportAmmoResupplyBonus)}},
        {&T::HardToKill, &T::CQCSpecialistPrivilegeDescription, {PrivilegeCQCSpecialistHealBonusValue}},
        {&T::TacticalTitaniumShield, &T::ShieldPrivilegeDescription,
         std::vector<float>(3, Percent(PrivilegeShieldResistanceValue))},    // shots, explosions, flames
        {&T::MetabolicCombatBooster, &T::CorpsmanPrivilegeDescription,
         {Percent(PrivilegeCorpsmanDamageBoostValue), PrivilegeCorpsmanPenetrationBoostValue,
          Percent(PrivilegeCorpsmanDamageResistanceBoostValue), PrivilegeCorpsmanBoostTime}},
        {&T::FireTeam, &T::FieldOfficerPrivilegeDescription, {}},
        {&T::Shockwave, &T::GrenadierPrivilegeDescription, {}},
        {&T::DrillSergeant, &T::TacticianPrivilegeDescription,
         {Percent(PrivilegeTacticianGlobalDamageResistanceBonusValue), Percent(PrivilegeTacticianExtraEXPBonusValue)}},
        {&T::DoubleTrouble, &T::HeavyWeaponPrivilegeDescription, {}},
    };
    return privileges;
}

template <class List>
auto& ForPerk(PerkType perk, const List& list)
{
    const auto place = static_cast<size_t>(perk);
    if (place >= std::size(list))
        throw Error("Invalid Perk Type: " + EnumName(perk));
    return list[place];
}

template <class Record, class Value, size_t Count>
std::string NameOrUnknown(const Record& texts, std::string Record::* const (&names)[Count], const char* kind, Value value)
{
    const auto place = static_cast<size_t>(value);
    if (place < Count && names[place])
        return texts.*names[place];
    Log::Warning(std::string("Invalid ") + kind + ": " + EnumName(value));
    return "Unknown";
}
}

const std::string& LanguageManager::GetPerkName(PerkType perk) { return Data().perk.*ForPerk(perk, PerkNames); }

std::string LanguageManager::GetGameModeName(GameMode mode)
{
    const auto* facts = FindFacts(mode);
    if (facts && mode != GameMode::ShootingRange)    // nothing is won or lost there
        return *facts->Name;
    Log::Warning("Invalid Game Mode: " + EnumName(mode));
    return "Unknown";
}

std::string LanguageManager::GetDifficultyName(Difficulty difficulty)
{
    return NameOrUnknown(Data().difficulty, DifficultyNames, "Difficulty", difficulty);
}

std::string LanguageManager::GetAuthenticatorName(PlatformAuthenticator authenticator)
{
    return NameOrUnknown(Data().Platform.Authenticator, AccountNames, "Authenticator", authenticator);
}

const std::string& LanguageManager::GetPrivilegedSkillName(PerkType perk) { return Data().Privilege.*ForPerk(perk, Privileges()).Name; }

std::string LanguageManager::GetPrivilegedSkillText(PerkType perk)
{
    const auto& privilege = ForPerk(perk, Privileges());
    std::vector<std::string> numbers;
    for (const float number : privilege.Numbers)
        numbers.push_back(NumberText(number));
    return FormatText(Data().Privilege.*privilege.Description, numbers);
}

std::string LanguageManager::GetItemText(std::string_view key)
{
    constexpr std::string_view Record = "equipment.";
    if (!key.starts_with(Record))
        return Data().equipmentView.none;    // what stands for no item
    const auto& texts = Data().equipment;
    const auto text = texts.find(key.substr(Record.size()));
    return text == texts.end() ? "" : text->second;
}
