// The fields of a stored profile, in the order of the file. "Analystics" and "GameEventDatas" have to stay misspelled, since
// existing profiles contain these names.

#include "game/frame/player_data.h"

namespace Korvane {
namespace {
// clang-format off
constexpr auto StoredFields = FieldTable(
    Field{"abilities", &PlayerData::abilities},
    Field{"Analystics", &PlayerData::Analytics},
    Field{"cash", &PlayerData::cash},
    Field{"gold", &PlayerData::gold},
    Field{"spentCash", &PlayerData::spentCash},
    Field{"spentGold", &PlayerData::spentGold},
    Field{"playableContent", &PlayerData::playableContent},
    Field{"playerColor", &PlayerData::playerColor},
    Field{"characterUpgrades", &PlayerData::characterUpgrades},
    Field{"itemRealityBackupDevice", &PlayerData::itemRealityBackupDevice},
    Field{"itemKnowledgeBoost", &PlayerData::itemKnowledgeBoost},
    Field{"itemAdvancedResupplyHelo", &PlayerData::itemAdvancedResupplyHelo},
    Field{"itemBackupAmmoPack", &PlayerData::itemBackupAmmoPack},
    Field{"itemTitaniumVest", &PlayerData::itemTitaniumVest},
    Field{"clearedDailyMissions", &PlayerData::clearedDailyMissions},
    Field{"rewardedDailyMissions", &PlayerData::rewardedDailyMissions},
    Field{"dailyKillCount", &PlayerData::dailyKillCount},
    Field{"dailyWatchAdsCount", &PlayerData::dailyWatchAdsCount},
    Field{"dailyPlayCount", &PlayerData::dailyPlayCount},
    Field{"dailyMultiplayCount", &PlayerData::dailyMultiplayCount},
    Field{"missionExpireTime", &PlayerData::missionExpireTime},
    Field{"dailyRewardIndex", &PlayerData::dailyRewardIndex},
    Field{"dailyRewardResetTime", &PlayerData::dailyRewardResetTime},
    Field{"receivedTodayReward", &PlayerData::receivedTodayReward},
    Field{"userConfirmedTodayReward", &PlayerData::userConfirmedTodayReward},
    Field{"WatchCashAds", &PlayerData::WatchCashAds},
    Field{"WatchGoldAds", &PlayerData::WatchGoldAds},
    Field{"WatchRewardIncreaseAds", &PlayerData::WatchRewardIncreaseAds},
    Field{"ownedEquipment", &PlayerData::ownedEquipment},
    Field{"perkEquipment", &PlayerData::perkEquipment},
    Field{"weaponUpgrades", &PlayerData::weaponUpgrades},
    Field{"ReceivedGameEventRewards", &PlayerData::ReceivedGameEventRewards},
    Field{"GameEventDatas", &PlayerData::GameEvents},
    Field{"PlayerType", &PlayerData::PlayerType},
    Field{"BannedUsers", &PlayerData::BannedUsers},
    Field{"perks", &PlayerData::perks},
    Field{"wroteReview", &PlayerData::wroteReview},
    Field{"LoginID", &PlayerData::LoginID},
    Field{"RegisteredUserID", &PlayerData::RegisteredUserID},
    Field{"RegisteredUserEmail", &PlayerData::RegisteredUserEmail},
    Field{"usedPromotionCodes", &PlayerData::usedPromotionCodes},
    Field{"skills", &PlayerData::skills},
    Field{"TotalGameLaunched", &PlayerData::TotalGameLaunched},
    Field{"totalGamePlayed", &PlayerData::totalGamePlayed},
    Field{"FirstLaunchedTime", &PlayerData::FirstLaunchedTime},
    Field{"TotalMultiplayerPlayed", &PlayerData::TotalMultiplayerPlayed},
    Field{"totalPlayTime", &PlayerData::totalPlayTime},
    Field{"lastUpdatedTime", &PlayerData::lastUpdatedTime},
    Field{"totalHumanKills", &PlayerData::totalHumanKills},
    Field{"totalZombieKills", &PlayerData::totalZombieKills},
    Field{"killedPistol", &PlayerData::killedPistol},
    Field{"killedSMG", &PlayerData::killedSMG},
    Field{"killedShotgun", &PlayerData::killedShotgun},
    Field{"killedAssaultRifle", &PlayerData::killedAssaultRifle},
    Field{"killedLMG", &PlayerData::killedLMG},
    Field{"killedDMR", &PlayerData::killedDMR},
    Field{"killedSniperRifle", &PlayerData::killedSniperRifle},
    Field{"killedGrenadeLauncher", &PlayerData::killedGrenadeLauncher},
    Field{"killedRocketLauncher", &PlayerData::killedRocketLauncher},
    Field{"killedHeavyWeapon", &PlayerData::killedHeavyWeapon},
    Field{"killedFlameWeapon", &PlayerData::killedFlameWeapon},
    Field{"killedHandGrenade", &PlayerData::killedHandGrenade},
    Field{"killedExplosiveBarrels", &PlayerData::killedExplosiveBarrels},
    Field{"killedReactiveArmor", &PlayerData::killedReactiveArmor},
    Field{"killedSentryGun", &PlayerData::killedSentryGun},
    Field{"tutorialPlayed", &PlayerData::tutorialPlayed},
    Field{"TutorialEquipmentPlayed", &PlayerData::TutorialEquipmentPlayed},
    Field{"StealthTutorialPlayed", &PlayerData::StealthTutorialPlayed},
    Field{"abilitiesCash", &PlayerData::abilitiesCash},
    Field{"abilitiesGold", &PlayerData::abilitiesGold});
// clang-format on

void ForEachStoredField(auto visit)
{
    StoredFields([&](const auto&... field) { (visit(field), ...); });
}

bool IsKnown(std::string_view name)
{
    return StoredFields([&](const auto&... field) { return (... || (field.Name == name)); });
}

/// Returns the values that a newer version of the game has stored.
Json::Members UnknownMembersOf(const Json& json)
{
    Json::Members unknown;
    if (const auto* members = json.GetIf<Json::Members>())
        std::ranges::copy_if(*members, std::back_inserter(unknown), [](const auto& member) { return !IsKnown(member.first); });
    return unknown;
}
}

Json PlayerData::AsJson() const
{
    Json::Members members;
    ForEachStoredField([&](const auto& field) { members.emplace_back(field.Name, Records::ToJson(this->*field.Member)); });
    members.insert(members.end(), m_Unknown.begin(), m_Unknown.end());
    return {std::move(members)};
}

/// Reads the stored fields of the profile. Fields that `json` doesn't contain keep their values.
void PlayerData::FromJson(const Json& json)
{
    ForEachStoredField([&](const auto& field) {
        if (const Json* member = json.Find(field.Name))
            Records::Read(*member, this->*field.Member);
    });
    m_Unknown = UnknownMembersOf(json);
}
}
