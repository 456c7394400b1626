#pragma once

#include "engine/interface/area.h"

#include <vector>

/// The root of controls that are drawn over the scene. It fills the window and is always at least 1920 units wide and 1080 high. Layers
/// with a higher order lie on top; of layers with the same order, the newer one does.
class ScreenLayer : public Area {
public:
    explicit ScreenLayer(int order = 0);
    int Order() const { return m_Order; }
    /// The scale of all layers in a window of this width.
    static float ScaleIn(float windowWidth);

    /// Returns the active layers in the order in which they are drawn, the frontmost last.
    static std::vector<Ref<ScreenLayer>> All();
    /// Makes the layer as large as the window and moves it to the window's middle.
    void FitToWindow();

private:
    void OnCreate() override;

    int m_Order;
    int m_Number;    // newer layers have higher numbers
};
