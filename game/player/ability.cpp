#include "game/player/ability.h"

#include "engine/core/text_format.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/mode_table.h"

namespace Korvane::Ability {
namespace {
using Texts = decltype(I18N::LanguageScheme::abilityView);
using enum AbilityType;

struct Row {
    AbilityType Type;
    std::string Texts::* Name;
    std::string Texts::* Description;
    float NumberInDescription;    // fills the placeholder of the description, if it has one
    int Cost;
};
constexpr float Percent(float share) { return share * 100; }
// The cheapest first.
constexpr Row Rows[] = {
    {ExtraAmmo, &Texts::extraAmmo, &Texts::extraAmmoDescription, Percent(GameSettings::AbilityExtraAmmoBonusValue), 10},
    {HeavyResponse, &Texts::heavyResponse, &Texts::heavyResponseDescription, 0, 25},
    {BarrelsOFun, &Texts::barrelsOFun, &Texts::barrelsOFunDescription, Percent(GameSettings::AbilityBarrelsOFunBonusValue), 50},
    {TakeCover, &Texts::takeCover, &Texts::takeCoverDescription, Percent(GameSettings::AbilityTakeCoverBonusValue), 75},
    {BackupPlan, &Texts::backupPlan, &Texts::backupPlanDescription, GameSettings::AbilityBackupPlanBonusValue, 100},
    {ReactiveArmor, &Texts::reactiveArmor, &Texts::reactiveArmorDescription, 0, 100},
    {DelayedResponse, &Texts::DelayedResponse, &Texts::DelayedResponseDescription, GameSettings::AbilityDelayedResponseBonusValue, 100},
    {ExplosivePouch, &Texts::explosivePouch, &Texts::explosivePouchDescription, GameSettings::AbilityExplosivePouchExtraGrenades, 125},
    {MedicalPouch, &Texts::medicalPouch, &Texts::medicalPouchDescription, Percent(GameSettings::AbilityMedicalPouchExtraHealItems), 125},
    {Veteran, &Texts::veteran, &Texts::veteranDescription, Percent(GameSettings::AbilityVeteranBonusValue), 200},
};
}

/// Returns the abilities that have an effect in this mode, in the order of `Rows`.
std::vector<AbilityGroup> CreateAbilityTable(GameMode mode)
{
    const auto& texts = LanguageManager::Data().abilityView;
    const auto* modeFacts = FindModeFacts(mode);
    std::vector<AbilityGroup> table;
    for (const auto& row : Rows) {
        const bool isUseless = modeFacts && modeFacts->UselessAbilities.Has(row.Type);
        if (isUseless)
            continue;
        // `row.Name` and `row.Description` say which of the texts belong to this ability.
        const std::string& name = texts.*(row.Name);
        const std::string& descriptionFormat = texts.*(row.Description);
        const std::string description = FormatText(descriptionFormat, row.NumberInDescription);
        table.push_back({row.Type, name, description, SpriteManager::GetAbilityIcon(row.Type), row.Cost});
    }
    return table;
}
}
