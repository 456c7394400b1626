#pragma once

#include "engine/scene/component.h"

class Button;

namespace Korvane::View {
class DataConflictResolutionView;

/// The page of the options on which the player signs in to the games service and out. After a sign-in it decides which profile is used:
/// the local one of this machine or the cloud save of the account. If both exist and differ, the player decides.
class GameDataPage : public Component {
public:
    // Set in `content/screens`.
    Ref<Button> m_SocialAuthenticationButton;
    Ref<SceneObject> m_Loading;    // covers the screen while the cloud save is read
    Ref<DataConflictResolutionView> m_DataConflictResolutionView;

    /// Decides which profile is used, for a player who is already signed in.
    void CheckDataConflicts();
    bool IsReadingCloudSave() const { return m_Loading->IsSelfActive(); }
    void UpdateTexts() const;

private:
    void OnStart() override;
    Routine CoSignInOrOut();
    Routine CoCheckDataConflicts();
    Routine CoAskToSwitchAccount();
    Routine CoAskToReplaceDamagedSave();
    Routine CoUploadLocalProfile();
    void SignOut() const;
    void Refresh() const;

    RoutineHandle m_CoSignInOrOut;
};
}
