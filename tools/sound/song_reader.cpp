#include "tools/sound/song.h"

#include "engine/core/error.h"
#include "engine/core/text_reader.h"
#include "tools/sound/instruments.h"

#include <filesystem>
#include <set>

namespace {
const std::map<std::string_view, Pattern::Kind> PatternKinds = {{"melody", Pattern::Kind::Melody},
                                                                {"bass", Pattern::Kind::Bass},
                                                                {"broken", Pattern::Kind::Broken},
                                                                {"chords", Pattern::Kind::Chords},
                                                                {"drums", Pattern::Kind::Drums}};
const std::map<std::string_view, float Song::*> SongValues = {
    {"tempo", &Song::Tempo}, {"beats", &Song::Beats}, {"swing", &Song::Swing}, {"loud", &Song::Loud}};
const std::map<std::string_view, float Instrument::*> InstrumentValues = {
    {"level", &Instrument::Level}, {"pan", &Instrument::Pan}, {"room", &Instrument::Room}, {"octave", &Instrument::Octave}};
const std::map<std::string_view, float Part::*> PartValues = {{"level", &Part::Level}, {"octave", &Part::Octave},
                                                              {"short", &Part::Short}, {"from", &Part::From},
                                                              {"to", &Part::To},       {"harmony", &Part::Harmony}};

/// "#7,!" and the like.
Step ReadStep(std::string_view word)
{
    if (word == "." || word == "-")
        return {word == "." ? Step::Kind::Hold : Step::Kind::Rest};
    Step step{Step::Kind::Note};
    size_t digits = 0;
    int degree = 0;
    for (const char letter : word) {
        switch (letter) {
        case '#': ++step.Raised; break;
        case 'b': --step.Raised; break;
        case '\'': degree += 7; break;
        case ',': degree -= 7; break;
        case '!': step.Accent = 1; break;
        case '?': step.Accent = -1; break;
        default:
            if (letter < '0' || letter > '9')
                throw Error("Not a note: \"" + std::string(word) + "\"");
            step.Degree = digits++ == 0 ? letter - '0' : step.Degree * 10 + letter - '0';
        }
    }
    if (digits == 0)
        throw Error("A note without its degree: \"" + std::string(word) + "\"");
    step.Degree += degree;
    return step;
}

Step ReadHit(char letter)
{
    switch (letter) {
    case 'x': return {Step::Kind::Note};
    case 'X': return {Step::Kind::Note, 1, 0, 1};
    case 'o': return {Step::Kind::Note, 1, 0, -1};
    case '.': return {Step::Kind::Hold};
    case '-': return {Step::Kind::Rest};
    default: throw Error("Not a hit: \"" + std::string(1, letter) + "\"");
    }
}

/// Bars between strokes. Hits stand close together, notes with blanks between them.
std::vector<Bar> ReadBars(std::string_view text, bool isHits)
{
    std::vector<Bar> bars;
    for (const auto part : Split(text, '|')) {
        Bar bar;
        for (const auto word : Words(part)) {
            if (!isHits)
                bar.push_back(ReadStep(word));
            else
                for (const char letter : word)
                    bar.push_back(ReadHit(letter));
        }
        if (!bar.empty())
            bars.push_back(std::move(bar));
    }
    return bars;
}

template <class Item>
void ReadValues(Item& item, const std::vector<std::string_view>& words, size_t from,
                const std::map<std::string_view, float Item::*>& values)
{
    for (size_t i = from; i < words.size(); i += 2) {
        const auto value = values.find(words[i]);
        if (value == values.end() || i + 1 == words.size())
            throw Error("What is \"" + std::string(words[i]) + "\"?");
        item.*value->second = ReadNumber(words[i + 1]);
    }
}

class Reader {
public:
    Song Piece;

    void ReadLine(std::string_view line)
    {
        const auto words = Words(line);
        const auto first = words[0];
        const bool isInside = line.starts_with(' ');
        const auto rest = line.substr(static_cast<size_t>(first.data() - line.data()) + first.size());
        if (isInside && m_Section)
            ReadSectionLine(words, rest);
        else if (isInside && m_Pattern)
            ReadPatternLine(words, rest);
        else if (const auto kind = PatternKinds.find(first); kind != PatternKinds.end())
            BeginPattern(kind->second, words.at(1), rest);
        else if (const auto value = SongValues.find(first); value != SongValues.end())
            Piece.*value->second = ReadNumber(words.at(1));
        else if (first == "once")
            Piece.Once = true;
        else if (first == "key")
            Piece.Tones = Tonality::Named(words.at(1), words.at(2));
        else if (first == "instrument")
            ReadInstrument(words);
        else if (first == "section")
            BeginSection(words);
        else if (first == "form")
            for (size_t i = 1; i < words.size(); ++i)
                Piece.Sections.push_back(Named(m_Sections, words[i], "section"));
        else
            throw Error("What is \"" + std::string(first) + "\"?");
    }

private:
    template <class Item>
    static Item& Named(std::map<std::string, Item, std::less<>>& items, std::string_view name, const char* what)
    {
        const auto item = items.find(name);
        if (item == items.end())
            throw Error("There is no " + std::string(what) + " \"" + std::string(name) + "\"");
        return item->second;
    }

    void ReadInstrument(const std::vector<std::string_view>& words)
    {
        auto& instrument = Piece.Instruments[std::string(words.at(1))] = InstrumentNamed(words.at(2));
        ReadValues(instrument, words, 3, InstrumentValues);
    }

    void BeginPattern(Pattern::Kind kind, std::string_view name, std::string_view rest)
    {
        m_Section = nullptr;
        const auto [pattern, isNew] = m_Patterns.try_emplace(std::string(name), Pattern{kind, {}});
        m_Pattern = &pattern->second;
        if (!isNew)
            throw Error("There are two patterns \"" + std::string(name) + "\"");
        if (kind != Pattern::Kind::Drums)
            m_Pattern->Lines.push_back({0, ReadBars(rest.substr(std::min(rest.find('|'), rest.size())), kind == Pattern::Kind::Chords)});
    }

    void ReadPatternLine(const std::vector<std::string_view>& words, std::string_view rest)
    {
        if (m_Pattern->What == Pattern::Kind::Drums) {
            m_Pattern->Lines.push_back({DrumNamed(words[0]), ReadBars(rest, true)});
            return;
        }
        if (words[0] != "|")
            throw Error("A pattern goes on with a stroke");
        auto& bars = m_Pattern->Lines[0].Bars;
        for (auto& bar : ReadBars(rest, m_Pattern->What == Pattern::Kind::Chords))
            bars.push_back(std::move(bar));
    }

    /// "section NAME [like OTHER [without PLAYER...] [up HALF_TONES]]"
    void BeginSection(const std::vector<std::string_view>& words)
    {
        Section section;
        size_t i = 2;
        if (i < words.size() && words[i] == "like") {
            section = Named(m_Sections, words.at(3), "section");
            i = 4;
        }
        std::set<std::string_view> without;
        if (i < words.size() && words[i] == "without")
            for (++i; i < words.size() && words[i] != "up"; ++i)
                without.insert(words[i]);
        if (i < words.size() && words[i] == "up") {
            section.Up += static_cast<int>(ReadNumber(words.at(i + 1)));
            i += 2;
        }
        if (i < words.size())
            throw Error("What is \"" + std::string(words[i]) + "\"?");
        std::erase_if(section.Parts, [&](const Part& part) { return without.contains(part.Player); });
        m_Pattern = nullptr;
        m_Section = &(m_Sections[std::string(words.at(1))] = std::move(section));
    }

    void ReadSectionLine(const std::vector<std::string_view>& words, std::string_view rest)
    {
        if (words[0] == "chords") {
            m_Section->Bars.clear();
            for (const auto part : Split(rest, '|')) {
                auto& bar = m_Section->Bars.emplace_back();
                for (const auto name : Words(part))
                    bar.push_back(Chord::Named(name, Piece.Tones));
                if (bar.empty())
                    throw Error("A bar without a chord");
            }
        } else if (words[0] == "level") {
            const auto ends = Split(words.at(1), '>');
            m_Section->LevelFrom = ReadNumber(ends.front());
            m_Section->LevelTo = ReadNumber(ends.back());
        } else {
            if (!Piece.Instruments.contains(std::string(words[0])))
                throw Error("There is no instrument \"" + std::string(words[0]) + "\"");
            Part part{std::string(words[0]), Named(m_Patterns, words.at(1), "pattern")};
            if (Piece.Instruments.at(part.Player).IsKit != (part.Plays.What == Pattern::Kind::Drums))
                throw Error("Drums are for kits, notes for all others");
            if (part.Plays.Lines.empty() || part.Plays.Lines[0].Bars.empty())
                throw Error("The pattern \"" + std::string(words[1]) + "\" is empty");
            ReadValues(part, words, 2, PartValues);
            m_Section->Parts.push_back(std::move(part));
        }
    }

    std::map<std::string, Pattern, std::less<>> m_Patterns;
    std::map<std::string, Section, std::less<>> m_Sections;
    Pattern* m_Pattern = nullptr;    // that the next lines belong to
    Section* m_Section = nullptr;
};
}

Song ReadSong(const std::string& fileName, const std::string& patterns, const std::string& text)
{
    Reader reader;
    ReadLines("the shared patterns", patterns, [&](std::string_view line) { reader.ReadLine(line); });
    ReadLines(fileName, text, [&](std::string_view line) { reader.ReadLine(line); });
    reader.Piece.Name = std::filesystem::path(fileName).stem();
    return reader.Piece;
}
