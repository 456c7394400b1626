#pragma once

#include "engine/core/answer.h"
#include "engine/platform/replaceable.h"

#include <string>

/// Short films that the player may watch for a reward.
class AdsService : public Replaceable<AdsService> {
public:
    enum class Outcome : uint8_t { Watched, Skipped, BrokenOff, Failed };
    struct View {
        Outcome How = Outcome::Watched;
        std::string Error, Message;    // of a failure: what kind, and in words
    };

    virtual ~AdsService() = default;
    /// Whether a film is at hand. The service sees to the next one by itself.
    virtual bool IsReady() const = 0;
    virtual Answer<View> ShowRewarded() = 0;

    /// None is at hand on a desktop: never ready.
    static std::unique_ptr<AdsService> MakeUsual();
};

/// For trials: always ready, and each film ends as wanted.
class TrialAds : public AdsService {
public:
    View m_View;

    bool IsReady() const override { return true; }
    Answer<View> ShowRewarded() override
    {
        const Answer<View> answer;
        answer.Give(m_View);
        return answer;
    }
};
