#pragma once

#include "engine/core/async_result.h"
#include "engine/platform/replaceable.h"

#include <string>

/// Video ads that the player can watch for a reward.
class AdsService : public Replaceable<AdsService> {
public:
    /// `Skipped`: by the player. `Interrupted`: ended early for another reason. `NotShown`: the video couldn't be started.
    enum class Outcome : uint8_t { Watched, Skipped, Interrupted, NotShown };
    struct Result {
        Outcome How = Outcome::Watched;
        std::string Error;      // after a failure: a short name of the reason, such as "NotReady"
        std::string Message;    // after a failure: the reason in words
    };

    virtual ~AdsService() = default;
    /// Whether a video is loaded. The service loads the next one by itself.
    virtual bool IsReady() const = 0;
    virtual AsyncResult<Result> ShowRewarded() = 0;

    /// Creates the service that is used unless another one replaces it. Desktops have no ads, so it is never ready.
    static std::unique_ptr<AdsService> MakeDefault();
};

/// For tests: always ready. Each video ends immediately, with `m_Result` as its result.
class TrialAds : public AdsService {
public:
    Result m_Result;

    bool IsReady() const override { return true; }
    AsyncResult<Result> ShowRewarded() override
    {
        const AsyncResult<Result> answer;
        answer.Give(m_Result);
        return answer;
    }
};
