#include "game/online/names.h"

#include "engine/core/text_format.h"
#include "engine/core/utf8.h"
#include "engine/room/room_client.h"
#include "engine/text/text_block.h"
#include "game/frame/format.h"

namespace Korvane::Multiplayer {
namespace {
/// Who has the better right to a name, the best one first.
std::pair<bool, int> Rank(const RoomPlayer& player) { return {player.Number != RoomClient::Main().MasterNumber(), player.Number}; }
}

/// Letters differ so much in width that their number says little.
std::string ShownName(std::string_view name, float width)
{
    TextStyle style;
    style.IsBold = style.IsPlain = true;
    const auto fits = [&](const std::string& text) { return TextBlock(text, style).Size().x <= width * style.Size; };
    const auto whole = Format::SanitizeText(name);
    if (fits(whole))
        return whole;
    std::string cut;
    for (size_t letters = 1;; ++letters) {
        const auto longer = std::string(FirstCharacters(whole, letters)) + "...";
        if (!fits(longer))
            return cut;
        cut = longer;
    }
}

std::string NameOf(const RoomPlayer& player)
{
    const auto name = ShownName(player.Nickname);
    const bool isTaken = std::ranges::any_of(RoomClient::Main().Players(), [&](const RoomPlayer& other) {
        return Rank(other) < Rank(player) && ForSearch(ShownName(other.Nickname)) == ForSearch(name);
    });
    return isTaken || name.empty() ? ShownName(FormatText("({0}) {1}", player.Number, name)) : name;
}
}
