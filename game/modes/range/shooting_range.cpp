#include "game/modes/range/shooting_range.h"

#include "engine/core/enum_name.h"
#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/interface/scroll_view.h"
#include "engine/physics/layers.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/battle/vfx_generator.h"
#include "game/characters/armor.h"
#include "game/characters/hit_vfx.h"
#include "game/frame/audio_manager.h"
#include "game/frame/escape_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/number_text.h"
#include "game/kinds/items.h"
#include "game/menus/horizontal_selector.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"
#include "game/scenery/resupply_cabinet.h"
#include "game/weapons/weapon_base.h"

#include <limits>

namespace Korvane {
namespace {
using Texts = decltype(I18N::LanguageScheme::ShootingRange);

struct TargetDesign {
    TargetType Type;
    const char* Template;
    float SpaceBetween;    // units
    float HP;
    Color Tint;
    std::string Texts::* Name;
    std::string Texts::* Kind;
};
constexpr Color White{1, 1, 1, 1}, Black{0, 0, 0, 1};
constexpr TargetDesign Designs[] = {
    {TargetType::PracticeTarget, "PracticeTarget", 2.5f, std::numeric_limits<float>::max(), White, &Texts::PracticeTarget,
     &Texts::OrganicType},
    {TargetType::Humanoid, "HumanoidTarget", 2.5f, 100, Black, &Texts::HumanoidTarget, &Texts::OrganicType},
    {TargetType::Obstacle, "ObstacleTarget", 2.5f, 800, White, &Texts::IronBoxTarget, &Texts::ObstacleType},
    {TargetType::Vehicle, "VehicleTarget", 10, 4000, White, &Texts::VehicleTarget, &Texts::VehicleType},
};
const TargetDesign& DesignOf(TargetType type) { return *std::ranges::find(Designs, type, &TargetDesign::Type); }

constexpr size_t MaxHistoryLines = 100;
constexpr float ExplosionSeconds = 0.05f;    // from the explosion of a target until the target disappears

/// Returns the health of a target. The practice target already has the highest `float`: multiplied by the factor of the difficulty, it
/// would become infinite.
float HealthOf(const TargetDesign& design)
{
    constexpr float highestHealth = std::numeric_limits<float>::max();
    return std::min(Scaled::TeamToughness(design.HP), highestHealth);
}

/// On the two highest difficulties, the dummy wears gear that shows how tough it is.
void SetGearByDifficulty(HumanoidCharacterController& dummy)
{
    Equipment hat = Equipment::None, pack = Equipment::None;
    if (GlobalData::Difficulty == Difficulty::UltraNightmare) {
        hat = Equipment::Hat_TacticalHelmet;
    } else if (GlobalData::Difficulty == Difficulty::HellsHighway) {
        hat = Equipment::Hat_HeavyFireTeamHelmet;
        pack = Equipment::Back_HeavyFireTeamBackpack;
    }
    dummy.CosmeticController()->SetGears(hat, pack, Equipment::None);
}

/// Prepares a target that is a soldier: he has full armor and a weapon, but doesn't act.
void PrepareDummy(HumanoidCharacterController& dummy)
{
    dummy.m_Active = false;    // switches the AI off
    dummy.Armor()->Initialize(dummy.Armor()->MaxValue());
    dummy.GenerateWeapon(Equipment::Weapon_Glock17);
    // A dead dummy leaves no weapon on the ground.
    dummy.OnWeaponDropped().Add(&dummy, [](Weapon::WeaponBase& weapon) { weapon.DestroyImmediate(); });
    SetGearByDifficulty(dummy);
}
}

void ShootingRange::OnGameStart()
{
    InitTexts();
    InitUI();
    SpawnTargets();
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::ShootingRange);
}

/// Fills the buttons and the lists with texts in the player's language.
void ShootingRange::InitTexts()
{
    const auto& texts = LanguageManager::Data().ShootingRange;
    m_OpenSetupButton->Caption()->SetText(texts.Setup);
    m_AmmoSupplyButton->Caption()->SetText(texts.Ammo);
    m_ResetMeasurementsButton->Caption()->SetText(texts.Reset);
    m_SetupExitButton->Caption()->SetText(texts.Exit);
    m_SetTargetButton->Caption()->SetText(texts.Target);
    m_SetEnvironmentButton->Caption()->SetText(texts.Environment);
    for (const auto& design : Designs) {
        const auto& choice = m_TargetChoices.at(design.Type);
        const std::string& name = texts.*(design.Name);
        const std::string& kind = texts.*(design.Kind);
        choice.NameText->SetText(FormatText("{0}\n({1})", name, kind));
        choice.UseButton->Caption()->SetText(texts.Use);
    }
    InitDifficultySelector();
}

void ShootingRange::InitDifficultySelector()
{
    const auto& names = LanguageManager::Data().difficulty;
    m_DifficultySelector->LabelText().SetText(names.difficulty);
    const std::pair<const char*, const std::string&> difficulties[] = {{"easy", names.easy},
                                                                       {"normal", names.normal},
                                                                       {"hard", names.hard},
                                                                       {"extreme", names.extreme},
                                                                       {"nightmare", names.nightmare},
                                                                       {"ultraNightmare", names.UltraNightmare},
                                                                       {"hellsHighway", names.HellsHighway}};
    constexpr bool UpdateDisplay = false;    // `SetIndex` updates it
    m_DifficultySelector->RemoveAll();
    for (const auto& [key, name] : difficulties)
        m_DifficultySelector->Add(key, name, UpdateDisplay);
    m_DifficultySelector->SetIndex(static_cast<int>(GlobalData::Difficulty));
}

void ShootingRange::InitUI()
{
    m_SetupUI->SetActive(false);
    const auto isSetupOpen = [this] { return m_SetupUI->IsSelfActive(); };
    const auto closeSetup = [this] {
        AudioManager::PlayCancelSound();
        m_SetupUI->SetActive(false);
    };
    EscapeManager::Register(*this, EscapeOrder::Panel, isSetupOpen, closeSetup);    // the Escape key closes the open panel
    m_SetupExitButton->OnClick().Add(this, closeSetup);
    UpdatePerformanceText();
    m_OpenSetupButton->OnClick().Add(this, [this] { OpenPage(m_TargetContainer); });
    m_SetTargetButton->OnClick().Add(this, [this] { OpenPage(m_TargetContainer); });
    m_SetEnvironmentButton->OnClick().Add(this, [this] { OpenPage(m_EnvironmentContainer); });
    m_AmmoSupplyButton->OnClick().Add(this, &ShootingRange::ResupplyAmmo);
    m_ResetMeasurementsButton->OnClick().Add(this, &ShootingRange::ResetMeasurements);
    for (const auto& [type, choice] : m_TargetChoices)
        choice.UseButton->OnClick().Add(this, [this, chosen = type] { UseTargets(chosen); });
    m_DifficultySelector->OnChanged().Add(this, [this](const std::string&, const std::string&, int index) { SetDifficulty(index); });
}

/// Replaces the targets by those of this type, and closes the setup panel.
void ShootingRange::UseTargets(TargetType type)
{
    m_CurrentTargetType = type;
    ResetMeasurements();    // also replaces the targets
    m_SetupUI->SetActive(false);
}

void ShootingRange::OpenPage(const Ref<SceneObject>& page)
{
    AudioManager::PlayClickSound();
    m_SetupUI->SetActive(true);
    for (const auto& container : {m_TargetContainer, m_EnvironmentContainer})
        container->SetActive(container == page);
}

void ShootingRange::SetDifficulty(int index)
{
    GlobalData::Difficulty = static_cast<Difficulty>(index);
    InGameUIManager::Instance().SetDifficultyText(GlobalData::Difficulty);
    ResetMeasurements();
}

void ShootingRange::SpawnTargets()
{
    for (int i = 0; i < TargetCount; ++i)
        SpawnTarget(i);
}

/// Spawns one target of the chosen type. `index` is its place in the row, counted from the left.
void ShootingRange::SpawnTarget(int index)
{
    const auto& design = DesignOf(m_CurrentTargetType);
    const Vec2 position = m_TargetSpawnPoint->Position() + Vec2{design.SpaceBetween * static_cast<float>(index), 0};
    auto& target = NetworkObjects::Create(design.Template, position);
    target.SetLayer(Layers::Index("Enemy"));
    target.SetName(FormatText("{0} {1}", std::string(design.Template), index + 1));
    const auto character = target.Get<BaseCharacterController>();
    if (character) {
        character->ForceInitialize();    // the next steps need it; by itself, it would only happen in the first frame
        if (auto* dummy = character->As<HumanoidCharacterController>())
            PrepareDummy(*dummy);
    }
    auto& health = *target.Get<Health>();
    health.Initialize(character.Get(), HealthOf(design));
    health.OnHit().Add(this, &ShootingRange::HandleHit);
    health.OnDead().Add(this, &ShootingRange::HandleDead);
    target.Get<HitVFX>()->SetOriginalSpriteColor(design.Tint);
    m_Targets.push_back(health);
}

/// Removes all targets, and the weapons of those that are soldiers.
void ShootingRange::DespawnTargets()
{
    for (const auto& health : m_Targets) {
        health->OnHit().Remove(this, &ShootingRange::HandleHit);
        health->OnDead().Remove(this, &ShootingRange::HandleDead);
        auto* character = health->CharacterController();
        if (character && character->CurrentWeapon())
            character->CurrentWeapon()->DestroyImmediate();
        NetworkObjects::Destroy(health->Object());
    }
    m_Targets.clear();
}

/// Adds a hit to the damage history, and its damage to the total.
void ShootingRange::HandleHit(Health& health, const Weapon::DamageInfo& damageInfo)
{
    const bool isCritical = damageInfo.SpecialDamageType == Weapon::SpecialDamageType::Critical;
    const std::string criticalMark = isCritical ? " <color=#10FF54>[CRIT]</color>" : "";
    const std::string damage = GroupedNumber(static_cast<int64_t>(damageInfo.Damage));
    AddDamageHistory(FormatText("<color=#10FF54>[{0}]:</color> {1} ({2}){3}", std::string(health.Object().Name()), damage,
                                EnumName(damageInfo.DamageType), criticalMark));
    m_AccumulatedDamage += damageInfo.Damage;
    UpdatePerformanceText();
}

/// Takes a destroyed target off the list. A soldier then falls and disappears like all characters. All other targets explode here.
void ShootingRange::HandleDead(Health& health, int, Weapon::DamageType, float)
{
    health.OnHit().Remove(this, &ShootingRange::HandleHit);
    health.OnDead().Remove(this, &ShootingRange::HandleDead);
    std::erase(m_Targets, &health);
    const bool isSoldier = health.CharacterController() != nullptr;
    if (isSoldier)
        return;
    VFXGenerator::Instance().CreateExplosion(health.Object().Position());
    InGamePoolManager::Instance().DestroyFromNetworkAfter(health.Object(), ExplosionSeconds);
}

/// Replaces all targets by new ones, and begins to measure the damage from 0.
void ShootingRange::ResetMeasurements()
{
    DespawnTargets();
    SpawnTargets();
    AudioManager::PlayClickSound();
    m_AccumulatedDamage = 0;
    UpdatePerformanceText();
    ClearDamageHistory();
}

void ShootingRange::UpdatePerformanceText() const
{
    m_PerformanceText->SetText(FormatText("{0}: <color=#10FF54>{1}</color>", LanguageManager::Data().ShootingRange.TotalDamage,
                                          GroupedNumber(static_cast<int64_t>(m_AccumulatedDamage))));
}

/// Adds a line to the list of hits.
void ShootingRange::AddDamageHistory(const std::string& line)
{
    if (m_DamageHistoryTexts.size() == MaxHistoryLines) {
        m_DamageHistoryTexts.front()->Destroy();
        m_DamageHistoryTexts.erase(m_DamageHistoryTexts.begin());
    }
    m_DamageHistoryTexts.push_back(m_CreateHistoryLine(line));
    const auto scrollToNewestLine = [this] {
        constexpr Vec2 lowerEnd{0, 0};
        m_DamageHistoryScrollRect->SetPosition(lowerEnd);
    };
    CallLater(0, scrollToNewestLine);    // in the next frame, when the list has its new size
}

void ShootingRange::ClearDamageHistory()
{
    for (const auto& line : m_DamageHistoryTexts)
        line->Destroy();
    m_DamageHistoryTexts.clear();
}

/// Refills the ammo and the grenades, with the sounds and effects of a `ResupplyCabinet`.
void ShootingRange::ResupplyAmmo()
{
    ResupplyCabinet::PlayResupplySounds();
    auto& player = *PlayerController::Instance();
    for (auto* weapon : player.Weapons())
        weapon->RefillReserve();
    auto& supplies = player.Supplies();
    while (static_cast<int>(supplies.Grenades().size()) < supplies.m_MaxGrenades)
        supplies.AddGrenade(ResupplyCabinet::GetGrenade(player));
    ResupplyCabinet::ShowResupplyEffects();
}
}
