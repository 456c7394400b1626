#include "game/modes/mess/totally_random_mess.h"
#include "content/scenes/battle.h"
#include "content/screens/slot_machine.h"

namespace Korvane {
namespace {
const SceneContent TotallyRandomMessScene("TotallyRandomMess", [](SceneBuilder& scene) {
    Battle battle(scene, "totally_random_mess");
    const auto mode = battle.Managers.Add<TotallyRandomMess>();
    battle.AddMatch(scene, *mode);
    battle.AddPool("EnemyTerminator", 4);
    battle.AddPool("EnemyZombie", 8);
    battle.AddVehicles("AllyLightGunship", 1);
    mode->m_SlotMachine = AddSlotMachine(scene);
});
}
}
