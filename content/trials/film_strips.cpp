// Scenes that show each animation as a row of figures at eight moments of it: `--scene Motions_1 --screenshot strips.png@2`. The figures
// reach these moments exactly two seconds after the start.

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

#include <optional>

namespace Korvane {
namespace {
constexpr int Rows = 8, Moments = 8, Sheets = 26;
constexpr float RowHeight = 2.7f, ColumnWidth = 2.6f, LowestRowY = 0.2f;    // units
constexpr float ScreenshotAt = 2;                                           // seconds after the start

/// Whether a weapon of this type is reloaded with the animation `state`. If it is loaded round by round, it has several animations, such as
/// "ReloadRevolverAmmoInsertStart" and "ReloadRevolverAmmoInsert".
bool IsReloadedWith(CharacterWeaponReloadAnimationType type, std::string_view state)
{
    const std::string animation = "Reload" + EnumName(type);
    if (state == animation)
        return true;
    // Some types are named after the insertion of a round ("ShotgunAmmoInsert"), others only after the weapon ("Revolver").
    const bool endsWithInsert = animation.ends_with("Insert");
    const std::string insertion = endsWithInsert ? animation : animation + "AmmoInsert";
    return state.starts_with(insertion);
}

/// Whether an item is a weapon that a soldier can hold in his hands. Some weapons are only parts of others.
bool IsHandheldWeapon(const ItemEntry& item)
{
    const bool isPartOfWeapon = item.Marks.IsSubWeapon || item.Name.ends_with("SubWeapon");
    return item.Kind == ItemKind::Weapon && !isPartOfWeapon;
}

/// Returns a weapon that is reloaded with the animation `state`, or nothing if there is none.
std::optional<Equipment> FindReloadedWeapon(std::string_view state)
{
    for (const auto& weapon : Weapon::WeaponTable::Instance().Rows()) {
        const auto* item = FindItem(weapon.m_EquipmentType);
        if (item && IsHandheldWeapon(*item) && IsReloadedWith(weapon.m_CharacterWeaponReloadAnimationType, state))
            return weapon.m_EquipmentType;
    }
    return {};
}

/// Returns a weapon that fits the animation `state`.
Equipment ChooseWeapon(std::string_view state)
{
    if (state.starts_with("Reload")) {
        if (const auto weapon = FindReloadedWeapon(state))
            return *weapon;
    }
    // The weapons for animations with these words in their names.
    constexpr std::pair<std::string_view, Equipment> weaponsByWord[] = {
        {"Pistol", Equipment::Weapon_Glock17}, {"Revolver", Equipment::Weapon_ColtPython}, {"Shotgun", Equipment::Weapon_M870},
        {"Rocket", Equipment::Weapon_RPG7},    {"Minigun", Equipment::Weapon_Minigun},     {"HeavyWeapon", Equipment::Weapon_Minigun},
    };
    for (const auto& [word, weapon] : weaponsByWord) {
        if (state.find(word) != state.npos)
            return weapon;
    }
    return Equipment::Weapon_MK18;
}

/// Whether the animation also moves the legs.
bool MovesWholeBody(std::string_view state)
{
    return state.starts_with("Death") || state.starts_with("Emotes") || state.starts_with("TakeDown");
}

bool HoldsWeapon(std::string_view state) { return !(state.starts_with("Death") || state.ends_with("Zombie") || state == "TakeDownVictim"); }

class FilmStrips : public Component {
public:
    explicit FilmStrips(int sheetIndex) : m_SheetIndex(sheetIndex) {}

private:
    void OnStart() override { Start(CoShow()); }

    Routine CoShow()
    {
        co_await InGameManager::CoAwaitBegin();
        const auto table = MotionStateTable::Named("humanoid");
        for (int row = 0; row < Rows; ++row) {
            const int stateIndex = m_SheetIndex * Rows + row;
            const int rowFromBottom = Rows - 1 - row;
            if (stateIndex < table->StateCount())
                AddStrip(table->State(stateIndex), LowestRowY + RowHeight * static_cast<float>(rowFromBottom));
        }
    }

    void AddStrip(const MotionState& state, float y)
    {
        auto& name = CreateObject("Name", &Object());
        name.SetPosition({2.2f, y + 2.4f});
        name.Add<WorldLabel>(state.Name, 0.3f);
        for (int i = 0; i < Moments; ++i) {
            auto& soldier = SpawnSoldier({1.6f + ColumnWidth * static_cast<float>(i), y}, state.Name);
            auto& animator = soldier.HumanoidAnimationController().Animator();
            PlayState(animator, state);
            const float moment = state.Clip->Length * static_cast<float>(i) / Moments;    // seconds after the start of the animation
            animator.SetSpeed(moment / ScreenshotAt);    // so that it reaches this moment when the screenshot is taken
        }
    }

    /// Spawns a soldier without AI, with a weapon that fits the animation `state`.
    static HumanoidCharacterController& SpawnSoldier(Vec2 position, std::string_view state)
    {
        auto& unit = InGameUnitManager::Instance().SpawnUnit("Ally", position);
        unit.m_Active = false;
        unit.Body().SetSimulated(false);
        unit.CharacterUI().Hide();
        auto& soldier = *unit.Get<HumanoidCharacterController>();
        if (HoldsWeapon(state)) {
            auto& weapon = soldier.GenerateWeapon(ChooseWeapon(state));
            weapon.m_Reloading = state.starts_with("Reload");    // so that the hands hold the magazine or the round
            soldier.m_ReloadWeapon = weapon;
        }
        return soldier;
    }

    static void PlayState(Animator& animator, const MotionState& state)
    {
        constexpr int UpperBodyLayer = 1;
        animator.SetLayerWeight(UpperBodyLayer, MovesWholeBody(state.Name) ? 0 : 1);
        animator.Play("IdleRifle");    // for the layers that `state` doesn't move
        // These values choose the animation of the legs.
        animator.SetBool("Walking", state.Name.find("Walk") != state.Name.npos || state.Name.ends_with("Sprint"));
        animator.SetBool("Crouching", state.Name.starts_with("Crouch"));
        animator.SetBool("Sprinting", state.Name == "Sprint" || state.Name.starts_with("Run"));
        animator.SetBool("TacticalSprinting", state.Name == "TacticalSprint");
        animator.Play(state.Name, state.Layer);
    }

    int m_SheetIndex;
};

/// Shows moments of animations that don't belong to soldiers: those of a door, a parachute and a helicopter.
class PropStrips : public Component {
    void OnStart() override
    {
        struct Prop {
            const char *Drawing, *StateTable, *State;
            Vec2 FirstPosition;    // where the object is shown at the first moment
            Vec2 Step;             // from there to where it is shown at the next moment
            float Scale;
        };
        constexpr Prop props[] = {{"props/door", "door", "Open", {1, 15}, {2.5f, 0}, 1},
                                  {"props/parachute", "parachute", "Deploy", {1, 11}, {2.6f, 0}, 0.8f},
                                  {"props/parachute", "parachute", "Fold", {1, 8}, {2.6f, 0}, 0.8f},
                                  {"vehicles/transport_helicopter", "helicopter", "Landing", {17, 0.4f}, {0, 0}, 0.45f}};
        for (const auto& prop : props) {
            for (int i = 0; i < Moments; ++i) {
                auto& parent = CreateObject("Place", &Object());    // keeps the position, because the animation may move its own object
                parent.SetPosition(prop.FirstPosition + prop.Step * static_cast<float>(i));
                parent.SetLocalScale(prop.Scale);
                auto& object = CreateObject("Thing", &parent);
                const bool isParachute = std::string_view(prop.StateTable) == "parachute";    // its animations move a child, "Canopy"
                AddParts(isParachute ? object.AddChild("Canopy") : object, prop.Drawing, DrawOrder::Props);
                const auto animator = object.Add<Animator>(prop.StateTable);
                animator->Play(prop.State);
                const float moment = animator->ClipLength(prop.State) * static_cast<float>(i) / Moments;
                animator->SetSpeed(moment / ScreenshotAt);    // so that it reaches this moment when the screenshot is taken
            }
        }
    }
};

/// Registers the scenes. This variable only exists so that the function runs when the program starts.
const bool AreRegistered = [] {
    SceneContent("Motions_Things", [](SceneBuilder& scene) {
        auto& camera = scene.Add("Camera");
        camera.SetLocalPosition({10, 8.5f});
        camera.Add<Camera>(18.0f);
        scene.Add("Sky").Add<Sky>();
        scene.Add("Strips").Add<PropStrips>();
    });
    for (int sheet = 0; sheet < Sheets; ++sheet) {
        SceneContent("Motions_" + std::to_string(sheet + 1), [sheet](SceneBuilder& scene) {
            constexpr float Height = RowHeight * Rows + 0.4f;
            Battle battle(scene, 64);
            battle.CameraObject.Get<Camera>()->SetHeight(Height);
            battle.CameraObject.SetLocalPosition({ColumnWidth * Moments / 2 + 0.3f, Height / 2});
            scene.Add("Sky").Add<Sky>();
            scene.Add("Strips").Add<FilmStrips>(sheet);
        });
    }
    return true;
}();
}
}
