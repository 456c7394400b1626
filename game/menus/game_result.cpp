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
#include "game/frame/mode_table.h"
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
constexpr float TextDelay = 0.5f;           // seconds after each text
constexpr float PerkDelay = 0.5f;           // seconds before the EXP bar begins to fill
constexpr float LevelupDuration = 1.5f;     // seconds
constexpr float BarStepInterval = 0.01f;    // seconds
constexpr int BarSteps = 30;
constexpr float FastTimeScale = 3;
constexpr float MinMusicVolume = 0.01f;    // below this, the player has turned the music off
constexpr float MaxMusicVolumeAtLevelup = 0.5f;
/// Percent of the ads that pay three times the cash instead of twice. `TripleCashRewardChance` is the highest number from 0 to 99 that
/// wins.
constexpr int TripleCashPercent = GameSettings::TripleCashRewardChance + 1;

std::string PerkLevelText(PerkType perk, int level, int tier)
{
    const auto& name = LanguageManager::GetPerkName(perk);
    if (tier < 1)
        return FormatText("{0} Lv{1}", name, level);
    return FormatText("{0} Lv{1} | <color=#019D71>{2} {3}</color>", name, level, LanguageManager::Data().Tier.Tier, tier);
}

/// Returns hours, minutes and seconds. Whole days are left out: 25 hours become 1 hour.
std::string PlayTimeText(float playTime)
{
    const auto& units = LanguageManager::Data().Time;
    const int seconds = static_cast<int>(playTime);
    const int minutes = seconds / 60, hours = minutes / 60;
    return FormatText("{0}{1} {2}{3} {4}{5}", hours % 24, units.hour, minutes % 60, units.minute, seconds % 60, units.second);
}

std::string CashLine(const std::string& name, int amount)
{
    return FormatText("{0}: <color=#1ed300>{1} $</color>", name, GroupedNumber(amount));
}

std::string ExpLine(const std::string& name, int amount)
{
    return FormatText("{0}: <color=#4292ff>{1} EXP</color>", name, GroupedNumber(amount));
}

std::vector<std::string> MatchLines(const GameResultData& result)
{
    const auto& texts = LanguageManager::Data();
    const auto& labels = texts.gameResult;
    const auto& playTimeLabel = labels.estimatedTime;    // the text is just "Time"
    const int blownToPieces = result.Carnages;           // enemies that explosions have torn apart
    return {FormatText("{0}: {1}", texts.gameMode.gameMode, LanguageManager::GetGameModeName(result.GameMode)),
            FormatText("{0}: <color=#{1}>{2}</color>", texts.difficulty.difficulty, SceneLoader::GetDifficultyTextColor(result.Difficulty),
                       LanguageManager::GetDifficultyName(result.Difficulty)),
            FormatText("{0}: {1}", labels.kills, result.Kills), FormatText("{0}: {1}", labels.carnage, blownToPieces),
            FormatText("{0}: {1}", playTimeLabel, PlayTimeText(result.PlayTime))};
}

// `Extra...` are the bonuses, which aren't part of `Reward...`.
int CashWithBonuses(const GameResultData& result) { return result.RewardCash + result.ExtraCash; }
int ExpWithBonuses(const GameResultData& result) { return result.RewardEXP + result.ExtraEXP; }

std::vector<std::string> RewardLines(const GameResultData& result)
{
    const auto& labels = LanguageManager::Data().gameResult;
    return {CashLine(labels.cash, result.RewardCash), CashLine(labels.extraBonus, result.ExtraCash), ExpLine(labels.exp, result.RewardEXP),
            ExpLine(labels.extraBonus, result.ExtraEXP)};
}

/// Returns the text that names what the player has unlocked, such as a difficulty, a mode or a spawn speed.
std::string UnlockedContentText(Content content)
{
    const auto& texts = LanguageManager::Data();
    for (const auto mode : EnumValues<GameMode>()) {
        if (RequiredContentOf(mode) == content)
            return FormatText(texts.gameResult.gameMode, LanguageManager::GetGameModeName(mode));
    }
    const auto difficulty = [&](Difficulty unlocked) {
        return FormatText(texts.gameResult.difficulty, LanguageManager::GetDifficultyName(unlocked));
    };
    const auto speed = [&](const std::string& name) { return FormatText("{0} ({1})", texts.SpawnSpeedView.SpawnSpeed, name); };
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
    default: throw Error("Invalid Unlocked Content: " + EnumName(content));
    }
}

/// Returns the name of the screen to which the exit button leads.
const std::string& ExitCaption()
{
    const auto& texts = LanguageManager::Data();
    if (MultiplayerManager::IsMultiplayer())
        return texts.gameResult.BackToLobby;
    if (MultiplayerManager::IsConnectedToServer())
        return texts.Multiplayer.Multiplayer;    // the list of rooms
    return texts.gameResult.backToMain;
}
}

void GameResult::OnStart()
{
    if (!GlobalData::GameResultData) {
        Log::Warning("No GameResultData found in GlobalData.");
        SceneLoader::LoadScene("Start");
        return;
    }
    View::ShowDisconnectReason();    // does nothing unless the match was interrupted
    m_Result = *GlobalData::GameResultData;
    GlobalData::GameResultData.reset();    // each result is shown only once
    HideResult();
    ShowSoldier();
    ConnectButtons();
    Start(CoShowResult());
}

void GameResult::OnFrame() { Time::SetScale(m_FastButton->IsPressed() ? FastTimeScale : 1); }

/// Hides what `CoShowResult` shows later, step by step.
void GameResult::HideResult() const
{
    for (const auto& text : {m_GameResultText, m_DetailText1, m_DetailText2, m_PerkProgressText, m_PerkLevelText, m_UnlockedText})
        text->SetText("");
    for (SceneObject* hidden : {&m_PerkAnimator->Object(), &m_UnlockedAnimator->Object(), &m_LevelUpRewardAnimator->Object(),
                                &m_AdsButton->Object(), &m_ReplayButton->Object(), &m_ExitButton->Object()})
        hidden->SetActive(false);
}

void GameResult::ShowSoldier() const
{
    m_Soldier->UpdateCharacter(PlayerDataManager::SavedData().GetPerkEquipment(m_Result.PerkType));
    // Not `OwnColor`: after a match in a room, the soldier has the color of that match even if the player has left the room.
    const bool wasMultiplayer = MultiplayerManager::IsMultiplayerMatch;
    m_Soldier->UpdateColor(wasMultiplayer ? Multiplayer::ColorOf(RoomClient::Main().LocalPlayer())
                                          : PlayerDataManager::SavedData().playerColor);
    m_Soldier->m_CharacterAnimator->Play(m_Result.IsCleared ? "Upright" : "Beaten");
}

void GameResult::ConnectButtons()
{
    m_LevelupRewardAcceptButton->OnClick().Add(this, [this] {
        m_LevelUpRewardAnimator->Object().SetActive(false);
        AudioManager::PlaySoundOneShot(Sound("PurchasedSound"));
    });
    m_AdsButton->OnClick().Add(this, [this] {
        if (!m_AdsWatched && !m_CoShowAds.IsRunning())
            m_CoShowAds = Start(CoShowAds());
    });
    m_ReplayButton->OnClick().Add(this, [this] {
        AudioManager::PlaySoundOneShot(Sound("ClickSound"));
        m_GameResultAbilityView->Show();    // sells abilities, then starts the same match again
    });
    m_ExitButton->OnClick().Add(this, [] { SceneLoader::LoadScene("Start"); });

    // The back key clicks the first of these buttons that is visible: popups come before the screen itself.
    for (const auto& button :
         {m_LevelupRewardAcceptButton, m_GameResultPrivilegeView->m_CloseButton, m_GameResultAbilityView->m_ExitButton, m_ExitButton}) {
        const auto isVisible = [button] { return button->Object().IsActive(); };
        const auto click = [button] { button->Click(); };
        EscapeManager::Register(*this, EscapeOrder::Panel, isVisible, click);
    }
}

// Showing the result, line by line.

/// Shows the result step by step: the outcome, the details, the perk's progress, unlocked content, and at last the buttons.
Routine GameResult::CoShowResult()
{
    const auto& texts = LanguageManager::Data();
    const auto& labels = texts.gameResult;
    const char* color = m_Result.IsCleared ? "43D17A" : "FF5A4D";
    const auto& outcome = m_Result.IsCleared ? texts.game.missionCompleted : texts.game.missionFailed;
    co_await CoShowText(m_GameResultText, FormatText("{0}: <color=#{1}>{2}</color>", labels.gameResult, color, outcome));
    co_await CoAppendLines(m_DetailText1, MatchLines(m_Result));
    co_await CoAppendLines(m_DetailText2, RewardLines(m_Result));
    co_await CoShowText(m_PerkProgressText, labels.perkProgress);
    co_await CoShowPerkProgress();
    if (!m_Result.UnlockedContent.empty())
        co_await CoShowUnlockedContent();
    ShowButtons();
    ShowPopups();
}

Routine GameResult::CoAppendLines(Ref<Label> label, std::vector<std::string> lines)
{
    for (const auto& line : lines)
        co_await CoShowText(label, label->Text() + line + "\n");
}

Routine GameResult::CoShowText(Ref<Label> label, std::string text)
{
    label->SetText(std::move(text));
    AudioManager::PlaySoundOneShot(Sound("TypeSound"));
    co_await Seconds(TextDelay);
}

// Showing the progress of the perk: its EXP bar and its level-ups.

/// Shows the perk's level from before the match. Then fills the EXP bar from 0, also if the perk had EXP before, and shows each level-up.
Routine GameResult::CoShowPerkProgress()
{
    m_Perk = {m_Result.PerkType, m_Result.PerkLevel, m_Result.PerkEXP, m_Result.PerkTier};
    m_PerkIcon->SetPicture(SpriteManager::GetPerkIcon(m_Perk.perkType));
    m_PerkLevelText->SetText(PerkLevelText(m_Perk.perkType, m_Perk.level, m_Perk.tier));
    m_PerkExpSlider->SetMax(0);    // empties the bar, since its value can't be above the maximum
    m_PerkAnimator->Object().SetActive(true);
    m_PerkAnimator->CrossFade("Show", Animator::WithinOneFrame);
    co_await Seconds(PerkDelay);

    const auto levelUps = m_Perk.AddEXP(ExpWithBonuses(m_Result));
    for (const auto& levelUp : levelUps) {
        const int wholeBar = levelUp.RequiredEXP;
        co_await CoFillExpBar(wholeBar, wholeBar);
        m_LevelupCash += levelUp.Cash;
        co_await CoShowLevelUp(levelUp.Level);
    }
    const int remainingExp = m_Perk.exp;    // not enough for another level
    if (remainingExp > 0 && m_Perk.level < GameSettings::MaxPerkLevel) {
        const int requiredExp = GameSettings::GetREXP(m_Perk.level, m_Perk.tier);
        co_await CoFillExpBar(remainingExp, requiredExp);
    }
    co_await Seconds(TextDelay);
}

/// Fills the bar step by step from 0 to `exp`; the whole bar is `requiredExp`.
Routine GameResult::CoFillExpBar(int exp, int requiredExp)
{
    m_PerkExpSlider->SetMax(static_cast<float>(requiredExp));
    const int step = std::max(1, exp / BarSteps);
    double nextStepAt = Time::Now();
    int shownExp = 0;
    while (shownExp < exp) {
        shownExp = std::min(shownExp + step, exp);
        m_PerkExpSlider->SetSilently(static_cast<float>(shownExp));
        AudioManager::PlaySound(Sound("ProgressSound"));
        nextStepAt += BarStepInterval;
        const bool isNextStepLater = nextStepAt > Time::Now();    // a frame can be longer than several steps, which then follow at once
        if (isNextStepLater)
            co_await Seconds(static_cast<float>(nextStepAt - Time::Now()));
    }
}

/// Shows the perk's new level, and lowers the music meanwhile.
Routine GameResult::CoShowLevelUp(int level)
{
    m_PerkLevelText->SetText(PerkLevelText(m_Result.PerkType, level, m_Result.PerkTier));
    m_PerkAnimator->CrossFade("Levelup", Animator::WithinOneFrame);
    const float volume = AudioManager::GetMusicVolume();
    const bool isMusicOn = volume > MinMusicVolume;
    if (isMusicOn) {    // the sound is a jingle, so players who have turned the music off don't hear it either
        const float loweredVolume = std::min(volume, MaxMusicVolumeAtLevelup);
        AudioManager::SetMusicVolume(loweredVolume);
        AudioManager::PlaySoundOneShot(Sound("LevelupSound"));
    }
    co_await Seconds(LevelupDuration);
    m_PerkExpSlider->SetSilently(0);    // the next level begins with an empty bar
    AudioManager::SetMusicVolume(volume);
}

Routine GameResult::CoShowUnlockedContent()
{
    std::string lines;
    for (const auto& content : m_Result.UnlockedContent) {
        if (!lines.empty())
            lines += "\n";
        lines += FormatText(LanguageManager::Data().gameResult.unlocked, UnlockedContentText(content));
    }
    m_UnlockedText->SetText(lines);
    m_UnlockedAnimator->Object().SetActive(true);
    m_UnlockedAnimator->CrossFade("Show", Animator::WithinOneFrame);
    AudioManager::PlaySoundOneShot(Sound("UnlockSound"));
    co_await Seconds(2 * TextDelay);
}

// The buttons and popups that appear after the result.

void GameResult::ShowButtons()
{
    const auto& texts = LanguageManager::Data().gameResult;
    const bool wasMultiplayer = MultiplayerManager::IsMultiplayerMatch;
    const auto show = [](Button& button, const std::string& caption) {
        button.Caption()->SetText(caption);
        button.Object().SetActive(true);
    };
    m_FastButton->Object().SetActive(false);    // all is shown, so there is nothing left to speed up
    const bool hasCashReward = CashWithBonuses(m_Result) > 0;
    if (!wasMultiplayer && hasCashReward && AdvertisementsManager::IsAdsReady()) {
        if (Random::Percent(TripleCashPercent))
            m_CashRewardRate = 3;    // the ad pays three times the match's cash, not only twice
        show(*m_AdsButton, FormatText(texts.multiReward, m_CashRewardRate));
    }
    if (!wasMultiplayer && m_Result.GameMode != GameMode::Tutorial)
        show(*m_ReplayButton, texts.replay);
    show(*m_ExitButton, ExitCaption());
}

void GameResult::ShowPopups()
{
    if (m_LevelupCash > 0)
        ShowReward(LanguageManager::Data().gameResult.levelup, m_LevelupCash);
    // A perk gets its privilege, an additional ability, when it reaches the highest level in the highest tier.
    const int levelBeforeMatch = m_Result.PerkLevel;
    const bool hadMaxLevelBefore = levelBeforeMatch >= GameSettings::MaxPerkLevel;
    const bool hasEarnedPrivilege = m_Perk.HasPrivilege() && !hadMaxLevelBefore;
    if (hasEarnedPrivilege) {
        AudioManager::StopMusicWithFadeOut();    // the popup starts the music again when it closes
        m_GameResultPrivilegeView->Show();
    }
}

void GameResult::ShowReward(const std::string& reason, int cash)
{
    const auto& texts = LanguageManager::Data().gameResult;
    m_LevelupRewardUpperText->SetText(reason);
    m_LevelupRewardCashText->SetText(FormatText("{0} +{1}$", texts.cash, GroupedNumber(cash)));
    m_LevelUpRewardAnimator->Object().SetActive(true);
    m_LevelUpRewardAnimator->CrossFade("Show", Animator::WithinOneFrame);
}

/// Shows an ad. If the player has watched it, pays `m_CashRewardRate` times the cash of the match, in addition to that cash.
Routine GameResult::CoShowAds()
{
    if (!AdvertisementsManager::IsAdsReady()) {
        Log::Line("Failed to Advertisement from the Provider.");
        co_return;
    }
    const std::string failure = co_await AdvertisementsManager::ShowAdvertisements();    // empty if the player has watched the ad
    if (!failure.empty()) {
        const bool isShownAlready = Dialog::HasActiveDialog();    // some failures open a dialog themselves
        if (!isShownAlready) {
            Toast::Show(failure);
            AudioManager::PlayErrorSound();
        }
        co_return;
    }
    Log::Line("Ads Success");
    m_AdsWatched = true;
    m_AdsButton->SetInteractable(false);
    const int cash = CashWithBonuses(m_Result) * m_CashRewardRate;
    auto& profile = PlayerDataManager::SavedData();
    ++profile.Analytics.WatchRewardIncreaseAds;
    constexpr auto RewardByAd = TransactionType::ExtraLevelupRewardByAd;    // for the match's cash, not for that of level-ups
    profile.AddCash(RewardByAd, cash);
    PlayerDataManager::Instance().Save();
    ShowReward(LanguageManager::Data().gameResult.adsReward, cash);
}
}
