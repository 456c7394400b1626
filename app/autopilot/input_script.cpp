#include "app/autopilot/input_script.h"

#include "engine/core/enum_name.h"
#include "engine/core/error.h"
#include "engine/core/guard.h"
#include "engine/core/text_reader.h"
#include "engine/core/whole_file.h"
#include "engine/input/input.h"
#include "engine/interface/visible_control.h"

namespace Korvane {
namespace {
constexpr double TapSeconds = 0.1;
constexpr float DefaultSeconds = 0.5f;    // duration of `hold` and `drag` if the script gives none
constexpr int DragMoves = 20;             // steps in which a drag moves the finger

/// Returns the key of a target such as "[D]". Returns null if the target has no brackets, because then it is a control or a point. Raises
/// an error if no key has the name in the brackets.
std::optional<Key> ReadKeyInBrackets(std::string_view target)
{
    if (target.size() < 3 || target.front() != '[' || target.back() != ']')
        return std::nullopt;
    const auto key = EnumValue<Key>(target.substr(1, target.size() - 2));
    if (!key)
        throw Error("There is no key " + std::string(target));
    return key;
}

/// Whether the path, such as "Options/BackButton", leads to this object. Its last name must be that of the object.
/// The names before it must be those of parents, in this order, but the path may leave out some parents.
bool HasPath(const SceneObject* object, std::string_view path)
{
    const auto slash = path.rfind('/');
    const bool hasParentNames = slash != path.npos;
    const auto name = hasParentNames ? path.substr(slash + 1) : path;
    if (object->Name() != name)
        return false;
    if (!hasParentNames)
        return true;
    const auto parentPath = path.substr(0, slash);
    for (const SceneObject* parent = object->Parent(); parent; parent = parent->Parent()) {
        if (HasPath(parent, parentPath))
            return true;
    }
    return false;
}

/// Returns the position of a target on the screen. The target is a point such as "1400,300", or the path of a visible control.
Vec2 PositionOf(const std::string& target)
{
    if (const auto comma = target.find(','); comma != target.npos)
        return {ReadNumber(target.substr(0, comma)), ReadNumber(target.substr(comma + 1))};
    const auto controls = LayOutVisibleControls();    // in the order in which they are drawn: the control in front comes last
    const auto hasPath = [&](const auto& control) { return HasPath(&control.Object(), target); };
    const auto found = std::find_if(controls.rbegin(), controls.rend(), hasPath);    // searches from the front to the back
    if (found == controls.rend())
        throw Error("No control \"" + target + "\" can be seen");
    return {found->ToScreen.tx, found->ToScreen.ty};    // the middle of the control
}
}

InputScript InputScript::Read(const std::string& path)
{
    const auto text = ReadWholeFile(path);
    if (!text)
        throw Error("There is no \"" + path + "\"");
    return {path, *text};
}

InputScript::InputScript(std::string_view name, std::string_view text) : m_Name(name)
{
    ReadLines(name, text, [this](std::string_view line) { AddLine(line); });
}

/// Adds the steps of a line such as "3.5 hold [D] 2": the time in seconds, the action, its target, and further words that depend on the
/// action.
void InputScript::AddLine(std::string_view line)
{
    const auto words = SplitWords(line);
    if (words.size() < 3)
        throw Error("A line needs a time, an action and a target");
    const double at = ReadNumber(words[0]);
    const auto action = words[1];
    if (action == "type") {
        const std::string text(words[2].data(), line.data() + line.size());    // the rest of the line, with its spaces
        AddStep(at, [text](InputScript&) { Input::AddEvent({.What = InputEvent::Kind::Typed, .Text = text}); });
        return;
    }
    const std::string target(words[2]);
    ReadKeyInBrackets(target);    // raises the error for an unknown key now, not in the middle of the run
    const auto readSeconds = [&](size_t wordIndex) { return words.size() > wordIndex ? ReadNumber(words[wordIndex]) : DefaultSeconds; };
    const auto press = [target](InputScript& script) { script.Press(target); };
    const auto release = [target](InputScript& script) { script.Release(target); };
    if (action == "press") {
        AddStep(at, press);
    } else if (action == "release") {
        AddStep(at, release);
    } else if (action == "tap") {
        AddStep(at, press);
        AddStep(at + TapSeconds, release);
    } else if (action == "hold") {
        AddStep(at, press);
        AddStep(at + readSeconds(3), release);
    } else if (action == "drag" && words.size() > 3) {
        const float dragSeconds = readSeconds(4);
        AddStep(at, press);
        AddDrag(at, target, std::string(words[3]), dragSeconds);
        AddStep(at + dragSeconds + TapSeconds, release);    // after resting at the destination for a moment
    } else {
        throw Error("Unknown action, or not enough words for it: \"" + std::string(action) + "\"");
    }
}

/// Adds steps that move the finger, which `Press` has put on `start`, evenly to `destination`.
void InputScript::AddDrag(double at, const std::string& start, const std::string& destination, float seconds)
{
    AddStep(at, [=](InputScript& script) { script.StartDrag(start, destination); });
    for (int move = 1; move <= DragMoves; ++move) {
        const double passed = seconds * static_cast<float>(move) / DragMoves;
        const int movesLeft = DragMoves - move + 1;                                // including this one
        const float shareOfRemainingWay = 1.0f / static_cast<float>(movesLeft);    // so all moves are equally long
        AddStep(at + passed, [=](InputScript& script) { script.MoveDrag(start, shareOfRemainingWay); });
    }
}

/// Does all steps whose time has come, the earliest first, and removes them. `seconds` is the time since the start.
void InputScript::Play(double seconds)
{
    std::vector<Step> due;
    // Moves the steps that are due from `m_Steps` to `due`.
    std::erase_if(m_Steps, [&](Step& step) {
        if (step.At > seconds)
            return false;
        due.push_back(std::move(step));
        return true;
    });
    std::stable_sort(due.begin(), due.end(), [](const Step& a, const Step& b) { return a.At < b.At; });
    for (const auto& step : due)
        RunOrLogError(m_Name, [&] { step.Do(*this); });
}

/// Presses the key, control or point that `target` names, until `Release` is called with the same target.
void InputScript::Press(const std::string& target)
{
    if (const auto key = ReadKeyInBrackets(target)) {
        Input::AddEvent({.What = InputEvent::Kind::KeyDown, .KeyCode = *key});
        return;
    }
    const Vec2 position = PositionOf(target);
    int finger = Input::Mouse;    // the first touch uses the mouse, further ones the next free numbers
    while (std::ranges::any_of(m_Touches, [&](const HeldTouch& touch) { return touch.Finger == finger; }))
        ++finger;
    m_Touches.push_back({target, finger, position});
    // A mouse also moves to a place before it clicks there.
    Input::AddEvent({.What = InputEvent::Kind::TouchMoved, .Finger = finger, .Position = position});
    Input::AddEvent({.What = InputEvent::Kind::TouchBegan, .Finger = finger, .Position = position});
}

/// Returns the touch that began at this target, or null if `Press` hasn't found the target.
InputScript::HeldTouch* InputScript::FindTouch(const std::string& target)
{
    const auto touch = std::ranges::find(m_Touches, target, &HeldTouch::Target);
    return touch == m_Touches.end() ? nullptr : &*touch;
}

/// Releases the key, or lifts the finger that `Press` has put on this target. Does nothing if no finger is there.
void InputScript::Release(const std::string& target)
{
    if (const auto key = ReadKeyInBrackets(target)) {
        Input::AddEvent({.What = InputEvent::Kind::KeyUp, .KeyCode = *key});
        return;
    }
    if (const HeldTouch* touch = FindTouch(target)) {
        Input::AddEvent({.What = InputEvent::Kind::TouchEnded, .Finger = touch->Finger, .Position = touch->Position});
        const auto index = touch - m_Touches.data();
        m_Touches.erase(m_Touches.begin() + index);
    }
}

/// Stores the position of the control `to` before the drag begins, because the drag may move this control. `target` is where the touch
/// began.
void InputScript::StartDrag(const std::string& target, const std::string& to)
{
    if (HeldTouch* touch = FindTouch(target))
        touch->DragEnd = PositionOf(to);
}

/// Moves the finger that `Press` has put on `target` towards the end of the drag, by a share of the way that remains.
void InputScript::MoveDrag(const std::string& target, float shareOfRemainingWay)
{
    if (HeldTouch* touch = FindTouch(target)) {
        touch->Position = Lerp(touch->Position, touch->DragEnd, shareOfRemainingWay);
        Input::AddEvent({.What = InputEvent::Kind::TouchMoved, .Finger = touch->Finger, .Position = touch->Position});
    }
}
}
