#include "tools/sound/song.h"

#include "engine/core/error.h"
#include "engine/core/text_reader.h"
#include "tools/sound/entry_of.h"
#include "tools/sound/instruments.h"

#include <filesystem>
#include <set>

namespace {
// The words of the file format, and the fields that they set.
const std::map<std::string_view, Pattern::Kind> PatternKinds = {{"melody", Pattern::Kind::Melody},
                                                                {"bass", Pattern::Kind::Bass},
                                                                {"broken", Pattern::Kind::Broken},
                                                                {"chords", Pattern::Kind::Chords},
                                                                {"drums", Pattern::Kind::Drums}};
const std::map<std::string_view, float Song::*> SongValues = {
    {"tempo", &Song::Tempo}, {"beats", &Song::Beats}, {"swing", &Song::Swing}, {"loud", &Song::TargetLoudness}};
const std::map<std::string_view, float Instrument::*> InstrumentValues = {
    {"level", &Instrument::Level}, {"pan", &Instrument::Pan}, {"room", &Instrument::Room}, {"octave", &Instrument::Octave}};
const std::map<std::string_view, float Part::*> PartValues = {{"level", &Part::Level}, {"octave", &Part::Octave},
                                                              {"short", &Part::Short}, {"from", &Part::From},
                                                              {"to", &Part::To},       {"harmony", &Part::Harmony}};

/// Reads a note: a degree of the scale with its signs. "#7,!" is the seventh degree, a semitone higher, an octave lower and strong. "."
/// holds the last note, "-" is a rest.
Step ReadStep(std::string_view word)
{
    constexpr int octave = 7;    // degrees
    if (word == ".")
        return {.What = Step::Kind::Hold};
    if (word == "-")
        return {.What = Step::Kind::Rest};
    Step step{.What = Step::Kind::Note};
    int degree = 0;
    bool hasDegree = false;
    int octaveOffset = 0;    // degrees
    for (const char letter : word) {
        switch (letter) {
        case '#': ++step.Raised; break;
        case 'b': --step.Raised; break;
        case '\'': octaveOffset += octave; break;
        case ',': octaveOffset -= octave; break;
        case '!': step.Accent = 1; break;
        case '?': step.Accent = -1; break;
        default:
            if (letter < '0' || letter > '9')
                throw Error("Not a note: \"" + std::string(word) + "\"");
            degree = degree * 10 + letter - '0';
            hasDegree = true;
        }
    }
    if (!hasDegree)
        throw Error("A note without its degree: \"" + std::string(word) + "\"");
    step.Degree = degree + octaveOffset;
    return step;
}

/// Reads one step of a drum or chord pattern: "x" is a hit, "X" a strong one, "o" a soft one. "." holds the last hit, "-" is a
/// rest.
Step ReadHit(char letter)
{
    switch (letter) {
    case 'x': return {.What = Step::Kind::Note};
    case 'X': return {.What = Step::Kind::Note, .Accent = 1};
    case 'o': return {.What = Step::Kind::Note, .Accent = -1};
    case '.': return {.What = Step::Kind::Hold};
    case '-': return {.What = Step::Kind::Rest};
    default: throw Error("Not a hit: \"" + std::string(1, letter) + "\"");
    }
}

enum class Notation {
    Notes,    // words with blanks between them
    Hits,     // single letters, which may stand close together
};

Notation NotationOf(Pattern::Kind kind)
{
    const bool hasHits = kind == Pattern::Kind::Drums || kind == Pattern::Kind::Chords;
    return hasHits ? Notation::Hits : Notation::Notes;
}

/// Reads bars that are separated by "|".
std::vector<Bar> ReadBars(std::string_view text, Notation notation)
{
    std::vector<Bar> bars;
    for (const auto barText : Split(text, '|')) {
        Bar bar;
        for (const auto word : SplitWords(barText)) {
            if (notation == Notation::Notes) {
                bar.push_back(ReadStep(word));
                continue;
            }
            for (const char letter : word)    // in drum and chord patterns, each letter is a step
                bar.push_back(ReadHit(letter));
        }
        if (!bar.empty())    // empty before the first "|" and after the last one
            bars.push_back(std::move(bar));
    }
    return bars;
}

/// Reads pairs of a name and a number, beginning with the word at the index `first`. `fields` says which field each name sets.
template <class Item>
void ReadValues(Item& item, const std::vector<std::string_view>& words, size_t first,
                const std::map<std::string_view, float Item::*>& fields)
{
    for (size_t i = first; i < words.size(); i += 2) {
        const auto field = fields.find(words[i]);
        if (field == fields.end() || i + 1 == words.size())
            throw Error("Unknown name, or a name without a value: \"" + std::string(words[i]) + "\"");
        float Item::* const member = field->second;
        item.*member = ReadNumber(words[i + 1]);
    }
}

class Reader {
public:
    Song Result;

    void ReadLine(std::string_view line)
    {
        const auto words = SplitWords(line);
        const auto first = words[0];
        const bool isIndented = line.starts_with(' ');    // then the line belongs to the last section or pattern
        const auto rest = line.substr(static_cast<size_t>(first.data() - line.data()) + first.size());
        if (isIndented && m_Section)
            ReadSectionLine(words, rest);
        else if (isIndented && m_Pattern)
            ReadPatternLine(words, rest);
        else if (const auto kind = PatternKinds.find(first); kind != PatternKinds.end())
            BeginPattern(kind->second, words.at(1), rest);
        else if (const auto value = SongValues.find(first); value != SongValues.end())
            Result.*(value->second) = ReadNumber(words.at(1));
        else if (first == "once")
            Result.PlaysOnce = true;
        else if (first == "key")
            Result.Key = Tonality::Named(words.at(1), words.at(2));
        else if (first == "instrument")
            ReadInstrument(words);
        else if (first == "section")
            BeginSection(words);
        else if (first == "form")
            for (size_t i = 1; i < words.size(); ++i)
                Result.Sections.push_back(EntryOf(m_Sections, words[i], "section"));
        else
            throw Error("A song has no \"" + std::string(first) + "\"");
    }

private:
    void ReadInstrument(const std::vector<std::string_view>& words)
    {
        const Instrument fromSoundFont = InstrumentNamed(words.at(2));
        auto& instrument = Result.Instruments[std::string(words.at(1))];
        instrument = fromSoundFont;
        ReadValues(instrument, words, 3, InstrumentValues);
    }

    void BeginPattern(Pattern::Kind kind, std::string_view name, std::string_view rest)
    {
        m_Section = nullptr;
        const auto [pattern, isNew] = m_Patterns.try_emplace(std::string(name), Pattern{kind, {}});
        m_Pattern = &pattern->second;
        if (!isNew)
            throw Error("There are two patterns \"" + std::string(name) + "\"");
        if (kind == Pattern::Kind::Drums)
            return;    // the hits stand in the following lines of the file, one line for each drum
        const std::string_view bars = rest.substr(std::min(rest.find('|'), rest.size()));
        m_Pattern->Lines.push_back({.Bars = ReadBars(bars, NotationOf(kind))});
    }

    void ReadPatternLine(const std::vector<std::string_view>& words, std::string_view rest)
    {
        if (m_Pattern->What == Pattern::Kind::Drums) {
            m_Pattern->Lines.push_back({.Drum = DrumNamed(words[0]), .Bars = ReadBars(rest, Notation::Hits)});
            return;
        }
        if (words[0] != "|")
            throw Error("Further lines of a pattern must begin with \"|\"");
        auto& bars = m_Pattern->Lines[0].Bars;
        for (auto& bar : ReadBars(rest, NotationOf(m_Pattern->What)))
            bars.push_back(std::move(bar));
    }

    /// Reads "section NAME [like OTHER [without INSTRUMENT...] [up SEMITONES]]".
    void BeginSection(const std::vector<std::string_view>& words)
    {
        Section section;
        size_t i = 2;
        if (i < words.size() && words[i] == "like") {
            section = EntryOf(m_Sections, words.at(3), "section");
            i = 4;
        }
        std::set<std::string_view> omittedInstruments;
        if (i < words.size() && words[i] == "without") {
            for (++i; i < words.size() && words[i] != "up"; ++i)
                omittedInstruments.insert(words[i]);
        }
        if (i < words.size() && words[i] == "up") {
            section.Up += static_cast<int>(ReadNumber(words.at(i + 1)));
            i += 2;
        }
        if (i < words.size())
            throw Error("Unknown word after the name of a section: \"" + std::string(words[i]) + "\"");
        std::erase_if(section.Parts, [&](const Part& part) { return omittedInstruments.contains(part.InstrumentName); });
        m_Pattern = nullptr;
        m_Section = &m_Sections[std::string(words.at(1))];
        *m_Section = std::move(section);
    }

    void ReadSectionLine(const std::vector<std::string_view>& words, std::string_view rest)
    {
        if (words[0] == "chords") {
            ReadChords(rest);
        } else if (words[0] == "level") {
            const auto ends = Split(words.at(1), '>');    // a word without '>' is the value at both ends
            m_Section->LevelFrom = ReadNumber(ends.front());
            m_Section->LevelTo = ReadNumber(ends.back());
        } else {
            ReadPart(words);
        }
    }

    /// Reads the chords of a section, bar by bar: "i VI | VII".
    void ReadChords(std::string_view text)
    {
        m_Section->Bars.clear();
        for (const auto barText : Split(text, '|')) {
            auto& bar = m_Section->Bars.emplace_back();
            for (const auto name : SplitWords(barText))
                bar.push_back(Chord::Named(name, Result.Key));
            if (bar.empty())
                throw Error("A bar without a chord");
        }
    }

    /// Reads "INSTRUMENT PATTERN [NAME VALUE...]".
    void ReadPart(const std::vector<std::string_view>& words)
    {
        if (!Result.Instruments.contains(std::string(words[0])))
            throw Error("There is no instrument \"" + std::string(words[0]) + "\"");
        Part part{.InstrumentName = std::string(words[0]), .Plays = EntryOf(m_Patterns, words.at(1), "pattern")};
        const bool isKit = Result.Instruments.at(part.InstrumentName).IsDrumKit;
        const bool hasDrums = part.Plays.What == Pattern::Kind::Drums;
        if (isKit != hasDrums)
            throw Error("Drum kits can play only drum patterns, and other instruments can't play these");
        if (part.Plays.Lines.empty() || part.Plays.Lines[0].Bars.empty())
            throw Error("The pattern \"" + std::string(words[1]) + "\" is empty");
        ReadValues(part, words, 2, PartValues);
        m_Section->Parts.push_back(std::move(part));
    }

    std::map<std::string, Pattern, std::less<>> m_Patterns;
    std::map<std::string, Section, std::less<>> m_Sections;
    // Indented lines belong to this section or pattern. At most one of them isn't null.
    Section* m_Section = nullptr;
    Pattern* m_Pattern = nullptr;
};
}

Song ReadSong(const std::string& fileName, const std::string& patterns, const std::string& text)
{
    Reader reader;
    ReadLines("the shared patterns", patterns, [&](std::string_view line) { reader.ReadLine(line); });
    ReadLines(fileName, text, [&](std::string_view line) { reader.ReadLine(line); });
    reader.Result.Name = std::filesystem::path(fileName).stem();
    return reader.Result;
}
