// Presses random keys and buttons in every mode, with random gear, alone and with a guest. Stops at the first crash or logged
// error, and tells how to see it again: random_keys SECONDS [SEED [MODE-OR-TAB]]
// To look for long: while build/play/tests/random_keys 300; do :; done

#include "app/autopilot/autopilot.h"
#include "app/autopilot/input_script.h"
#include "content/scenes/managers.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/interface/button.h"
#include "engine/interface/seen.h"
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
constexpr float SlowestPace = 0.1f;     // of the game's time, under the sanitizers on a busy machine; slower is stuck
constexpr float LongestLoading = 60;    // seconds

const SceneContent Locker("Locker", &AddManagers);    // where he takes his gear

struct Match {
    GameMode Mode;
    int Seed;
    float Seconds;    // at most
};

/// Whoever plays the next part of the next match has the next perk, so a round of all modes has them all.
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
    View::Loadout::CheckWeapons(loadout.Equipment, perk);
    return EnumName(perk.perkType) + " with " + EnumName(loadout.Equipment.primaryWeapon) + " and " + EnumName(loadout.Grenade);
}

/// What he does next, in a second or two.
InputScript PressAnything()
{
    std::string steps;
    const auto add = [&](const std::string& what) { steps += std::to_string(Random::Float(0, 1)) + " " + what + "\n"; };
    for (int i = 0; i < KeysAtOnce; ++i)
        add("hold [" + EnumName(Random::Pick(EnumValues<Key>())) + "] " + std::to_string(Random::Float(0, 1)));
    auto buttons = SeenControls();
    std::erase_if(buttons, [](const SeenControl& control) { return !control.IsInteractable || !control.Object().Get<Button>(); });
    if (!buttons.empty()) {
        const auto& place = Random::Pick(buttons).ToScreen;
        add("tap " + std::to_string(place.tx) + "," + std::to_string(place.ty));
    }
    return {"Random keys", steps};
}

/// Returns whether all went well.
bool Play(const Match& match, Role role)
{
    constexpr size_t Roles = 3;
    const size_t turn = (static_cast<size_t>(match.Mode) + static_cast<size_t>(match.Seed)) * Roles + static_cast<size_t>(role);
    Random::Seed(turn + static_cast<size_t>(match.Seed) * 1000);    // no two modes begin alike
    Scenes::Load("Locker");
    Loop::Frame(FrameSeconds);
    Loop::Frame(FrameSeconds);
    std::fprintf(stderr, "%s, seed %d, %s: %s\n", EnumName(match.Mode).c_str(), match.Seed, EnumName(role).c_str(),
                 ChooseGear(turn).c_str());
    GlobalData::Difficulty = static_cast<Difficulty>(Random::Int(0, static_cast<int>(Difficulty::HellsHighway) + 1));
    if (Random::Percent(50)) {    // gets farther than chance alone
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
        Loop::Frame(FrameSeconds);
        if (room) {
            room->Advance();
            std::this_thread::sleep_until(next);    // players share one time
        }
    }
    World::Get().TellQuit();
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
        const float most = LongestLoading + seconds / SlowestPace;
        if (PlayerProcess::PlayAlone(most, play) && (!hasRooms || PlayerProcess::PlayWithGuest(most, play)))
            continue;
        std::fprintf(stderr, "Again: random_keys %g %d %s\n", static_cast<double>(seconds), match.Seed, EnumName(match.Mode).c_str());
        return EXIT_FAILURE;
    }
}
