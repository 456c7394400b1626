#pragma once

#include "game/battle/post_processing_handler.h"
#include "game/frame/options.h"
#include "game/frame/singletons.h"

namespace Korvane {
/// How much the player's machine may spend on pictures. Whoever changes a setting calls `Save` and `Apply` afterwards.
class GraphicManager : public PersistentManager<GraphicManager> {
public:
    Graphic::GraphicQuality m_Quality{};
    Graphic::GraphicAAMethod m_AAMethod{};
    Graphic::GraphicBloom m_Bloom{};
    Graphic::GraphicAmbientOcclusion m_AmbientOcclusion{};
    Graphic::GraphicVerticalSync m_VSync{};
    Graphic::GraphicDownScaleRendering m_DownScaleRendering{};

    void Load();
    void Save();
    /// Menus take over the quality alone. Battles are also brought up to date a second after they open.
    void Apply();

    /// Twice is harmless.
    void RegisterPostProcessingHandler(Graphic::PostProcessingHandler& handler);
    void RemovePostProcessingHandler(Graphic::PostProcessingHandler& handler);

private:
    void OnSetUp() override;
    void ApplySoon();
    void Refresh();

    std::vector<Ref<Graphic::PostProcessingHandler>> m_RegisteredPostProcessingHandlers;
};
}
