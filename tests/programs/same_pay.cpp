// A host and a guest win a match together. Each machine computes its own player's reward. Fails if the rewards differ: same_pay MODE

#include "content/scenes/managers.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/loop.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/player_controller.h"
#include "game/weapons/damage_giver.h"
#include "tests/programs/player_process.h"

#include <sys/mman.h>

#include <atomic>
#include <cstdio>
#include <thread>

using namespace Korvane;

namespace {
constexpr float FrameSeconds = 1 / 60.0f, Speed = 4;    // game seconds in a real second
constexpr float FightSeconds = 30;                      // game time
constexpr float MaxMatchSeconds = 200;                  // real time, enough for a busy machine

const SceneContent Locker("Locker", &AddManagers);

/// The rewards of one player, in memory that both processes share. Only the player's own process writes them.
struct Payment {
    std::atomic<bool> IsMade = false, HasFailed = false;
    int Cash = 0, ExtraCash = 0, EXP = 0, ExtraEXP = 0, KillsForProfile = 0;

    auto Amounts() const { return std::tuple(Cash, ExtraCash, EXP, ExtraEXP, KillsForProfile); }
};

void TakeProfile()
{
    Scenes::Load("Locker");
    Loop::RunFrame(FrameSeconds);
    Loop::RunFrame(FrameSeconds);
    PlayerDataManager::Instance().Migrate();    // as the menus do
    GlobalData::ActivePerk = PerkType::Gunslinger;
    GlobalData::Difficulty = Difficulty::Normal;
}

/// The kills count for the match, but belong to no player: a perk pays a bonus for its own player's kills.
void KillEnemies()
{
    for (const auto& enemy : InGameUnitManager::UnitList(InGameUnitManager::Instance().SpawnedEnemies())) {
        if (!enemy || enemy->Health().Dead())
            continue;
        enemy->Health().Kill();
        KillReport report;
        report.AddIfDead(enemy->Health());
        report.Raise(0, 0, Weapon::WeaponType::Pistol);
    }
}

bool Play(GameMode mode, Role role, Payment& own, const Payment& friends)
{
    TakeProfile();
    const auto& profile = PlayerDataManager::SavedData();
    const auto room = PlayerProcess::Enter(role, GlobalData::GetSceneNameByGameMode(mode));
    double begin = 0;
    while (!own.IsMade || !friends.IsMade) {    // the first player who left would end the other one's match
        own.HasFailed = room->ErrorCount() > 0;
        if (own.HasFailed || friends.HasFailed)
            return false;
        const auto next = std::chrono::steady_clock::now() + std::chrono::duration<double>(FrameSeconds / Speed);
        Loop::RunFrame(FrameSeconds);
        room->Advance();
        if (const auto& result = GlobalData::GameResultData; result && !own.IsMade) {
            own.Cash = result->RewardCash;
            own.ExtraCash = result->ExtraCash;
            own.EXP = result->RewardEXP;
            own.ExtraEXP = result->ExtraEXP;
            own.KillsForProfile = profile.totalHumanKills + profile.totalZombieKills;
            own.IsMade = true;
        }
        const auto match = GameModeBase::Instance();
        const bool isShared = match && !room->IsOpening() && InGameManager::HasBegun() && InGameManager::Instance().Players().size() == 2;
        if (isShared && PlayerController::Instance() && !match->IsGameOver()) {
            PlayerController::Instance()->SetInvulnerable(1);
            if (begin == 0)
                begin = Time::Now();
            if (role == Role::Host) {
                KillEnemies();
                if (Time::Now() - begin > static_cast<double>(FightSeconds))
                    match->GameClear();
            }
        }
        std::this_thread::sleep_until(next);    // both players' clocks must run at the same speed
    }
    World::Get().NotifyQuit();
    World::Get().Clear();
    return true;
}

void Print(const char* name, const Payment& pay)
{
    std::printf("%s: %d + %d $, %d + %d EXP, %d kills for life\n", name, pay.Cash, pay.ExtraCash, pay.EXP, pay.ExtraEXP,
                pay.KillsForProfile);
}
}

int main(int count, char** arguments)
{
    const auto mode = EnumValue<GameMode>(count > 1 ? arguments[1] : "");
    if (!mode) {
        std::fputs("same_pay MODE\n", stderr);
        return EXIT_FAILURE;
    }
    void* shared = mmap(nullptr, 2 * sizeof(Payment), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (shared == MAP_FAILED)
        return EXIT_FAILURE;
    auto* pay = new (shared) Payment[2];
    auto &host = pay[0], &guest = pay[1];
    const bool isPlayed = PlayerProcess::PlayWithGuest(
        MaxMatchSeconds, [&](Role role) { return role == Role::Host ? Play(*mode, role, host, guest) : Play(*mode, role, guest, host); });
    Print("Host", host);
    Print("Guest", guest);
    return isPlayed && host.EXP > 0 && host.Amounts() == guest.Amounts() ? EXIT_SUCCESS : EXIT_FAILURE;
}
