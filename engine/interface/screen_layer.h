#pragma once

#include "engine/interface/area.h"

#include <vector>

/// Controls that lie over the window, always 1920 units wide at least, and 1080 high. Of two layers the one with the higher order lies on
/// top; of equals, the newer.
class ScreenLayer : public Area {
public:
    explicit ScreenLayer(int order = 0);
    int Order() const { return m_Order; }

    /// The active ones, from the lowest to the topmost.
    static std::vector<Ref<ScreenLayer>> All();
    /// Takes the size and the middle of the window.
    void FillWindow();

private:
    void OnCreate() override;

    int m_Order;
    int m_Number;    // in the order of making
};
