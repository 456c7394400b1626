#include "engine/sound/sound_set.h"

#include "engine/core/random.h"
#include "engine/sound/sound_file.h"

#include <map>

Sound PickSound(std::string_view name)
{
    static std::map<std::string, int, std::less<>> variants;
    auto known = variants.find(name);
    if (known == variants.end()) {
        int count = 0;
        while (SoundFile::Exists(std::string(name) + "_" + std::to_string(count + 1)))
            ++count;
        known = variants.emplace(name, count).first;
    }
    return known->second == 0 ? Sound(name) : Sound(std::string(name) + "_" + std::to_string(Random::Int(1, known->second + 1)));
}
