#pragma once

#include <cstdint>
#include <string>

namespace Korvane {
/// How players prove their identity before they can play online: not at all, with an account that they register by email, or with their
/// account at the games service.
enum class MultiplayerAuthenticationMethod : int32_t { NoAuthentication = 0, Registration, CustomAuthentication };
/// The provider of the players' accounts.
enum class PlatformAuthenticator : int32_t { TeamBrevantisGames = 0, GooglePlayGames, AppleGameCenter };

/// The features of this build of the game.
namespace PlatformSettings {
inline constexpr bool MultiplayerEnabled = true;
inline constexpr auto Authenticator = PlatformAuthenticator::GooglePlayGames;
inline constexpr bool AllowMultiplayerToAuthenticatedUsers = true;    // only players who are signed in may register for online rooms
inline constexpr bool GameDataEnabled = true;                         // the options have the page `GameData`
inline constexpr bool ManualSocialAuthenticateEnabled = true;         // players can sign in and out in the options
inline constexpr bool DataRestorationEmailAccessRequired = true;      // lost progress is only restored if the email address matches
inline constexpr bool VerifyUser = true;                              // asks the web service for the player's role
}
}
