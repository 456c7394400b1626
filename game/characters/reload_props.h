#pragma once

namespace Korvane {
class HumanoidBaseController;

/// What the hands hold during a reload: a magazine, a cartridge, a speedloader. The reload motions tell the moments; each
/// goes on to the weapon, and some show or hide a prop.
namespace ReloadProps {
/// Connects a figure's motions with its hands and its weapon.
void Listen(HumanoidBaseController& humanoid);
/// A reload ends early: his hands are empty, and the weapon has all its parts again.
void BreakOff(HumanoidBaseController& humanoid);
}
}
