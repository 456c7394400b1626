#include "engine/platform/ads_service.h"

namespace {
class NoAds : public AdsService {
    bool IsReady() const override { return false; }
    AsyncResult<Result> ShowRewarded() override
    {
        const AsyncResult<Result> answer;
        answer.Give({Outcome::NotShown, "NotReady", "No ads here"});
        return answer;
    }
};
}

std::unique_ptr<AdsService> AdsService::MakeDefault() { return std::make_unique<NoAds>(); }
