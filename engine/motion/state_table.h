#pragma once

#include "engine/motion/clip.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// The states of an animator stand in a text file. Each line is a state or a transition, or names a start state:
//
//     start Idle                                     // the state in which layer 0 starts
//     start Stand                                    // the state in which layer 1 starts
//     Idle   clip idle                               // without `layer`, a state is on layer 0
//     Fire   clip fire_rifle  then Idle 0.1          // after the clip comes Idle, with a fade of 0.1 seconds
//     Stand  clip stand  layer 1
//     Walk   clip walk   layer 1  speed MoveSpeed    // the parameter MoveSpeed multiplies the clip's speed
//     Run    clip run    layer 1  ground 3.6         // the clip fits a figure that moves 3.6 units per second, and plays faster
//                                                    // if the figure is faster
//     if Walking      Stand -> Walk 0.15             // while the parameter Walking is on, Stand changes to Walk
//     if not Walking  Walk -> Stand 0.15
//     on Reset        any -> Idle 0.1                // a trigger: when Reset is on, any state changes to Idle, and Reset
//                                                    // is switched off

struct MotionState {
    std::string Name;
    std::shared_ptr<const MotionClip> Clip;
    int Layer = 0;
    int SpeedParameter = -1;    // index of the parameter that multiplies the clip's speed; -1: none
    float GaitSpeed = 0;        // the clip fits a figure that moves this many units per second; 0: any figure
    std::string Next;           // the state that follows the clip's end; empty: none
    float NextFade = 0.1f;      // seconds
};

struct MotionTransition {
    int Parameter;            // index
    bool IsTrigger;           // the transition clears the parameter
    bool WhenOn;              // true: the parameter must be on; false: it must be off
    std::string FromState;    // empty: any
    std::string ToState;
    float FadeSeconds;
};

/// One property of one object that clips of the table move.
struct MotionChannel {
    std::string Target;    // path below the animator's object; empty for that object itself
    MotionProperty Property;
    bool operator==(const MotionChannel&) const = default;
};

/// The states and transitions of one kind of figure, and the channels that their clips move. States, parameters and
/// channels are addressed by their index in the table.
class MotionStateTable {
public:
    /// Returns the table in the file `motion/NAME.states`, which is read only once.
    static std::shared_ptr<const MotionStateTable> Named(std::string_view name);
    /// Reads a table from the text of its file. `clipNamed` returns the clip with the name that a state gives. Invalid lines are logged
    /// with the file's name and line number, and left out.
    static MotionStateTable Parse(std::string_view name, std::string_view text,
                                  const std::function<std::shared_ptr<const MotionClip>(std::string_view)>& clipNamed);

    /// Returns the index of a state, or -1 if it doesn't exist. Without a layer, finds the first state of this name.
    int Find(std::string_view state, int layer = -1) const;
    const MotionState& State(int index) const { return m_States[static_cast<size_t>(index)]; }
    int StateCount() const { return static_cast<int>(m_States.size()); }
    int LayerCount() const;
    /// Returns, for each track of the state's clip, the index of the channel that it moves.
    const std::vector<int>& ChannelsOf(int state) const { return m_ClipChannels[static_cast<size_t>(state)]; }
    const std::vector<MotionChannel>& Channels() const { return m_Channels; }
    /// Returns the index of a parameter, or -1 if no state or transition uses it.
    int FindParameter(std::string_view name) const;
    size_t ParameterCount() const { return m_Parameters.size(); }
    /// A transition out of a state, with the index of the state to which it leads.
    struct Exit {
        MotionTransition Transition;
        int Target;
    };
    const std::vector<Exit>& ExitsOf(int state) const { return m_Exits[static_cast<size_t>(state)]; }
    /// Returns the index of the start state for each layer; -1 for a layer without one.
    const std::vector<int>& StartStates() const { return m_StartStates; }

private:
    void ReadLine(std::string_view line, const std::function<std::shared_ptr<const MotionClip>(std::string_view)>& clipNamed);
    void FindChannels();
    void FindExits();
    void FindStartStates(std::string_view fileName);

    std::vector<MotionState> m_States;
    std::vector<std::vector<int>> m_ClipChannels;    // by state, then by track of its clip: index in `m_Channels`
    std::vector<MotionChannel> m_Channels;
    std::vector<std::string> m_Parameters;
    std::vector<MotionTransition> m_Transitions;
    std::vector<std::vector<Exit>> m_Exits;    // by state
    std::vector<std::string> m_StartNames;
    std::vector<int> m_StartStates;    // by layer; -1: none
};
