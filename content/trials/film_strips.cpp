// Every motion of a figure as a strip of eight moments: `--scene Motions_1 --screenshot strips.png@2`. The pictures hold
// at two seconds.

#include "content/places/sky.h"
#include "content/scenes/battle.h"
#include "content/templates/drawn_parts.h"
#include "engine/core/enum_name.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/world_label.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/character_ui.h"
#include "game/equipment/item_table.h"
#include "game/kinds/items.h"
#include "game/weapons/weapon_base.h"
#include "game/weapons/weapon_table.h"

namespace Korvane {
namespace {
constexpr int Rows = 8, Moments = 8, Sheets = 26;
constexpr float RowHeight = 2.7f, ColumnWidth = 2.6f, TopRow = 0.2f;    // units
constexpr float HoldAt = 2;                                             // seconds

/// The weapon that is reloaded this way, or one of the family.
Equipment WeaponFor(std::string_view state)
{
    if (state.starts_with("Reload")) {
        for (const auto& weapon : Weapon::WeaponTable::Instance().Rows()) {
            const auto* item = FindItem(weapon.m_EquipmentType);
            if (!item || item->Kind != ItemKind::Weapon || item->Marks.IsLauncher || item->Name.ends_with("SubWeapon"))
                continue;    // fitted to another weapon
            const std::string style = "Reload" + EnumName(weapon.m_CharacterWeaponReloadAnimationType);
            const bool isInserted = style.ends_with("Insert") && state.starts_with(style);
            if (state == style || isInserted || (state.starts_with(style + "AmmoInsert") && style != "ReloadShotgun"))
                return weapon.m_EquipmentType;
        }
    }
    constexpr std::pair<std::string_view, Equipment> weapons[] = {
        {"Pistol", Equipment::Weapon_Glock17}, {"Revolver", Equipment::Weapon_ColtPython}, {"Shotgun", Equipment::Weapon_M870},
        {"Rocket", Equipment::Weapon_RPG7},    {"Minigun", Equipment::Weapon_Minigun},     {"HeavyWeapon", Equipment::Weapon_Minigun},
    };
    for (const auto& [word, weapon] : weapons) {
        if (state.find(word) != state.npos)
            return weapon;
    }
    return Equipment::Weapon_MK18;
}

/// These move the legs, too.
bool IsWhole(std::string_view state) { return state.starts_with("Death") || state.starts_with("Emotes") || state.starts_with("TakeDown"); }

bool HoldsWeapon(std::string_view state) { return !(state.starts_with("Death") || state.ends_with("Zombie") || state == "TakeDownVictim"); }

class FilmStrips : public Component {
public:
    explicit FilmStrips(int sheet) : m_Sheet(sheet) {}

private:
    void OnStart() override { Start(CoShow()); }

    Routine CoShow()
    {
        co_await InGameManager::CoAwaitBegin();
        const auto table = MotionStateTable::Named("humanoid");
        for (int row = 0; row < Rows; ++row) {
            const int number = m_Sheet * Rows + row;
            if (number < table->StateCount())
                ShowStrip(table->State(number), TopRow + RowHeight * static_cast<float>(Rows - 1 - row));
        }
    }

    void ShowStrip(const MotionState& state, float height)
    {
        CreateObject("Name", &Object()).SetPosition({2.2f, height + 2.4f});
        Object().Children().back()->Add<WorldLabel>(state.Name, 0.3f);
        for (int i = 0; i < Moments; ++i) {
            auto& unit = InGameUnitManager::Instance().SpawnUnit("Ally", {1.6f + ColumnWidth * static_cast<float>(i), height});
            unit.m_Active = false;
            unit.Body().SetSimulated(false);
            unit.CharacterUI().Hide();
            auto& soldier = *unit.Get<HumanoidCharacterController>();
            if (HoldsWeapon(state.Name)) {
                auto& weapon = soldier.GenerateWeapon(WeaponFor(state.Name));
                weapon.m_Reloading = state.Name.starts_with("Reload");    // so that hands show what they load
                soldier.m_ReloadWeapon = weapon;
            }
            auto& animator = soldier.HumanoidAnimationController().Animator();
            animator.SetLayerWeight(1, IsWhole(state.Name) ? 0 : 1);
            animator.Play("IdleRifle");
            animator.SetBool("Walking", state.Name.find("Walk") != state.Name.npos || state.Name.ends_with("Sprint"));
            animator.SetBool("Crouching", state.Name.starts_with("Crouch"));
            animator.SetBool("Sprinting", state.Name == "Sprint" || state.Name.starts_with("Run"));
            animator.SetBool("TacticalSprinting", state.Name == "TacticalSprint");
            animator.Play(state.Name, state.Layer);
            animator.SetSpeed(state.Clip->Length * static_cast<float>(i) / Moments / HoldAt);
        }
    }

    int m_Sheet;
};

/// What isn't a figure, each moment beside the last: a door, a parachute, a helicopter.
class ThingStrips : public Component {
    void OnStart() override
    {
        struct Thing {
            const char *Drawing, *Table, *State;
            Vec2 First, Step;
            float Scale;
        };
        constexpr Thing things[] = {{"props/door", "door", "Open", {1, 15}, {2.5f, 0}, 1},
                                    {"props/parachute", "parachute", "Deploy", {1, 11}, {2.6f, 0}, 0.8f},
                                    {"props/parachute", "parachute", "Fold", {1, 8}, {2.6f, 0}, 0.8f},
                                    {"vehicles/transport_helicopter", "helicopter", "Landing", {17, 0.4f}, {0, 0}, 0.45f}};
        for (const auto& thing : things) {
            for (int i = 0; i < Moments; ++i) {
                auto& place = CreateObject("Place", &Object());
                place.SetPosition(thing.First + thing.Step * static_cast<float>(i));
                place.SetLocalScale(thing.Scale);
                auto& object = CreateObject("Thing", &place);
                const bool isWhole = std::string_view(thing.Table) == "parachute";
                AddParts(isWhole ? object.AddChild("Canopy") : object, thing.Drawing, DrawOrder::Props);
                const auto animator = object.Add<Animator>(thing.Table);
                animator->Play(thing.State);
                animator->SetSpeed(animator->ClipLength(thing.State) * static_cast<float>(i) / Moments / HoldAt);
            }
        }
    }
};

const bool AreRegistered = [] {
    SceneContent("Motions_Things", [](SceneBuilder& scene) {
        auto& camera = scene.Add("Camera");
        camera.SetLocalPosition({10, 8.5f});
        camera.Add<Camera>(18.0f);
        scene.Add("Sky").Add<Sky>();
        scene.Add("Strips").Add<ThingStrips>();
    });
    for (int sheet = 0; sheet < Sheets; ++sheet) {
        SceneContent("Motions_" + std::to_string(sheet + 1), [sheet](SceneBuilder& scene) {
            constexpr float Height = RowHeight * Rows + 0.4f;
            Battle battle(scene, 64);
            battle.Camera.Get<Camera>()->SetHeight(Height);
            battle.Camera.SetLocalPosition({ColumnWidth * Moments / 2 + 0.3f, Height / 2});
            scene.Add("Sky").Add<Sky>();
            scene.Add("Strips").Add<FilmStrips>(sheet);
        });
    }
    return true;
}();
}
}
