#pragma once

#include "game/frame/singletons.h"

namespace Korvane {
/// Shows ads that the player watches for a reward.
class AdvertisementsManager : public PersistentManager<AdvertisementsManager> {
public:
    static bool IsAdsReady();
    /// The answer is empty if the player has watched the ad to its end; otherwise it is the reason why he gets no reward. The
    /// caller gives the reward and saves the profile.
    static Answer<std::string> ShowAdvertisements();

private:
    Routine CoShow(Answer<std::string> answer);
};
}
