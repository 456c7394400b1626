#pragma once

#include "engine/storage/record.h"

namespace Korvane {
/// What differs from one publisher to the next, from `content/services.json`. Without an address, that service gives no
/// answer.
struct ServiceSettings {
    /// Saved profiles open only with the one that closed them, so it must never change.
    std::string Passphrase = "korvane";
    std::string WorldTimeAddress;
    std::string WebApiAddress;
    std::string StorePage, VideoChannel, CommunityPage;    // web pages for the player's browser
    std::string FacebookAddress, TwitterAddress;
    std::map<std::string, std::string> PromotionCodes;    // by their names; one that isn't set matches nothing
    /// Achievements ("LevelUp") and leaderboards ("BodycountEasy") that the games service knows under another name. An empty
    /// one doesn't exist there.
    std::map<std::string, std::string> GamesServiceIds;
    std::string IdOf(const std::string& name) const;

    static constexpr auto Fields =
        FieldTable(Field{"passphrase", &ServiceSettings::Passphrase}, Field{"worldTimeAddress", &ServiceSettings::WorldTimeAddress},
                   Field{"webApiAddress", &ServiceSettings::WebApiAddress}, Field{"storePage", &ServiceSettings::StorePage},
                   Field{"videoChannel", &ServiceSettings::VideoChannel}, Field{"communityPage", &ServiceSettings::CommunityPage},
                   Field{"facebookAddress", &ServiceSettings::FacebookAddress}, Field{"twitterAddress", &ServiceSettings::TwitterAddress},
                   Field{"promotionCodes", &ServiceSettings::PromotionCodes}, Field{"gamesServiceIds", &ServiceSettings::GamesServiceIds});

    static const ServiceSettings& Instance();
    /// Others from now on, for a trial.
    static void Use(ServiceSettings settings);
    /// Likewise, with every service at one address, as `./serve` offers them. Without an address none answers.
    static void UseAllAt(const std::string& address);

private:
    static ServiceSettings& InUse();
};
}
