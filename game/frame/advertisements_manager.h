#pragma once

#include "game/frame/singletons.h"

namespace Korvane {
/// Films that the player watches for a reward. Whoever shows one gives the reward and saves the profile.
class AdvertisementsManager : public PersistentManager<AdvertisementsManager> {
public:
    static bool IsAdsReady();
    /// The answer is empty if he has watched it to the end; otherwise it says why there is no reward.
    static Answer<std::string> ShowAdvertisements();

private:
    Routine CoShow(Answer<std::string> answer);
};
}
