#include "game/battle/display_texts.h"

#include "engine/core/log.h"
#include "engine/core/text_format.h"
#include "game/frame/language_manager.h"

#include <algorithm>

namespace Korvane {
namespace {
using I18N::LanguageScheme;
using Multiplayer::Chat::QuickMessageType;
using GameTexts = decltype(LanguageScheme::game);
using QuickMessageTexts = decltype(LanguageScheme::Multiplayer.QuickMessage);

/// Connects a value of an enumeration with its translated text.
template <class Type, class Texts>
struct Row {
    Type Value;
    std::string Texts::* Text;
};

constexpr Row<ObjectiveTextType, GameTexts> Objectives[] = {
    {ObjectiveTextType::KillTheTarget, &GameTexts::killTheTarget},
    {ObjectiveTextType::TRMMission, &GameTexts::TotallyRandomMessMissionText},
    {ObjectiveTextType::PilotRescueMission1, &GameTexts::pilotRescueMissionText1},
    {ObjectiveTextType::PilotRescueMission2, &GameTexts::pilotRescueMissionText2},
    {ObjectiveTextType::PilotRescueMission3, &GameTexts::pilotRescueMissionText3},
    {ObjectiveTextType::ReadyForExtraction, &GameTexts::readyForExtraction},
    {ObjectiveTextType::Escape, &GameTexts::escape},
    {ObjectiveTextType::Siege, &GameTexts::SiegeObjectiveText},
    {ObjectiveTextType::SiegeZ, &GameTexts::SiegeZObjectiveText},
    {ObjectiveTextType::TrainAssault1, &GameTexts::trainAssaultMissionText1},
    {ObjectiveTextType::TrainAssault2, &GameTexts::trainAssaultMissionText2},
    {ObjectiveTextType::HoldWave, &GameTexts::holdWave},
    {ObjectiveTextType::BaseInfiltration1, &GameTexts::BaseInfiltrationObjectiveText1},
    {ObjectiveTextType::BaseInfiltration2, &GameTexts::BaseInfiltrationObjectiveText2},
    {ObjectiveTextType::CaptureAllBases, &GameTexts::captureAllBase},
    {ObjectiveTextType::Escort, &GameTexts::VIPEscortMissionText},
    {ObjectiveTextType::ZombieStreet, &GameTexts::ZombieStreetMissionText},
    {ObjectiveTextType::Assassination1, &GameTexts::AssassinationObjectiveText1},
    {ObjectiveTextType::Assassination2, &GameTexts::AssassinationObjectiveText2},
    {ObjectiveTextType::KillAllPlayers, &GameTexts::PublicTerminationMissionText1},
    {ObjectiveTextType::Sabotage1, &GameTexts::SabotageObjectiveText1},
    {ObjectiveTextType::Sabotage2, &GameTexts::SabotageObjectiveText2},
    {ObjectiveTextType::SearchAndDestroy1, &GameTexts::SearchAndDestroyMissionText1},
    {ObjectiveTextType::SearchAndDestroy2, &GameTexts::SearchAndDestroyMissionText2},
    {ObjectiveTextType::PublicEnemy, &GameTexts::PublicEnemyMissionText},
};

constexpr Row<GotScoreType, GameTexts> Scores[] = {
    {GotScoreType::Killed, &GameTexts::killed},
    {GotScoreType::MultiKill, &GameTexts::multiKill},
    {GotScoreType::Destruction, &GameTexts::destruction},
    {GotScoreType::Brutal, &GameTexts::brutal},
    {GotScoreType::Carnage, &GameTexts::carnage},
    {GotScoreType::Captured, &GameTexts::captured},
    {GotScoreType::KilledMGGunner, &GameTexts::killedMGGunner},
    {GotScoreType::KilledATGunner, &GameTexts::killedATGunner},
    {GotScoreType::KilledFlameThrower, &GameTexts::killedFlameThrower},
    {GotScoreType::KilledGrenadier, &GameTexts::killedGrenadier},
    {GotScoreType::KilledGiant, &GameTexts::killedGiant},
    {GotScoreType::KilledBoss, &GameTexts::KilledBoss},
    {GotScoreType::KilledTechnical, &GameTexts::killedTechnical},
    {GotScoreType::KilledHMGV, &GameTexts::killedHMGV},
    {GotScoreType::KilledIFV, &GameTexts::killedIFV},
    {GotScoreType::KilledMBT, &GameTexts::killedMBT},
    {GotScoreType::DestroyedBunker, &GameTexts::DestroyedBunker},
    {GotScoreType::DestroyedWeaponCache, &GameTexts::DestroyedWeaponCache},
    {GotScoreType::FoundWeapon, &GameTexts::FoundWeapon},
    {GotScoreType::FoundDrug, &GameTexts::FoundDrug},
    {GotScoreType::FoundSample, &GameTexts::FoundSample},
    {GotScoreType::FoundDocument, &GameTexts::FoundDocument},
};

constexpr Row<QuickMessageType, QuickMessageTexts> QuickMessages[] = {
    {QuickMessageType::FollowMe, &QuickMessageTexts::FollowMe},
    {QuickMessageType::HoldHere, &QuickMessageTexts::HoldHere},
    {QuickMessageType::NeedHelp, &QuickMessageTexts::NeedHelp},
    {QuickMessageType::Medic, &QuickMessageTexts::Medic},
    {QuickMessageType::NeedAmmo, &QuickMessageTexts::NeedAmmo},
    {QuickMessageType::Affirmative, &QuickMessageTexts::Affirmative},
    {QuickMessageType::Negative, &QuickMessageTexts::Negative},
    {QuickMessageType::Thanks, &QuickMessageTexts::Thanks},
    {QuickMessageType::PlayerDead, &QuickMessageTexts::PlayerDead},
    {QuickMessageType::PlayerRespawn, &QuickMessageTexts::PlayerRespawn},
    {QuickMessageType::PlayerLeft, &QuickMessageTexts::PlayerLeft},
    {QuickMessageType::AllyRespawn, &QuickMessageTexts::AllyRespawn},
    {QuickMessageType::SentryGunDestroyed, &QuickMessageTexts::SentryGunDestroyed},
};

/// What happens if a value has no text.
struct Fallback {
    const char* ErrorMessage;    // logged, followed by the value
    const char* ShownText;
};

/// Finds the row for `value` and returns the text in `texts` that it refers to.
template <class Type, class Texts, size_t Count>
std::string FindText(const Row<Type, Texts> (&rows)[Count], const Texts& texts, Type value, const Fallback& fallback)
{
    const auto row = std::find_if(std::begin(rows), std::end(rows), [&](const auto& candidate) { return candidate.Value == value; });
    if (row != std::end(rows)) {
        const auto textMember = row->Text;
        return texts.*textMember;
    }
    Log::Error(fallback.ErrorMessage + EnumName(value));
    return fallback.ShownText;
}
}

std::string GetObjectiveText(ObjectiveTextType type, int count)
{
    const auto& texts = LanguageManager::Data();
    switch (type) {
    case ObjectiveTextType::EnemyLeft: return FormatText("{0}: {1}", texts.game.enemyLeft, count);
    case ObjectiveTextType::Pursuit: return FormatText("{0} ({1}: {2})", texts.game.PursuitMissionText, texts.game.enemyLeft, count);
    case ObjectiveTextType::ClearTutorial: return texts.tutorial.clearTutorial;
    case ObjectiveTextType::ShootingRange: return texts.ShootingRange.TestYourEquipment;
    default: {
        const auto text = FindText(Objectives, texts.game, type, {.ErrorMessage = "Invalid Objective Text Type: ", .ShownText = "Unknown"});
        return FormatText(text, count);    // texts without a placeholder ignore the number
    }
    }
}

std::string GetScoreText(GotScoreType type)
{
    return FindText(Scores, LanguageManager::Data().game, type, {.ErrorMessage = "Unknown Score Type: ", .ShownText = "Unknown"});
}

std::string GetQuickMessageText(QuickMessageType type)
{
    return FindText(QuickMessages, LanguageManager::Data().Multiplayer.QuickMessage, type,
                    {.ErrorMessage = "Invalid Quick Message Type: ", .ShownText = "Unknown Message"});
}
}
