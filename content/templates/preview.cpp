#include "content/templates/figure.h"
#include "content/templates/soldier.h"
#include "engine/drawing/limb.h"
#include "engine/drawing/sprite.h"
#include "engine/motion/animator.h"
#include "engine/scene/template.h"
#include "game/characters/cosmetic_controller.h"
#include "game/frame/game_settings.h"
#include "game/frame/utils.h"
#include "game/menus/preview_character.h"

namespace Korvane {
/// The soldier that the menus show. It wears the player's equipment.
static const Template Preview("PreviewCharacter", [](SceneObject& soldier) {
    soldier.Add<SortingGroup>();
    auto& mesh = soldier.AddChild("Mesh");
    Figure::Build(mesh, ColorUtil::HexToColor(GameSettings::PlayerDefaultColor));
    const auto preview = soldier.Add<PreviewCharacter>();
    preview->m_Body = mesh.AllInChildren<Limb>();
    preview->m_CharacterAnimator = mesh.Add<Animator>("humanoid");
    preview->m_WeaponHolder = mesh.FindBelow("WeaponHolder");
    const auto carryPoints = AddCarryPoints(mesh);
    preview->m_RifleHolder = carryPoints.Rifle;
    preview->m_PistolHolder = carryPoints.Pistol;
    AddClothes(soldier, mesh);
    preview->m_CosmeticController = soldier.Get<CosmeticController>();
    preview->m_BallisticShield = AddShield(mesh);
});
}
