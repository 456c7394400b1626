#include "game/menus/game_result.h"

#include "engine/core/random.h"
#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/interface/slider.h"
#include "engine/motion/animator.h"
#include "engine/room/room_client.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/advertisements_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/escape_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/ledgers.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/scene_loader.h"
#include "game/frame/toast.h"
#include "game/kinds/content.h"
#include "game/kinds/modes.h"
#include "game/menus/game_result_ability_view.h"
#include "game/menus/game_result_privilege_view.h"
#include "game/menus/preview_character.h"
#include "game/menus/rooms/room_view.h"
#include "game/online/multiplayer_manager.h"
#include "game/online/player_properties.h"

namespace Korvane {
using Multiplayer::MultiplayerManager;
}

namespace Korvane::Scene {
namespace {
constexpr float TextDelay = 0.5f, PerkDelay = 0.5f, LevelupSeconds = 1.5f;    // seconds
constexpr float TickSeconds = 0.01f;
constexpr int TicksOfBar = 30;
constexpr float FastScale = 3;
constexpr float QuietestMusic = 0.01f, MusicBelowJingle = 0.5f;
constexpr float Fade = 0.01f;

std::string PerkLevelText(PerkType perk, int level, int tier)
{
    const auto& name = LanguageManager::GetPerkName(perk);
    if (tier < 1)
        return FormatText("{0} Lv{1}", name, level);
    return FormatText("{0} Lv{1} | <color=#019D71>{2} {3}</color>", name, level, LanguageManager::Data().Tier.Tier, tier);
}

std::string PlayTimeText(float playTime)
{
    const auto& units = LanguageManager::Data().Time;
    const int seconds = static_cast<int>(playTime);
    return FormatText("{0}{1} {2}{3} {4}{5}", seconds / 3600 % 24, units.hour, seconds / 60 % 60, units.minute, seconds % 60, units.second);
}

std::string UnlockedContentText(Content content)
{
    const auto& texts = LanguageManager::Data();
    const auto difficulty = [&](Difficulty opened) {
        return FormatText(texts.gameResult.difficulty, LanguageManager::GetDifficultyName(opened));
    };
    const auto speed = [&](const std::string& name) { return FormatText("{0} ({1})", texts.SpawnSpeedView.SpawnSpeed, name); };
    const auto mode = [&](GameMode opened) { return FormatText(texts.gameResult.gameMode, LanguageManager::GetGameModeName(opened)); };
    switch (content) {
    case Content::NormalDifficulty: return difficulty(Difficulty::Normal);
    case Content::HardDifficulty: return difficulty(Difficulty::Hard);
    case Content::ExtremeDifficulty: return difficulty(Difficulty::Extreme);
    case Content::NightmareDifficulty: return difficulty(Difficulty::Nightmare);
    case Content::UltraNightmareDifficulty: return difficulty(Difficulty::UltraNightmare);
    case Content::HellsHighwayDifficulty: return difficulty(Difficulty::HellsHighway);
    case Content::GameSpawnSpeedFast: return speed(texts.SpawnSpeedView.Fast);
    case Content::GameSpawnSpeedSuperFast: return speed(texts.SpawnSpeedView.SuperFast);
    case Content::GameLength: return texts.GameLengthView.GameLength;
#define EARNED_MODE(number, name)                                                                                                          \
    case Content::GameMode##name: return mode(GameMode::name);
#include "game/kinds/modes.inc"
    }
    throw Error("Invalid Unlocked Content: " + EnumName(content));
}
}

void GameResult::OnStart()
{
    if (!GlobalData::GameResultData) {
        Log::Warning("No GameResultData found in GlobalData.");
        SceneLoader::LoadScene("Start");
        return;
    }
    View::TellForcedEnd();
    m_Result = *std::exchange(GlobalData::GameResultData, std::nullopt);    // shown only once
    Prepare();
    Start(CoShowResult());
}

void GameResult::OnFrame() { Time::SetScale(m_FastButton->IsPressed() ? FastScale : 1); }

void GameResult::Prepare()
{
    for (const auto& text : {m_GameResultText, m_DetailText1, m_DetailText2, m_PerkProgressText, m_PerkLevelText, m_UnlockedText})
        text->SetText("");
    for (SceneObject* hidden : {&m_PerkAnimator->Object(), &m_UnlockedAnimator->Object(), &m_LevelUpRewardAnimator->Object(),
                                &m_AdsButton->Object(), &m_ReplayButton->Object(), &m_ExitButton->Object()})
        hidden->SetActive(false);
    auto& profile = PlayerDataManager::SavedData();
    m_Soldier->UpdateCharacter(profile.GetPerkEquipment(m_Result.PerkType));
    m_Soldier->UpdateColor(Multiplayer::OwnColor());
    m_Soldier->m_CharacterAnimator->Play(m_Result.IsCleared ? "Upright" : "Beaten");

    m_LevelupRewardAcceptButton->OnClick().Add(this, [this] {
        m_LevelUpRewardAnimator->Object().SetActive(false);
        AudioManager::PlaySoundOneShot(Sound("PurchasedSound"));
    });
    m_AdsButton->OnClick().Add(this, [this] {
        if (!m_AdsWatched && !m_ShowingAds.IsRunning())
            m_ShowingAds = Start(CoShowAds());
    });
    m_ReplayButton->OnClick().Add(this, [this] {
        AudioManager::PlaySoundOneShot(Sound("ClickSound"));
        m_GameResultAbilityView->Show();
    });
    m_ExitButton->OnClick().Add(this, [] { SceneLoader::LoadScene("Start"); });
    for (const auto& wayOut : {m_LevelupRewardAcceptButton, m_GameResultPrivilegeView->m_CloseButton, m_GameResultAbilityView->m_ExitButton,
                               m_ExitButton})    // the topmost first
        EscapeManager::Register(*this, EscapeOrder::Panel, [wayOut] { return wayOut->Object().IsActive(); }, [wayOut] { wayOut->Click(); });
}

// The result, line by line.

Routine GameResult::CoShowResult()
{
    const auto& texts = LanguageManager::Data();
    const auto& words = texts.gameResult;
    const auto cash = [](const std::string& name, int amount) {
        return FormatText("{0}: <color=#1ed300>{1} $</color>", name, GroupedNumber(amount));
    };
    const auto exp = [](const std::string& name, int amount) {
        return FormatText("{0}: <color=#4292ff>{1} EXP</color>", name, GroupedNumber(amount));
    };

    co_await CoWrite(m_GameResultText,
                     FormatText(m_Result.IsCleared ? "{0}: <color=#43D17A>{1}</color>" : "{0}: <color=#FF5A4D>{1}</color>",
                                words.gameResult, m_Result.IsCleared ? texts.game.missionCompleted : texts.game.missionFailed));
    co_await CoType(
        m_DetailText1,
        {FormatText("{0}: {1}", texts.gameMode.gameMode, LanguageManager::GetGameModeName(m_Result.GameMode)),
         FormatText("{0}: <color=#{1}>{2}</color>", texts.difficulty.difficulty, SceneLoader::GetDifficultyTextColor(m_Result.Difficulty),
                    LanguageManager::GetDifficultyName(m_Result.Difficulty)),
         FormatText("{0}: {1}", words.kills, m_Result.Kills), FormatText("{0}: {1}", words.carnage, m_Result.Carnages),
         FormatText("{0}: {1}", words.estimatedTime, PlayTimeText(m_Result.PlayTime))});
    co_await CoType(m_DetailText2, {cash(words.cash, m_Result.RewardCash), cash(words.extraBonus, m_Result.ExtraCash),
                                    exp(words.exp, m_Result.RewardEXP), exp(words.extraBonus, m_Result.ExtraEXP)});
    co_await CoWrite(m_PerkProgressText, words.perkProgress);
    co_await CoShowPerk();
    if (!m_Result.UnlockedContent.empty())
        co_await CoShowUnlocked();
    OfferNext();
}

Routine GameResult::CoType(Ref<Label> into, std::vector<std::string> lines)
{
    for (const auto& line : lines)
        co_await CoWrite(into, into->Text() + line + "\n");
}

Routine GameResult::CoWrite(Ref<Label> into, std::string text)
{
    into->SetText(std::move(text));
    AudioManager::PlaySoundOneShot(Sound("TypeSound"));
    co_await Seconds(TextDelay);
}

// The perk's experience bar, with the levels that it rose.

Routine GameResult::CoShowPerk()
{
    m_Perk = {m_Result.PerkType, m_Result.PerkLevel, m_Result.PerkEXP, m_Result.PerkTier};
    m_PerkIcon->SetPicture(SpriteManager::GetPerkIcon(m_Perk.perkType));
    m_PerkLevelText->SetText(PerkLevelText(m_Perk.perkType, m_Perk.level, m_Perk.tier));
    m_PerkExpSlider->SetMax(0);
    m_PerkAnimator->Object().SetActive(true);
    m_PerkAnimator->CrossFade("Show", Fade);
    co_await Seconds(PerkDelay);

    for (const auto& reached : m_Perk.Gain(m_Result.RewardEXP + m_Result.ExtraEXP)) {
        co_await CoFillBar(reached.RequiredEXP, reached.RequiredEXP);
        m_LevelupCash += reached.Cash;
        co_await CoCelebrateLevel(reached.Level);
    }
    if (m_Perk.exp > 0 && m_Perk.level < GameSettings::MaxPerkLevel)
        co_await CoFillBar(m_Perk.exp, GameSettings::GetREXP(m_Perk.level, m_Perk.tier));
    co_await Seconds(TextDelay);
}

/// The ticks follow the game's time, not the frames, so that they hurry too.
Routine GameResult::CoFillBar(int target, int full)
{
    m_PerkExpSlider->SetMax(static_cast<float>(full));
    const int step = std::max(1, target / TicksOfBar);
    double due = Time::Now();
    for (int value = 0; value < target;) {
        value = std::min(value + step, target);
        m_PerkExpSlider->SetSilently(static_cast<float>(value));
        AudioManager::PlaySound(Sound("ProgressSound"));
        due += TickSeconds;
        if (due > Time::Now())
            co_await Seconds(static_cast<float>(due - Time::Now()));
    }
}

Routine GameResult::CoCelebrateLevel(int level)
{
    m_PerkLevelText->SetText(PerkLevelText(m_Result.PerkType, level, m_Result.PerkTier));
    m_PerkAnimator->CrossFade("Levelup", Fade);
    const float volume = AudioManager::GetMusicVolume();
    if (volume > QuietestMusic) {
        AudioManager::SetMusicVolume(std::min(volume, MusicBelowJingle));
        AudioManager::PlaySoundOneShot(Sound("LevelupSound"));
    }
    co_await Seconds(LevelupSeconds);
    m_PerkExpSlider->SetSilently(0);
    AudioManager::SetMusicVolume(volume);
}

Routine GameResult::CoShowUnlocked()
{
    std::string lines;
    for (const auto& content : m_Result.UnlockedContent)
        lines += (lines.empty() ? "" : "\n") + FormatText(LanguageManager::Data().gameResult.unlocked, UnlockedContentText(content));
    m_UnlockedText->SetText(lines);
    m_UnlockedAnimator->Object().SetActive(true);
    m_UnlockedAnimator->CrossFade("Show", Fade);
    AudioManager::PlaySoundOneShot(Sound("UnlockSound"));
    co_await Seconds(2 * TextDelay);
}

// What comes next.

void GameResult::OfferNext()
{
    const auto& texts = LanguageManager::Data().gameResult;
    const auto offer = [](Button& button, const std::string& caption) {
        button.Caption()->SetText(caption);
        button.Object().SetActive(true);
    };
    m_FastButton->Object().SetActive(false);
    if (!MultiplayerManager::IsMultiplayerMatch && m_Result.RewardCash + m_Result.ExtraCash > 0 && AdvertisementsManager::IsAdsReady()) {
        if (Random::Percent(GameSettings::TripleCashRewardChance + 1))    // up to and including it, of 0 to 99
            m_CashRewardRate = 3;
        offer(*m_AdsButton, FormatText(texts.multiReward, m_CashRewardRate));
    }
    if (!MultiplayerManager::IsMultiplayerMatch && m_Result.GameMode != GameMode::Tutorial)
        offer(*m_ReplayButton, texts.replay);
    const auto& room = RoomClient::Main();    // without its host, the way leads back to the others
    offer(*m_ExitButton, room.IsConnected() && !room.IsOffline() ? texts.BackToLobby : texts.backToMain);

    if (m_LevelupCash > 0)
        ShowReward(texts.levelup, m_LevelupCash);
    if (m_Perk.HasPrivilege() && m_Result.PerkLevel < GameSettings::MaxPerkLevel) {
        AudioManager::StopMusicWithFadeOut();
        m_GameResultPrivilegeView->Show();
    }
}

void GameResult::ShowReward(const std::string& reason, int cash)
{
    const auto& texts = LanguageManager::Data().gameResult;
    m_LevelupRewardUpperText->SetText(reason);
    m_LevelupRewardCashText->SetText(FormatText("{0} +{1}$", texts.cash, GroupedNumber(cash)));
    m_LevelUpRewardAnimator->Object().SetActive(true);
    m_LevelUpRewardAnimator->CrossFade("Show", Fade);
}

Routine GameResult::CoShowAds()
{
    if (!AdvertisementsManager::IsAdsReady()) {
        Log::Line("Failed to Advertisement from the Provider.");
        co_return;
    }
    const std::string refusal = co_await AdvertisementsManager::ShowAdvertisements();
    if (!refusal.empty()) {
        Toast::Show(refusal);
        AudioManager::PlayErrorSound();
        co_return;
    }
    Log::Line("Ads Success");
    m_AdsWatched = true;
    m_AdsButton->SetInteractable(false);
    const int cash = (m_Result.RewardCash + m_Result.ExtraCash) * m_CashRewardRate;
    auto& profile = PlayerDataManager::SavedData();
    ++profile.Analytics.WatchRewardIncreaseAds;
    profile.AddCash(TransactionType::ExtraLevelupRewardByAd, cash);
    PlayerDataManager::Instance().Save();
    ShowReward(LanguageManager::Data().gameResult.adsReward, cash);
}
}
