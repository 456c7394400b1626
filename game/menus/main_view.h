#pragma once

#include "game/menus/view_base.h"

class Button;
class Label;

namespace Korvane {
class ColorPicker;
class MultiplayerGate;
class PerkBadges;
class PreviewCharacter;
class ReviewRequest;
class RoleBadge;
class SeasonalEvents;
class UpdateNotice;
}

namespace Korvane::View {
/// The main menu, with the player's soldier in the loadout of the current perk.
class MainView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<PreviewCharacter> m_PreviewCharacter;
    Ref<PerkBadges> m_PerkBadges;
    Ref<ColorPicker> m_ColorPicker;
    Ref<ReviewRequest> m_ReviewRequest;
    Ref<UpdateNotice> m_UpdateNotice;
    Ref<SeasonalEvents> m_SeasonalEvents;
    Ref<RoleBadge> m_RoleBadge;
    Ref<MultiplayerGate> m_MultiplayerGate;
    Ref<Button> m_PlayButton, m_MultiplayerButton, m_EquipmentButton, m_SkillsButton, m_CharacterUpgradeButton, m_PatchNotesButton,
        m_QuitButton;
    Ref<Button> m_DailyMissionsButton, m_ShareButton, m_RewardCodeButton, m_DataRecoveryCenterButton;
    Ref<Button> m_OfficialYouTubeChannelLinkButton, m_OfficialNaverCafeLinkButton;
    Ref<SceneObject> m_RewardBoost;
    Ref<Label> m_RewardBoostText, m_ClientVersionText, m_MPClientVersionText;
    Ref<Button> m_RewardBoostInfoButton;

private:
    void OnInitialized() override;
    void OnPostInitialize() override;
    void OnShow() override;
    /// Handles the back key. Closes the color picker or the display of an event's reward. If neither is open, a second press within three
    /// seconds quits the game.
    void OnEscaped() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
    void ShowProfile();
    void UpdatePreviewCharacter();
    void UpdateDailyMissionsButton();

    RoutineHandle m_CoResetShouldQuit;
};
}
