#pragma once

#include "engine/storage/preferences.h"
#include "game/kinds/perk_type.h"
#include "game/kinds/region.h"

namespace Korvane {
/// Small things that this machine remembers of the player. They belong neither to his profile nor to the cloud.
/// `PrefsData::CachedPerk.Get()`, `PrefsData::AskReview.Set(true)`.
namespace PrefsData {
/// A number, or the value of an enumeration; 0 until it is set.
template <class T>
struct StoredNumber {
    const char* Key;
    T Get() const { return static_cast<T>(Preferences::GetInt(Key)); }
    void Set(T value) const { Preferences::SetInt(Key, static_cast<int>(value)); }
};

/// Its key is there, or it isn't.
struct StoredFlag {
    const char* Key;
    bool Get() const { return Preferences::Has(Key); }
    void Set(bool value) const { value ? Preferences::SetInt(Key, 1) : Preferences::Remove(Key); }
};

struct StoredText {
    const char* Key;
    std::string Get() const { return Preferences::GetText(Key); }
    void Set(std::string value) const { Preferences::SetText(Key, std::move(value)); }
};

/// Texts in one, with commas between them. The first is empty, since lists are only added to.
struct StoredList {
    const char* Key;
    std::vector<std::string> Get() const;
    void Set(const std::vector<std::string>& values) const;
};

inline constexpr StoredNumber<int> LimitedSaleCount{"limited_sale_count"};                                   // matches since the last offer
inline constexpr StoredText SharedTimeInFacebook{"share_facebook"}, SharedTimeInTwitter{"share_twitter"};    // as `LocalTime::Text`
inline constexpr StoredFlag AskReview{"ask_review"};                                                         // he was asked already
inline constexpr StoredNumber<PerkType> CachedPerk{"cached_perk"};                                           // chosen last
inline constexpr StoredFlag ColorChosen{"color_chosen"};                                    // it may be the one that he had at first
inline constexpr StoredFlag ShowTutorialReward{"show_tutorial_reward"};                     // it is due
inline constexpr StoredNumber<Multiplayer::Region> PreferredRegion{"preferrerd_region"};    // so it was always written
inline constexpr StoredText RoomServer{"room_server"};                                      // the address that a friend has sent
inline constexpr StoredText Nickname{"nickname"};                                           // among friends, without an account
inline constexpr StoredList ReportedUserIDs{"reported_user_ids"};
}
}
