#pragma once

namespace Korvane {
class HumanoidBaseController;

/// The props that a figure's hands hold during a reload: a magazine, a cartridge or a speedloader. The reload animations raise events.
/// Each event is passed on to the weapon, and some of them also show or hide a prop.
namespace ReloadProps {
/// Subscribes to the reload events of the figure's animations. Called once for each figure.
void SubscribeToReloadEvents(HumanoidBaseController& humanoid);
/// Hides the props in the hands and shows all parts of the weapon again. The reload itself goes on; `WeaponReload::Stop` cancels it.
void Cancel(HumanoidBaseController& humanoid);
}
}
