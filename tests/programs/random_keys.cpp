// Presses random keys and buttons in every mode, with random gear, alone and with a guest. Stops at the first crash or logged
// error and prints the command that repeats the match: random_keys SECONDS [SEED [MODE-OR-TAB]]
// To search for errors until one is found: while build/play/tests/random_keys 300; do :; done

#include "app/autopilot/autopilot.h"
#include "app/autopilot/input_script.h"
#include "content/scenes/managers.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/interface/button.h"
#include "engine/interface/visible_control.h"
#include "engine/loop.h"
#include "game/frame/global_data.h"
#include "game/frame/mode_table.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/service_settings.h"
#include "game/progression/loadout.h"
#include "tests/programs/player_process.h"

#include <cstdio>
#include <cstdlib>
#include <random>
#include <thread>

using namespace Korvane;

namespace {
constexpr float FrameSeconds = 1 / 60.0f;
constexpr int KeysAtOnce = 12;
// Slower than this share of real time counts as stuck; sanitizers and a busy machine make the game slow.
constexpr float MinSpeed = 0.1f;
constexpr float MaxLoadingSeconds = 60;

const SceneContent Locker("Locker", &AddManagers);    // the scene in which the equipment is chosen

struct Match {
    GameMode Mode;
    int Seed;
    float Seconds;    // real time
};

/// Chooses the perk by `turn` and the rest at random. Turns are counted such that a round of all modes uses all perks.
std::string ChooseGear(size_t turn)
{
    PlayerDataManager::Instance().Migrate();    // as the menus do
    auto& profile = PlayerDataManager::SavedData();
    const auto perks = EnumValues<PerkType>();
    auto& perk = profile.GetPerkData(perks[turn % perks.size()]);
    perk.level = Random::Int(0, GameSettings::MaxPerkLevel + 1);
    perk.tier = Random::Int(0, GameSettings::MaxTierLevel + 1);
    GlobalData::ActivePerk = perk.perkType;
    auto& loadout = profile.GetPerkEquipment(perk.perkType);
    for (const auto& slot : View::Loadout::Slots()) {
        const auto choices = View::Loadout::GetChoices(slot, loadout, perk);
        if (!choices.empty())
            View::Loadout::Put(loadout, slot, Random::Pick(Random::Pick(choices).Items));
    }
    View::Loadout::ReplaceForbiddenWeapons(loadout.Equipment, perk);
    return EnumName(perk.perkType) + " with " + EnumName(loadout.Equipment.primaryWeapon) + " and " + EnumName(loadout.Grenade);
}

/// Returns random inputs for the next one or two seconds.
InputScript PressAnything()
{
    std::string steps;
    const auto add = [&](const std::string& what) { steps += std::to_string(Random::Float(0, 1)) + " " + what + "\n"; };
    for (int i = 0; i < KeysAtOnce; ++i)
        add("hold [" + EnumName(Random::Pick(EnumValues<Key>())) + "] " + std::to_string(Random::Float(0, 1)));
    auto buttons = LayOutVisibleControls();
    std::erase_if(buttons, [](const VisibleControl& control) { return !control.IsInteractable || !control.Object().Get<Button>(); });
    if (!buttons.empty()) {
        const auto& place = Random::Pick(buttons).ToScreen;
        add("tap " + std::to_string(place.tx) + "," + std::to_string(place.ty));
    }
    return {"Random keys", steps};
}

/// Plays one match with random inputs. Returns whether there were no errors.
bool Play(const Match& match, Role role)
{
    constexpr size_t Roles = 3;
    const size_t turn = (static_cast<size_t>(match.Mode) + static_cast<size_t>(match.Seed)) * Roles + static_cast<size_t>(role);
    Random::Seed(turn + static_cast<size_t>(match.Seed) * 1000);    // so that no two modes begin alike
    Scenes::Load("Locker");
    Loop::RunFrame(FrameSeconds);
    Loop::RunFrame(FrameSeconds);
    std::fprintf(stderr, "%s, seed %d, %s: %s\n", EnumName(match.Mode).c_str(), match.Seed, EnumName(role).c_str(),
                 ChooseGear(turn).c_str());
    GlobalData::Difficulty = static_cast<Difficulty>(Random::Int(0, static_cast<int>(Difficulty::HellsHighway) + 1));
    if (Random::Percent(50)) {    // the autopilot gets farther than random keys alone
        auto& pilot = CreateObject("Pilot");
        pilot.KeepAcrossScenes();
        pilot.Add<Autopilot>();
    }

    const auto room = PlayerProcess::Enter(role, GlobalData::GetSceneNameByGameMode(match.Mode));

    const auto isWell = [&] { return (room ? room->ErrorCount() : Log::ErrorCount()) == 0; };

    InputScript keys = PressAnything();
    double start = Time::RealNow();
    const double end = start + static_cast<double>(match.Seconds);
    while (Time::RealNow() < end && Scenes::ActiveName() != "Start" && isWell()) {
        const auto next = std::chrono::steady_clock::now() + std::chrono::duration<double>(FrameSeconds);
        if (keys.IsOver()) {
            keys = PressAnything();
            start = Time::RealNow();
        }
        keys.Play(Time::RealNow() - start);
        Loop::RunFrame(FrameSeconds);
        if (room) {
            room->Advance();
            std::this_thread::sleep_until(next);    // both players' clocks must run at the same speed
        }
    }
    World::Get().NotifyQuit();
    World::Get().Clear();
    return isWell();
}
}

int main(int count, char** arguments)
{
    const float seconds = count > 1 ? std::strtof(arguments[1], nullptr) : 0;
    int seed = count > 2 ? std::atoi(arguments[2]) : static_cast<int>(std::random_device()() % 1000000);
    const std::string_view only = count > 3 ? arguments[3] : "";
    if (seconds <= 0) {
        std::fputs("random_keys SECONDS [SEED [MODE-OR-TAB]]\n", stderr);
        return EXIT_FAILURE;
    }
    for (const auto& facts : Modes()) {
        if (!only.empty() && only != EnumName(facts.Mode) && only != EnumName(facts.Tab))
            continue;
        const Match match{facts.Mode, seed++, seconds};
        const bool hasRooms = facts.Tab != GameModeType::Others;
        const auto play = [&](Role role) { return Play(match, role); };
        const float most = MaxLoadingSeconds + seconds / MinSpeed;
        if (PlayerProcess::PlayAlone(most, play) && (!hasRooms || PlayerProcess::PlayWithGuest(most, play)))
            continue;
        std::fprintf(stderr, "Again: random_keys %g %d %s\n", static_cast<double>(seconds), match.Seed, EnumName(match.Mode).c_str());
        return EXIT_FAILURE;
    }
}
