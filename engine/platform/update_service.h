#pragma once

#include "engine/core/async_result.h"
#include "engine/platform/replaceable.h"

/// Finds and installs newer versions of the game. This default service finds none, because on desktops, the system updates
/// the game; tests set `m_Availability` or override the functions.
class UpdateService : public Replaceable<UpdateService> {
public:
    enum class Availability : uint8_t { Unknown /* the service gives no answer */, UpdateNotAvailable, UpdateAvailable };
    Availability m_Availability = Availability::UpdateNotAvailable;

    virtual ~UpdateService() = default;
    virtual AsyncResult<Availability> Check()
    {
        const AsyncResult<Availability> answer;
        answer.Give(m_Availability);
        return answer;
    }
    /// Installs the new version and ends the program. So if an answer is given, the update has failed.
    virtual AsyncResult<bool> Install()
    {
        const AsyncResult<bool> answer;
        answer.Give(false);
        return answer;
    }

    static std::unique_ptr<UpdateService> MakeDefault() { return std::make_unique<UpdateService>(); }
};
