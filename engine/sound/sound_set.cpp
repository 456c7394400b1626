#include "engine/sound/sound_set.h"

#include "engine/core/random.h"
#include "engine/sound/sound_file.h"

#include <map>

const std::vector<Sound>& SoundVariants(std::string_view name)
{
    static std::map<std::string, std::vector<Sound>, std::less<>> known;
    if (const auto found = known.find(name); found != known.end())
        return found->second;
    std::vector<Sound> variants;
    for (std::string next; SoundFile::Exists(next = std::string(name) + "_" + std::to_string(variants.size() + 1));)
        variants.emplace_back(next);
    if (variants.empty())
        variants.emplace_back(name);
    return known.emplace(name, std::move(variants)).first->second;
}

Sound PickSound(std::string_view name)
{
    static std::map<std::string, size_t, std::less<>> last;
    const auto& variants = SoundVariants(name);
    if (variants.size() < 2)
        return variants[0];
    auto known = last.find(name);
    if (known == last.end())
        known = last.emplace(name, static_cast<size_t>(EffectRandom::Int(0, static_cast<int>(variants.size())))).first;
    else
        known->second = (known->second + static_cast<size_t>(EffectRandom::Int(1, static_cast<int>(variants.size())))) % variants.size();
    return variants[known->second];
}
