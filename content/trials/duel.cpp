/*
 * Stages an endless duel between an ally and an enemy, whose weapons can be changed while they
 * fight. The scene creates two empty lists and hands them to the director, which fills them at the
 * start. Where the game is the master, the director then spawns both soldiers and listens to the
 * lists. A team's number selects its list and its fighter, and an index in a list is also an index
 * in `m_SoldWeapons`.
 */
#include "content/places/places.h"
#include "content/scenes/battle.h"
#include "content/screens/style.h"
#include "engine/interface/screen_layer.h"
#include "engine/scene/component.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/equipment/item_table.h"
#include "game/kinds/items.h"
#include "game/weapons/weapon_base.h"
#include "game/weapons/weapon_table.h"

namespace Korvane {
namespace {
constexpr float Width = 28, FighterDistance = 14;    // units
constexpr float RespawnDelay = 4;                    // seconds

/// Lets two soldiers shoot at each other. The player chooses their weapons in the lists above them. A dead soldier is replaced.
class DuelDirector : public Component {
public:
    Ref<DropDown> m_WeaponLists[2];    // the lists for the ally and the enemy; both show `m_SoldWeapons`

private:
    void OnStart() override
    {
        for (const auto& item : Items()) {
            if (item.Kind == ItemKind::Weapon && item.IsSold)
                m_SoldWeapons.push_back(item.Value);
        }
        std::vector<DropDown::Option> options;
        // Keeps the order of `m_SoldWeapons`, because `ChangeWeapon` uses the chosen index there.
        for (const auto weapon : m_SoldWeapons)
            options.push_back({Weapon::WeaponTable::Instance().Named(EnumName(weapon)).m_WeaponName});
        for (auto& list : m_WeaponLists)
            list->SetOptions(options);
        m_WeaponLists[0]->SetSilently(IndexOf(Equipment::Weapon_MK18));
        m_WeaponLists[1]->SetSilently(IndexOf(Equipment::Weapon_Glock17));
        if (NetworkComponent::IsMaster())
            Start(CoFight());
    }

    // Returns the number of sold weapons, one past the last index, if `weapon` isn't among them.
    // Callers must therefore pass a sold one.
    int IndexOf(Equipment weapon) const
    {
        return static_cast<int>(std::find(m_SoldWeapons.begin(), m_SoldWeapons.end(), weapon) - m_SoldWeapons.begin());
    }

    Routine CoFight()
    {
        co_await InGameManager::CoAwaitBegin();
        for (const auto team : {UnitTeam::Ally, UnitTeam::Enemy}) {
            // The fighter must exist before the list can call `ChangeWeapon`. The handler is added
            // here and not in `Spawn`, which runs again after each death and would add it
            // repeatedly.
            Spawn(team);
            m_WeaponLists[static_cast<int>(team)]->OnChanged().Add(this, [this, team](int) { ChangeWeapon(team); });
        }
    }

    void Spawn(UnitTeam team)
    {
        auto& units = InGameUnitManager::Instance();
        // With the values above, the ally stands at (28 - 14) / 2 = 7 and the enemy at (28 + 14) /
        // 2 = 21.
        auto& unit = team == UnitTeam::Ally ? units.SpawnAlly("Ally", {(Width - FighterDistance) / 2, 0})
                                            : units.SpawnEnemy("Enemy", {(Width + FighterDistance) / 2, 0});
        m_Fighters[static_cast<int>(team)] = unit.Get<HumanoidCharacterController>();
        // Each new soldier gets his own handler, which keeps the cycle of death and replacement
        // going.
        WhenDead(unit, *this, [this, team] { CallLater(RespawnDelay, [this, team] { Spawn(team); }); });
        ChangeWeapon(team);
    }

    void ChangeWeapon(UnitTeam team)
    {
        const auto side = static_cast<size_t>(team);
        auto& fighter = *m_Fighters[side];
        if (fighter.Health().Dead())
            return;    // the soldier who replaces this one gets the new weapon
        // `old` keeps hold of the weapon after the soldier drops it, so that it can be destroyed
        // and doesn't stay on the ground.
        if (const Ref old = fighter.CurrentWeapon()) {
            fighter.DropCurrentWeapon();
            old->DestroyImmediate();
        }
        fighter.GenerateWeapon(m_SoldWeapons[static_cast<size_t>(m_WeaponLists[side]->Index())]);
    }

    std::vector<Equipment> m_SoldWeapons;
    Ref<HumanoidCharacterController> m_Fighters[2];
};

const SceneContent DuelScene("Duel", [](SceneBuilder& scene) {
    Battle battle(scene, Width);
    Places::Add(scene, "harbour", Width);
    // The crates stand at 11.4 and 16.4, between the fighters.
    for (const float x : {-2.6f, 2.4f})
        scene.Place("Crate", {Width / 2 + x, 0});
    auto& screen = scene.Add("Panel");
    screen.Add<ScreenLayer>();
    const auto director = battle.Managers.Add<DuelDirector>();
    // The options stay empty until the director's `OnStart`, which needs both lists to be set.
    director->m_WeaponLists[0] = Style::AddDropDown(screen, "LeftWeapon", {}, {Anchor::TopLeft, {24, 24}, {420, 64}});
    director->m_WeaponLists[1] = Style::AddDropDown(screen, "RightWeapon", {}, {Anchor::TopRight, {24, 24}, {420, 64}});
});
}
}
