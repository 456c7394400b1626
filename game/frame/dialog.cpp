#include "game/frame/dialog.h"

#include "engine/interface/area.h"
#include "engine/interface/button.h"
#include "engine/interface/input_field.h"
#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/escape_manager.h"
#include "game/frame/language_manager.h"

namespace Korvane {
namespace {
constexpr float ShowDelay = 0.1f;    // real seconds, so that dialogs also appear while the game is paused
constexpr bool Confirmed = true;
constexpr bool NotConfirmed = false;

const auto& CommonTexts() { return LanguageManager::Data().common; }
}

void Dialog::OnSetUp()
{
    m_Layer->SetActive(false);
    for (Box* box : Boxes()) {
        box->Panel->SetActive(false);
        box->Close->OnClick().Add(this, [this, box] { Close(*box, NotConfirmed); });
        if (box->Ok)    // alerts have only the button that closes them
            box->Ok->OnClick().Add(this, [this, box] { Close(*box, Confirmed); });
        if (box->Field)    // submitting the text confirms the prompt
            box->Field->OnSubmit().Add(this, [this, box](const std::string&) { Close(*box, Confirmed); });
    }
    EscapeManager::Register(*this, EscapeOrder::Dialog, &Dialog::HasActiveDialog, &Dialog::CloseAll);
}

/// Shows a message with one button. The answer is always true; it arrives when the player closes the message.
AsyncResult<bool> Dialog::Alert(AlertOptions options)
{
    const AsyncResult<bool> answer;    // its copies share the result
    auto& dialog = Instance();
    dialog.Open(dialog.m_Alert, std::move(options.message), options.closeText, [answer, onClose = std::move(options.OnClose)](bool) {
        answer.Give(true);
        if (onClose)
            onClose();
    });
    return answer;
}

void Dialog::Alert(std::string message)
{
    Alert(AlertOptions{.message = std::move(message), .OnClose = [] { AudioManager::PlayCancelSound(); }});
}

/// Asks a question. The result and `options.OnClose` get whether the player has confirmed.
AsyncResult<bool> Dialog::Confirm(ConfirmOptions options)
{
    const AsyncResult<bool> answer;    // its copies share the result
    auto& dialog = Instance();
    dialog.m_Confirm.Ok->Caption()->SetText(options.okText.value_or(CommonTexts().confirm));
    dialog.Open(dialog.m_Confirm, std::move(options.message), options.closeText,
                [answer, onClose = std::move(options.OnClose)](bool confirmed) {
                    answer.Give(confirmed);
                    if (onClose)
                        onClose(confirmed);
                });
    return answer;
}

/// Asks for a text. The result and `options.OnClose` get the text, or nullopt if the player has cancelled.
AsyncResult<std::optional<std::string>> Dialog::Prompt(PromptOptions options)
{
    const AsyncResult<std::optional<std::string>> answer;    // its copies share the result
    auto& dialog = Instance();
    const auto field = dialog.m_Prompt.Field;
    dialog.Open(dialog.m_Prompt, std::move(options.message), options.closeText,
                [answer, field, onClose = std::move(options.OnClose)](bool confirmed) {
                    const auto value = confirmed ? std::optional(field->Value()) : std::nullopt;
                    answer.Give(value);
                    if (onClose)
                        onClose(value);
                });
    dialog.m_Prompt.Ok->Caption()->SetText(options.okText.value_or(CommonTexts().Submit));
    field->Placeholder()->SetText(options.placeholder);
    field->SetValue(options.defaultValue);
    return answer;
}

/// Opens a dialog. `onClose` gets whether the player has confirmed. If a dialog of the same kind is open, the new one replaces it, and the
/// old one counts as not confirmed.
void Dialog::Open(Box& box, std::string message, const std::optional<std::string>& closeText, std::function<void(bool)> onClose)
{
    const auto replacedOnClose = std::move(box.OnClose);    // empty if no dialog of this kind is open
    box.OnClose = std::move(onClose);
    box.Text->SetText(std::move(message));
    box.Close->Caption()->SetText(closeText.value_or(CommonTexts().close));
    box.IsActive = true;
    Stop(box.ShowRoutine);
    box.ShowRoutine = Start(CoShow(box));
    if (replacedOnClose)
        replacedOnClose(NotConfirmed);
}

/// Shows the panel after a short delay. Otherwise the tap that opens the dialog could also press its button.
Routine Dialog::CoShow(Box& box)
{
    co_await RealSeconds(ShowDelay);
    m_Layer->SetActive(true);
    box.Panel->SetActive(true);
    m_Layer->Get<Area>()->LayOutNow();    // fits the panel to its text
    if (box.Field)
        box.Field->Focus();
}

/// Closes a dialog and passes the player's choice to the function that was given when it was opened.
void Dialog::Close(Box& box, bool confirmed)
{
    Stop(box.ShowRoutine);    // the panel may not have appeared yet
    box.Panel->SetActive(false);
    box.IsActive = false;
    m_Layer->SetActive(HasActiveDialog());    // a dialog of another kind may still be open
    const auto onClose = std::move(box.OnClose);
    box.OnClose = {};    // before the call, since the callback may open a new dialog in this box
    if (onClose)
        onClose(confirmed);
}

bool Dialog::HasActiveDialog()
{
    if (!HasInstance())
        return false;
    const auto boxes = Instance().Boxes();
    return std::any_of(boxes.begin(), boxes.end(), [](const Box* box) { return box->IsActive; });
}

/// Closes the dialogs that ask for a confirmation or a text, as if the player had cancelled them. Alerts stay open.
void Dialog::CloseQuestions()
{
    if (!HasInstance())
        return;
    auto& dialog = Instance();
    for (Box* box : {&dialog.m_Confirm, &dialog.m_Prompt}) {
        if (box->IsActive)
            dialog.Close(*box, NotConfirmed);
    }
}

void Dialog::CloseAll()
{
    for (Box* box : Instance().Boxes()) {
        if (box->IsActive)
            Instance().Close(*box, NotConfirmed);
    }
}
}
