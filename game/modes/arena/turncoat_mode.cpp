#include "game/modes/arena/turncoat_mode.h"

#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/display_notices.h"
#include "game/frame/audio_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/utils.h"
#include "game/kinds/items.h"
#include "game/kinds/unit_color.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"

namespace Korvane {
namespace {
constexpr float NoticeSeconds = 8;

/// One of the players' colours that nobody takes for the black of this side.
Color PickBrightColor()
{
    constexpr float darkest = 0.4f;
    while (true) {
        const Color color = ColorUtil::HexToColor(EffectRandom::Pick(GameSettings::PlayerColors));
        if (std::max({color.r, color.g, color.b}) >= darkest)
            return color;
    }
}
}

void TurncoatMode::OnAwake()
{
    ArenaMode::OnAwake();
    Receive("SyncEnemyPlayerDead", &TurncoatMode::SyncEnemyPlayerDead, From::Master);
}

float TurncoatMode::GetToughness(float value) const
{
    const float together = m_StartedPlayerCount > 1 ? 2 : 1;
    return Scaled::SoloToughness(value) * together;
}

// The player.

PlayerKit TurncoatMode::Enlist(const std::vector<Equipment>& weapons, Color tint, Equipment hat, Equipment pack)
{
    const auto own = PlayerKit::OfProfile(Merits::StayAtHome);
    PlayerKit kit;
    kit.Perk = own.Perk;
    kit.Merits = own.Merits;
    kit.Devices = own.Devices;
    kit.Loadout.Emotes = own.Loadout.Emotes;
    kit.Loadout.Med = Equipment::Med_FirstAidKitSmall;
    kit.Loadout.Hat = hat;
    kit.Loadout.Back = pack;
    kit.Carry(Random::Pick(weapons), Equipment::Weapon_Glock17);
    kit.HasRandomAttachments = true;
    kit.Tint = tint;
    kit.MaxArmor = 0;
    kit.MoveSpeed = LeastMoveSpeed;
    return kit;
}

PlayerKit TurncoatMode::EnlistSoldier(const ArenaPhase& phase) const
{
    auto kit = Enlist(phase.weapons, UnitColor::EnemyUnitColor, Units::GetSoldierHat(), Units::GetSoldierPack());
    kit.Health = GetToughness(phase.enemyHP);
    kit.MoveSpeed = std::max(Scaled::Speed(phase.enemySpeed), LeastMoveSpeed);
    return kit;
}

PlayerKit TurncoatMode::EnlistSpecial(const PhaseSpecialUnitDesign& design, const ArenaPhase& phase) const
{
    auto kit = Enlist(design.HasOwnWeapons() ? design.Weapons : phase.weapons, design.UnitColor, design.HeadGear, design.BackGear);
    kit.Health = GetToughness(design.HP);
    kit.Armor = kit.MaxArmor = GetToughness(design.AP);
    kit.MoveSpeed = std::max(Scaled::Speed(design.HasOwnWeapons() ? design.MoveSpeed : phase.enemySpeed), LeastMoveSpeed);
    return kit;
}

Vec2 TurncoatMode::GetPlayerRespawnPoint(int) const { return Random::Pick(m_PlayerSpawnPoints)->Position(); }

// His targets.

void TurncoatMode::SpawnEnemyPlayers()
{
    m_NumbersToKill = Players();
    for (int i = 0; i < m_NumbersToKill; ++i)
        SpawnEnemyPlayer(m_EnemyPlayerSpawns.at(static_cast<size_t>(i))->Position());
}

void TurncoatMode::SpawnEnemyPlayer(Vec2 place)
{
    auto unit = Units::Usual(UnitTeam::Enemy, place);
    unit.Health = unit.Armor = ByDifficulty(m_EnemyPlayerHP);
    unit.UnitColor = PickBrightColor();
    unit.MoveSpeed = Scaled::Speed(LeastMoveSpeed);
    unit.StumbleResistance = 100;
    unit.ShootsThrough = true;
    unit.Weapon = Random::Pick(m_EnemyWeapons);
    unit.BringsGifts = unit.WearsSantaHat = false;
    unit.Wear(Units::PickGear(ItemKind::Hat), Units::PickGear(ItemKind::Back));
    auto& soldier = Units::SpawnSoldier(unit);
    soldier.CurrentWeapon()->m_ReloadTime /= 2;
    WhenDead(soldier, *this, [this] { HandleEnemyPlayerDead(); });
}

void TurncoatMode::HandleEnemyPlayerDead()
{
    ArenaMode::HandleNewcomerDead(true);    // he counts, and pays as a special unit does
    if (--m_NumbersToKill <= 0)
        GameClear();
    else
        Send("SyncEnemyPlayerDead", To::All);
}

void TurncoatMode::SyncEnemyPlayerDead()
{
    AudioManager::PlaySoundOneShot(Sound("WinSound"));
    DisplayNotices::Instance().ShowETAText(LanguageManager::Data().PublicEnemy.EnemyPlayerDead, NoticeSeconds);
}
}
