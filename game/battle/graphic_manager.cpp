#include "game/battle/graphic_manager.h"

#include "engine/drawing/detail.h"
#include "engine/drawing/window.h"
#include "engine/storage/preferences.h"

namespace Korvane {
using namespace Graphic;

namespace {
constexpr const char* IsStoredKey = "GraphicSet";
constexpr float ApplyDelay = 1;    // seconds after a scene has opened

/// Calls with the key, the field and its value on the first run.
template <class Use>
void ForEachSetting(GraphicManager& manager, Use use)
{
    use("GraphicQuality", manager.m_Quality, GraphicQuality::Medium);
    use("GraphicAA", manager.m_AAMethod, GraphicAAMethod::FXAA);
    use("GraphicBloom", manager.m_Bloom, GraphicBloom::Off);
    use("GraphicAmbientOcclusion", manager.m_AmbientOcclusion, GraphicAmbientOcclusion::Off);
    use("GraphicVSync", manager.m_VSync, GraphicVerticalSync::On);
    use("GraphicDownScaleRendering", manager.m_DownScaleRendering, GraphicDownScaleRendering::Off);
}
}

void GraphicManager::OnSetUp()
{
    Scenes::OnUnloaded().Add(this, [this](const std::string&) { ApplySoon(); });
    Load();
    if (!Preferences::Has(IsStoredKey))
        Save();
    Apply();
    ApplySoon();
}

void GraphicManager::ApplySoon()
{
    CallLater(ApplyDelay, [this] { Apply(); });
}

void GraphicManager::Load()
{
    ForEachSetting(*this, [](const char* key, auto& field, auto otherwise) {
        field = static_cast<decltype(otherwise)>(Preferences::GetInt(key, static_cast<int>(otherwise)));
    });
}

void GraphicManager::Save()
{
    ForEachSetting(*this, [](const char* key, auto& field, auto) { Preferences::SetInt(key, static_cast<int>(field)); });
    Preferences::SetInt(IsStoredKey, 1);
}

void GraphicManager::Apply()
{
    Detail::Choose(static_cast<int>(m_Quality));
    for (const char* menu : {"Boot", "Start", "Loading", "GameResult"}) {
        if (Scenes::ActiveName() == menu)
            return;
    }
    if (m_VSync == GraphicVerticalSync::On || m_VSync == GraphicVerticalSync::Off)
        Window::SetWaitsForScreen(m_VSync == GraphicVerticalSync::On);
    Refresh();
}

/// A number that names no choice leaves its effect as it is.
void GraphicManager::Refresh()
{
    for (const auto& handler : m_RegisteredPostProcessingHandlers) {
        auto& effects = handler->Effects();
        effects.AntiAliasing = m_AAMethod != GraphicAAMethod::None;
        switch (m_Bloom) {
        case GraphicBloom::Off: effects.BloomRounds = 0; break;
        case GraphicBloom::Light: effects.BloomRounds = 1; break;
        case GraphicBloom::Full: effects.BloomRounds = 2; break;
        }
        switch (m_AmbientOcclusion) {
        case GraphicAmbientOcclusion::Off: effects.ShadeSamples = 0; break;
        case GraphicAmbientOcclusion::Fast: effects.ShadeSamples = 2; break;
        default: effects.ShadeSamples = 8; break;
        }
        const auto scale = [&](float by, bool smoothly) { effects.DownScale = by, effects.SmoothScaling = smoothly; };
        switch (m_DownScaleRendering) {
        case GraphicDownScaleRendering::Off: scale(1, true); break;
        case GraphicDownScaleRendering::Low: scale(1.2f, true); break;
        case GraphicDownScaleRendering::High: scale(2, true); break;
        case GraphicDownScaleRendering::VeryHigh: scale(3, false); break;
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
