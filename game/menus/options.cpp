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

template <class Manager, class Field>
PlayerOption Row(OptionType page, const char* name, Field Manager::* field, const std::string* label, Values values,
                 std::optional<Control::MovementControl> onlyWith = {})
{
    const auto get = [field] { return static_cast<int>(Manager::Instance().*field); };
    const auto set = [field](int value) {
        auto& manager = Manager::Instance();
        manager.*field = static_cast<Field>(value);
        manager.Save();
        manager.Apply();
    };
    return {page, name, label, std::move(values), get, set, onlyWith};
}
}

const std::vector<PlayerOption>& PlayerOptions()
{
    using Game = GameSettingManager;
    using Pictures = GraphicManager;
    using enum OptionType;
    using Control::MovementControl;
    static const std::vector<PlayerOption> options{
        Row(GameSettings, "BloodControl", &Game::m_BloodControl, &Texts.bloodControl, OffOn),
        Row(GameSettings, "BloodLevel", &Game::m_BloodLevel, &Texts.bloodLevel,
            {{"veryLess", &Texts.veryLess}, {"less", &Texts.less}, {"plenty", &Texts.plenty}}),
        Row(GameSettings, "MaxBloodDecals", &Game::m_MaxBloodDecals, &Texts.MaxBloodDecals,
            {{"less", &Texts.less}, {"normal", &Texts.normal}, {"plenty", &Texts.plenty}, {"veryPlenty", &Texts.VeryPlenty}}),
        Row(GameSettings, "BodyAmputation", &Game::m_BodyAmputation, &Texts.bodyAmputation,
            {{"off", &Texts.off}, {"light", &Texts.Light}, {"full", &Texts.Full}}),
        Row(GameSettings, "CaseEjection", &Game::m_CaseEjection, &Texts.CaseEjection, OffOn),
        Row(GameSettings, "SmokeEffect", &Game::m_SmokeEffect, &Texts.SmokeEffect, OffOn),
        Row(GameSettings, "PhysicsQuality", &Game::m_PhysicsQuality, &Texts.physicsQuality,
            {{"low", &Texts.low}, {"medium", &Texts.medium}, {"high", &Texts.high}}),
        Row(GameSettings, "Crosshair", &Game::m_Crosshair, &Texts.crosshair, OffOn),
        Row(GameSettings, "CameraShaking", &Game::m_CameraShaking, &Texts.CameraShaking, OffOn),
        Row(GameSettings, "BorderEffect", &Game::m_BorderEffect, &Texts.BorderEffect, OffOn),
        Row(GameSettings, "DisplayDamageText", &Game::m_DisplayDamageText, &Texts.DisplayDamageText, OffOn),

        Row(Graphics, "GameQuality", &Pictures::m_Quality, &Texts.gameQuality,
            {{"veryLow", &Texts.veryLow},
             {"low", &Texts.low},
             {"medium", &Texts.medium},
             {"high", &Texts.high},
             {"veryHigh", &Texts.veryHigh},
             {"ultra", &Texts.ultra}}),
        Row(Graphics, "AntiAliasing", &Pictures::m_AAMethod, &Texts.antiAliasing, {{"none", &Texts.none}, {"fxaa", &Texts.fxaa}}),
        Row(Graphics, "Bloom", &Pictures::m_Bloom, &Texts.Bloom, {{"none", &Texts.none}, {"light", &Texts.Light}, {"full", &Texts.Full}}),
        Row(Graphics, "AmbientOcclusion", &Pictures::m_AmbientOcclusion, &Texts.AmbientOcclusion,
            {{"off", &Texts.off}, {"fast", &Texts.Fast}, {"best", &Texts.Best}}),
        Row(Graphics, "VSync", &Pictures::m_VSync, &Texts.vSync, OffOn),
        {Graphics, "FullScreen", &Texts.FullScreen, OffOn, [] { return int{Window::FillsScreen()}; },
         [](int value) { Window::FillScreen(value != 0); }},
        Row(Graphics, "DownScaleRendering", &Pictures::m_DownScaleRendering, &Texts.DownScaleRendering,
            {{"off", &Texts.off}, {"low", &Texts.low}, {"high", &Texts.high}, {"veryHigh", &Texts.veryHigh}}),

        Row(InputControl, "MovementControl", &Game::m_MovementControl, &Texts.movementControl,
            {{"button", &Texts.button}, {"joystick", &Texts.joystick}}),
        Row(InputControl, "JoystickCrouchControl", &Game::m_JoystickCrouchControl, &Texts.joystickCrouchControl, OffOn,
            MovementControl::Joystick),
        Row(InputControl, "EvasiveJumpDetectSpeed", &Game::m_EvasiveJumpDetectSpeed, &Texts.evasiveJumpDetectSpeed, Speeds,
            MovementControl::Button),
        Row(InputControl, "TacticalSprintDetectSpeed", &Game::m_TacticalSprintDetectSpeed, &Texts.TacticalSprintDetectSpeed, Speeds),
        Row(InputControl, "FireControl", &Game::m_FireControl, &Texts.fireControl,
            {{"twobuttons", &Texts.twoButtons}, {"onebutton", &Texts.oneButton}, {"joystick", &Texts.joystick}}),
        Row(InputControl, "GrenadeControl", &Game::m_GrenadeControl, &Texts.GrenadeControl,
            {{"button", &Texts.button}, {"joystick", &Texts.joystick}}),
    };
    return options;
}
}
