#include "engine/motion/state_table.h"

#include "engine/core/assets.h"
#include "engine/core/error.h"
#include "engine/core/log.h"
#include "engine/core/text_reader.h"

#include <map>

namespace {
using ClipFinder = std::function<std::shared_ptr<const MotionClip>(std::string_view)>;

/// Returns the index of an item in the list. If the list doesn't contain the item, adds it at the end.
template <class Element, class Item>
int FindOrAdd(std::vector<Element>& list, const Item& item)
{
    const auto known = std::find(list.begin(), list.end(), item);
    if (known != list.end())
        return static_cast<int>(known - list.begin());
    list.emplace_back(item);
    return static_cast<int>(list.size()) - 1;
}

/// Reads a line such as "if not Walking  Walk -> Stand 0.15". `words` begin after the "if" or "on".
MotionTransition ReadTransition(std::vector<std::string_view> words, bool isTrigger, std::vector<std::string>& parameters)
{
    const bool isNegated = !words.empty() && words[0] == "not";
    if (isNegated)
        words.erase(words.begin());
    if (words.size() < 4 || words[2] != "->")
        throw Error("A transition needs \"parameter state -> state\"");
    constexpr float usualFadeSeconds = 0.1f;
    return {.Parameter = FindOrAdd(parameters, words[0]),
            .IsTrigger = isTrigger,
            .WhenOn = !isNegated,
            .FromState = std::string(words[1] == "any" ? "" : words[1]),
            .ToState = std::string(words[3]),
            .FadeSeconds = words.size() > 4 ? ReadNumber(words[4]) : usualFadeSeconds};
}

/// Reads a line such as "Walk  clip walk  layer 1  speed MoveSpeed" or "Run  clip run  ground 3.6".
MotionState ReadState(const std::vector<std::string_view>& words, const ClipFinder& clipNamed, std::vector<std::string>& parameters)
{
    MotionState state;
    state.Name = words[0];
    // The other words are pairs, such as "clip idle". Only the last one may have a third word: "then Stand 0.2" fades to `Stand` within 0.2
    // seconds when the clip has ended.
    for (size_t i = 1; i + 1 < words.size(); i += 2) {
        const auto value = words[i + 1];
        if (words[i] == "clip") {
            state.Clip = clipNamed(value);
        } else if (words[i] == "layer") {
            state.Layer = static_cast<int>(ReadNumber(value));
        } else if (words[i] == "speed") {
            state.SpeedParameter = FindOrAdd(parameters, value);    // `value` is the name of a parameter that multiplies the clip's speed
        } else if (words[i] == "ground") {
            state.GaitSpeed = ReadNumber(value);    // units per second: the clip's steps fit a figure that moves this fast
        } else if (words[i] == "then") {
            state.Next = value;
            if (i + 2 < words.size())
                state.NextFade = ReadNumber(words[i + 2]);
            break;
        } else {
            throw Error("A state has no \"" + std::string(words[i]) + "\"");
        }
    }
    if (!state.Clip)
        throw Error("The state \"" + state.Name + "\" has no clip");
    return state;
}
}

/// Returns the table in the file `motion/NAME.states`, which is read only once.
std::shared_ptr<const MotionStateTable> MotionStateTable::Named(std::string_view name)
{
    static std::map<std::string, std::shared_ptr<const MotionStateTable>, std::less<>> tables;
    if (const auto known = tables.find(name); known != tables.end())
        return known->second;
    const std::string file = "motion/" + std::string(name) + ".states";
    const auto text = Assets::ReadText(file);
    const auto table = std::make_shared<MotionStateTable>(Parse(file, text.value_or(""), MotionClip::Named));
    tables.emplace(name, table);
    return table;
}

MotionStateTable MotionStateTable::Parse(std::string_view name, std::string_view text, const ClipFinder& clipNamed)
{
    MotionStateTable table;
    ReadLines(name, text, [&](std::string_view line) { table.ReadLine(line, clipNamed); });
    // Replaces names by indices, so that animators needn't compare names in each frame.
    table.FindChannels();
    table.FindExits();
    table.FindStartStates(name);
    return table;
}

/// Reads a line of the file: the name of a start state, a transition or a state.
void MotionStateTable::ReadLine(std::string_view line, const ClipFinder& clipNamed)
{
    const auto words = SplitWords(line);
    const bool isTrigger = words[0] == "on";    // a transition begins with "on" if its parameter is a trigger, otherwise with "if"
    if (words[0] == "start") {
        if (words.size() < 2)
            throw Error("\"start\" needs the name of a state");
        m_StartNames.emplace_back(words[1]);
    } else if (words[0] == "if" || isTrigger) {
        m_Transitions.push_back(ReadTransition({words.begin() + 1, words.end()}, isTrigger, m_Parameters));
    } else {
        m_States.push_back(ReadState(words, clipNamed, m_Parameters));
    }
}

/// Finds out which channel each track of the clips moves. Tracks that move the same property of the same object share a channel.
void MotionStateTable::FindChannels()
{
    for (const auto& state : m_States) {
        auto& channels = m_ClipChannels.emplace_back();
        for (const auto& track : state.Clip->Tracks)
            channels.push_back(FindOrAdd(m_Channels, MotionChannel{track.Target, track.Property}));
    }
}

/// Finds the transitions out of each state. They only lead to other states on the same layer.
void MotionStateTable::FindExits()
{
    m_Exits.resize(m_States.size());
    for (size_t i = 0; i < m_States.size(); ++i) {
        for (const auto& transition : m_Transitions) {
            const bool isFromAnyState = transition.FromState.empty();
            const bool startsHere = isFromAnyState || transition.FromState == m_States[i].Name;
            const int target = Find(transition.ToState, m_States[i].Layer);
            const bool leadsElsewhere = target >= 0 && target != static_cast<int>(i);
            if (startsHere && leadsElsewhere)
                m_Exits[i].push_back({transition, target});
        }
    }
}

void MotionStateTable::FindStartStates(std::string_view fileName)
{
    constexpr int none = -1;    // for layers without a start state
    for (const auto& name : m_StartNames) {
        const int state = Find(name);
        if (state < 0) {
            Log::Error(std::string(fileName) + ": There is no state \"" + name + "\" to start in");
            continue;
        }
        const auto layer = static_cast<size_t>(State(state).Layer);
        if (m_StartStates.size() <= layer)
            m_StartStates.resize(layer + 1, none);
        m_StartStates[layer] = state;
    }
}

int MotionStateTable::LayerCount() const
{
    int count = 0;
    for (const auto& state : m_States)
        count = std::max(count, state.Layer + 1);
    return count;
}

int MotionStateTable::Find(std::string_view name, int layer) const
{
    for (size_t i = 0; i < m_States.size(); ++i) {
        if (m_States[i].Name == name && (layer < 0 || m_States[i].Layer == layer))
            return static_cast<int>(i);
    }
    return -1;
}

int MotionStateTable::FindParameter(std::string_view name) const
{
    const auto known = std::find(m_Parameters.begin(), m_Parameters.end(), name);
    return known == m_Parameters.end() ? -1 : static_cast<int>(known - m_Parameters.begin());
}
