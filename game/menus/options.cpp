#include "game/menus/options.h"

#include "engine/drawing/window.h"
#include "game/battle/graphic_manager.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/language_manager.h"

namespace Korvane::View {
namespace {
constexpr const auto& Texts = LanguageManager::Data().optionsView;
using Values = std::vector<PlayerOption::Value>;

const Values OffOn{{"off", &Texts.off}, {"on", &Texts.on}};
const Values Speeds{{"fast", &Texts.fast}, {"normal", &Texts.normal}, {"slow", &Texts.slow}};

/// Creates an option whose value is stored in a field of `GameSettingManager` or `GraphicManager`.
template <class Manager, class Field>
PlayerOption OptionOf(OptionType page, const char* name, Field Manager::* field, const std::string* label, Values values,
                      std::optional<Control::MovementControl> requiredMovementControl = {})
{
    const auto get = [field] { return static_cast<int>(Manager::Instance().*field); };
    const auto set = [field](int value) {
        auto& manager = Manager::Instance();
        manager.*field = static_cast<Field>(value);
        manager.Save();
        manager.Apply();
    };
    return {page, name, label, std::move(values), get, set, requiredMovementControl};
}
}

const std::vector<PlayerOption>& PlayerOptions()
{
    using Game = GameSettingManager;
    using enum OptionType;
    using Control::MovementControl;
    static const std::vector<PlayerOption> options{
        OptionOf(GameSettings, "BloodControl", &Game::m_BloodControl, &Texts.bloodControl, OffOn),
        OptionOf(GameSettings, "BloodLevel", &Game::m_BloodLevel, &Texts.bloodLevel,
                 {{"veryLess", &Texts.veryLess}, {"less", &Texts.less}, {"plenty", &Texts.plenty}}),
        OptionOf(GameSettings, "MaxBloodDecals", &Game::m_MaxBloodDecals, &Texts.MaxBloodDecals,
                 {{"less", &Texts.less}, {"normal", &Texts.normal}, {"plenty", &Texts.plenty}, {"veryPlenty", &Texts.VeryPlenty}}),
        OptionOf(GameSettings, "BodyAmputation", &Game::m_BodyAmputation, &Texts.bodyAmputation,
                 {{"off", &Texts.off}, {"light", &Texts.Light}, {"full", &Texts.Full}}),
        OptionOf(GameSettings, "CaseEjection", &Game::m_CaseEjection, &Texts.CaseEjection, OffOn),
        OptionOf(GameSettings, "SmokeEffect", &Game::m_SmokeEffect, &Texts.SmokeEffect, OffOn),
        OptionOf(GameSettings, "PhysicsQuality", &Game::m_PhysicsQuality, &Texts.physicsQuality,
                 {{"low", &Texts.low}, {"medium", &Texts.medium}, {"high", &Texts.high}}),
        OptionOf(GameSettings, "Crosshair", &Game::m_Crosshair, &Texts.crosshair, OffOn),
        OptionOf(GameSettings, "CameraShaking", &Game::m_CameraShaking, &Texts.CameraShaking, OffOn),
        OptionOf(GameSettings, "BorderEffect", &Game::m_BorderEffect, &Texts.BorderEffect, OffOn),
        OptionOf(GameSettings, "DisplayDamageText", &Game::m_DisplayDamageText, &Texts.DisplayDamageText, OffOn),

        OptionOf(Graphics, "GameQuality", &GraphicManager::m_Quality, &Texts.gameQuality,
                 {{"veryLow", &Texts.veryLow},
                  {"low", &Texts.low},
                  {"medium", &Texts.medium},
                  {"high", &Texts.high},
                  {"veryHigh", &Texts.veryHigh},
                  {"ultra", &Texts.ultra}}),
        OptionOf(Graphics, "AntiAliasing", &GraphicManager::m_AAMethod, &Texts.antiAliasing,
                 {{"none", &Texts.none}, {"fxaa", &Texts.fxaa}}),
        OptionOf(Graphics, "Bloom", &GraphicManager::m_Bloom, &Texts.Bloom,
                 {{"none", &Texts.none}, {"light", &Texts.Light}, {"full", &Texts.Full}}),
        OptionOf(Graphics, "AmbientOcclusion", &GraphicManager::m_AmbientOcclusion, &Texts.AmbientOcclusion,
                 {{"off", &Texts.off}, {"fast", &Texts.Fast}, {"best", &Texts.Best}}),
        OptionOf(Graphics, "VSync", &GraphicManager::m_VSync, &Texts.vSync, OffOn),
        {Graphics, "FullScreen", &Texts.FullScreen, OffOn, [] { return int{Window::IsFullScreenChosen()}; },
         [](int value) { Window::SetFullScreen(value != 0); }},
        OptionOf(Graphics, "DownScaleRendering", &GraphicManager::m_DownScaleRendering, &Texts.DownScaleRendering,
                 {{"off", &Texts.off}, {"low", &Texts.low}, {"high", &Texts.high}, {"veryHigh", &Texts.veryHigh}}),

        OptionOf(InputControl, "MovementControl", &Game::m_MovementControl, &Texts.movementControl,
                 {{"button", &Texts.button}, {"joystick", &Texts.joystick}}),
        OptionOf(InputControl, "JoystickCrouchControl", &Game::m_JoystickCrouchControl, &Texts.joystickCrouchControl, OffOn,
                 MovementControl::Joystick),
        OptionOf(InputControl, "EvasiveJumpDetectSpeed", &Game::m_EvasiveJumpDetectSpeed, &Texts.evasiveJumpDetectSpeed, Speeds,
                 MovementControl::Button),
        OptionOf(InputControl, "TacticalSprintDetectSpeed", &Game::m_TacticalSprintDetectSpeed, &Texts.TacticalSprintDetectSpeed, Speeds),
        OptionOf(InputControl, "FireControl", &Game::m_FireControl, &Texts.fireControl,
                 {{"twobuttons", &Texts.twoButtons}, {"onebutton", &Texts.oneButton}, {"joystick", &Texts.joystick}}),
        OptionOf(InputControl, "GrenadeControl", &Game::m_GrenadeControl, &Texts.GrenadeControl,
                 {{"button", &Texts.button}, {"joystick", &Texts.joystick}}),
    };
    return options;
}
}
