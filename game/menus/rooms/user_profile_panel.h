#pragma once

#include "engine/room/room_info.h"
#include "engine/scene/component.h"

class Button;
class Image;
class Label;

namespace Korvane {
/// Shows a player's profile in the lobby: totals, best results, upgrades and skills, as that player's machine has published them. While the
/// panel is open, it doesn't show later changes.
class UserProfilePanel : public Component {
public:
    // Set in `content/screens`.
    Ref<SceneObject> m_UserProfilePanel;
    Ref<Button> m_ExitUserProfilePanelButton;
    Ref<Label> m_PlayerTypeText, m_UserIDAndNicknameText, m_TotalGamePlayAndTimeText, m_TotalKillsText;
    Ref<Label> m_BestVitalText, m_BestVitalDetailText, m_BestDamageText, m_BestDamageWeaponNameText, m_BestDamageWeaponDetailText;
    Ref<Image> m_BestVitalPerkImage, m_BestDamageImage;
    Ref<Label> m_CharacterUpgradesText, m_SkillsText;    // with one line for each upgrade or each group of skills
    Ref<Label> m_OwnedText;                              // how many weapons and other items the player owns

    void Initialize();
    bool IsOpen() const { return m_UserProfilePanel->IsSelfActive(); }
    void Open(const RoomPlayer& player) const;
    void Close() const { m_UserProfilePanel->SetActive(false); }

private:
    void ShowNames(const RoomPlayer& player) const;
    void ShowTotals(const PropertyTable& properties) const;
    void ShowLevels(const RoomPlayer& player) const;
    void ShowHighestHealth(const PropertyTable& properties) const;
    void ShowStrongestHit(const PropertyTable& properties) const;
};
}
