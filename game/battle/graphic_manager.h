#pragma once

#include "game/battle/post_processing_handler.h"
#include "game/frame/options.h"
#include "game/frame/singletons.h"

namespace Korvane {
/// The player's graphics settings. After changing one, call `Save` and `Apply`.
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
    /// Makes the settings take effect. In menu scenes, only the quality changes. The manager itself calls this one second after each scene
    /// change.
    void Apply();

    /// Adds a camera's handler, whose effects then follow the settings. Adding it twice has no effect.
    void RegisterPostProcessingHandler(Graphic::PostProcessingHandler& handler);
    void RemovePostProcessingHandler(Graphic::PostProcessingHandler& handler);

private:
    void OnSetUp() override;
    void ApplyAfterDelay();
    void UpdatePostEffects();

    std::vector<Ref<Graphic::PostProcessingHandler>> m_RegisteredPostProcessingHandlers;
};
}
