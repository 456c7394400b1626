#pragma once

#include "game/frame/singletons.h"

namespace Korvane {
/// Shows ads that the player watches for a reward.
class AdvertisementsManager : public PersistentManager<AdvertisementsManager> {
public:
    static bool IsAdsReady();
    /// Shows an ad. The answer is an empty text if the player has watched the ad to its end, otherwise the reason why there is no reward.
    /// The caller must give the reward and save the profile.
    static AsyncResult<std::string> ShowAdvertisements();

private:
    Routine CoShow(AsyncResult<std::string> answer);
};
}
