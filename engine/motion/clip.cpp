#include "engine/motion/clip.h"

#include "engine/core/assets.h"
#include "engine/core/error.h"
#include "engine/core/text_reader.h"

#include <map>
#include <optional>

namespace {
std::optional<MotionProperty> FindProperty(std::string_view name)
{
    constexpr std::pair<std::string_view, MotionProperty> properties[] = {{"turn", MotionProperty::Turn},
                                                                          {"move", MotionProperty::Move},
                                                                          {"scale", MotionProperty::Scale},
                                                                          {"tint", MotionProperty::Tint},
                                                                          {"show", MotionProperty::Show}};
    for (const auto& [known, property] : properties) {
        if (known == name)
            return property;
    }
    return std::nullopt;
}

/// Reads the easing of a key. `Smooth` has no name in the files, because it is the default.
MotionKey::Ease ReadEasing(std::string_view name)
{
    constexpr std::pair<std::string_view, MotionKey::Ease> eases[] = {
        {"even", MotionKey::Ease::Even}, {"in", MotionKey::Ease::In}, {"out", MotionKey::Ease::Out}, {"snap", MotionKey::Ease::Snap}};
    for (const auto& [known, ease] : eases) {
        if (known == name)
            return ease;
    }
    throw Error("There is no easing \"" + std::string(name) + "\"");
}

/// Reads the numbers of a key into `values`: as many as `MotionTrack::NumberCount` returns for the property.
void ReadValue(MotionProperty property, const std::vector<std::string_view>& words, float* values)
{
    if (words.empty())
        throw Error("A key has no value");
    switch (property) {
    case MotionProperty::Show:
        if (words[0] != "on" && words[0] != "off")
            throw Error("A key of \"show\" is \"on\" or \"off\", not \"" + std::string(words[0]) + "\"");
        values[0] = words[0] == "on" ? 1.0f : 0.0f;
        break;
    case MotionProperty::Tint: {
        const Color tint = ReadColor(words[0]);
        values[0] = tint.r, values[1] = tint.g, values[2] = tint.b, values[3] = tint.a;
        break;
    }
    case MotionProperty::Scale:
        values[0] = ReadNumber(words[0]);
        values[1] = words.size() > 1 ? ReadNumber(words[1]) : values[0];    // a single number scales both axes
        break;
    case MotionProperty::Move:
        values[0] = ReadNumber(words[0]);
        values[1] = words.size() > 1 ? ReadNumber(words[1]) : 0;    // a single number moves along x only
        break;
    case MotionProperty::Turn: values[0] = ReadNumber(words[0]); break;
    }
}

/// Reads the keys of a track, such as "0: 5 | 0.2 snap: 12 | 1.2: 5". Each has a time in seconds, sometimes the easing of the change from
/// the previous key to this one, and a value.
std::vector<MotionKey> ReadKeys(MotionProperty property, std::string_view text)
{
    std::vector<MotionKey> keys;
    for (const auto part : Split(text, '|')) {
        const auto colon = part.find(':');
        if (colon == part.npos)
            throw Error("A key needs \"time: value\", not \"" + std::string(part) + "\"");
        const auto timeAndEasing = SplitWords(part.substr(0, colon));
        if (timeAndEasing.empty())
            throw Error("A key has no time");
        MotionKey key{ReadNumber(timeAndEasing[0]), MotionKey::Ease::Smooth, {}};
        if (timeAndEasing.size() > 1)
            key.Easing = ReadEasing(timeAndEasing[1]);
        if (property == MotionProperty::Show)
            key.Easing = MotionKey::Ease::Snap;    // nothing can be half visible
        ReadValue(property, SplitWords(part.substr(colon + 1)), key.Value);
        if (!keys.empty() && key.Time <= keys.back().Time)
            throw Error("The times of a track's keys must increase");
        keys.push_back(key);
    }
    return keys;
}

/// Reads a line of a clip's file: a property of the clip, an event or a track.
void ReadLine(MotionClip& clip, std::string_view line)
{
    const auto words = SplitWords(line);
    if (words[0] == "length" && words.size() == 2) {
        clip.Length = ReadNumber(words[1]);
        if (clip.Length <= 0)
            throw Error("A clip needs a length above 0");
    } else if (words[0] == "loops" && words.size() == 1) {
        clip.Loops = true;
    } else if (words[0] == "event" && words.size() == 3) {
        clip.Events.push_back({ReadNumber(words[1]), std::string(words[2])});
    } else {
        const auto property = words.size() > 2 ? FindProperty(words[1]) : std::nullopt;
        if (!property)
            throw Error("Not a track: \"" + std::string(line) + "\"");
        const auto target = words[0] == "." ? std::string_view{} : words[0];    // ".": the animator's own object
        const auto keysStart = static_cast<size_t>(words[2].data() - line.data());
        const auto keys = line.substr(keysStart);    // from the third word to the end of the line
        clip.Tracks.push_back({std::string(target), *property, ReadKeys(*property, keys)});
    }
}

/// Returns how much of a change is done when the share `t` of its duration has passed; both are 0 to 1.
float ProgressAt(float t, MotionKey::Ease easing)
{
    switch (easing) {
    case MotionKey::Ease::Even: return t;
    case MotionKey::Ease::In: return t * t;
    case MotionKey::Ease::Out: return t * (2 - t);
    case MotionKey::Ease::Snap: return t < 1 ? 0.0f : 1.0f;
    case MotionKey::Ease::Smooth: break;
    }
    return t * t * (3 - 2 * t);    // `Smooth`: slow at both ends
}
}

/// Returns how many numbers a value of the property has.
int MotionTrack::NumberCount(MotionProperty property)
{
    switch (property) {
    case MotionProperty::Turn:
    case MotionProperty::Show: return 1;
    case MotionProperty::Move:
    case MotionProperty::Scale: return 2;
    case MotionProperty::Tint: break;
    }
    return 4;
}

/// Computes the track's value at a time, in seconds from the clip's start, by interpolating between the keys before and after it. Writes
/// one to four numbers into `values`, as many as `NumberCount` returns for the property.
void MotionTrack::Sample(float time, float* values) const
{
    const auto firstLater = std::ranges::upper_bound(Keys, time, {}, &MotionKey::Time);
    // Before the first key and after the last one, `from` and `to` are the same key.
    const auto& from = firstLater == Keys.begin() ? Keys.front() : *std::prev(firstLater);
    const auto& to = firstLater == Keys.end() ? Keys.back() : *firstLater;
    float progress = 0;
    if (to.Time > from.Time)
        progress = ProgressAt((time - from.Time) / (to.Time - from.Time), to.Easing);
    const int count = NumberCount(Property);
    for (int i = 0; i < count; ++i)
        values[i] = Lerp(from.Value[i], to.Value[i], progress);
}

MotionClip MotionClip::Parse(std::string_view name, std::string_view text)
{
    MotionClip clip;
    clip.Name = name;
    ReadLines(name, text, [&](std::string_view line) { ReadLine(clip, line); });
    std::stable_sort(clip.Events.begin(), clip.Events.end(), [](const auto& a, const auto& b) { return a.Time < b.Time; });
    return clip;
}

/// Returns the clip in the file `motion/NAME.motion`, which is read only once. Without a file, the clip moves nothing.
std::shared_ptr<const MotionClip> MotionClip::Named(std::string_view name)
{
    static std::map<std::string, std::shared_ptr<const MotionClip>, std::less<>> clips;
    if (const auto known = clips.find(name); known != clips.end())
        return known->second;
    const std::string file = "motion/" + std::string(name) + ".motion";
    const auto text = Assets::ReadText(file);
    auto clip = std::make_shared<MotionClip>(Parse(file, text.value_or("")));
    clip->Name = name;
    clips.emplace(name, clip);
    return clip;
}
