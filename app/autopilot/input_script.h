#pragma once

#include "engine/core/math.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Korvane {
/// Plays what a player would do, from a text with one step a line:
///
///     2     tap PlayButton             // seconds since the start, what, and where
///     3.5   hold [D] 2                 // a key, for two seconds
///     4     press FireRightButton      // until it is released
///     5     release FireRightButton
///     5.5   drag MusicSlider 1400,300 0.5
///     6     type Hello there
///
/// A place is the name of a control that can be seen ("Options/BackButton" where one name isn't enough), a point in
/// interface units, or a key in brackets.
class InputScript {
public:
    static InputScript Read(const std::string& path);
    InputScript(std::string_view name, std::string_view text);

    /// Feeds what is due at this time into the coming frame.
    void Play(double seconds);
    bool IsOver() const { return m_Steps.empty(); }

private:
    struct Step {
        double At;
        std::function<void(InputScript&)> Do;
    };
    struct Held {
        std::string Place;
        int Finger;
        Vec2 Position;
        Vec2 Goal{};    // of a drag
    };

    void AddLine(std::string_view line);
    void Add(double at, std::function<void(InputScript&)> what) { m_Steps.push_back({at, std::move(what)}); }
    void Press(const std::string& place);
    void Release(const std::string& place);
    void Aim(const std::string& place, const std::string& to);
    void Move(const std::string& place, int movesLeft);
    Held* Find(const std::string& place);

    std::string m_Name;
    std::vector<Step> m_Steps;
    std::vector<Held> m_Held;
};
}
