// Templates of the shops on the battlefield, and of the barricades that players buy there.

#include "content/templates/building.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"
#include "game/ai/vehicle_base.h"
#include "game/characters/character_ui.h"
#include "game/characters/hit_vfx.h"
#include "game/kinds/items.h"
#include "game/modes/defense/construction_shops.h"
#include "game/modes/defense/map_expand_shop.h"
#include "game/modes/defense/shop_creator.h"
#include "game/modes/defense/supply_shops.h"
#include "game/modes/defense/weapon_shop.h"
#include "game/modes/stronghold/stronghold_forces.h"
#include "game/modes/stronghold/stronghold_shops.h"
#include "game/scenery/damage_stages.h"

namespace Korvane {
using namespace WaveDefenseShop;

namespace {
using enum Equipment;
using GameTexts = decltype(I18N::LanguageScheme::game);

constexpr float TagSize = 0.26f;    // units
constexpr float TagLift = 1.3f;     // units above the shop's drawing, so that the tag is above the health bars of players who stand there
constexpr int TagDrawLevel = 10;    // in front of smoke and all other effects
constexpr Color TagBackground = Color::Hex(0x18212b, 0.85f);
constexpr Vec2 ShopArea{1.1f, 2};      // units; players in this area can use the shop
constexpr Vec2 FenceSize{0.6f, 12};    // units

/// The weapons that one shop sells, with their prices in defense points. Levels choose a rack by its name.
struct Rack {
    const char* Name;
    std::vector<WeaponShopItem> Weapons;
};
const Rack Racks[] = {
    {"Small arms",
     {{Weapon_M45A1, 30},
      {Weapon_MP443, 50},
      {Weapon_MP412, 50},
      {Weapon_ColtPython, 75},
      {Weapon_MP5, 100},
      {Weapon_SuperShorty, 100},
      {Weapon_DesertEagle, 125},
      {Weapon_Spas12, 125},
      {Weapon_PX4, 150},
      {Weapon_M500, 300}}},
    {"Close quarters",
     {{Weapon_CZ75, 60},
      {Weapon_MP5, 100},
      {Weapon_SuperShorty, 100},
      {Weapon_Mac10, 120},
      {Weapon_Spas12, 125},
      {Weapon_MP7, 150},
      {Weapon_BenelliM4, 150},
      {Weapon_P90, 175},
      {Weapon_PP2000, 225},
      {Weapon_UMP45, 300},
      {Weapon_USAS12, 300},
      {Weapon_KrissVector, 400}}},
    {"Rifles",
     {{Weapon_AKS74U, 200},
      {Weapon_Mini14, 200},
      {Weapon_MK18, 250},
      {Weapon_AK47, 275},
      {Weapon_Famas, 300},
      {Weapon_RFB, 300},
      {Weapon_HK416, 400},
      {Weapon_SL8, 400}}},
    {"Machine guns", {{Weapon_M249, 350}, {Weapon_MG4, 400}, {Weapon_Negev, 600}}},
    {"Hunting rack",
     {{Weapon_M45A1, 30},
      {Weapon_MP412, 50},
      {Weapon_ColtPython, 75},
      {Weapon_SuperShorty, 100},
      {Weapon_MP5, 100},
      {Weapon_Spas12, 125},
      {Weapon_Mini14, 200}}},
    {"Ranger's truck",
     {{Weapon_Mac10, 120},
      {Weapon_BenelliM4, 150},
      {Weapon_P90, 175},
      {Weapon_AKS74U, 200},
      {Weapon_MK18, 250},
      {Weapon_AK47, 275},
      {Weapon_RFB, 300}}},
    {"Office safe",
     {{Weapon_M500, 300}, {Weapon_USAS12, 300}, {Weapon_M249, 350}, {Weapon_KrissVector, 400}, {Weapon_MG4, 400}, {Weapon_Negev, 600}}},
};

const std::vector<WeaponShopItem>& WeaponsOf(const std::string& rack)
{
    const auto found = std::ranges::find(Racks, rack, &Rack::Name);
    if (found == std::end(Racks))
        throw Error("There is no rack of weapons \"" + rack + "\"");
    return found->Weapons;
}

/// Builds a shop: its drawing, the area in which players can use it, and a text above it with the offer and the price. `Kind` is the
/// component that sells the offer; `arguments` go to its constructor.
template <class Kind, class... Args>
Ref<Kind> BuildShop(SceneObject& object, const std::string& picture, Args... arguments)
{
    constexpr int drawLevel = 25;    // in front of the landmarks
    const Drawing drawing("shops/" + picture);
    object.SetLayer(Layers::Index("Zone"));
    object.Add<BoxCollider>(ShopArea, Vec2{0, ShopArea.y / 2}, ColliderKind::Trigger);
    object.AddChild("ShopSprite").Add<Sprite>(drawing, DrawOrder::Scenery, drawLevel);
    auto& tag = object.AddChild("Tag");
    // The text stands above the point "label" of the drawing, or above the whole drawing if it has no such point.
    const Vec2 top = drawing.Point("label").value_or(Vec2{0, drawing.Bounds().Max.y + 0.3f});
    tag.SetLocalPosition(top + Vec2{0, TagLift});
    const auto shop = object.Add<Kind>(arguments...);
    shop->m_Tag = tag.Add<WorldLabel>("", TagSize);
    shop->m_Tag->m_BackgroundColor = TagBackground;
    shop->m_Tag->SetOrder(DrawOrder::Effects, TagDrawLevel);
    tag.Add<StackedLabel>();    // moves up where it would cover another label
    return shop;
}

/// Builds a shop that sells a barricade or a sentry gun. The bought object stands in the place of the shop, and players can repair it.
template <class Kind, class... Args>
Ref<Kind> BuildSite(SceneObject& object, const std::string& picture, Args... arguments)
{
    const auto site = object.Add<BuildingSite>();
    const auto shop = BuildShop<Kind>(object, picture, arguments...);
    site->m_EmptySitePicture = object.Child("ShopSprite");    // shows the empty site; hidden while the bought object stands there
    auto& repairIcon = object.AddChild("RepairIconSprite");
    repairIcon.Add<Sprite>(Drawing("props/repair_sign"), DrawOrder::Effects);
    site->m_RepairIcon = repairIcon;
    return shop;
}

/// Builds a shop that unlocks the next part of the level and then disappears. Until then, its fence stops players.
template <class Kind>
void BuildGate(SceneObject& gate)
{
    BuildShop<Kind>(gate, "expand_gate");
    auto& fence = gate.AddChild("Fence");
    fence.SetLayer(Layers::Index("PlayerStop"));
    fence.Add<BoxCollider>(FenceSize, Vec2{0, FenceSize.y / 2});
}

/// Builds a barricade, whose drawing shows its damage.
void BuildBarricade(SceneObject& barricade)
{
    const Drawing drawing("vehicles/barricade");
    BuildBuilding(barricade, drawing);
    barricade.Add<DamageStages>()->m_Stages = {drawing, Drawing("vehicles/barricade_damaged"), Drawing("vehicles/barricade_broken")};
}

/// Makes `marker` the place of a shop. When the match begins, the master creates the shop there from the template `shop`, and calls `setUp`
/// for it.
void AddCreator(SceneObject& marker, const char* shop, std::function<void(Shop&)> setUp)
{
    const auto creator = marker.Add<ShopCreator>();
    creator->m_ShopName = shop;
    creator->m_SetUp = std::move(setUp);
}

template <class Kind>
Template ShopTemplate(const char* name, const char* picture)
{
    return {name, [picture](SceneObject& o) { BuildShop<Kind>(o, picture); }};
}

const Template Templates[] = {
    ShopTemplate<WaveDefenseAmmoShop>("WaveDefenseAmmoShop", "ammo"),
    ShopTemplate<WaveDefenseHealShop>("WaveDefenseHealShop", "heal"),
    ShopTemplate<WaveDefenseWeaponUpgradeShop>("WaveDefenseWeaponUpgradeShop", "upgrade"),
    {"WaveDefenseWeaponShop",
     [](SceneObject& object, const Properties& properties) {
         BuildShop<WaveDefenseWeaponShop>(object, "weapons")->m_AvailableWeapons = WeaponsOf(properties.Text("rack"));
     }},

    // Shops that the master creates when the match begins, and the markers in levels where it creates them.
    ShopTemplate<WaveDefenseConstructionLevelIncreaseShop>("ShopConstructionLevel", "construction"),
    {"ShopBarricade", [](SceneObject& o) { BuildSite<WaveDefenseBarricadeShop>(o, "barricade_site"); }},
    {"ShopSentry", [](SceneObject& o) { BuildSite<WaveDefenseSentryGunShop>(o, "sentry_site"); }},
    {"ShopExpand", BuildGate<WaveDefenseMapExpandShop>},
    {"WaveDefenseConstructionLevelShopCreator", [](SceneObject& o) { AddCreator(o, "ShopConstructionLevel", [](Shop&) {}); }},
    {"WaveDefenseSentryShopCreator", [](SceneObject& o) { AddCreator(o, "ShopSentry", [](Shop&) {}); }},
    {"WaveDefenseBarricadeShopCreator",
     [](SceneObject& object, const Properties& properties) {
         const bool facesLeft = properties.Flag("LeftDirection");
         AddCreator(object, "ShopBarricade",
                    [facesLeft](Shop& shop) { static_cast<WaveDefenseBarricadeShop&>(shop).m_LeftDirection = facesLeft; });
     }},
    {"WaveDefenseExpandShopCreator",
     [](SceneObject& object, const Properties& properties) {
         const int cost = static_cast<int>(properties.Number("Cost", 50));
         // The index of the enemies' spawn point that moves when the gate opens; 0 is the left one.
         const int spawnPoint = static_cast<int>(properties.Number("SourceSpawnPoint"));
         const float nextPosition = properties.Number("NextSpawnPoint");
         AddCreator(object, "ShopExpand", [=](Shop& shop) {
             auto& gate = static_cast<WaveDefenseMapExpandShop&>(shop);
             gate.SetCost(cost);
             gate.m_SourceSpawnPoint = spawnPoint;
             gate.m_LeftDirection = spawnPoint == 0;
             gate.m_NextSpawnPoint = nextPosition;
         });
     }},

    // Shops of the stronghold mode. The level contains them, so they exist on all machines from the start.
    {"BarricadeShop",
     [](SceneObject& object, const Properties& properties) {
         BuildSite<StrongholdBuildingShop>(
             object, "barricade_site", &GameTexts::ConstructBarricade,
             [](StrongholdForces& forces, Vec2 place) -> BaseCharacterController& { return forces.CreateBarricade(place); })
             ->SetCost(static_cast<int>(properties.Number("Cost", 50)));
     }},
    {"SentryShop",
     [](SceneObject& object, const Properties& properties) {
         BuildSite<StrongholdBuildingShop>(
             object, "sentry_site", &GameTexts::ConstructSentryGun,
             [](StrongholdForces& forces, Vec2 place) -> BaseCharacterController& { return forces.CreateSentryGun(place); })
             ->SetCost(static_cast<int>(properties.Number("Cost", 50)));
     }},
    {"RocketSentryShop",
     [](SceneObject& object, const Properties& properties) {
         const auto shop = BuildSite<StrongholdBuildingShop>(
             object, "sentry_site", &GameTexts::DeployRocketSentryGun,
             [](StrongholdForces& forces, Vec2 place) -> BaseCharacterController& { return forces.CreateRocketSentryGun(place); });
         shop->SetCost(static_cast<int>(properties.Number("Cost", 50)));
         shop->m_TurretPosition = Vec2{properties.Number("TurretPosition"), 0};
     }},
    {"BaseUnlockShop",
     [](SceneObject& object, const Properties& properties) {
         BuildGate<StrongholdBaseUnlockShop>(object);
         const auto shop = object.Get<StrongholdBaseUnlockShop>();
         shop->SetCost(static_cast<int>(properties.Number("Cost", 100)));
         shop->m_NextEnemySpawnPoint = {properties.Number("NextEnemySpawnPoint"), 0};
         shop->m_NextAllyDefaultTarget = {properties.Number("NextAllyDefaultTarget"), 0};
     }},

    {"AllyBarricade", BuildBarricade},
};
}
}
