#include "game/progression/reward_code_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/area.h"
#include "engine/interface/button.h"
#include "engine/interface/input_field.h"
#include "engine/interface/label.h"
#include "engine/platform/device.h"
#include "game/frame/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/http_requests.h"
#include "game/frame/language_manager.h"
#include "game/frame/ledgers.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/service_settings.h"
#include "game/kinds/items.h"

namespace Korvane::View {
namespace {
constexpr float ValidationDelay = 5;    // seconds; makes it slow to try out many codes

// HTTP status codes.
constexpr int StatusOK = 200, StatusBadRequest = 400;

/// Adds cash and gold to the profile. Returns a text such as "Cash +500$, Gold +5G", or an empty text if both are 0.
std::string Credit(TransactionType cause, int cash, int gold)
{
    auto& profile = PlayerDataManager::SavedData();
    const auto& texts = LanguageManager::Data().common;
    std::string reward;
    if (cash > 0) {
        profile.AddCash(cause, cash);
        reward = FormatText("{0} +{1}$", texts.Cash, GroupedNumber(cash));
    }
    if (gold > 0) {
        profile.AddGold(cause, gold);
        if (!reward.empty())
            reward += ", ";
        reward += FormatText("{0} +{1}G", texts.Gold, gold);
    }
    return reward;
}

/// Adds a reward from the web service to the profile. Returns its description for the player, which is empty if the reward is.
std::string Credit(const HttpResponseReward& reward)
{
    std::string text = Credit(TransactionType::RewardCode, reward.cash, reward.gold);
    if (reward.itemId == HttpResponseItemID::WEAPON_M1A_SOCOM) {    // the only item that a code can give
        PlayerDataManager::SavedData().AddEquipment(Equipment::Weapon_M1ASocom);
        if (!text.empty())
            text += ", ";
        text += LanguageManager::GetItemText("equipment.M1ASocom");
    }
    return text;
}
}

void RewardCodeView::OnInitialized()
{
    m_SubmitButton->OnClick().Add(this, &RewardCodeView::ValidateAndSubmitCode);
    m_CodeInputField->OnSubmit().Add(this, [this](const std::string&) { ValidateAndSubmitCode(); });
    m_ExitButton->OnClick().Add(this, &RewardCodeView::OnEscaped);
}

void RewardCodeView::OnShow()
{
    m_OutputText->SetText("");
    m_CodeInputField->SetValue("");
    m_CodeInputField->Focus();
}

void RewardCodeView::OnEscaped()
{
    if (!m_CoValidate.IsRunning())
        ViewBase::OnEscaped();
}

void RewardCodeView::ValidateAndSubmitCode()
{
    if (m_CoValidate.IsRunning())
        return;
    const auto& texts = LanguageManager::Data().rewardCodeView;
    const std::string code = m_CodeInputField->Value();
    if (code.empty()) {
        ShowErrorMessage(texts.codeIsEmpty);
    } else if (!Device::HasNetwork()) {
        ShowErrorMessage(texts.CheckNetworkConnection);
    } else {
        AudioManager::PlayClickSound();
        m_CoValidate = Start(CoValidate(code));
    }
}

Routine RewardCodeView::CoValidate(std::string code)
{
    SetWaiting(true);
    m_OutputText->SetText("");
    co_await RealSeconds(ValidationDelay);    // makes it slow to try out many codes
    // The game itself knows some codes. The web service checks all others.
    const bool isKnownToGame = Promotion::FindPromotion(code).has_value();
    if (isKnownToGame)
        co_await CoValidatePromotionCode(code);
    else
        co_await CoSendCode(code);
    SetWaiting(false);
    m_CodeInputField->Focus();    // `SetWaiting` has taken the focus away
}

void RewardCodeView::SetWaiting(bool isWaiting)
{
    m_SubmitButton->SetInteractable(!isWaiting);
    m_ExitButton->SetInteractable(!isWaiting);
    m_CodeInputField->Get<Area>()->SetInteractable(!isWaiting);
    const auto& texts = LanguageManager::Data();
    m_SubmitButton->Caption()->SetText(isWaiting ? &texts.XHR.Validating : &texts.common.confirm);
}

/// Gives the reward for a code that the game itself knows, if the code is valid today and the player hasn't used it yet.
Routine RewardCodeView::CoValidatePromotionCode(std::string code)
{
    // The date comes from the time service, because the player can change the clock of the device.
    if (!GlobalData::WorldDateLoaded())
        co_await GlobalData::CoLoadWorldTime();
    const auto& texts = LanguageManager::Data().rewardCodeView;
    auto& profile = PlayerDataManager::SavedData();
    const auto& promotion = Promotion::GetPromotion(*Promotion::FindPromotion(code));    // `CoValidate` has checked that it exists
    const bool isDateKnown = GlobalData::WorldDateLoaded();                              // false if the time service hasn't answered
    if (!isDateKnown) {
        ShowErrorMessage(texts.FailedToValidate);
    } else if (profile.WasUsedPromotion(code)) {
        ShowErrorMessage(texts.alreadyUsed);
    } else if (!promotion.IsValidOn(GlobalData::WorldDateTime)) {
        ShowErrorMessage(texts.invalidCode);
    } else {
        profile.SaveUsedPromotion(code);
        FinishWithReward(Credit(TransactionType::RewardCodePromotion, promotion.Cash, promotion.Gold));
    }
}

/// Sends a code that the game doesn't know to the web service, which answers with the reward.
Routine RewardCodeView::CoSendCode(std::string code)
{
    const auto& texts = LanguageManager::Data();
    if (ServiceSettings::Instance().WebApiAddress.empty()) {    // there is no web service, so only the codes in the game are valid
        ShowErrorMessage(texts.rewardCodeView.invalidCode);
        co_return;
    }
    const auto reply = co_await HttpRequests::SendRewardCode(code);
    if (reply.StatusCode != StatusOK) {
        const bool isCodeInvalid = reply.StatusCode == StatusBadRequest;
        ShowErrorMessage(isCodeInvalid ? texts.rewardCodeView.invalidCode : HttpRequests::GetFailureText(reply.StatusCode));
        co_return;
    }
    const std::string rewardText = Credit(reply.Response.value_or(HttpResponseReward()));
    if (rewardText.empty())
        ShowErrorMessage(texts.XHR.FormatError);
    else
        FinishWithReward(rewardText + " " + texts.rewardCodeView.rewarded);
}

void RewardCodeView::ShowErrorMessage(const std::string& message)
{
    AudioManager::PlayErrorSound();
    m_OutputText->SetText(FormatText("<color=#FF3B3B>{0}</color>", message));
}

/// Saves the profile, which contains the reward now, and shows the message.
void RewardCodeView::FinishWithReward(const std::string& message)
{
    PlayerDataManager::Instance().Save();
    AudioManager::PlayPurchasedSound();
    m_OutputText->SetText(FormatText("<color=#0BFF4B>{0}</color>", message));
    m_CodeInputField->SetValue("");
}
}
