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
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
constexpr float NoticeSeconds = 8;

/// Returns a random player color that is bright enough to tell an enemy player from the soldiers of the army, who wear black.
Color PickBrightColor()
{
    constexpr float minBrightness = 0.4f;
    while (true) {
        const Color color = ColorUtil::HexToColor(EffectRandom::Pick(GameSettings::PlayerColors));
        const float brightness = std::max({color.r, color.g, color.b});
        if (brightness >= minBrightness)
            return color;
    }
}
}

void TurncoatMode::OnAwake()
{
    ArenaMode::OnAwake();
    m_StartedPlayerCount = PlayerCount();
    Receive("SyncEnemyPlayerDead", &TurncoatMode::SyncEnemyPlayerDead, From::Master);
}

float TurncoatMode::GetToughness(float basicValue) const
{
    const float roomFactor = m_StartedPlayerCount > 1 ? 2 : 1;
    return Scaled::SoloToughness(basicValue) * roomFactor;
}

/// Returns a kit for the local player with one of these weapons, and with hardly anything from the profile.
PlayerKit TurncoatMode::CreateBasicKit(const std::vector<Equipment>& weapons, Color tint, Equipment hat, Equipment pack)
{
    const auto profileKit = PlayerKit::OfProfile(ProfileBonuses::Ignored);
    PlayerKit kit;
    kit.Perk = profileKit.Perk;
    kit.ProfileBonuses = ProfileBonuses::Ignored;    // the perk gives no bonuses
    kit.Devices = profileKit.Devices;                // permanent purchases, such as the titanium vest
    kit.Loadout.Emotes = profileKit.Loadout.Emotes;
    kit.Loadout.Med = Equipment::Med_FirstAidKitSmall;
    kit.Loadout.Hat = hat;
    kit.Loadout.Back = pack;
    kit.SetWeapons(Random::Pick(weapons), Equipment::Weapon_Glock17);
    kit.HasRandomAttachments = true;
    kit.Tint = tint;
    kit.MaxArmor = 0;    // only special units wear armor
    kit.MoveSpeed = MinMoveSpeed;
    return kit;
}

PlayerKit TurncoatMode::CreateSoldierKit(const ArenaPhase& phase) const
{
    auto kit = CreateBasicKit(phase.weapons, UnitColor::EnemyUnitColor, Units::GetSoldierHat(), Units::GetSoldierPack());
    kit.Health = GetToughness(phase.enemyHP);
    kit.MoveSpeed = std::max(Scaled::Speed(phase.enemySpeed), MinMoveSpeed);
    return kit;
}

/// Returns the kit of a player who fights as this special unit of the army.
PlayerKit TurncoatMode::CreateSpecialUnitKit(const PhaseSpecialUnitDesign& design, const ArenaPhase& phase) const
{
    // A special unit without weapons of its own has the weapons and the speed of the phase's ordinary soldiers.
    const bool hasOwnWeapons = design.HasOwnWeapons();
    const auto& weapons = hasOwnWeapons ? design.Weapons : phase.weapons;
    const float moveSpeed = hasOwnWeapons ? design.MoveSpeed : phase.enemySpeed;
    auto kit = CreateBasicKit(weapons, design.UnitColor, design.HeadGear, design.BackGear);
    kit.Health = GetToughness(design.HP);
    kit.Armor = GetToughness(design.AP);
    kit.MaxArmor = kit.Armor;
    kit.MoveSpeed = std::max(Scaled::Speed(moveSpeed), MinMoveSpeed);
    return kit;
}

Vec2 TurncoatMode::GetPlayerRespawnPoint(int) const { return Random::Pick(m_PlayerSpawnPoints)->Position(); }

void TurncoatMode::SpawnEnemyPlayers()
{
    m_NumbersToKill = PlayerCount();
    for (int i = 0; i < m_NumbersToKill; ++i)
        SpawnEnemyPlayer(m_EnemyPlayerSpawns.at(static_cast<size_t>(i))->Position());
}

/// Spawns a very tough bot that looks like a player.
void TurncoatMode::SpawnEnemyPlayer(Vec2 position)
{
    auto unit = Units::Soldier(UnitTeam::Enemy, position);
    unit.Health = ByDifficulty(m_EnemyPlayerHP);
    unit.Armor = unit.Health;
    unit.UnitColor = PickBrightColor();
    unit.MoveSpeed = Scaled::Speed(MinMoveSpeed);
    unit.StumbleResistance = 100;    // percent: never stumbles
    unit.BulletsPierce = true;
    unit.Weapon = Random::Pick(m_EnemyWeapons);
    unit.DropsPresentsAtChristmas = false;
    unit.WearsHatAtChristmas = false;
    unit.SetGear(Units::PickGear(ItemKind::Hat), Units::PickGear(ItemKind::Back));
    auto& soldier = Units::SpawnHumanoid(unit);
    soldier.CurrentWeapon()->m_ReloadTime /= 2;
    WhenDead(soldier, *this, [this] { HandleEnemyPlayerDead(); });
}

/// Called when one of the bots that the game calls "enemy players" has died. The match is won when none of them is left.
void TurncoatMode::HandleEnemyPlayerDead()
{
    constexpr bool IsSpecial = true;
    ArenaMode::HandleUnitDead(IsSpecial);    // gives all players the bounty for a special unit
    --m_NumbersToKill;
    const int enemyPlayersLeft = m_NumbersToKill;
    if (enemyPlayersLeft <= 0)
        GameClear();
    else
        Send("SyncEnemyPlayerDead", To::All);    // shows a notice
}

void TurncoatMode::SyncEnemyPlayerDead()
{
    AudioManager::PlaySoundOneShot(Sound("WinSound"));
    DisplayNotices::Instance().ShowAnnouncement(LanguageManager::Data().PublicEnemy.EnemyPlayerDead, NoticeSeconds);
}
}
