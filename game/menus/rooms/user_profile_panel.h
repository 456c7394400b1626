#pragma once

#include "engine/room/room_info.h"
#include "engine/scene/component.h"

class Button;
class Image;
class Label;

namespace Korvane {
/// What a player in the room tells of himself: his totals, his best moments, what he has learned. As it was when it was
/// opened.
class UserProfilePanel : public Component {
public:
    // Set by the screen.
    Ref<SceneObject> m_UserProfilePanel;
    Ref<Button> m_ExitUserProfilePanelButton;
    Ref<Label> m_PlayerTypeText, m_UserIDAndNicknameText, m_TotalGamePlayAndTimeText, m_TotalKillsText;
    Ref<Label> m_BestVitalText, m_BestVitalDetailText, m_BestDamageText, m_BestDamageWeaponNameText, m_BestDamageWeaponDetailText;
    Ref<Image> m_BestVitalPerkImage, m_BestDamageImage;
    Ref<Label> m_CharacterUpgradesText, m_SkillsText;    // with a line for each kind
    Ref<Label> m_OwnedText;

    void Initialize();
    bool IsOpen() const { return m_UserProfilePanel->IsSelfActive(); }
    void Open(const RoomPlayer& player) const;
    void Close() const { m_UserProfilePanel->SetActive(false); }

private:
    void ShowBestVital(const PropertyTable& properties) const;
    void ShowBestDamage(const PropertyTable& properties) const;
};
}
