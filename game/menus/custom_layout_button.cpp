#include "game/menus/custom_layout_button.h"

#include "engine/interface/button.h"
#include "engine/storage/preferences.h"
#include "game/frame/audio_manager.h"
#include "game/frame/game_setting_manager.h"

namespace Korvane::View {
namespace {
constexpr float ScaleStep = 0.1f, Smallest = 0.5f, Largest = 1.5f;
constexpr const char *ScaleUpButton = "ScaleUpButton", *ScaleDownButton = "ScaleDownButton";
}

void CustomLayoutButton::OnStart()
{
    CustomLayoutControl::OnStart();
    for (const auto& [name, step] : {std::pair{ScaleUpButton, ScaleStep}, std::pair{ScaleDownButton, -ScaleStep}}) {
        if (const auto button = Object().Find(name))
            button->Get<Button>()->OnClick().Add(this, [this, step] { ChangeScale(step); });
    }
    HideScaleButtons();
}

SceneObject& CustomLayoutButton::Picture() const
{
    const auto picture = Object().Find("PreviewSprite");
    return picture ? *picture : Object();
}

void CustomLayoutButton::SetScaleButtons(bool shown) const
{
    for (const auto* name : {ScaleUpButton, ScaleDownButton}) {
        if (const auto button = Object().Find(name))
            button->SetActive(shown);
    }
}

void CustomLayoutButton::TellChange() const { GameSettingManager::Instance().OnLayoutUpdated().Raise(SaveKey()); }

// The place. Its middle jumps to the finger.

void CustomLayoutButton::OnPointerDown(const Pointer& pointer)
{
    m_OnButtonPress.Raise(*this);
    MoveTo(pointer.Position);
}

void CustomLayoutButton::OnPointerMove(const Pointer& pointer) { MoveTo(pointer.Position); }

void CustomLayoutButton::OnPointerUp(const Pointer& pointer)
{
    const Vec2 place = Object().Position();
    Preferences::SetFloat(KeyX(), place.x);
    Preferences::SetFloat(KeyY(), place.y);
    TellChange();
}

// The size.

void CustomLayoutButton::ChangeScale(float step)
{
    AudioManager::PlayClickSound();
    const float scale = std::clamp(StoredScale() + step, Smallest, Largest);
    Preferences::SetFloat(KeyScale(), scale);
    Reinitialize();
}

void CustomLayoutButton::Reinitialize()
{
    CustomLayoutControl::Reinitialize();
    TellChange();
}

void CustomLayoutButton::Reset()
{
    for (const auto& key : {KeyX(), KeyY(), KeyScale()})
        Preferences::Remove(key);
    TellChange();
}
}
