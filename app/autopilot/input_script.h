#pragma once

#include "engine/core/math.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Korvane {
/// Sends the touches and keys that a text describes. Each line contains one action:
///
///     2     tap PlayButton                    // after 2 seconds, taps a control
///     3.5   hold [D] 2                        // holds a key for 2 seconds
///     4     press FireRightButton             // touches a control, until `release`
///     5     release FireRightButton
///     5.5   drag MusicSlider 1400,300 0.5     // drags from a control to a point within 0.5 seconds
///     6     type Hello there
///
/// A target is a key in brackets, a point in interface units, or the name of a visible control. If several controls have the same name, the
/// name of a parent can precede it: "Options/BackButton".
class InputScript {
public:
    static InputScript Read(const std::string& path);
    InputScript(std::string_view name, std::string_view text);

    /// Sends the input of all actions that are due. `seconds` is the time since the start. Must be called before each frame.
    void Play(double seconds);
    bool IsOver() const { return m_Steps.empty(); }

private:
    struct Step {
        double At;    // seconds
        std::function<void(InputScript&)> Do;
    };
    struct HeldTouch {
        std::string Target;    // the control or point where the touch began, as it is written in the script
        int Finger;
        Vec2 Position;
        Vec2 DragEnd{};
    };

    void AddLine(std::string_view line);
    void AddStep(double at, std::function<void(InputScript&)> action) { m_Steps.push_back({at, std::move(action)}); }
    void AddDrag(double at, const std::string& start, const std::string& destination, float seconds);
    void Press(const std::string& target);
    void Release(const std::string& target);
    void StartDrag(const std::string& target, const std::string& to);
    void MoveDrag(const std::string& target, float shareOfRemainingWay);
    HeldTouch* FindTouch(const std::string& target);

    std::string m_Name;           // of the script, for error messages
    std::vector<Step> m_Steps;    // not done yet
    std::vector<HeldTouch> m_Touches;
};
}
