#pragma once

#include "engine/scene/routine.h"

#include <memory>

/// Short films that the player may watch for a reward.
class AdsService {
public:
    enum class Result : uint8_t { Watched, Skipped, Failed };

    virtual ~AdsService() = default;
    virtual bool IsReady() const = 0;
    virtual Answer<Result> ShowRewarded() = 0;

    /// The one in use. None is at hand on a desktop, so the usual one is never ready and fails.
    static AdsService& Current();
    static void Use(std::unique_ptr<AdsService> service);
};

/// For trials: always ready, with the result that is wanted.
class TrialAds : public AdsService {
public:
    Result m_Result = Result::Watched;

    bool IsReady() const override { return true; }
    Answer<Result> ShowRewarded() override
    {
        const Answer<Result> answer;
        answer.Give(m_Result);
        return answer;
    }
};
