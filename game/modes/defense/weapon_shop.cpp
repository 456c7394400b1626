#include "game/modes/defense/weapon_shop.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/physics/collider.h"
#include "game/frame/audio_manager.h"
#include "game/frame/escape_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/utils.h"
#include "game/modes/defense/wave_defense.h"
#include "game/modes/framework/error_line.h"
#include "game/player/player_controller.h"

namespace Korvane::WaveDefenseShop {
namespace {
const auto& Texts() { return LanguageManager::Data().waveDefenseShop; }
}

std::string WaveDefenseWeaponShop::GetShopText() const { return Texts().openShop; }
void WaveDefenseWeaponShop::Deliver() { WeaponShopManager::Instance().Open(m_AvailableWeapons); }

/// Closes the panel when the local player walks away.
void WaveDefenseWeaponShop::OnTriggerExit(Collider& other)
{
    WaveDefenseShopBase::OnTriggerExit(other);
    const auto player = PlayerController::Instance();
    const bool isLocalPlayer = player && &other.BodyObject() == &player->Object();
    if (isLocalPlayer && WeaponShopManager::Instance().Opened())
        WeaponShopManager::Instance().Close();
}

void WeaponShopManager::OnSetUp()
{
    EscapeManager::Register(*this, EscapeOrder::Panel, [this] { return Opened(); }, [this] { Close(); });
}

void WeaponShopManager::OnStart()
{
    m_WeaponShop->SetActive(false);
    m_Title->SetText(Texts().weapons);
    m_ExitButton->Caption()->SetText(Texts().exit);
    m_ExitButton->OnClick().Add(this, &WeaponShopManager::Close);
    m_PurchaseButton->OnClick().Add(this, &WeaponShopManager::Purchase);
}

bool WeaponShopManager::Opened() const { return m_WeaponShop->IsActive(); }

void WeaponShopManager::OnFrame()
{
    const auto player = PlayerController::Instance();
    if (Opened() && player && player->Health().Dead())
        m_WeaponShop->SetActive(false);
    if (Opened())
        m_AvailablePointsText->SetText(FormatText(Texts().availableDP, WaveDefense::Instance().DefensePoints()));
}

/// Shows the panel with a button for each of these weapons. None is selected yet.
void WeaponShopManager::Open(const std::vector<WeaponShopItem>& availableWeapons)
{
    m_WeaponShop->SetActive(true);
    m_SelectedItem.reset();
    m_SelectedButton = nullptr;
    m_PurchaseButton->SetInteractable(false);
    m_PurchaseButton->Caption()->SetText(Texts().buy);
    Utils::RemoveAllChildren(*m_WeaponContainer);    // the buttons from the last time
    for (const auto& item : availableWeapons) {
        auto& button = m_CreateWeaponButton(item);
        button.OnClick().Add(this, [this, item, button = Ref(button)] { HandleClick(item, *button); });
    }
}

void WeaponShopManager::HandleClick(const WeaponShopItem& item, Button& button)
{
    constexpr bool Selected = true, NotSelected = false;
    if (m_SelectedButton == &button) {    // the second click on the same weapon buys it
        Purchase();
        return;
    }
    AudioManager::PlayClickSound();
    if (m_SelectedButton)
        m_SetHighlighted(*m_SelectedButton, NotSelected);
    m_SetHighlighted(button, Selected);
    m_SelectedItem = item;
    m_SelectedButton = button;
    m_PurchaseButton->Caption()->SetText(FormatText("{0} ({1} DP)", Texts().buy, item.Cost));
    m_PurchaseButton->SetInteractable(true);
}

/// Buys the selected weapon. The controls that call it only work after a weapon was selected.
void WeaponShopManager::Purchase()
{
    auto& mode = WaveDefense::Instance();
    if (mode.DefensePoints() < m_SelectedItem->Cost) {
        AudioManager::PlayErrorSound();
        ErrorLine::Show(LanguageManager::Data().game.notEnoughDP);
        return;
    }
    mode.CreateAndReplaceWeapon(m_SelectedItem->Weapon);
    mode.SpendDefensePoints(m_SelectedItem->Cost);
    AudioManager::PlayPurchasedSound();
    m_WeaponShop->SetActive(false);
}

void WeaponShopManager::Close()
{
    AudioManager::PlayCancelSound();
    m_WeaponShop->SetActive(false);
}
}
