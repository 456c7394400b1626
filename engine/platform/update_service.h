#pragma once

#include "engine/core/answer.h"
#include "engine/platform/replaceable.h"

/// Newer versions of the game, for those who got it from a store. On a desktop the machine's own tools see to them, so the
/// usual one never finds any. For trials it finds what it is told.
class UpdateService : public Replaceable<UpdateService> {
public:
    enum class Availability : uint8_t { Unknown /* nobody answers */, UpdateNotAvailable, UpdateAvailable };
    Availability m_Availability = Availability::UpdateNotAvailable;

    virtual ~UpdateService() = default;
    virtual Answer<Availability> Check()
    {
        const Answer<Availability> answer;
        answer.Give(m_Availability);
        return answer;
    }
    /// Where it works the program ends, so an answer means that it failed.
    virtual Answer<bool> Install()
    {
        const Answer<bool> answer;
        answer.Give(false);
        return answer;
    }

    static std::unique_ptr<UpdateService> MakeUsual() { return std::make_unique<UpdateService>(); }
};
