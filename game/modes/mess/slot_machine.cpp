#include "game/modes/mess/slot_machine.h"

#include "engine/core/random.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"

namespace Korvane {
namespace {
constexpr float ReelInterval = 0.3f;    // seconds between the starts of two reels
constexpr float LastReelSeconds = 7;    // from the start of the last reel until the slot machine disappears

// A reel shows random mutations before it stops. It rolls fast at first, then slower.
constexpr struct {
    int ShownMutations;
    float SecondsPerMutation;
} RollingStages[] = {{40, 0.05f}, {15, 0.1f}};
}

/// Shows the slot machine and lets each reel roll until it stops at its `chosen` value. Hides the slot machine at the end.
Routine SlotMachine::CoRoll(std::array<TRMMutation, 3> chosen)
{
    m_RollingText->SetText(LanguageManager::Data().game.NextRulesAre);
    for (const auto& reel : m_Reels) {
        reel.Icon->SetPicture(Drawing());
        reel.Text->SetText("");
    }
    m_Panel->SetActive(true);
    for (size_t reel = 0; reel < m_Reels.size(); ++reel) {
        Start(CoRunSlot(reel, chosen[reel]));    // goes on rolling while the next reels start
        const bool isLastReel = reel + 1 == m_Reels.size();
        co_await Seconds(isLastReel ? LastReelSeconds : ReelInterval);
    }
    m_Panel->SetActive(false);
}

/// Lets one reel roll and stop at `chosen`. The first reel shows enemies, the others show rules.
Routine SlotMachine::CoRunSlot(size_t reel, TRMMutation chosen)
{
    const auto infos = reel == 0 ? MutationInfos::Enemies() : MutationInfos::Rules();
    AudioManager::PlaySoundOneShot(Sound("SlotBeginSound"));
    for (const auto& stage : RollingStages) {
        for (int i = 0; i < stage.ShownMutations; ++i) {
            Show(m_Reels[reel], EffectRandom::Pick(infos));
            co_await Seconds(stage.SecondsPerMutation);
        }
    }
    Show(m_Reels[reel], MutationInfos::Find(infos, static_cast<int>(chosen)));
    AudioManager::PlaySoundOneShot(Sound("SlotChosenSound"));
}

void SlotMachine::Show(const Reel& reel, const MutationInfo& info) const
{
    const std::string& name = LanguageManager::Data().TotallyRandomMess.*info.Name;
    reel.Icon->SetPicture(Drawing(info.Icon));
    reel.Text->SetText(name);
}
}
