#include "game/battle/in_game_ui_manager.h"

#include "engine/core/text_format.h"
#include "engine/motion/animator.h"
#include "game/battle/display_chat.h"
#include "game/battle/display_effects.h"
#include "game/characters/character_ui.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/scene_loader.h"
#include "game/kinds/items.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"

namespace Korvane {
namespace {
/// A perk whose ability has a button in battles.
struct PerkAbility {
    PerkType Perk;
    bool HasCount = false;    // whether the button shows how often the player can still use the ability
};
constexpr PerkAbility PerkAbilities[] = {
    {.Perk = PerkType::Technician},
    {.Perk = PerkType::FieldMedic},
    {.Perk = PerkType::Support, .HasCount = true},
    {.Perk = PerkType::Shield},
    {.Perk = PerkType::Corpsman, .HasCount = true},
    {.Perk = PerkType::FieldOfficer},
    {.Perk = PerkType::Grenadier, .HasCount = true},
};

Equipment GetShieldOfProfile() { return PlayerDataManager::SavedData().GetPerkEquipment(PerkType::Shield).DedicatedEquipment; }

/// Shows a caption and a number. The text shakes when it changes.
void SetCounter(Label& label, const std::string& caption, int number)
{
    const auto text = FormatText("<color=#9FB0BE>{0}:</color> {1}", caption, GroupedNumber(number));
    if (text == label.Text())
        return;    // the master sends the same number again and again
    label.SetText(text);
    label.Get<Animator>()->CrossFade("Shake", Animator::WithinOneFrame);
}

void PlayCooldown(Animator& animator, float seconds)
{
    animator.SetFloat("PlaySpeed", 1 / seconds);
    animator.CrossFade("Play", Animator::WithinOneFrame);
}
}

void InGameUIManager::OnSetUp() { Receive("ShowGotScoreText", &InGameUIManager::ShowGotScoreText, From::Master); }

void InGameUIManager::OnStart()
{
    GameSettingManager::Instance().OnGameSettingUpdated().Add(this, &InGameUIManager::UpdateControl);
    const auto& texts = LanguageManager::Data().game;
    m_UnhideButton->Caption()->SetText(texts.Exit);    // leaves a hiding place
    m_TakeDownButton->Caption()->SetText(texts.TakeDown);
    m_RespawnText->SetText(texts.respawning);
    const bool isInRoom = Multiplayer::MultiplayerManager::IsMultiplayer();
    m_OpenChatButton->Object().SetActive(isInRoom);
    Chat().SetQuickMessageButtonVisible(isInRoom);
    UpdateControl();
}

/// Shows the controls that the player's options select.
void InGameUIManager::UpdateControl()
{
    m_HideableControls.ApplyOptions();
    const bool hasGrenadeJoystick = GameSettingManager::Instance().m_GrenadeControl == Control::GrenadeControl::Joystick;
    m_GrenadeButton->Object().SetActive(!hasGrenadeJoystick);
    m_GrenadeJoystick->Object().SetActive(hasGrenadeJoystick);
}

/// Shows the ammo of the player's weapon, and how many grenades and heal items are left.
void InGameUIManager::OnFrame()
{
    const auto player = PlayerController::Instance();
    if (!player)
        return;
    const auto* weapon = player->CurrentWeapon();
    m_AmmoText->Object().Parent()->SetActive(weapon != nullptr);
    if (weapon)
        m_AmmoText->SetText(CharacterUI::GetAmmoTextWithSubWeapon(*weapon, AmmoTextFormat::All));
    SetGrenadeText(static_cast<int>(player->Supplies().Grenades().size()));
    SetHealItemText(static_cast<int>(player->Supplies().HealItems().size()));
}

// The controls.

void InGameUIManager::ShowSwitchWeaponButton(const std::string& weaponName) const
{
    m_SwitchWeaponButton->Caption()->SetText(FormatText("{0}({1})", LanguageManager::Data().game.switchWeapon, weaponName));
    m_SwitchWeaponButton->Object().SetActive(true);
}

void InGameUIManager::ShowInteractButton(const std::string& action) const
{
    m_InteractButton->Caption()->SetText(action);
    m_InteractButton->Object().SetActive(true);
}

/// Sets up the button for the ability of this perk. Returns false if the perk has no ability.
bool InGameUIManager::SetPerkAbilityButton(PerkType perk) const
{
    const auto ability = std::ranges::find(PerkAbilities, perk, &PerkAbility::Perk);
    if (ability == std::end(PerkAbilities))
        return false;
    m_UsePerkAbilityCountText->Object().Parent()->SetActive(ability->HasCount);
    if (perk == PerkType::Shield && GetShieldOfProfile() != Equipment::Shield_StunShield) {
        // Other shields have no ability, so the caller has made a mistake. The button then appears with the wrong picture.
        Log::Error("Invalid Shield Type: " + EnumName(GetShieldOfProfile()));
        return true;
    }
    m_UsePerkAbilityButton->Object().Child("Icon").Get<Image>()->SetPicture(SpriteManager::GetPerkIcon(perk));
    return true;
}

void InGameUIManager::DisplayPerkAbilityCooldown(float seconds) const { PlayCooldown(*m_UsePerkAbilityCooldownAnimator, seconds); }
void InGameUIManager::DisplayEmotesCooldown(float seconds) const { PlayCooldown(*m_EmotesCooldownAnimator, seconds); }

void InGameUIManager::SetGrenadeText(int count) const
{
    m_GrenadesText->SetText(std::to_string(count));
    m_GrenadeJoystickText->SetText(std::to_string(count));
}

// The texts in the corners.

void InGameUIManager::SetBodycountText(int bodycount) const
{
    SetCounter(*m_BodycountText, LanguageManager::Data().game.bodycount, bodycount);
}
void InGameUIManager::SetScoreText(int score) const { SetCounter(*m_ScoreText, LanguageManager::Data().game.score, score); }

void InGameUIManager::SetPerkTextAndLevel(const PerkData& perk) const
{
    auto text = FormatText("{0}\nLv{1}", LanguageManager::GetPerkName(perk.perkType), perk.level);
    if (perk.tier > 0)
        text += FormatText(" | <color=#56FFCF>{0} {1}</color>", LanguageManager::Data().Tier.Tier, perk.tier);
    m_PerkText->SetText(text);
}

void InGameUIManager::SetDifficultyText(Difficulty difficulty) const
{
    m_DifficultyText->SetText(FormatText("{0}: <color=#{1}>{2}</color>", LanguageManager::Data().difficulty.difficulty,
                                         SceneLoader::GetDifficultyTextColor(difficulty), LanguageManager::GetDifficultyName(difficulty)));
}

void InGameUIManager::BlackscreenFadeOut() const
{
    constexpr float BlackscreenSeconds = 0.5f;
    if (!m_BlackscreenAnimator)
        return;    // removed already
    m_BlackscreenAnimator->SetEnabled(true);
    m_BlackscreenAnimator->CrossFade("FadeOut", Animator::WithinOneFrame);
    m_BlackscreenAnimator->CallLater(BlackscreenSeconds, [cover = m_BlackscreenAnimator] { cover->Object().Destroy(); });
}

DisplayChat& InGameUIManager::Chat() const { return *Get<DisplayChat>(); }
DisplayEffects& InGameUIManager::Effects() const { return *Get<DisplayEffects>(); }
}
