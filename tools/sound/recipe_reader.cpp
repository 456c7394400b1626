#include "tools/sound/recipe.h"

#include "engine/core/error.h"
#include "engine/core/text_reader.h"

#include <map>

namespace {
/// The values that a sound gives to the parameters of its family, by name. A family is a recipe for several sounds.
using Parameters = std::map<std::string, std::string, std::less<>>;

// The words of the file format, and the fields that they set.

const std::map<std::string_view, LayerKind> LayerKinds = {
    {"noise", LayerKind::Noise},       {"rumble", LayerKind::Rumble}, {"sine", LayerKind::Sine},
    {"triangle", LayerKind::Triangle}, {"saw", LayerKind::Saw},       {"square", LayerKind::Square},
    {"blast", LayerKind::Blast},       {"struck", LayerKind::Struck}, {"crackle", LayerKind::Crackle},
};
const std::map<std::string_view, Glide Layer::*> GlideFields = {
    {"pitch", &Layer::Pitch},
    {"low", &Layer::Low},
    {"high", &Layer::High},
    {"band", &Layer::Band},
};
const std::map<std::string_view, float Layer::*> NumberFields = {
    {"sharp", &Layer::BandSharpness}, {"at", &Layer::At},           {"attack", &Layer::Attack},
    {"hold", &Layer::Hold},           {"decay", &Layer::Decay},     {"glides", &Layer::GlideSeconds},
    {"level", &Layer::Level},         {"drive", &Layer::Drive},     {"beat", &Layer::Beat},
    {"depth", &Layer::Depth},         {"vibrato", &Layer::Vibrato}, {"pan", &Layer::Pan},
    {"times", &Layer::Times},         {"every", &Layer::Every},     {"fade", &Layer::Fade},
    {"scatter", &Layer::Scatter},
};
const std::map<std::string_view, std::vector<float Recipe::*>> RecipeFields = {
    {"room", {&Recipe::ReverbSeconds, &Recipe::ReverbLevel, &Recipe::ReverbCutoff}},
    {"press", {&Recipe::Saturation}},
    {"loud", {&Recipe::TargetLoudness}},
    {"loop", {&Recipe::LoopSeconds}},
};

/// Reads a number, a parameter such as `$pitch`, or a product of them such as `$pitch*0.5`.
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
    const auto ends = Split(word, '>');    // a word without '>' is the value at both ends
    return {ReadValue(ends.front(), parameters), ReadValue(ends.back(), parameters)};
}

/// Reads the words of a layer, for example "sine pitch 440>220 decay 0.2".
Layer ReadLayer(const std::vector<std::string_view>& words, const Parameters& parameters)
{
    Layer layer;
    layer.Kind = LayerKinds.at(words[0]);
    const auto isFieldName = [](std::string_view word) { return GlideFields.contains(word) || NumberFields.contains(word); };
    size_t i = 1;    // index of the next word
    for (; i < words.size() && !isFieldName(words[i]); ++i)
        layer.Pitches.push_back(ReadValue(words[i], parameters));
    const bool needsPitches = layer.Kind == LayerKind::Struck;
    const bool hasPitches = !layer.Pitches.empty();
    if (hasPitches != needsPitches)
        throw Error("A layer of the kind \"struck\" needs pitches right after this word; other kinds must have none there");
    // The other words are pairs: the name of a field and its value.
    for (; i + 1 < words.size(); i += 2) {
        if (const auto glideField = GlideFields.find(words[i]); glideField != GlideFields.end())
            layer.*(glideField->second) = ReadGlide(words[i + 1], parameters);
        else if (const auto numberField = NumberFields.find(words[i]); numberField != NumberFields.end())
            layer.*(numberField->second) = ReadValue(words[i + 1], parameters);
        else
            throw Error("A layer has no value called \"" + std::string(words[i]) + "\"");
    }
    if (i != words.size())
        throw Error("\"" + std::string(words[i]) + "\" has no value");
    return layer;
}

/// Reads a line of a recipe: a layer, or a value such as "loud -24".
void ReadRecipeLine(Recipe& recipe, const std::string& line, const Parameters& parameters)
{
    recipe.Source += "\n" + line;    // the sound is rendered again when its source changes
    const auto words = SplitWords(line);
    if (LayerKinds.contains(words[0])) {
        recipe.Layers.push_back(ReadLayer(words, parameters));
        return;
    }
    const auto found = RecipeFields.find(words[0]);
    if (found == RecipeFields.end())
        throw Error("Neither a layer nor a value of the recipe: \"" + line + "\"");
    const auto& fields = found->second;    // a name such as "room" sets several fields
    if (words.size() > fields.size() + 1)
        throw Error("Too many values: \"" + line + "\"");
    for (size_t i = 1; i < words.size(); ++i) {
        float Recipe::* const field = fields[i - 1];
        recipe.*field = ReadValue(words[i], parameters);
    }
}

/// A recipe with parameters. Each set of values makes another sound of the family.
struct Family {
    std::vector<std::string> Parameters;
    std::vector<std::string> Lines;
};

class Reader {
public:
    std::vector<Recipe> Recipes;

    void ReadLine(std::string_view line)
    {
        const auto words = SplitWords(line);
        if (words[0] == "sound") {
            m_Family = nullptr;
            BeginRecipes(words);
        } else if (words[0] == "family") {
            m_Family = &m_Families[std::string(words.at(1))];
            m_Family->Parameters.assign(words.begin() + 2, words.end());
        } else if (const auto family = m_Families.find(words[0]); family != m_Families.end()) {
            ReadFamilyMember(family->second, words);
        } else if (m_Family) {
            m_Family->Lines.emplace_back(line);
        } else {
            for (size_t i = m_FirstOpenRecipe; i < Recipes.size(); ++i)
                ReadRecipeLine(Recipes[i], std::string(line), {});
        }
    }

private:
    /// Begins one recipe for each variant of a sound. The second word is the name of the sound, the third one the number of variants.
    /// Without a third word, there is one.
    void BeginRecipes(const std::vector<std::string_view>& words)
    {
        m_FirstOpenRecipe = Recipes.size();
        const std::string name(words.at(1));
        const int count = words.size() > 2 ? static_cast<int>(ReadNumber(words[2])) : 1;
        for (int i = 1; i <= count; ++i) {
            Recipe& recipe = Recipes.emplace_back();
            recipe.Name = count == 1 ? name : name + "_" + std::to_string(i);
            recipe.Varies = count > 1;
            recipe.Source = recipe.Name;
        }
    }

    /// Reads a sound of a family: the name of the family, the name of the sound, the number of variants, and the values of the parameters.
    void ReadFamilyMember(const Family& family, const std::vector<std::string_view>& words)
    {
        if (words.size() != family.Parameters.size() + 3)
            throw Error("Expected a family, the name of a sound, the number of variants, and a value for each parameter of the family");
        Parameters parameters;
        for (size_t i = 0; i < family.Parameters.size(); ++i)
            parameters[family.Parameters[i]] = words[i + 3];
        BeginRecipes(words);
        for (size_t i = m_FirstOpenRecipe; i < Recipes.size(); ++i) {
            for (const auto& [name, value] : parameters)
                Recipes[i].Source += " " + name + " " + value;
            for (const auto& line : family.Lines)
                ReadRecipeLine(Recipes[i], line, parameters);
        }
    }

    std::map<std::string, Family, std::less<>> m_Families;
    Family* m_Family = nullptr;      // the next lines belong to this family, unless it is null
    size_t m_FirstOpenRecipe = 0;    // the next lines belong to all recipes from this index on
};
}

std::vector<Recipe> ReadRecipes(const std::string& fileName, const std::string& text)
{
    Reader reader;
    ReadLines(fileName, text, [&](std::string_view line) { reader.ReadLine(line); });
    return reader.Recipes;
}
