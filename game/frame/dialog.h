#pragma once

#include "game/frame/singletons.h"

#include <array>
#include <optional>
#include <string>

class Button;
class InputField;
class Label;

namespace Korvane {
// What a dialog says and who hears the answer. A button without a text says "Close", "Confirm" or "Submit" in the player's
// language.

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
    /// None if he closed it.
    std::function<void(std::optional<std::string> value)> OnClose{};
};

/// The dialogs over all screens: one of each kind at a time. A newer one takes the place of an older one, which counts as
/// closed.
///
/// A routine waits for the answer: `if (co_await Dialog::Confirm({"Clear Logs?"}))`.
class Dialog : public PersistentManager<Dialog> {
public:
    static Answer<bool> Alert(AlertOptions options);
    static Answer<bool> Confirm(ConfirmOptions options);
    static Answer<std::optional<std::string>> Prompt(PromptOptions options);
    /// With the sound of closing.
    static void Alert(std::string message);

    static bool HasActiveDialog();
    static void CloseAll();
    /// Closes a question whose answer doesn't matter any more.
    static void WithdrawQuestion();

    /// The controls of one kind. An alert has no OK, and only a prompt has a field.
    struct Box {
        Ref<SceneObject> Panel;
        Ref<Label> Text;
        Ref<Button> Ok, Close;
        Ref<InputField> Field;

        std::function<void(bool confirmed)> OnClose{};
        RoutineHandle Showing{};
        bool IsActive = false;
    };
    Box m_Alert, m_Confirm, m_Prompt;    // set by the screen
    Ref<SceneObject> m_Layer;            // holds all three

private:
    void OnSetUp() override;
    std::array<Box*, 3> Boxes() { return {&m_Alert, &m_Confirm, &m_Prompt}; }
    void Open(Box& box, std::string message, const std::optional<std::string>& closeText, std::function<void(bool)> onClose);
    Routine CoShow(Box& box);
    void Close(Box& box, bool confirmed);
};
}
