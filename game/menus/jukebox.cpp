#include "game/menus/jukebox.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/sound/sound_set.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"

namespace Korvane::View {
namespace {
/// Pieces that are numbered together: "Pilot Rescue #1", "Pilot Rescue #2".
struct Album {
    const char* Label;
    std::vector<const char*> SoundNames;
};
const Album Albums[] = {
    {"Battle Music", {"BattleMusics"}},
    {"Killing Field", {"KillingFieldMusic"}},
    {"Train Assault", {"TrainAssaultBattleMusics", "TrainAssaultHoldMusics"}},
    {"Front Line", {"FrontLineMusics"}},
    {"Armored Strike", {"ArmoredStrikeMusic"}},
    {"Overlord", {"OverlordMusic"}},
    {"Extermination", {"ExterminationMusic"}},
    {"Wave Defense", {"WaveDefensePrepareMusic", "WaveDefenseFightMusic"}},
    {"Pilot Rescue", {"PilotRescueMusic", "PilotRescueEscapeMusic"}},
    {"Siege", {"SiegeMusic"}},
    {"Pursuit", {"PursuitMusic"}},
    {"VIP Escort", {"VIPEscortMusic"}},
    {"Base Infiltration", {"BaseInfiltrationMusic"}},
    {"Assassination", {"AssassinationMusic"}},
    {"Sabotage", {"SabotageMusic"}},
    {"SearchAndDestroy", {"SearchAndDestroyMusic"}},
    {"Zombie Mode", {"ZombieBattleMusics", "TrainAssaultZMusic", "FrontLineZMusic", "SiegeZMusic", "ZombieStreetMusic"}},
};
}

/// Returns all records that the jukebox can play. They are numbered within their album: "Pilot Rescue #1", "Pilot Rescue #2".
const std::vector<JukeboxRecord>& Jukebox::Records()
{
    static const auto records = [] {
        std::vector<JukeboxRecord> all;
        for (const auto& album : Albums) {
            int number = 0;
            for (const auto* name : album.SoundNames) {
                for (const auto& music : SoundVariants(name)) {
                    ++number;
                    all.push_back({FormatText("{0} #{1}", album.Label, number), music});
                }
            }
        }
        return all;
    }();
    return records;
}

void Jukebox::OnStart()
{
    m_PreviousMusicButton->OnClick().Add(this, [this] { PlayNeighbor(-1); });
    m_NextMusicButton->OnClick().Add(this, [this] { PlayNeighbor(1); });
    AudioManager::Instance().OnMusicChanged().Add(this, [this](const Sound&) { SetCurrentRecord(); });
    SetCurrentRecord();
}

/// Selects the record that is playing now, and shows its name. Changes nothing if the music isn't one of `Records`.
void Jukebox::SetCurrentRecord()
{
    const auto& music = AudioManager::Instance().MusicChannel().Clip();
    const auto& records = Records();
    const auto playing = std::find_if(records.begin(), records.end(), [&](const auto& record) { return record.Music == music; });
    if (playing == records.end())
        return;
    m_CurrentRecordIndex = static_cast<int>(playing - records.begin());
    UpdateTexts();
}

void Jukebox::UpdateTexts() const
{
    m_NowPlayingText->SetText(FormatText("{0}: ", LanguageManager::Data().Jukebox.NowPlaying));
    m_MusicNameText->SetText(Records()[static_cast<size_t>(m_CurrentRecordIndex)].Name);
}

/// Plays the next record (`offset` 1) or the previous one (-1). The last record is followed by the first.
void Jukebox::PlayNeighbor(int offset)
{
    const int count = static_cast<int>(Records().size());
    m_CurrentRecordIndex = (m_CurrentRecordIndex + offset + count) % count;    // `+ count` avoids a negative index
    AudioManager::PlayMusic(Records()[static_cast<size_t>(m_CurrentRecordIndex)].Music);
    UpdateTexts();
    AudioManager::PlayClickSound();
}
}
