#include "game/online/names.h"

#include "engine/core/text_format.h"
#include "engine/core/utf8.h"
#include "engine/room/room_client.h"
#include "engine/text/text_block.h"
#include "game/frame/format.h"

namespace Korvane::Multiplayer {
namespace {
/// Of several players with the same name, the one with the lowest key keeps the name: the master, otherwise the one with the lowest number.
std::pair<bool, int> NameSortKey(const RoomPlayer& player) { return {player.Number != RoomClient::Main().MasterNumber(), player.Number}; }
}

/// Returns the name as the screen shows it: sanitized, and cut off with "..." if it is too wide. `maxWidth` is a multiple of the font size.
std::string ToDisplayName(std::string_view name, float maxWidth)
{
    TextStyle style;
    style.IsBold = true;
    style.IsPlain = true;    // shows tags in the name as text
    const auto fits = [&](const std::string& text) { return TextBlock(text, style).Size().x <= maxWidth * style.Size; };
    const auto cleanName = Format::SanitizeText(name);
    if (fits(cleanName))
        return cleanName;
    std::string shortened;                  // the longest text so far that fits
    for (size_t length = 1;; ++length) {    // ends at the latest with the whole name, which is too wide even without "..."
        const auto longer = std::string(FirstCharacters(cleanName, length)) + "...";
        if (!fits(longer))
            return shortened;
        shortened = longer;
    }
}

/// Returns the player's name as the screen shows it. If several players have the same name, only one keeps it: the master, or else the one
/// with the lowest number. The others get their number in front: "(3) Mira".
std::string NameOf(const RoomPlayer& player)
{
    const auto name = ToDisplayName(player.Nickname);
    const auto hasSameName = [&](const RoomPlayer& other) { return FoldCase(ToDisplayName(other.Nickname)) == FoldCase(name); };
    const bool isTaken = std::ranges::any_of(RoomClient::Main().Players(), [&](const RoomPlayer& other) {
        const bool comesFirst = NameSortKey(other) < NameSortKey(player);
        return comesFirst && hasSameName(other);
    });
    const bool needsNumber = isTaken || name.empty();
    if (!needsNumber)
        return name;
    const auto numberedName = FormatText("({0}) {1}", player.Number, name);
    return ToDisplayName(numberedName);    // `name` has been shortened, but with the number it may be too wide again
}
}
