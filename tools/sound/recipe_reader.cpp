#include "tools/sound/recipe.h"

#include "engine/core/error.h"
#include "engine/core/text_reader.h"

#include <map>

namespace {
using Parameters = std::map<std::string, std::string, std::less<>>;

const std::map<std::string_view, LayerKind> Kinds = {
    {"noise", LayerKind::Noise},       {"rumble", LayerKind::Rumble}, {"sine", LayerKind::Sine},
    {"triangle", LayerKind::Triangle}, {"saw", LayerKind::Saw},       {"square", LayerKind::Square},
    {"blast", LayerKind::Blast},       {"struck", LayerKind::Struck}, {"crackle", LayerKind::Crackle},
};
const std::map<std::string_view, Glide Layer::*> Glides = {
    {"pitch", &Layer::Pitch},
    {"low", &Layer::Low},
    {"high", &Layer::High},
    {"band", &Layer::Band},
};
const std::map<std::string_view, float Layer::*> Values = {
    {"sharp", &Layer::Sharp}, {"at", &Layer::At},         {"attack", &Layer::Attack},   {"hold", &Layer::Hold},
    {"decay", &Layer::Decay}, {"glides", &Layer::Glides}, {"level", &Layer::Level},     {"drive", &Layer::Drive},
    {"beat", &Layer::Beat},   {"depth", &Layer::Depth},   {"vibrato", &Layer::Vibrato}, {"pan", &Layer::Pan},
    {"times", &Layer::Times}, {"every", &Layer::Every},   {"fade", &Layer::Fade},       {"scatter", &Layer::Scatter},
};
const std::map<std::string_view, std::vector<float Recipe::*>> Finishes = {
    {"room", {&Recipe::RoomSeconds, &Recipe::RoomLevel, &Recipe::RoomDark}},
    {"press", {&Recipe::Press}},
    {"loud", {&Recipe::Loud}},
    {"loop", {&Recipe::Loop}},
};

/// A number, a parameter, or a product of them.
float ReadValue(std::string_view word, const Parameters& parameters)
{
    float product = 1;
    for (const auto factor : Split(word, '*')) {
        if (!factor.starts_with('$')) {
            product *= ReadNumber(factor);
            continue;
        }
        const auto parameter = parameters.find(factor.substr(1));
        if (parameter == parameters.end())
            throw Error("The family has no parameter " + std::string(factor));
        product *= ReadNumber(parameter->second);
    }
    return product;
}

Glide ReadGlide(std::string_view word, const Parameters& parameters)
{
    const auto ends = Split(word, '>');
    return {ReadValue(ends.front(), parameters), ReadValue(ends.back(), parameters)};
}

Layer ReadLayer(const std::vector<std::string_view>& words, const Parameters& parameters)
{
    Layer layer;
    layer.Kind = Kinds.at(words[0]);
    size_t i = 1;
    while (i < words.size() && !Glides.contains(words[i]) && !Values.contains(words[i]))
        layer.Pitches.push_back(ReadValue(words[i++], parameters));
    if (layer.Pitches.empty() == (layer.Kind == LayerKind::Struck))
        throw Error("Only a struck body has pitches right after its kind, and needs them");
    for (; i + 1 < words.size(); i += 2) {
        if (const auto glide = Glides.find(words[i]); glide != Glides.end())
            layer.*glide->second = ReadGlide(words[i + 1], parameters);
        else if (const auto value = Values.find(words[i]); value != Values.end())
            layer.*value->second = ReadValue(words[i + 1], parameters);
        else
            throw Error("A layer has no \"" + std::string(words[i]) + "\"");
    }
    if (i != words.size())
        throw Error("\"" + std::string(words[i]) + "\" has no value");
    return layer;
}

void ReadRecipeLine(Recipe& recipe, const std::string& line, const Parameters& parameters)
{
    recipe.Source += "\n" + line;
    const auto words = Words(line);
    if (Kinds.contains(words[0])) {
        recipe.Layers.push_back(ReadLayer(words, parameters));
        return;
    }
    const auto finish = Finishes.find(words[0]);
    if (finish == Finishes.end() || words.size() > finish->second.size() + 1)
        throw Error("No layer, and nothing to finish a sound with: \"" + line + "\"");
    for (size_t i = 1; i < words.size(); ++i)
        recipe.*finish->second[i - 1] = ReadValue(words[i], parameters);
}

struct Family {
    std::vector<std::string> Parameters;
    std::vector<std::string> Lines;
};

class Reader {
public:
    std::vector<Recipe> Recipes;

    void ReadLine(std::string_view line)
    {
        const auto words = Words(line);
        if (words[0] == "sound") {
            m_Family = nullptr;
            Begin(words, 2);
        } else if (words[0] == "family") {
            m_Family = &m_Families[std::string(words.at(1))];
            m_Family->Parameters.assign(words.begin() + 2, words.end());
        } else if (const auto family = m_Families.find(words[0]); family != m_Families.end()) {
            MakeMember(family->second, words);
        } else if (m_Family) {
            m_Family->Lines.emplace_back(line);
        } else {
            for (size_t i = m_First; i < Recipes.size(); ++i)
                ReadRecipeLine(Recipes[i], std::string(line), {});
        }
    }

private:
    /// `NAME` or `NAME COUNT`.
    void Begin(const std::vector<std::string_view>& words, size_t countAt)
    {
        m_First = Recipes.size();
        const std::string name(words.at(1));
        const int count = words.size() > countAt ? static_cast<int>(ReadNumber(words[countAt])) : 1;
        for (int i = 1; i <= count; ++i) {
            Recipe& recipe = Recipes.emplace_back();
            recipe.Name = count == 1 ? name : name + "_" + std::to_string(i);
            recipe.Varies = count > 1;
            recipe.Source = recipe.Name;
        }
    }

    void MakeMember(const Family& family, const std::vector<std::string_view>& words)
    {
        if (words.size() != family.Parameters.size() + 3)
            throw Error("A row is the family, the sound, how many of it, and a value for each parameter");
        Parameters parameters;
        for (size_t i = 0; i < family.Parameters.size(); ++i)
            parameters[family.Parameters[i]] = words[i + 3];
        Begin(words, 2);
        for (size_t i = m_First; i < Recipes.size(); ++i) {
            for (const auto& [name, value] : parameters)
                Recipes[i].Source += " " + name + " " + value;
            for (const auto& line : family.Lines)
                ReadRecipeLine(Recipes[i], line, parameters);
        }
    }

    std::map<std::string, Family, std::less<>> m_Families;
    Family* m_Family = nullptr;    // whose lines are being read
    size_t m_First = 0;            // of the recipes being read
};
}

std::vector<Recipe> ReadRecipes(const std::string& fileName, const std::string& text)
{
    Reader reader;
    ReadLines(fileName, text, [&](std::string_view line) { reader.ReadLine(line); });
    return reader.Recipes;
}
