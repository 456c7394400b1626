#pragma once

#include "game/frame/singletons.h"

#include <array>
#include <optional>
#include <string>

class Button;
class InputField;
class Label;

namespace Korvane {
// The texts of a dialog, and the callback that gets the answer. A button whose text isn't set shows "Close", "Confirm" or
// "Submit" in the player's language.

struct AlertOptions {
    std::string message;
    std::optional<std::string> closeText{};
    std::function<void()> OnClose{};
};

struct ConfirmOptions {
    std::string message;
    std::optional<std::string> okText{}, closeText{};
    std::function<void(bool confirmed)> OnClose{};
};

struct PromptOptions {
    std::string message;
    std::optional<std::string> okText{}, closeText{};
    std::string defaultValue{}, placeholder{};
    /// `value` is nullopt if the player has closed the prompt without submitting.
    std::function<void(std::optional<std::string> value)> OnClose{};
};

/// Shows dialogs in front of all screens. Each kind can be open once: a new dialog replaces an open one of its kind, which is
/// answered as if the player had closed it.
///
/// A routine can await the answer: `if (co_await Dialog::Confirm({"Clear Logs?"}))`.
class Dialog : public PersistentManager<Dialog> {
public:
    static AsyncResult<bool> Alert(AlertOptions options);
    static AsyncResult<bool> Confirm(ConfirmOptions options);
    static AsyncResult<std::optional<std::string>> Prompt(PromptOptions options);
    /// Shows an alert that plays a sound when the player closes it.
    static void Alert(std::string message);

    static bool HasActiveDialog();
    static void CloseAll();
    /// Closes open questions and prompts, but not alerts. For questions whose answer has become meaningless.
    static void CloseQuestions();

    /// One kind of dialog: its controls and its state. `Ok` is null for alerts; `Field` is only set for prompts.
    struct Box {
        Ref<SceneObject> Panel;
        Ref<Label> Text;
        Ref<Button> Ok, Close;
        Ref<InputField> Field;

        std::function<void(bool confirmed)> OnClose{};
        RoutineHandle ShowRoutine{};
        bool IsActive = false;
    };
    Box m_Alert, m_Confirm, m_Prompt;    // set in `content/screens`
    Ref<SceneObject> m_Layer;            // the parent of all panels

private:
    void OnSetUp() override;
    std::array<Box*, 3> Boxes() { return {&m_Alert, &m_Confirm, &m_Prompt}; }
    void Open(Box& box, std::string message, const std::optional<std::string>& closeText, std::function<void(bool)> onClose);
    Routine CoShow(Box& box);
    void Close(Box& box, bool confirmed);
};
}
