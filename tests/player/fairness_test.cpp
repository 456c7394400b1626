#include "game/battle/in_game_unit_manager.h"
#include "game/frame/global_data.h"
#include "game/player/player_controller.h"
#include "tests/frame/frame_test.h"

using namespace Korvane;

namespace {
constexpr int Fights = 8, MaxLost = 1;
constexpr float Reach = 11;    // units: the distance at which the player stops and shoots
}

/// The simulated player walks towards the enemy, shoots at enemies in range, and uses first-aid kits late.
TEST(Fairness, AnAveragePlayerOutlivesTheFirstHalfMinute)
{
    struct Fight : FrameTest {
        explicit Fight(int seed) : FrameTest("Squad")
        {
            Random::Seed(static_cast<uint64_t>(seed));
            GlobalData::Difficulty = Difficulty::Normal;
        }
        ~Fight() override { GlobalData::Difficulty = Difficulty::Easy; }
        void TestBody() override {}

        /// Whether the player has left the squad behind.
        static bool IsAhead(const PlayerController& player)
        {
            return std::ranges::none_of(InGameUnitManager::Instance().SpawnedAllies(), [&](const auto& ally) {
                return ally && ally->Object().Position().x > player.Object().Position().x + 1;
            });
        }
        /// Returns the nearest enemy in range, or null.
        static Ref<BaseCharacterController> Enemy(const PlayerController& player)
        {
            const auto distance = [&](const auto& enemy) { return player.GetDistance(enemy->Object().Position()); };
            const auto& enemies = InGameUnitManager::Instance().SpawnedEnemies();
            const auto nearest = std::ranges::min_element(enemies, {}, distance);
            return nearest != enemies.end() && distance(*nearest) < Reach ? *nearest : nullptr;
        }
        static Key Decide(const PlayerController& player)
        {
            if (const auto enemy = Enemy(player))
                return enemy->Object().Position().x < player.Object().Position().x ? Key::J : Key::L;
            return IsAhead(player) ? Key::S : Key::D;
        }
        bool IsSurvived()
        {
            Advance(1);
            const Ref player = PlayerController::Instance();
            for (int move = 0; move < 60 && player; ++move) {    // ends early if the scene loads the next fight
                if (player->Health().Value() < player->Health().MaxValue() * 0.5f)
                    Tap(Key::H);
                Hold({Decide(*player)}, 0.46f);
                if (player && player->Health().Dead())
                    return false;
            }
            return true;
        }
    };
    int lost = 0;
    for (int seed = 1; seed <= Fights; ++seed)
        lost += !Fight(seed).IsSurvived();
    EXPECT_LE(lost, MaxLost);
}
