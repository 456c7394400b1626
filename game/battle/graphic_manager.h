#pragma once

#include "game/battle/post_processing_handler.h"
#include "game/frame/options.h"
#include "game/frame/singletons.h"

/// How much the player's machine may spend on pictures. Whoever changes a setting calls `Save` and `Apply` afterwards.
class GraphicManager : public PersistentManager<GraphicManager> {
public:
    Korvane::Graphic::GraphicQuality m_Quality{};
    Korvane::Graphic::GraphicAAMethod m_AAMethod{};
    Korvane::Graphic::GraphicBloom m_Bloom{};
    Korvane::Graphic::GraphicAmbientOcclusion m_AmbientOcclusion{};
    Korvane::Graphic::GraphicVerticalSync m_VSync{};
    Korvane::Graphic::GraphicDownScaleRendering m_DownScaleRendering{};

    void Load();
    void Save();
    /// Menus take over the quality alone. Battles are also brought up to date a second after they open.
    void Apply();

    /// Twice is harmless.
    void RegisterPostProcessingHandler(Korvane::Graphic::PostProcessingHandler& handler);
    void RemovePostProcessingHandler(Korvane::Graphic::PostProcessingHandler& handler);

private:
    void OnSetUp() override;
    void ApplySoon();
    void Refresh();

    std::vector<Ref<Korvane::Graphic::PostProcessingHandler>> m_RegisteredPostProcessingHandlers;
};
