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

namespace Korvane {
using namespace WaveDefenseShop;

namespace {
constexpr float LeastStamina = 20;
constexpr float LowShare = 0.4f;    // of the rounds that he can carry

int CountRounds(const Weapon::WeaponBase* weapon) { return weapon ? weapon->m_CurrentAmmoInClip + weapon->m_CurrentAmmo : 0; }
bool FacesLeft(const BaseCharacterController& unit)
{
    const auto* person = dynamic_cast<const HumanoidBaseController*>(&unit);
    return person && person->m_MeshRoot->Right().x < 0;
}
bool IsShown(const Ref<Button>& button) { return button && button->Object().IsActive(); }

void SeeHimself(Sight& sight, const PlayerController& player)
{
    const auto& weapon = *player.CurrentWeapon();
    sight.Me = player.Object().Position();
    sight.Health = player.Health().Value() / player.Health().MaxValue();
    sight.Range = weapon.GetRange();
    sight.Rounds = weapon.m_CurrentAmmoInClip;
    sight.Reserve = weapon.m_CurrentAmmo;
    const auto most = static_cast<float>(weapon.GetClipSize() + weapon.GetMaxAmmo());
    sight.IsShortOfRounds = static_cast<float>(CountRounds(&weapon)) < LowShare * most;
    sight.IsReloading = player.IsReloading();
    sight.IsCrouching = player.Crouching();
    sight.HasOtherWeapon = CountRounds(player.AltWeapon()) > 0;
    const auto primary = player.m_Kit.Loadout.Equipment.primaryWeapon;
    sight.HasPrimaryAgain = sight.HasOtherWeapon && player.AltWeapon()->m_EquipmentType == primary && weapon.m_EquipmentType != primary;
    sight.Grenades = static_cast<int>(player.Supplies().Grenades().size());
    sight.HealItems = static_cast<int>(player.Supplies().HealItems().size());
    sight.CanSprint = player.Get<Agility>()->Stamina() > LeastStamina;
}

void SeeButtons(Sight& sight)
{
    const auto& display = InGameUIManager::Instance();
    if (IsShown(display.m_InteractButton))
        sight.Use = display.m_InteractButton->Caption()->Text();
    sight.IsHidden = IsShown(display.m_UnhideButton);
    if (const auto* mission = GameModeBase::Instance()->As<StealthModeBase>()) {
        const auto& banner = *mission->m_VisibilityText;
        sight.IsVisible = banner.Object().IsActive() && banner.Text() == LanguageManager::Data().game.Visible;
        sight.IsAlarm = mission->m_StealthStatus == StealthStatus::Loud;
    }
}

/// None outside the tutorials.
Ref<LessonPanel> CurrentLesson()
{
    auto& mode = *GameModeBase::Instance();
    if (const auto* tutorial = mode.As<Tutorial>())
        return tutorial->m_LessonPanel;
    const auto* stealthTutorial = mode.As<StealthTutorial>();
    return stealthTutorial ? stealthTutorial->m_LessonPanel : nullptr;
}

void SeeLesson(Sight& sight)
{
    const auto panel = CurrentLesson();
    if (!panel || !panel->m_Panel->IsActive())
        return;
    sight.Lesson = panel->m_Text->Text();
    sight.IsToldSomething = panel->m_CloseButton->Object().IsActive();
    sight.HasReadIt = sight.IsToldSomething && panel->m_CloseButton->IsInteractable();
}

bool IsSeen(const Sight& sight, Vec2 place) { return sight.View.Contains(place + Vec2{0, 1}) && Way::IsOpen(sight.Me, place); }

void SeePeople(Sight& sight)
{
    for (const auto& friendly : InGameUnitManager::FindLiving(UnitTeam::Ally)) {
        const Vec2 place = friendly->Object().Position();
        if (friendly->m_Flight == Flight::None && !friendly->As<PlayerController>() && IsSeen(sight, place))
            sight.Friends.push_back(place);
    }
    for (const auto& enemy : InGameUnitManager::FindLiving(UnitTeam::Enemy)) {
        const auto* guard = enemy->As<HumanoidStealthCharacter>();
        const bool isUnaware = guard && !guard->StealthDetector().HasFoundSomebody();
        if (const Vec2 place = enemy->Object().Position(); IsSeen(sight, place))
            (isUnaware ? sight.Watchers : sight.Enemies).push_back({place, FacesLeft(*enemy)});
    }
    for (const auto& camera : Scenes::FindAll<StealthCCTV>()) {
        const auto& detector = camera->StealthDetector();
        const bool isWatching = camera->m_ActiveLight->IsActive() && !detector.HasFoundSomebody();
        if (const Vec2 place = camera->Object().Position(); isWatching && IsSeen(sight, place))
            sight.Watchers.push_back({place, detector.m_FacingLeft});
    }
}

/// A cabinet's label says how long it still needs, a stall's what it costs.
Sight::Fixture SeeFixture(SceneObject& object)
{
    constexpr double never = std::numeric_limits<double>::infinity();
    Sight::Fixture seen{&object};
    if (const auto cabinet = object.Get<ResupplyCabinet>())
        seen.ServesFrom = cabinet->m_IsHeld ? Time::RealNow() + cabinet->RechargeSeconds() : never;
    if (const auto stall = object.Get<Shop>()) {
        const bool isAtItsBest = stall->GetShopText() == LanguageManager::Data().waveDefenseShop.maxLevel;
        seen.ServesFrom = isAtItsBest || !object.Get<Collider>()->IsEnabled() ? never : 0;
        seen.Price = stall->Cost();
    }
    if (object.Get<WaveDefenseWeaponShop>()) {
        constexpr float reach = 1;    // units
        const bool isHere = std::abs(object.Position().x - PlayerController::Instance()->Object().Position().x) < reach;
        seen.IsOpen = isHere && WeaponShopManager::Instance().Opened();
    }
    const auto site = object.Get<BuildingSite>();
    seen.IsBuiltUp = site && site->Construction();
    return seen;
}

void SeeThings(Sight& sight)
{
    for (const auto& thing : World::Get().Roots()) {
        const Vec2 place = thing->Position();
        if (!thing->IsActive() || !IsSeen(sight, place))
            continue;
        const auto cabinet = thing->Get<ResupplyCabinet>();
        const auto loot = thing->Get<Interaction::Loot>();
        const auto isLoot = [&](LootType type) { return loot && loot->LootType() == type; };
        const bool holdsAll = thing->Get<Item::ItemBox>() || (cabinet && cabinet->IsReady());
        if (holdsAll || thing->Get<Item::ItemAmmo>() || isLoot(LootType::AmmoBox))
            sight.Ammo.push_back(place);
        if (holdsAll || thing->Get<Item::ItemMedikit>() || thing->Get<Item::ItemFullMedikit>() || isLoot(LootType::Medkit))
            sight.Medicine.push_back(place);
        if (thing->Get<Item::ItemGrenade>())
            sight.SpareGrenades.push_back(place);
        if (const auto weapon = thing->Get<Weapon::WeaponBase>(); weapon && !weapon->Owner() && CountRounds(weapon.Get()) > 0)
            sight.Weapons.push_back(place);
        if (thing->Get<Interaction::Hidable>())
            sight.HidingPlaces.push_back(place);
        if (cabinet || thing->Get<Shop>() || thing->Get<Interaction::Transition>())
            sight.Fixtures.push_back(SeeFixture(*thing));
    }
}
}

std::optional<Sight> Sight::Take()
{
    const auto player = PlayerController::Instance();
    const auto camera = Camera::Main();
    if (!player || !camera || !InGameManager::HasBegun() || !InGameUIManager::HasInstance() || !GameModeBase::Instance() ||
        player->Health().Dead() || !player->CurrentWeapon())
        return std::nullopt;
    Sight sight;
    sight.View = camera->View();
    SeeHimself(sight, *player);
    SeeButtons(sight);
    SeeLesson(sight);
    if (sight.IsHidden)    // he looks out of his hiding place
        sight.Me = PlayerCameraController::Instance().m_Target->Parent()->Position();
    SeePeople(sight);
    SeeThings(sight);
    return sight;
}
}
