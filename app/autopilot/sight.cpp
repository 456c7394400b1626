#include "app/autopilot/sight.h"

#include "app/autopilot/way.h"
#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/world_label.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/physics/collider.h"
#include "engine/scene/scenes.h"
#include "game/ai/humanoid_stealth_character.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/language_manager.h"
#include "game/items/item_box.h"
#include "game/items/pick_ups.h"
#include "game/modes/defense/building_site.h"
#include "game/modes/defense/shop.h"
#include "game/modes/defense/weapon_shop.h"
#include "game/modes/stealth/stealth_mode_base.h"
#include "game/modes/tutorial/stealth_tutorial.h"
#include "game/modes/tutorial/tutorial.h"
#include "game/player/agility.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"
#include "game/scenery/hidable.h"
#include "game/scenery/loot.h"
#include "game/scenery/resupply_cabinet.h"
#include "game/scenery/security_cameras.h"
#include "game/scenery/transition.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
using namespace WaveDefenseShop;

namespace {
constexpr float MinSprintStamina = 20;
constexpr float LowAmmoShare = 0.4f;    // below this share of the ammo that the player can carry for the weapon, the player needs more

int CountAmmo(const Weapon::WeaponBase* weapon) { return weapon ? weapon->m_CurrentAmmoInClip + weapon->m_CurrentAmmo : 0; }

bool FacesLeft(const BaseCharacterController& unit)
{
    const auto* humanoid = dynamic_cast<const HumanoidBaseController*>(&unit);
    return humanoid && humanoid->m_MeshRoot->Right().x < 0;
}

bool IsShown(const Ref<Button>& button) { return button && button->Object().IsActive(); }

void ReadPlayer(Sight& sight, const PlayerController& player)
{
    const auto& weapon = *player.CurrentWeapon();
    sight.PlayerPosition = player.Object().Position();
    sight.Health = player.Health().Value() / player.Health().MaxValue();
    sight.WeaponRange = weapon.GetRange();
    sight.MagazineAmmo = weapon.m_CurrentAmmoInClip;
    sight.ReserveAmmo = weapon.m_CurrentAmmo;    // without the magazine
    const auto maxAmmo = static_cast<float>(weapon.GetClipSize() + weapon.GetMaxAmmo());
    sight.IsLowOnAmmo = static_cast<float>(CountAmmo(&weapon)) < LowAmmoShare * maxAmmo;
    sight.IsReloading = player.IsReloading();
    sight.IsCrouching = player.Crouching();
    sight.HasAmmoInOtherWeapon = CountAmmo(player.AltWeapon()) > 0;
    const auto primary = player.m_Kit.Loadout.Equipment.primaryWeapon;
    const bool holdsPrimary = weapon.m_EquipmentType == primary;
    // If both weapons are of the primary type, there is no need to switch.
    sight.CanSwitchToPrimary = !holdsPrimary && sight.HasAmmoInOtherWeapon && player.AltWeapon()->m_EquipmentType == primary;
    sight.Grenades = static_cast<int>(player.Supplies().Grenades().size());
    sight.HealItems = static_cast<int>(player.Supplies().HealItems().size());
    sight.CanSprint = player.Get<Agility>()->Stamina() > MinSprintStamina;
}

/// Sets the fields of `sight` that describe the display: the text of the interact button, whether the player is in a hiding place and, in
/// stealth missions, whether the player is about to be noticed and whether the alarm has been raised.
void ReadDisplay(Sight& sight)
{
    const auto& display = InGameUIManager::Instance();
    if (IsShown(display.m_InteractButton))
        sight.InteractText = display.m_InteractButton->Caption()->Text();
    sight.IsInHidingPlace = IsShown(display.m_UnhideButton);
    if (const auto* mission = GameModeBase::Instance()->As<StealthModeBase>()) {
        const auto& banner = *mission->m_VisibilityText;
        // The banner says "Visible" while a guard or a camera sees the player, but hasn't raised the alarm yet.
        sight.IsAboutToBeNoticed = banner.Object().IsActive() && banner.Text() == LanguageManager::Data().game.Visible;
        sight.IsAlarm = mission->m_StealthStatus == StealthStatus::Loud;
    }
}

/// Returns the panel of the current tutorial, or null in other modes.
Ref<LessonPanel> GetLessonPanel()
{
    auto& mode = *GameModeBase::Instance();
    if (const auto* tutorial = mode.As<Tutorial>())
        return tutorial->m_LessonPanel;
    const auto* stealthTutorial = mode.As<StealthTutorial>();
    return stealthTutorial ? stealthTutorial->m_LessonPanel : nullptr;
}

/// Sets the fields of `sight` that describe the panel of a tutorial. Does nothing if no such panel is open.
void ReadLesson(Sight& sight)
{
    const auto panel = GetLessonPanel();
    if (!panel || !panel->m_Panel->IsActive())
        return;
    sight.LessonText = panel->m_Text->Text();
    sight.IsLessonNotice = panel->m_CloseButton->Object().IsActive();    // only explanations have this button, not tasks
    sight.CanCloseNotice = sight.IsLessonNotice && panel->m_CloseButton->IsInteractable();
}

/// Whether an object at this position is on the screen, with no wall between it and the player.
bool IsInSight(const Sight& sight, Vec2 position)
{
    return sight.View.Contains(BodyCenter(position)) && Way::IsOpen(sight.PlayerPosition, position);
}

/// Adds the allies in view, without aircraft and players.
void ReadAllies(Sight& sight)
{
    for (const auto& ally : InGameUnitManager::FindLiving(UnitTeam::Ally)) {
        const Vec2 position = ally->Object().Position();
        const bool isOnGround = ally->m_FlightLevel == FlightLevel::None;
        const bool isPlayer = ally->As<PlayerController>() != nullptr;
        if (isOnGround && !isPlayer && IsInSight(sight, position))
            sight.Allies.push_back(position);
    }
}

/// Adds the enemies in view: guards who haven't noticed anybody to `UnawareGuards`, all others to `Enemies`.
void ReadEnemies(Sight& sight)
{
    for (const auto& enemy : InGameUnitManager::FindLiving(UnitTeam::Enemy)) {
        const Vec2 position = enemy->Object().Position();
        if (!IsInSight(sight, position))
            continue;
        const auto* guard = enemy->As<HumanoidStealthCharacter>();
        const bool isUnaware = guard && !guard->StealthDetector().HasFoundSomebody();
        auto& units = isUnaware ? sight.UnawareGuards : sight.Enemies;
        units.push_back({position, FacesLeft(*enemy)});
    }
}

/// Adds the security cameras in view to the unaware guards. Leaves out those that have noticed somebody: they will raise the alarm in any
/// case, so there is no more reason to hide from them.
void ReadSecurityCameras(Sight& sight)
{
    for (const auto& camera : Scenes::FindAll<StealthCCTV>()) {
        const Vec2 position = camera->Object().Position();
        const auto& detector = camera->StealthDetector();
        const bool isWatching = camera->m_ActiveLight->IsActive() && !detector.HasFoundSomebody();
        if (isWatching && IsInSight(sight, position))
            sight.UnawareGuards.push_back({position, detector.m_FacingLeft});
    }
}

/// Returns what the player can see of a door, a shop or a cabinet: for example when the cabinet is ready again, or the price in the shop.
Sight::Fixture ReadFixture(SceneObject& object)
{
    constexpr double never = std::numeric_limits<double>::infinity();
    Sight::Fixture fixture{&object};
    if (const auto cabinet = object.Get<ResupplyCabinet>()) {
        // The players can only use the cabinets of places that they have captured.
        fixture.UsableAt = cabinet->m_IsCaptured ? Time::RealNow() + cabinet->RechargeSeconds() : never;
    }
    if (const auto shop = object.Get<Shop>()) {
        const bool isMaxLevel = shop->GetShopText() == LanguageManager::Data().waveDefenseShop.maxLevel;
        const bool isClosed = !object.Get<Collider>()->IsEnabled();
        constexpr double already = 0;
        fixture.UsableAt = isMaxLevel || isClosed ? never : already;
        fixture.Price = shop->Cost();
    }
    if (object.Get<WaveDefenseWeaponShop>()) {
        constexpr float reach = 1;    // units
        // All weapon shops use the same panel. When it is open, it shows the weapons of the shop at which the player stands.
        const bool isNear = std::abs(object.Position().x - PlayerController::Instance()->Object().Position().x) < reach;
        fixture.IsWeaponListOpen = isNear && WeaponShopManager::Instance().Opened();
    }
    const auto site = object.Get<BuildingSite>();
    fixture.HasBuilding = site && site->Construction();
    return fixture;
}

/// Adds the supplies, weapons, hiding places, doors, shops and cabinets in view.
void ReadObjects(Sight& sight)
{
    for (const auto& object : World::Get().Roots()) {
        const Vec2 position = object->Position();
        if (!object->IsActive() || !IsInSight(sight, position))
            continue;
        const auto cabinet = object->Get<ResupplyCabinet>();
        const auto loot = object->Get<Interaction::Loot>();
        const auto isLoot = [&](LootType type) { return loot && loot->LootType() == type; };
        const bool hasAmmoAndMedicine = object->Get<Item::ItemBox>() || (cabinet && cabinet->IsReady());
        if (hasAmmoAndMedicine || object->Get<Item::ItemAmmo>() || isLoot(LootType::AmmoBox))
            sight.Ammo.push_back(position);
        if (hasAmmoAndMedicine || object->Get<Item::ItemMedikit>() || object->Get<Item::ItemFullMedikit>() || isLoot(LootType::Medkit))
            sight.Medicine.push_back(position);
        if (object->Get<Item::ItemGrenade>())
            sight.SpareGrenades.push_back(position);
        const auto weapon = object->Get<Weapon::WeaponBase>();
        const bool liesOnGround = weapon && !weapon->Owner();
        if (liesOnGround && CountAmmo(weapon.Get()) > 0)
            sight.Weapons.push_back(position);
        if (object->Get<Interaction::Hidable>())
            sight.HidingPlaces.push_back(position);
        if (cabinet || object->Get<Shop>() || object->Get<Interaction::Transition>())
            sight.Fixtures.push_back(ReadFixture(*object));
    }
}

/// Returns where the player hides. The hidden character itself is far away, but the camera looks at a child of the hiding place.
Vec2 HidingPlacePosition()
{
    const auto& cameraTarget = PlayerCameraController::Instance().m_Target;
    return cameraTarget->Parent()->Position();
}
}

/// Returns what the local player sees now, or null if the player isn't alive and armed in a match.
std::optional<Sight> Sight::Capture()
{
    const auto player = PlayerController::Instance();
    const auto camera = Camera::Main();
    const bool isInMatch = InGameManager::HasBegun() && InGameUIManager::HasInstance() && GameModeBase::Instance();
    if (!player || !camera || !isInMatch || player->Health().Dead() || !player->CurrentWeapon())
        return std::nullopt;
    Sight sight;
    sight.View = camera->VisibleArea();
    ReadPlayer(sight, *player);
    ReadDisplay(sight);
    ReadLesson(sight);
    if (sight.IsInHidingPlace)
        sight.PlayerPosition = HidingPlacePosition();
    ReadAllies(sight);
    ReadEnemies(sight);
    ReadSecurityCameras(sight);
    ReadObjects(sight);
    return sight;
}
}
