#pragma once

// The values of the player's options. The preferences store them as numbers, so their order must not change.

namespace Korvane {
enum class PhysicsQuality : int { Low, Medium, High };

namespace VFX {
enum class BloodControl : int { Off, On };
enum class BloodLevel : int { VeryLess, Less, Plenty };
enum class MaxBloodDecals : int { Less, Normal, Plenty, VeryPlenty };
enum class CaseEjection : int { Off, On };
enum class SmokeEffect : int { Off, On };
enum class BodyAmputation : int { Off, Light, Full };
enum class Crosshair : int { Off, On };
enum class CameraShaking : int { Off, On };
enum class BorderEffect : int { Off, On };
enum class DisplayDamageText : int { Off, On };
}
namespace Control {
enum class MovementControl : int { Button, Joystick };
enum class JoystickCrouchControl : int { Off, On };
// How quickly the player has to press a key twice for an evasive jump or a tactical sprint. `Slow` leaves the most time.
enum class EvasiveJumpDetectSpeed : int { Fast, Normal, Slow };
enum class TacticalSprintDetectSpeed : int { Fast, Normal, Slow };
enum class FireControl : int { TwoButtons, OneButton, Joystick };
enum class GrenadeControl : int { Button, Joystick };
}
namespace Graphic {
enum class GraphicQuality : int { VeryLow, Low, Medium, High, VeryHigh, Ultra };
enum class GraphicAAMethod : int { None, FXAA };
enum class GraphicBloom : int { Off, Light, Full };
enum class GraphicAmbientOcclusion : int { Off, Fast, Best };
enum class GraphicVerticalSync : int { Off, On };
enum class GraphicDownScaleRendering : int { Off, Low, High, VeryHigh };
}
}
