#pragma once

#include <cstdint>
#include <string>

namespace Korvane {
/// How players prove their identity before they can play online.
enum class MultiplayerAuthenticationMethod : int32_t { NoAuthentication = 0, Registration, CustomAuthentication };
/// The provider of the players' accounts.
enum class PlatformAuthenticator : int32_t { TeamBrevantisGames = 0, GooglePlayGames, AppleGameCenter };

/// The features of this build of the game.
namespace PlatformSettings {
inline constexpr bool MultiplayerEnabled = true;
inline constexpr auto Authenticator = PlatformAuthenticator::GooglePlayGames;
inline constexpr bool AllowMultiplayerToAuthenticatedUsers = true;
inline constexpr bool GameDataEnabled = true;
inline constexpr bool ManualSocialAuthenticateEnabled = true;
inline constexpr bool DataRestorationEmailAccessRequired = true;
inline constexpr bool VerifyUser = true;
}
}
