#include "game/battle/graphic_manager.h"

#include "engine/drawing/detail.h"
#include "engine/drawing/window.h"
#include "engine/storage/preferences.h"

namespace Korvane {
using namespace Graphic;

namespace {
constexpr const char* IsStoredKey = "GraphicSet";
constexpr float ApplyDelay = 1;    // seconds after a scene change

/// Calls `visit` with the preferences key, the field and the default value of each setting.
template <class Visit>
void ForEachSetting(GraphicManager& manager, Visit visit)
{
    visit("GraphicQuality", manager.m_Quality, GraphicQuality::Medium);
    visit("GraphicAA", manager.m_AAMethod, GraphicAAMethod::FXAA);
    visit("GraphicBloom", manager.m_Bloom, GraphicBloom::Off);
    visit("GraphicAmbientOcclusion", manager.m_AmbientOcclusion, GraphicAmbientOcclusion::Off);
    visit("GraphicVSync", manager.m_VSync, GraphicVerticalSync::On);
    visit("GraphicDownScaleRendering", manager.m_DownScaleRendering, GraphicDownScaleRendering::Off);
}

bool IsInMenuScene()
{
    constexpr std::string_view menus[] = {"Boot", "Start", "Loading", "GameResult"};
    return std::ranges::count(menus, Scenes::ActiveName()) > 0;
}

/// Does nothing if `bloom` is none of the enumerators. It comes from the preferences, which may contain any number.
void SetBloom(PostEffects& effects, GraphicBloom bloom)
{
    switch (bloom) {
    case GraphicBloom::Off: effects.BloomRounds = 0; break;
    case GraphicBloom::Light: effects.BloomRounds = 1; break;
    case GraphicBloom::Full: effects.BloomRounds = 2; break;
    }
}

void SetAmbientOcclusion(PostEffects& effects, GraphicAmbientOcclusion quality)
{
    switch (quality) {
    case GraphicAmbientOcclusion::Off: effects.OcclusionSamples = 0; break;
    case GraphicAmbientOcclusion::Fast: effects.OcclusionSamples = 2; break;
    default: effects.OcclusionSamples = 8; break;    // `Best`, or an invalid number from the preferences
    }
}

void SetDownScale(PostEffects& effects, GraphicDownScaleRendering scaling)
{
    switch (scaling) {
    case GraphicDownScaleRendering::Off: effects.DownScale = 1; break;
    case GraphicDownScaleRendering::Low: effects.DownScale = 1.2f; break;
    case GraphicDownScaleRendering::High: effects.DownScale = 2; break;
    case GraphicDownScaleRendering::VeryHigh: effects.DownScale = 3; break;
    default: return;    // an invalid number from the preferences
    }
    const bool showsLargePixels = scaling == GraphicDownScaleRendering::VeryHigh;
    effects.SmoothScaling = !showsLargePixels;
}
}

void GraphicManager::OnSetUp()
{
    Load();
    const bool isFirstRun = !Preferences::Has(IsStoredKey);
    if (isFirstRun)
        Save();    // the default values
    Apply();
    ApplyAfterDelay();    // to the cameras of the first scene, which may not exist yet
    Scenes::OnUnloaded().Add(this, [this](const std::string&) { ApplyAfterDelay(); });    // to the cameras of the next scene
}

/// Applies the settings again when the cameras of the new scene exist. They are created after the call of this function.
void GraphicManager::ApplyAfterDelay()
{
    CallLater(ApplyDelay, [this] { Apply(); });
}

void GraphicManager::Load()
{
    ForEachSetting(*this, [](const char* key, auto& field, auto defaultValue) {
        field = static_cast<decltype(defaultValue)>(Preferences::GetInt(key, static_cast<int>(defaultValue)));
    });
}

void GraphicManager::Save()
{
    ForEachSetting(*this, [](const char* key, auto& field, auto) { Preferences::SetInt(key, static_cast<int>(field)); });
    Preferences::SetInt(IsStoredKey, 1);
}

/// Makes the settings take effect. In menus, only the quality changes.
void GraphicManager::Apply()
{
    Detail::Choose(static_cast<int>(m_Quality));
    if (IsInMenuScene())
        return;
    const bool isVSyncValid = m_VSync == GraphicVerticalSync::On || m_VSync == GraphicVerticalSync::Off;
    if (isVSyncValid)    // the preferences may contain any number
        Window::SetVerticalSync(m_VSync == GraphicVerticalSync::On);
    UpdatePostEffects();
}

/// Applies the settings to all cameras.
void GraphicManager::UpdatePostEffects()
{
    for (const auto& handler : m_RegisteredPostProcessingHandlers) {
        auto& effects = handler->Effects();
        effects.AntiAliasing = m_AAMethod != GraphicAAMethod::None;
        SetBloom(effects, m_Bloom);
        SetAmbientOcclusion(effects, m_AmbientOcclusion);
        SetDownScale(effects, m_DownScaleRendering);
    }
}

void GraphicManager::RegisterPostProcessingHandler(PostProcessingHandler& handler)
{
    auto& handlers = m_RegisteredPostProcessingHandlers;
    if (std::find(handlers.begin(), handlers.end(), &handler) == handlers.end())
        handlers.emplace_back(handler);
}

void GraphicManager::RemovePostProcessingHandler(PostProcessingHandler& handler)
{
    std::erase(m_RegisteredPostProcessingHandlers, &handler);
}
}
