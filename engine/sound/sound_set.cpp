#include "engine/sound/sound_set.h"

#include "engine/core/random.h"
#include "engine/sound/sound_file.h"

#include <map>

/// Returns the sounds `NAME_1`, `NAME_2` ... as far as they exist, or only `NAME` if there are none.
const std::vector<Sound>& SoundVariants(std::string_view name)
{
    static std::map<std::string, std::vector<Sound>, std::less<>> known;
    if (const auto found = known.find(name); found != known.end())
        return found->second;
    std::vector<Sound> variants;
    for (int number = 1;; ++number) {
        const std::string variant = std::string(name) + "_" + std::to_string(number);
        if (!SoundFile::Exists(variant))
            break;
        variants.emplace_back(variant);
    }
    if (variants.empty())
        variants.emplace_back(name);
    return known.emplace(name, std::move(variants)).first->second;
}

/// Returns one of the variants of a sound at random. If there are several, never returns the same one twice in a row.
Sound PickSound(std::string_view name)
{
    static std::map<std::string, int, std::less<>> lastPicks;    // index of the variant that was picked last, by name
    const auto& variants = SoundVariants(name);
    const int count = static_cast<int>(variants.size());
    if (count < 2)
        return variants[0];
    auto pick = lastPicks.find(name);
    if (pick == lastPicks.end())
        pick = lastPicks.emplace(name, EffectRandom::Int(0, count)).first;
    else
        pick->second = (pick->second + EffectRandom::Int(1, count)) % count;    // another one, since the step is less than `count`
    return variants[static_cast<size_t>(pick->second)];
}
