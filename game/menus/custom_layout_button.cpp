#include "game/menus/custom_layout_button.h"

#include "engine/core/screen.h"
#include "engine/interface/button.h"
#include "engine/storage/preferences.h"
#include "game/frame/audio_manager.h"
#include "game/frame/game_setting_manager.h"

namespace Korvane::View {
namespace {
constexpr float ScaleStep = 0.1f, MinScale = 0.5f, MaxScale = 1.5f;
constexpr const char *ScaleUpButtonName = "ScaleUpButton", *ScaleDownButtonName = "ScaleDownButton";
}

/// Connects the two buttons that enlarge and shrink the control, if it has them.
void CustomLayoutButton::OnStart()
{
    CustomLayoutControl::OnStart();
    const auto connect = [this](const char* buttonName, float step) {
        if (const auto button = Object().Find(buttonName))
            button->Get<Button>()->OnClick().Add(this, [this, step] { ChangeScale(step); });
    };
    connect(ScaleUpButtonName, ScaleStep);
    connect(ScaleDownButtonName, -ScaleStep);
    HideScaleButtons();    // until the player selects this control
}

/// Returns the picture of the control, so that the two buttons beside it keep their size.
SceneObject& CustomLayoutButton::ScaledObject() const
{
    const auto picture = Object().Find("PreviewSprite");
    return picture ? *picture : Object();
}

void CustomLayoutButton::SetScaleButtonsVisible(bool isVisible) const
{
    for (const auto* name : {ScaleUpButtonName, ScaleDownButtonName}) {
        if (const auto button = Object().Find(name))
            button->SetActive(isVisible);
    }
}

void CustomLayoutButton::RaiseLayoutUpdated() const { GameSettingManager::Instance().OnLayoutUpdated().Raise(SaveKey()); }

// Moving: the center of the control follows the pointer.

void CustomLayoutButton::OnPointerDown(const Pointer& pointer)
{
    m_OnButtonPress.Raise(*this);
    MoveTo(pointer.Position);
}

void CustomLayoutButton::OnPointerMove(const Pointer& pointer) { MoveTo(pointer.Position); }

void CustomLayoutButton::OnPointerUp(const Pointer& pointer)
{
    const Vec2 position = Object().Position();
    Preferences::SetFloat(KeyX(), position.x);
    Preferences::SetFloat(KeyY(), position.y);
    Preferences::SetFloat(KeyWindowWidth(), Screen::Width());
    RaiseLayoutUpdated();
}

// Resizing.

void CustomLayoutButton::ChangeScale(float step)
{
    AudioManager::PlayClickSound();
    const float scale = std::clamp(StoredScale() + step, MinScale, MaxScale);
    Preferences::SetFloat(KeyScale(), scale);
    Reinitialize();
}

void CustomLayoutButton::Reinitialize()
{
    CustomLayoutControl::Reinitialize();
    RaiseLayoutUpdated();
}

void CustomLayoutButton::Reset()
{
    for (const auto& key : {KeyX(), KeyY(), KeyWindowWidth(), KeyScale()})
        Preferences::Remove(key);
    RaiseLayoutUpdated();
}
}
