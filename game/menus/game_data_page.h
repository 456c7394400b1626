#pragma once

#include "engine/scene/component.h"

class Button;

namespace Korvane::View {
class DataConflictResolutionView;

/// The page of the options on which the player signs in and out. After a sign-in it settles whether the profile of this
/// device or that of the account counts; where both have one, only the player decides.
class GameDataPage : public Component {
public:
    // Set by the screen.
    Ref<Button> m_SocialAuthenticationButton;
    Ref<SceneObject> m_Loading;    // lies over the screen while the cloud is asked
    Ref<DataConflictResolutionView> m_DataConflictResolutionView;

    /// Settles which profile counts, of whoever is signed in.
    void CheckDataConflicts();
    bool IsChecking() const { return m_Loading->IsSelfActive(); }
    void UpdateTexts() const;

private:
    void OnStart() override;
    Routine CoSignInOrOut();
    Routine CoCheckDataConflicts();
    Routine CoSwitchAccount();
    Routine CoReplaceDamaged();
    Routine CoUpload();
    void SignOut() const;
    void Refresh() const;

    RoutineHandle m_CoSignInOrOut;
};
}
