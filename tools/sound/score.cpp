#include "tools/sound/score.h"

#include "tools/sound/chance.h"

namespace {
constexpr float NoteForce = 88, HitForce = 96;
constexpr float AccentForce = 20, SoftForce = 34;
constexpr float DownbeatForce = 7;
constexpr float ForceWander = 6;
constexpr double TimeWander = 0.006;    // seconds; nobody plays like a clock
constexpr double SwellsPerBeat = 2;

/// Plays one part through one section.
class Player {
public:
    Player(const Song& song, const Section& section, const Part& part, double start, Score& score, Chance& chance)
        : m_Song(song), m_Section(section), m_Part(part), m_Instrument(song.Instruments.at(part.Player)), m_Start(start), m_Score(score),
          m_Chance(chance)
    {
    }

    void Play()
    {
        for (const auto& line : m_Part.Plays.Lines) {
            m_Sounding.clear();
            const auto from = static_cast<size_t>(m_Part.From) - 1;
            const size_t to = std::min(static_cast<size_t>(m_Part.To), m_Section.Bars.size());
            for (size_t bar = from; bar < to; ++bar)
                PlayBar(line, bar, line.Bars[bar % line.Bars.size()]);
            End(static_cast<double>(to) * m_Song.Beats);
        }
    }

private:
    void PlayBar(const Pattern::Line& line, size_t index, const Bar& bar)
    {
        for (size_t i = 0; i < bar.size(); ++i) {
            const double share = static_cast<double>(i) / static_cast<double>(bar.size());
            const double beat = (static_cast<double>(index) + share) * m_Song.Beats;
            const auto& chords = m_Section.Bars[index];
            const Chord& chord = chords[static_cast<size_t>(share * static_cast<double>(chords.size()))];
            // A held chord follows the harmony.
            const bool moves = m_Part.Plays.What == Pattern::Kind::Chords && &chord != m_Chord && !m_Sounding.empty();
            if (bar[i].What == Step::Kind::Hold && !moves)
                continue;
            End(beat);
            if (bar[i].What == Step::Kind::Rest)
                continue;
            m_Chord = &chord;
            Strike(line, bar[i], chord, beat, i == 0);
        }
    }

    void Strike(const Pattern::Line& line, const Step& step, const Chord& chord, double beat, bool isDownbeat)
    {
        float force = m_Instrument.IsKit ? HitForce : NoteForce;
        force += step.Accent > 0 ? AccentForce : step.Accent < 0 ? -SoftForce : 0;
        force += (isDownbeat ? DownbeatForce : 0) + ForceWander * m_Chance.Either();
        for (const int pitch : PitchesOf(line, step, chord)) {
            m_Sounding.push_back(m_Score.Notes.size());
            m_Score.Notes.push_back(
                {m_Part.Player, beat, 0, std::clamp(pitch, 0, 127), std::clamp(static_cast<int>(force * m_Part.Level), 1, 127)});
        }
    }

    std::vector<int> PitchesOf(const Pattern::Line& line, const Step& step, const Chord& chord) const
    {
        if (m_Part.Plays.What == Pattern::Kind::Drums)
            return {line.Drum};
        const Tonality& key = m_Song.Tones;
        const int up = step.Raised + m_Section.Up + 12 * static_cast<int>(m_Instrument.Octave + m_Part.Octave);
        std::vector<int> pitches;
        switch (m_Part.Plays.What) {
        case Pattern::Kind::Melody: pitches = {chord.PitchOf(step.Degree, key)}; break;
        case Pattern::Kind::Bass: pitches = {chord.StepAboveBass(step.Degree, key)}; break;
        case Pattern::Kind::Chords: pitches = chord.Around(key.Tonic, key); break;
        case Pattern::Kind::Broken: {
            const auto tones = chord.Around(key.Tonic, key);
            const int count = static_cast<int>(tones.size());
            const int tone = ((step.Degree - 1) % count + count) % count;
            pitches = {tones[static_cast<size_t>(tone)] + 12 * ((step.Degree - 1 - tone) / count)};
            break;
        }
        case Pattern::Kind::Drums: break;
        }
        if (m_Part.Harmony > 0)
            pitches.push_back(ToneBelow(pitches[0], chord));
        for (int& pitch : pitches)
            pitch += up;
        return pitches;
    }

    /// The next tone of the chord that lies a third or more beneath.
    int ToneBelow(int pitch, const Chord& chord) const
    {
        const auto isTone = [&](int other) {
            return std::any_of(chord.Tones.begin(), chord.Tones.end(),
                               [&](const auto& tone) { return (other - m_Song.Tones.Tonic - tone.Pitch) % 12 == 0; });
        };
        int below = pitch - 3;
        while (!isTone(below))
            --below;
        return below;
    }

    /// Lets go of what sounds, and moves it to where a hand would have played it.
    void End(double beat)
    {
        const double wander = TimeWander * m_Song.Tempo / 60;
        for (const size_t index : m_Sounding) {
            auto& note = m_Score.Notes[index];
            const double start = m_Start + Swung(note.Start), end = m_Start + Swung(beat);
            note.Start = std::max(start + wander * static_cast<double>(m_Chance.Either()), 0.0);
            note.Length = std::max((end - start) * static_cast<double>(m_Part.Short), 0.02);
        }
        m_Sounding.clear();
    }

    double Swung(double beat) const
    {
        const double whole = std::floor(beat), share = beat - whole, middle = 0.5 + 0.5 * static_cast<double>(m_Song.Swing);
        return whole + (share < 0.5 ? share * 2 * middle : middle + (share - 0.5) * 2 * (1 - middle));
    }

    const Song& m_Song;
    const Section& m_Section;
    const Part& m_Part;
    const Instrument& m_Instrument;
    double m_Start;    // of the section, in beats
    Score& m_Score;
    Chance& m_Chance;
    std::vector<size_t> m_Sounding;    // notes that haven't ended
    const Chord* m_Chord = nullptr;
};

void AddSwells(const Section& section, double start, double length, Score& score)
{
    const bool isEven = section.LevelFrom == section.LevelTo || length <= 0;
    const int steps = isEven ? 1 : static_cast<int>(length * SwellsPerBeat);
    for (int i = 0; i < steps; ++i) {
        const float share = static_cast<float>(i) / static_cast<float>(steps);
        const float level = section.LevelFrom + (section.LevelTo - section.LevelFrom) * share;
        score.Swells.push_back({start + i / SwellsPerBeat, std::clamp(static_cast<int>(level * 127), 0, 127)});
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

Score Compose(const Song& song)
{
    Score score;
    Chance chance(song.Name);
    double start = 0;
    for (const auto& section : song.Sections) {
        const double length = static_cast<double>(section.Bars.size()) * static_cast<double>(song.Beats);
        AddSwells(section, start, length, score);
        for (const auto& part : section.Parts)
            Player(song, section, part, start, score, chance).Play();
        start += length;
    }
    if (!song.Once && !song.Sections.empty())
        AddSwells(song.Sections.front(), start, 0, score);    // for what rings on into the next round
    return score;
}
