#include "game/battle/in_game_ui_manager.h"

#include "game/characters/character_ui.h"
#include "game/frame/dependency_controller.h"
#include "game/frame/number_text.h"
#include "game/player/player_controller.h"

void InGameUIManager::OnStart()
{
    s_Instance = *this;
    DependencyController::SetLoaded("InGameUIManager", DependencyType::Local);
}

void InGameUIManager::SetBodycountText(int count) const { m_BodycountText->SetText(GroupedNumber(count)); }
void InGameUIManager::SetScoreText(int score) const { m_ScoreText->SetText(GroupedNumber(score)); }

void InGameUIManager::ShowNotifier(Color, const std::string& text, float, bool) { SetObjectiveText(text); }

/// Rounds and supplies change in many places; here they are only read.
void InGameUIManager::OnFrame()
{
    const auto player = Korvane::PlayerController::Instance();
    if (!player)
        return;
    const auto* weapon = player->CurrentWeapon();
    m_AmmoText->SetText(weapon ? CharacterUI::GetAmmoText(*weapon, AmmoTextFormat::All) : "");
    m_GrenadeText->SetText(std::to_string(player->Grenades().size()));
    m_HealItemText->SetText(std::to_string(player->HealItems().size()));
}

void InGameUIManager::ShowGotScoreText(GotScoreType type, int points)
{
    constexpr const char* names[] = {"Kill", "Multi-kill", "Destruction", "Brutal", "Carnage"};
    m_GotScoreText->SetText(std::string(names[static_cast<size_t>(type)]) + " +" + std::to_string(points));
    m_CoHideGotScoreText.Stop();
    m_CoHideGotScoreText = Start(CoHideGotScoreText());
}

Routine InGameUIManager::CoHideGotScoreText()
{
    constexpr float ShownSeconds = 1.4f;
    co_await Seconds(ShownSeconds);
    m_GotScoreText->SetText("");
}

void InGameUIManager::ShowSwitchWeaponButton(const std::string& weaponName) const
{
    m_SwitchWeaponButton->SetActive(!weaponName.empty());
    m_SwitchWeaponText->SetText(weaponName);
}
