#pragma once

#include "engine/motion/clip.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// The states of an animator are a text file, a line a state:
//
//     start Idle                                  the state in which a layer begins (one for each layer)
//     Idle       clip idle
//     Fire       clip fire_rifle  speed FireSpeed  then Idle 0.1     leads back by itself, fading for 0.1 s
//     Stand      clip stand       layer 1
//     Walk       clip walk        layer 1         speed MoveSpeed
//     Run        clip run         layer 1         ground 3.6         units a second that its feet cover as written: a
//                                                                    figure that moves keeps step with the ground
//     if Walking      Stand -> Walk 0.15          a bool parameter; `if not Walking` for its absence
//     on Reset        any -> Idle 0.1             a trigger, used up by the change

struct MotionState {
    std::string Name;
    std::shared_ptr<const MotionClip> Clip;
    int Layer = 0;
    int SpeedParameter = -1;    // multiplies the speed; -1: plays as written
    float Ground = 0;           // units a second that its feet cover as written; 0: no gait
    std::string Next;           // after the clip's end; empty: stays
    float NextFade = 0.1f;      // seconds
};

struct MotionTransition {
    int Parameter;
    bool IsTrigger;
    bool Wanted;
    std::string FromState;    // empty: any
    std::string ToState;
    float Fade;    // seconds
};

/// One property of one child that some clip moves.
struct MotionChannel {
    std::string Target;
    MotionProperty Property;
    bool operator==(const MotionChannel&) const = default;
};

/// All states of one kind of figure, and the channels that their clips move between them.
class MotionStateTable {
public:
    /// The table of `motion/NAME.states`, read once.
    static std::shared_ptr<const MotionStateTable> Named(std::string_view name);
    /// Mistakes are logged with the file's name and line. `clip` finds a clip by name.
    static MotionStateTable Parse(std::string_view name, std::string_view text,
                                  const std::function<std::shared_ptr<const MotionClip>(std::string_view)>& clip);

    /// Its number, or -1.
    int Find(std::string_view state, int layer = -1) const;
    const MotionState& State(int number) const { return m_States[static_cast<size_t>(number)]; }
    int StateCount() const { return static_cast<int>(m_States.size()); }
    /// For each track of a state's clip: the channel it moves.
    const std::vector<int>& ChannelsOf(int state) const { return m_ClipChannels[static_cast<size_t>(state)]; }
    const std::vector<MotionChannel>& Channels() const { return m_Channels; }
    /// The number of a parameter that a state or a change asks for, or -1.
    int FindParameter(std::string_view name) const;
    size_t ParameterCount() const { return m_Parameters.size(); }
    /// A way out of a state, if its parameter allows.
    struct Exit {
        MotionTransition By;
        int To;
    };
    const std::vector<Exit>& ExitsOf(int state) const { return m_Exits[static_cast<size_t>(state)]; }
    /// The first state of each layer.
    const std::vector<int>& Starts() const { return m_Starts; }

private:
    void ReadLine(std::string_view line, const std::function<std::shared_ptr<const MotionClip>(std::string_view)>& clip);
    void Bind();

    std::vector<MotionState> m_States;
    std::vector<std::vector<int>> m_ClipChannels;
    std::vector<MotionChannel> m_Channels;
    std::vector<std::string> m_Parameters;
    std::vector<MotionTransition> m_Transitions;
    std::vector<std::vector<Exit>> m_Exits;    // of each state
    std::vector<std::string> m_StartNames;
    std::vector<int> m_Starts;
};
