#include "game/modes/tutorial/lesson_panel.h"

#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/escape_manager.h"
#include "game/frame/language_manager.h"

namespace Korvane {
namespace {
constexpr float ReadingSeconds = 2;    // before the player can close an explanation

/// Returns the names of the keys that do the same as a control on the screen. A joystick has several keys, one for each direction: returns
/// only the name of `shownJoystickKey`, or all names if it is `Key::None`.
std::vector<std::string> KeyNamesOf(const SceneObject& control, Key shownJoystickKey)
{
    std::vector<std::string> names;
    for (const auto& child : control.Children()) {
        if (child->Name() == "Key")
            names.push_back(child->Child("Label").Get<Label>()->Text());
    }
    const bool isJoystick = names.size() > 1;
    if (isJoystick && shownJoystickKey != Key::None)
        return {KeyLabel(shownJoystickKey)};
    return names;
}
}

void LessonPanel::OnStart()
{
    m_CloseButton->OnClick().Add(this, &LessonPanel::Close);
    EscapeManager::Register(*this, EscapeOrder::Lesson, [this] { return m_CanClose; }, [this] { Close(); });
}

void LessonPanel::Hide()
{
    MarkControls({});
    m_Panel->SetActive(false);
}

/// Puts a ring around each of these controls that is visible, and shows the names of their keys.
void LessonPanel::MarkControls(std::vector<Ref<SceneObject>> controls)
{
    m_Controls = std::move(controls);
    for (const auto& ring : m_Rings) {
        if (ring)
            ring->Remove();
    }
    m_Rings.clear();
    std::string keys;
    for (const auto& control : m_Controls) {
        const bool isReplaced = !control->IsActive();    // the player has chosen another control for this action in the options
        if (isReplaced)
            continue;
        m_Rings.push_back(m_AddRing(*control));
        for (const auto& name : KeyNamesOf(*control, m_ShownJoystickKey)) {
            if (!keys.empty())
                keys += "   ";
            keys += name;
        }
    }
    m_KeysText->SetText(keys);
    m_KeysText->Object().SetActive(!keys.empty());
}

/// Shows a task in place of the previous one, or of the open explanation. A joystick has several keys, one for each direction: the panel
/// names only `shownJoystickKey`, or all of them if it is `Key::None`.
void LessonPanel::ShowTask(const std::string& text, const std::string& tip, const std::vector<Ref<SceneObject>>& controls,
                           Key shownJoystickKey)
{
    m_IsExplaining = false;
    m_CanClose = false;
    m_ShownJoystickKey = shownJoystickKey;
    MarkControls(controls);
    m_Text->SetText(text);
    m_TipText->SetText(tip);
    m_TipText->Object().SetActive(!tip.empty());
    m_CloseButton->Object().SetActive(false);
    m_Panel->SetActive(true);
}

Routine LessonPanel::CoShowExplanation(std::string text)
{
    ShowTask(text);    // an explanation looks like a task with a close button
    m_IsExplaining = true;
    m_CloseButton->Caption()->SetText(LanguageManager::Data().common.close);
    m_CloseButton->SetInteractable(false);
    m_CloseButton->Object().SetActive(true);
    co_await Seconds(ReadingSeconds);
    m_CloseButton->SetInteractable(true);
    m_CanClose = true;    // the player can now also use the back key, or walk away
    co_await Until([this] { return !m_IsExplaining; });
}

void LessonPanel::Close()
{
    AudioManager::PlayClickSound();
    m_IsExplaining = false;
    m_CanClose = false;
    Hide();
}
}
