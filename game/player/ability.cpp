#include "game/player/ability.h"

#include "engine/core/text_format.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"

namespace Korvane::Ability {
namespace {
using Texts = decltype(I18N::LanguageScheme::abilityView);
using enum AbilityType;

struct Row {
    AbilityType Type;
    std::string Texts::*Name;
    std::string Texts::*Description;
    float Number;    // in the description, if that has a place for it
    int Cost;
};
constexpr float Percent = 100;
constexpr Row Rows[] = {
    {ExtraAmmo, &Texts::extraAmmo, &Texts::extraAmmoDescription, GameSettings::AbilityExtraAmmoBonusValue * Percent, 10},
    {HeavyResponse, &Texts::heavyResponse, &Texts::heavyResponseDescription, 0, 25},
    {BarrelsOFun, &Texts::barrelsOFun, &Texts::barrelsOFunDescription, GameSettings::AbilityBarrelsOFunBonusValue * Percent, 50},
    {TakeCover, &Texts::takeCover, &Texts::takeCoverDescription, GameSettings::AbilityTakeCoverBonusValue * Percent, 75},
    {BackupPlan, &Texts::backupPlan, &Texts::backupPlanDescription, GameSettings::AbilityBackupPlanBonusValue, 100},
    {ReactiveArmor, &Texts::reactiveArmor, &Texts::reactiveArmorDescription, 0, 100},
    {DelayedResponse, &Texts::DelayedResponse, &Texts::DelayedResponseDescription, GameSettings::AbilityDelayedResponseBonusValue, 100},
    {ExplosivePouch, &Texts::explosivePouch, &Texts::explosivePouchDescription, GameSettings::AbilityExplosivePouchExtraGrenades, 125},
    {MedicalPouch, &Texts::medicalPouch, &Texts::medicalPouchDescription, GameSettings::AbilityMedicalPouchExtraHealItems * Percent, 125},
    {Veteran, &Texts::veteran, &Texts::veteranDescription, GameSettings::AbilityVeteranBonusValue * Percent, 200},
};

/// Helps that would change nothing in these modes.
struct Exclusion {
    std::vector<GameMode> Modes;
    std::vector<AbilityType> Abilities;
};
const std::vector<Exclusion>& Exclusions()
{
    using enum GameMode;
    static const std::vector<Exclusion> exclusions = {
        {{Bodycount, GunGame, Onslaught, Termination, TrainAssault, TotallyRandomMess, EliteBodycount, KillingField}, {DelayedResponse}},
        {{ZombieInvasion, ZombieGunGame, WaveDefense, TrainAssaultZ, WaveDefenseZ, PilotRescue, PilotRescueZ}, {HeavyResponse, DelayedResponse}},
        {{FrontLine, FrontLineZ, ArmoredStrike, Siege, SiegeZ, Stronghold}, {HeavyResponse, TakeCover, BarrelsOFun, DelayedResponse}},
        {{BaseInfiltration, Assassination, Sabotage, SearchAndDestroy}, {HeavyResponse, TakeCover, BarrelsOFun}},
        {{Overlord, Pursuit, VIPEscort, ZombieStreet, Extermination, UrbanDefenseZ}, {HeavyResponse, BarrelsOFun, DelayedResponse}},
        {{PublicEnemy, PublicTermination},
         {ExtraAmmo, HeavyResponse, BarrelsOFun, TakeCover, BackupPlan, ReactiveArmor, DelayedResponse, ExplosivePouch, MedicalPouch}},
    };
    return exclusions;
}

bool IsExcluded(AbilityType ability, GameMode mode)
{
    return std::ranges::any_of(Exclusions(), [&](const Exclusion& exclusion) {
        return std::ranges::count(exclusion.Modes, mode) > 0 && std::ranges::count(exclusion.Abilities, ability) > 0;
    });
}
}

std::vector<AbilityGroup> CreateAbilityTable(GameMode mode)
{
    const auto& texts = LanguageManager::Data().abilityView;
    std::vector<AbilityGroup> table;
    for (const auto& row : Rows) {
        if (!IsExcluded(row.Type, mode))
            table.push_back({row.Type, texts.*row.Name, FormatText(texts.*row.Description, std::floor(row.Number)),
                             SpriteManager::Instance().GetAbilityIcon(row.Type), row.Cost});
    }
    return table;
}
}
