#include "tools/sound/score.h"

#include "tools/sound/seeded_random.h"

namespace {
// Velocities say how hard a note is struck, from 0 to 127.
constexpr float NoteVelocity = 88, DrumVelocity = 96;
constexpr float AccentBonus = 20, SoftPenalty = 34;
constexpr float DownbeatBonus = 7;        // for the first step of a bar
constexpr float VelocityVariation = 6;    // random, up or down

constexpr double TimeVariation = 0.006;    // notes begin up to this many seconds earlier or later, at random
constexpr double VolumeChangesPerBeat = 2;

/// Adds the notes of one part in one section to the score.
class PartPlayer {
public:
    /// `start` is the start of the section in beats.
    PartPlayer(const Song& song, const Section& section, const Part& part, double start, Score& score, SeededRandom& random)
        : m_Song(song), m_Section(section), m_Part(part), m_Instrument(song.Instruments.at(part.InstrumentName)), m_Start(start),
          m_Score(score), m_Random(random)
    {
    }

    void Play()
    {
        for (const auto& line : m_Part.Plays.Lines) {
            m_SoundingNotes.clear();
            const auto firstBar = static_cast<size_t>(m_Part.From) - 1;
            const size_t endBar = std::min(static_cast<size_t>(m_Part.To), m_Section.Bars.size());
            for (size_t bar = firstBar; bar < endBar; ++bar)
                PlayBar(line, bar, line.Bars[bar % line.Bars.size()]);
            EndNotes(static_cast<double>(endBar) * m_Song.Beats);
        }
    }

private:
    void PlayBar(const Pattern::Line& line, size_t index, const Bar& bar)
    {
        for (size_t i = 0; i < bar.size(); ++i) {
            const Step& step = bar[i];
            const double share = static_cast<double>(i) / static_cast<double>(bar.size());    // how much of the bar is over, 0 to 1
            const double beat = (static_cast<double>(index) + share) * m_Song.Beats;
            const auto& chords = m_Section.Bars[index];
            const Chord& chord = chords[static_cast<size_t>(share * static_cast<double>(chords.size()))];
            const bool playsChords = m_Part.Plays.What == Pattern::Kind::Chords;
            const bool hasNewChord = playsChords && &chord != m_LastChord && !m_SoundingNotes.empty();
            if (step.What == Step::Kind::Hold && !hasNewChord)    // a new chord is played even if the pattern holds the old one
                continue;
            EndNotes(beat);
            if (step.What == Step::Kind::Rest)
                continue;
            m_LastChord = &chord;
            const bool isDownbeat = i == 0;
            BeginNotes(line, step, chord, beat, isDownbeat);
        }
    }

    void BeginNotes(const Pattern::Line& line, const Step& step, const Chord& chord, double beat, bool isDownbeat)
    {
        float velocity = m_Instrument.IsDrumKit ? DrumVelocity : NoteVelocity;
        if (step.Accent > 0)
            velocity += AccentBonus;
        else if (step.Accent < 0)
            velocity -= SoftPenalty;
        velocity += (isDownbeat ? DownbeatBonus : 0) + VelocityVariation * m_Random.PlusMinusOne();
        const int midiVelocity = std::clamp(static_cast<int>(velocity * m_Part.Level), 1, 127);
        for (const int pitch : PitchesOf(line, step, chord)) {
            constexpr double unknownLength = 0;    // set by `EndNotes`
            m_SoundingNotes.push_back(m_Score.Notes.size());
            m_Score.Notes.push_back({m_Part.InstrumentName, beat, unknownLength, std::clamp(pitch, 0, 127), midiVelocity});
        }
    }

    std::vector<int> PitchesOf(const Pattern::Line& line, const Step& step, const Chord& chord) const
    {
        if (m_Part.Plays.What == Pattern::Kind::Drums)
            return {line.Drum};
        const Tonality& key = m_Song.Key;
        std::vector<int> pitches;
        switch (m_Part.Plays.What) {
        case Pattern::Kind::Melody: pitches = {chord.PitchOf(step.Degree, key)}; break;
        case Pattern::Kind::Bass: pitches = {chord.PitchFromBass(step.Degree, key)}; break;
        case Pattern::Kind::Chords: pitches = chord.TonesAround(key.Tonic, key); break;
        case Pattern::Kind::Broken: {
            // Degrees beyond the tones of the chord go on in the next octave.
            const auto tones = chord.TonesAround(key.Tonic, key);
            const int count = static_cast<int>(tones.size());
            const int tone = ((step.Degree - 1) % count + count) % count;
            const int octave = (step.Degree - 1 - tone) / count;
            pitches = {tones[static_cast<size_t>(tone)] + 12 * octave};
            break;
        }
        case Pattern::Kind::Drums: break;    // returned above
        }
        if (m_Part.Harmony > 0)
            pitches.push_back(ToneBelow(pitches[0], chord));
        const int transposition = step.Raised + m_Section.Up + 12 * static_cast<int>(m_Instrument.Octave + m_Part.Octave);
        for (int& pitch : pitches)
            pitch += transposition;
        return pitches;
    }

    /// Returns the next lower tone of the chord that is at least a third below `pitch`.
    int ToneBelow(int pitch, const Chord& chord) const
    {
        const auto isInChord = [&](int other) {
            return std::any_of(chord.Tones.begin(), chord.Tones.end(),
                               [&](const auto& tone) { return (other - m_Song.Key.Tonic - tone.Pitch) % 12 == 0; });
        };
        constexpr int minorThird = 3;    // semitones
        int below = pitch - minorThird;
        while (!isInChord(below))
            --below;
        return below;
    }

    /// Ends all notes that still sound. `beat` counts from the start of the section. Only now does each of them get its final start and
    /// length, with swing and a random variation.
    void EndNotes(double beat)
    {
        const double variation = TimeVariation * m_Song.Tempo / 60;    // beats
        for (const size_t index : m_SoundingNotes) {
            auto& note = m_Score.Notes[index];
            const double start = m_Start + WithSwing(note.Start), end = m_Start + WithSwing(beat);
            note.Start = std::max(start + variation * static_cast<double>(m_Random.PlusMinusOne()), 0.0);
            note.Length = std::max((end - start) * static_cast<double>(m_Part.Short), 0.02);
        }
        m_SoundingNotes.clear();
    }

    /// Delays the second half of each beat by the swing of the song.
    double WithSwing(double beat) const
    {
        const double wholeBeats = std::floor(beat), share = beat - wholeBeats;
        const double middle = 0.5 + 0.5 * static_cast<double>(m_Song.Swing);    // where the second half begins
        if (share < 0.5)
            return wholeBeats + share * 2 * middle;
        return wholeBeats + (middle + (share - 0.5) * 2 * (1 - middle));
    }

    const Song& m_Song;
    const Section& m_Section;
    const Part& m_Part;
    const Instrument& m_Instrument;
    double m_Start;    // start of the section in beats
    Score& m_Score;
    SeededRandom& m_Random;
    std::vector<size_t> m_SoundingNotes;    // indices of the notes in the score that haven't ended
    const Chord* m_LastChord = nullptr;     // the chord of the last note
};

int ToMidiVolume(float level) { return std::clamp(static_cast<int>(level * 127), 0, 127); }

/// Adds the volume of a section. If the volume changes during the section, it does so in small steps.
void AddVolume(const Section& section, double start, double length, Score& score)
{
    const bool isConstant = section.LevelFrom == section.LevelTo;
    const int steps = isConstant ? 1 : static_cast<int>(length * VolumeChangesPerBeat);
    for (int i = 0; i < steps; ++i) {
        const float share = static_cast<float>(i) / static_cast<float>(steps);    // below 1, because the next section sets its own volume
        const float level = section.LevelFrom + (section.LevelTo - section.LevelFrom) * share;
        score.VolumeChanges.push_back({start + static_cast<double>(i) / VolumeChangesPerBeat, ToMidiVolume(level)});
    }
}
}

int Song::BarCount() const
{
    size_t bars = 0;
    for (const auto& section : Sections)
        bars += section.Bars.size();
    return static_cast<int>(bars);
}

/// Turns the patterns and sections of a song into single notes.
Score Compose(const Song& song)
{
    Score score;
    SeededRandom random(song.Name);
    double start = 0;
    for (const auto& section : song.Sections) {
        const double length = static_cast<double>(section.Bars.size()) * static_cast<double>(song.Beats);
        AddVolume(section, start, length, score);
        for (const auto& part : section.Parts)
            PartPlayer(song, section, part, start, score, random).Play();
        start += length;
    }
    const double end = start;
    if (!song.PlaysOnce && !song.Sections.empty()) {
        // The last notes fade while the song already begins again, so they fade at the volume of its beginning.
        score.VolumeChanges.push_back({end, ToMidiVolume(song.Sections.front().LevelFrom)});
    }
    return score;
}
