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
}

void GraphicManager::OnSetUp()
{
    Scenes::OnUnloaded().Add(this, [this](const std::string&) { ApplyAfterDelay(); });    // to the cameras of the next scene
    Load();
    if (!Preferences::Has(IsStoredKey))
        Save();    // the defaults, in the first run of the game
    Apply();
    ApplyAfterDelay();    // again, because the cameras of the first scene may not exist yet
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

/// Makes the settings take effect. In menus, only the quality does.
void GraphicManager::Apply()
{
    Detail::Choose(static_cast<int>(m_Quality));    // also counts in menus
    for (const char* menu : {"Boot", "Start", "Loading", "GameResult"}) {
        if (Scenes::ActiveName() == menu)
            return;    // the other settings only change battles
    }
    // The preferences may contain any number. An invalid one changes nothing.
    const bool isValid = m_VSync == GraphicVerticalSync::On || m_VSync == GraphicVerticalSync::Off;
    if (isValid)
        Window::SetVerticalSync(m_VSync == GraphicVerticalSync::On);
    UpdatePostEffects();
}

/// Applies the settings to all cameras.
void GraphicManager::UpdatePostEffects()
{
    for (const auto& handler : m_RegisteredPostProcessingHandlers) {
        auto& effects = handler->Effects();
        effects.AntiAliasing = m_AAMethod != GraphicAAMethod::None;
        // The preferences may contain invalid numbers. For the bloom and the scaling, these change nothing, so their `switch` has no
        // `default`.
        switch (m_Bloom) {
        case GraphicBloom::Off: effects.BloomRounds = 0; break;
        case GraphicBloom::Light: effects.BloomRounds = 1; break;
        case GraphicBloom::Full: effects.BloomRounds = 2; break;
        }
        switch (m_AmbientOcclusion) {
        case GraphicAmbientOcclusion::Off: effects.OcclusionSamples = 0; break;
        case GraphicAmbientOcclusion::Fast: effects.OcclusionSamples = 2; break;
        default: effects.OcclusionSamples = 8; break;    // `Best`, or an invalid number from the preferences
        }
        constexpr bool smooth = true, blocky = false;
        // `downScale` divides the width and height at which the world is drawn.
        const auto setScaling = [&effects](float downScale, bool smoothScaling) {
            effects.DownScale = downScale;
            effects.SmoothScaling = smoothScaling;
        };
        switch (m_DownScaleRendering) {
        case GraphicDownScaleRendering::Off: setScaling(1, smooth); break;
        case GraphicDownScaleRendering::Low: setScaling(1.2f, smooth); break;
        case GraphicDownScaleRendering::High: setScaling(2, smooth); break;
        case GraphicDownScaleRendering::VeryHigh: setScaling(3, blocky); break;
        }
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
