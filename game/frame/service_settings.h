#pragma once

#include "engine/storage/record.h"

namespace Korvane {
/// The settings in `content/services.json` that depend on who publishes the game. A service whose address is empty isn't used.
struct ServiceSettings {
    /// The key by which profiles are encrypted. Never change it: existing profiles couldn't be read any more.
    std::string Passphrase = "korvane";
    std::string WorldTimeAddress;
    std::string WebApiAddress;
    std::string StorePage, VideoChannel, CommunityPage;    // web pages for the player's browser
    std::string FacebookAddress, TwitterAddress;
    std::map<std::string, std::string> PromotionCodes;    // by `Promotion::Name`
    /// The ids of achievements ("LevelUp") and leaderboards ("BodycountEasy") in the games service, if they differ from the names.
    /// An empty id means that the service doesn't have it.
    std::map<std::string, std::string> GamesServiceIds;
    /// Returns the id in the games service, which is `name` unless `GamesServiceIds` contains another one.
    std::string IdOf(const std::string& name) const;

    static constexpr auto Fields =
        FieldTable(Field{"passphrase", &ServiceSettings::Passphrase}, Field{"worldTimeAddress", &ServiceSettings::WorldTimeAddress},
                   Field{"webApiAddress", &ServiceSettings::WebApiAddress}, Field{"storePage", &ServiceSettings::StorePage},
                   Field{"videoChannel", &ServiceSettings::VideoChannel}, Field{"communityPage", &ServiceSettings::CommunityPage},
                   Field{"facebookAddress", &ServiceSettings::FacebookAddress}, Field{"twitterAddress", &ServiceSettings::TwitterAddress},
                   Field{"promotionCodes", &ServiceSettings::PromotionCodes}, Field{"gamesServiceIds", &ServiceSettings::GamesServiceIds});

    static const ServiceSettings& Instance();
    /// Replaces the settings, for tests and for options of the command line.
    static void Use(ServiceSettings settings);
    /// Uses one address for all services, such as that of a local `./serve`. If `address` is empty, no service is used. Only for an
    /// option of the command line.
    static void UseAllAt(const std::string& address);

private:
    static ServiceSettings& Editable();
};
}
