#pragma once

#include <cstdint>
#include <string>

namespace Korvane {
/// How players prove who they are before they play with others.
enum class MultiplayerAuthenticationMethod : int32_t { NoAuthentication = 0, Registration, CustomAuthentication };
/// Whose accounts the players have.
enum class PlatformAuthenticator : int32_t { TeamBrevantisGames = 0, GooglePlayGames, AppleGameCenter };

/// What this build of the game offers.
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
