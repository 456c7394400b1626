#include "engine/platform/ads_service.h"

namespace {
class NoAds : public AdsService {
    bool IsReady() const override { return false; }
    Answer<Result> ShowRewarded() override
    {
        const Answer<Result> answer;
        answer.Give(Result::Failed);
        return answer;
    }
};

std::unique_ptr<AdsService>& InUse()
{
    static std::unique_ptr<AdsService> service = std::make_unique<NoAds>();
    return service;
}
}

AdsService& AdsService::Current() { return *InUse(); }
void AdsService::Use(std::unique_ptr<AdsService> service) { InUse() = std::move(service); }
