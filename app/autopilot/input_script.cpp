#include "app/autopilot/input_script.h"

#include "engine/core/enum_name.h"
#include "engine/core/error.h"
#include "engine/core/guard.h"
#include "engine/core/text_reader.h"
#include "engine/core/whole_file.h"
#include "engine/input/input.h"
#include "engine/interface/seen.h"

namespace Korvane {
namespace {
constexpr double TapSeconds = 0.1;
constexpr int DragMoves = 20;

/// "[D]"
std::optional<Key> AsKey(std::string_view place)
{
    if (place.size() < 3 || place.front() != '[' || place.back() != ']')
        return std::nullopt;
    const auto key = EnumValue<Key>(place.substr(1, place.size() - 2));
    if (!key)
        throw Error("There is no key " + std::string(place));
    return key;
}

/// Whether the object has this name, below objects with the names before it.
bool IsCalled(const SceneObject* object, std::string_view path)
{
    const auto slash = path.rfind('/');
    const auto name = slash == path.npos ? path : path.substr(slash + 1);
    if (object->Name() != name)
        return false;
    if (slash == path.npos)
        return true;
    for (object = object->Parent(); object; object = object->Parent()) {
        if (IsCalled(object, path.substr(0, slash)))
            return true;
    }
    return false;
}

Vec2 Point(const std::string& place)
{
    if (const auto comma = place.find(','); comma != place.npos)
        return {ReadNumber(place.substr(0, comma)), ReadNumber(place.substr(comma + 1))};
    const auto seen = SeenControls();
    const auto found = std::find_if(seen.rbegin(), seen.rend(), [&](const auto& control) { return IsCalled(&control.Object(), place); });
    if (found == seen.rend())
        throw Error("No control \"" + place + "\" can be seen");
    return {found->ToScreen.tx, found->ToScreen.ty};
}
}

InputScript InputScript::Read(const std::string& path)
{
    const auto text = ReadWhole(path);
    if (!text)
        throw Error("There is no \"" + path + "\"");
    return {path, *text};
}

InputScript::InputScript(std::string_view name, std::string_view text) : m_Name(name)
{
    ReadLines(name, text, [this](std::string_view line) { AddLine(line); });
}

void InputScript::AddLine(std::string_view line)
{
    const auto words = Words(line);
    if (words.size() < 3)
        throw Error("A time, what to do and where are needed");
    const double at = ReadNumber(words[0]);
    const auto what = words[1];
    const std::string place(words[2]);
    const auto seconds = [&](size_t word) { return words.size() > word ? ReadNumber(words[word]) : 0.5f; };
    AsKey(place);    // complains about an unknown one now, not in the middle of the run

    const auto press = [place](InputScript& script) { script.Press(place); };
    const auto release = [place](InputScript& script) { script.Release(place); };
    if (what == "press") {
        Add(at, press);
    } else if (what == "release") {
        Add(at, release);
    } else if (what == "tap") {
        Add(at, press);
        Add(at + TapSeconds, release);
    } else if (what == "hold") {
        Add(at, press);
        Add(at + seconds(3), release);
    } else if (what == "drag" && words.size() > 3) {
        const std::string to(words[3]);
        Add(at, press);
        Add(at, [=](InputScript& script) { script.Aim(place, to); });
        for (int move = 1; move <= DragMoves; ++move) {
            const double passed = seconds(4) * static_cast<float>(move) / DragMoves;
            Add(at + passed, [=](InputScript& script) { script.Move(place, DragMoves - move + 1); });
        }
        Add(at + seconds(4) + TapSeconds, release);
    } else if (what == "type") {
        const std::string text(words[2].data(), line.data() + line.size());
        Add(at, [text](InputScript&) { Input::Feed({.What = InputEvent::Kind::Typed, .Text = text}); });
    } else {
        throw Error("\"" + std::string(what) + "\" isn't known, or lacks a place");
    }
}

void InputScript::Play(double seconds)
{
    std::vector<Step> due;
    std::erase_if(m_Steps, [&](Step& step) {
        if (step.At > seconds)
            return false;
        due.push_back(std::move(step));
        return true;
    });
    std::stable_sort(due.begin(), due.end(), [](const Step& a, const Step& b) { return a.At < b.At; });
    for (const auto& step : due)
        Guarded(m_Name, [&] { step.Do(*this); });
}

void InputScript::Press(const std::string& place)
{
    if (const auto key = AsKey(place))
        return Input::Feed({.What = InputEvent::Kind::KeyDown, .Button = *key});
    const Vec2 point = Point(place);
    int finger = Input::Mouse;
    while (std::any_of(m_Held.begin(), m_Held.end(), [&](const Held& held) { return held.Finger == finger; }))
        ++finger;
    m_Held.push_back({place, finger, point});
    Input::Feed({.What = InputEvent::Kind::TouchMoved, .Finger = finger, .Position = point});
    Input::Feed({.What = InputEvent::Kind::TouchBegan, .Finger = finger, .Position = point});
}

InputScript::Held* InputScript::Find(const std::string& place)
{
    const auto held = std::find_if(m_Held.begin(), m_Held.end(), [&](const Held& other) { return other.Place == place; });
    return held == m_Held.end() ? nullptr : &*held;    // none if its press found nothing
}

void InputScript::Release(const std::string& place)
{
    if (const auto key = AsKey(place))
        return Input::Feed({.What = InputEvent::Kind::KeyUp, .Button = *key});
    if (const Held* held = Find(place)) {
        Input::Feed({.What = InputEvent::Kind::TouchEnded, .Finger = held->Finger, .Position = held->Position});
        m_Held.erase(m_Held.begin() + (held - m_Held.data()));
    }
}

/// The goal is where a control stands when the drag begins: the drag may move it.
void InputScript::Aim(const std::string& place, const std::string& to)
{
    if (Held* held = Find(place))
        held->Goal = Point(to);
}

void InputScript::Move(const std::string& place, int movesLeft)
{
    if (Held* held = Find(place)) {
        held->Position = Lerp(held->Position, held->Goal, 1.0f / static_cast<float>(movesLeft));
        Input::Feed({.What = InputEvent::Kind::TouchMoved, .Finger = held->Finger, .Position = held->Position});
    }
}
}
