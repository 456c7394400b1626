#pragma once

#include "engine/storage/preferences.h"
#include "game/kinds/perk_type.h"
#include "game/kinds/region.h"

namespace Korvane {
/// Values in the preferences of this machine, e.g. `PrefsData::CachedPerk.Get()` or `PrefsData::AskReview.Set(true)`. They don't
/// belong to the profile and aren't saved to the cloud.
namespace PrefsData {
/// A number or an enumerator; 0 until it is set.
template <class T>
struct StoredNumber {
    const char* Key;
    T Get() const { return static_cast<T>(Preferences::GetInt(Key)); }
    void Set(T value) const { Preferences::SetInt(Key, static_cast<int>(value)); }
};

/// True if the preferences contain the key, whatever its value is.
struct StoredFlag {
    const char* Key;
    bool Get() const { return Preferences::Has(Key); }
    void Set(bool value) const
    {
        if (value)
            Preferences::SetInt(Key, 1);
        else
            Preferences::Remove(Key);
    }
};

struct StoredText {
    const char* Key;
    std::string Get() const { return Preferences::GetText(Key); }
    void Set(std::string value) const { Preferences::SetText(Key, std::move(value)); }
};

/// A list of texts, stored as one text with commas between them. A list that was never set contains one empty text.
struct StoredList {
    const char* Key;
    std::vector<std::string> Get() const;
    void Set(const std::vector<std::string>& values) const;
};

/// Number of matches since the player was last offered discounted items.
inline constexpr StoredNumber<int> LimitedSaleCount{"limited_sale_count"};
// When the player has last shared the game, as written by `LocalTime::Text`.
inline constexpr StoredText SharedTimeInFacebook{"share_facebook"};
inline constexpr StoredText SharedTimeInTwitter{"share_twitter"};
/// Whether the player was already asked for a review.
inline constexpr StoredFlag AskReview{"ask_review"};
/// The perk that the player has chosen last; it is active when the game starts again.
inline constexpr StoredNumber<PerkType> CachedPerk{"cached_perk"};
/// Whether the player has ever chosen a color, even if it was the default one.
inline constexpr StoredFlag ColorChosen{"color_chosen"};
/// Whether the player still has to get the reward for the tutorial.
inline constexpr StoredFlag ShowTutorialReward{"show_tutorial_reward"};
inline constexpr StoredNumber<Multiplayer::Region> PreferredRegion{"preferrerd_region"};    // the key has to stay misspelled
/// The address that the player has entered for a server with online rooms. If it is empty, the server of `PreferredRegion` is used.
inline constexpr StoredText RoomServer{"room_server"};
/// The nickname that the player has entered for online rooms. Only used if players need no account.
inline constexpr StoredText Nickname{"nickname"};
inline constexpr StoredList ReportedUserIDs{"reported_user_ids"};
}
}
