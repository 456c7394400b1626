#pragma once

namespace Korvane {
class HumanoidBaseController;

/// The props that a figure's hands hold during a reload: a magazine, a cartridge or a speedloader. The reload animations raise events.
/// Each event is passed on to the weapon, and some of them also show or hide a prop.
namespace ReloadProps {
/// Subscribes to the reload events of the figure's animations. Called once for each figure.
void SubscribeToReloadEvents(HumanoidBaseController& humanoid);
/// Ends what a figure shows of a reload: hides the props in the hands and shows all parts of the weapon again. Doesn't cancel the reload
/// itself, as `WeaponReload::Stop` does.
void Cancel(HumanoidBaseController& humanoid);
}
}
