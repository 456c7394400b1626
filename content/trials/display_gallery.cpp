// Shows everything that the HUD of a battle can contain, one part after the other: `--scene Display`. The chat only appears with `--host`.

#include "content/places/places.h"
#include "content/scenes/battle.h"
#include "content/screens/battle_display.h"
#include "engine/scene/template.h"
#include "game/battle/display_chat.h"
#include "game/battle/display_effects.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/battle/player_indicator.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/language_manager.h"

namespace Korvane {
namespace {
// `SecondsPerStep` is the pause between two steps, and the times given to the HUD derive from it.
// The stun effect gets 4 / 4 = 1 and the emotes cooldown 4 / 2 = 2, so both fit into a step.
constexpr float Width = 40, SecondsPerStep = 4;

/// Fills the HUD with examples, in four steps.
class DisplayGallery : public Component {
    void OnStart() override { Start(CoShowExamples()); }

    // Runs once, and each step adds to what the earlier ones left on the screen. The first step
    // comes one frame after the start, the chat after about 4 seconds, the joysticks and the stun
    // effect after 8, and the spectator's view after 12.
    Routine CoShowExamples()
    {
        co_await NextFrame();
        auto& display = InGameUIManager::Instance();
        display.BlackscreenFadeOut();
        ShowPerkAndScore(display);
        ShowPlayerIndicator(display);
        ShowNoticesAndButtons(display);
        co_await Seconds(SecondsPerStep);
        ShowChat(display);
        co_await Seconds(SecondsPerStep);
        ShowJoysticks();
        display.Effects().PlayStunEffect(SecondsPerStep / 4);
        co_await Seconds(SecondsPerStep);
        // The character's controls go before those of a spectator appear, so that the last step
        // doesn't show both sets.
        display.HideCharacterControls();
        display.ShowSpectatorControls();
        display.ShowRespawnIndicator(SecondsPerStep);
    }

    static void ShowPerkAndScore(InGameUIManager& display)
    {
        const PerkData perk{.perkType = PerkType::Technician, .level = 38, .tier = 2};
        display.m_PerkIcon->SetPicture(SpriteManager::GetPerkIcon(perk.perkType));
        display.SetPerkTextAndLevel(perk);
        display.SetDifficultyText(Difficulty::UltraNightmare);
        // Each pass creates another child of the ability list, so a second call of this method
        // would add three more icons.
        for (const auto ability : {AbilityType::ExtraAmmo, AbilityType::Veteran, AbilityType::ReactiveArmor})
            Create("AbilityIcon", {.Parent = display.m_AbilityList.Get()}).Get<Image>()->SetPicture(SpriteManager::GetAbilityIcon(ability));
        display.SetBodycountText(1057);
        display.SetScoreText(12840);
        // Pairs each indicator with its own health slider, so that both sides get the same
        // treatment. The second pair takes its type from the first, which is why only that one
        // says `std::pair`.
        for (const auto& [indicator, health] : {std::pair{display.m_LeftSentryGunIndicator, display.m_LeftSentryGunHPSlider},
                                                {display.m_RightSentryGunIndicator, display.m_RightSentryGunHPSlider}}) {
            indicator->SetActive(true);
            health->SetSilently(0.6f);
        }
    }

    // No other player is needed for this indicator: its name, perk and distance are fixed
    // examples, written straight into its parts.
    static void ShowPlayerIndicator(InGameUIManager& display)
    {
        const auto indicator = Create<PlayerIndicator>("PlayerIndicator", {.Parent = display.m_PlayerIndicatorContainer.Get()});
        indicator->Object().SetPosition({800, 300});
        indicator->m_PerkIcon->SetPicture(SpriteManager::GetPerkIcon(PerkType::FieldMedic));
        indicator->m_PlayerName->SetText("Rook of Ash");
        indicator->m_PerkInfo->SetText("Field Medic Lv12 | <color=#56FFCF>T1</color>");
        indicator->m_Distance->SetText("23m");
        indicator->ShowMessage(GetQuickMessageText(Multiplayer::Chat::QuickMessageType::Medic));
    }

    static void ShowNoticesAndButtons(InGameUIManager& display)
    {
        const auto& texts = LanguageManager::Data();
        auto& notices = DisplayNotices::Instance();
        notices.SetObjectiveText(ObjectiveTextType::CaptureAllBases, 3);
        // The 12 is part of a fixed text, so this line alone doesn't make it count down.
        notices.ShowETAText(texts.game.eta + ": 12", SecondsPerStep);
        // Half of a step, so the banner's time is over before the chat appears.
        constexpr float BannerSeconds = 2;
        constexpr bool IgnoresSlowMotion = false;
        notices.ShowNotifier(Color::Hex(0xC6000A), texts.game.nextPhase, BannerSeconds, IgnoresSlowMotion);
        // All four texts are requested in the same frame, which shows how the HUD copes with
        // several scores at once.
        for (const auto type : {GotScoreType::Killed, GotScoreType::MultiKill, GotScoreType::Carnage, GotScoreType::KilledMBT})
            display.ShowGotScoreText(type, 400);
        display.ShowSwitchWeaponButton("SCAR-H");
        display.ShowInteractButton(texts.Interaction.TakeAmmo);
        display.ShowUnhideButton();
        // These two buttons are switched on directly through their objects.
        for (const auto& button : {display.m_TakeDownButton, display.m_FireGadgetWeaponButton})
            button->Object().SetActive(true);
        display.SetPerkAbilityButton(PerkType::Support);
        display.SetPerkAbilityButtonCount(2);
        // The perk ability's cooldown gets the whole step of 4 seconds, the emotes' only 2, so the
        // second half of the step shows one running and the other finished.
        display.DisplayPerkAbilityCooldown(SecondsPerStep);
        display.DisplayEmotesCooldown(SecondsPerStep / 2);
        // `ShowChat` hides the first two of these effects again in the next step. The gallery
        // itself doesn't hide the other two.
        display.Effects().ShowRealityBackupDeviceImpact();
        display.Effects().ShowTitaniumVestImpact();
        display.Effects().ShowMetabolicCombatBoosterImpact();
        display.Effects().ShowDamageImpact();
    }

    static void ShowChat(InGameUIManager& display)
    {
        display.Effects().HideRealityBackupDeviceImpact();
        display.Effects().HideTitaniumVestImpact();
        display.Chat().CreateSystemChatMessage("Rook of Ash joined");
        // A long message next to a short one shows how the chat lays out both.
        display.Chat().CreateChatMessage("Rook of Ash", "Left side is clear, I go up the stairs and cover the whole street from there");
        // The message contains a size tag, as a player could type it, to show what the chat makes
        // of it.
        display.Chat().CreateChatMessage("Mira", "<size=90>on my way</size>");
        // Both containers are opened here, because nobody presses a button in this scene to open
        // them.
        display.Chat().m_ChatContainer->SetActive(true);
        display.Chat().m_QuickMessageContainer->SetActive(true);
        display.Chat().ShowNewMessageNotifier(12);
        display.Chat().DisplayQuickMessage("Rook of Ash and Embers", Multiplayer::Chat::QuickMessageType::NeedAmmo);
        display.Effects().ShowHealImpact();
    }

    // Changes the game's settings instead of the HUD, so it needs no `display`. The HUD has to
    // follow through the event.
    static void ShowJoysticks()
    {
        auto& options = GameSettingManager::Instance();
        options.m_MovementControl = Control::MovementControl::Joystick;
        options.m_JoystickCrouchControl = Control::JoystickCrouchControl::Off;
        options.m_FireControl = Control::FireControl::Joystick;
        options.m_GrenadeControl = Control::GrenadeControl::Joystick;
        // Comes after all four assignments, so that listeners find the complete set of options and
        // are only called once.
        options.OnGameSettingUpdated().Raise();
    }
};

const SceneContent DisplayGalleryScene("Display", [](SceneBuilder& scene) {
    Battle battle(scene, Width);
    Places::Add(scene, "city", Width);
    // `DisplayGallery` reaches the HUD through `Instance()`, so the scene must contain it by the
    // time the examples are shown.
    AddBattleDisplay(scene);
    battle.Managers.Add<DisplayGallery>();
});
}
}
