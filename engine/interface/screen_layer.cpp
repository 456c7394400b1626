#include "engine/interface/screen_layer.h"

#include "engine/core/screen.h"

namespace {
int g_NextNumber = 0;
std::vector<Ref<ScreenLayer>> g_Layers;    // in drawing order; also inactive ones
}

ScreenLayer::ScreenLayer(int order) : m_Order(order), m_Number(g_NextNumber++) {}

void ScreenLayer::OnCreate()
{
    std::erase_if(g_Layers, [](const auto& layer) { return !layer; });
    const auto isBelow = [](const Ref<ScreenLayer>& a, const Ref<ScreenLayer>& b) {
        return std::pair(a->m_Order, a->m_Number) < std::pair(b->m_Order, b->m_Number);
    };
    g_Layers.insert(std::upper_bound(g_Layers.begin(), g_Layers.end(), Ref<ScreenLayer>(this), isBelow), this);
}

std::vector<Ref<ScreenLayer>> ScreenLayer::All()
{
    std::vector<Ref<ScreenLayer>> active;
    std::copy_if(g_Layers.begin(), g_Layers.end(), std::back_inserter(active),
                 [](const auto& layer) { return layer && layer->Object().IsActive(); });
    return active;
}

float ScreenLayer::ScaleIn(float windowWidth)
{
    constexpr float MinWidth = 1920;    // units; in narrower windows, all controls are drawn smaller
    return std::min(windowWidth / MinWidth, 1.0f);
}

/// Makes the layer as large as the window, and places it in the middle of the window.
void ScreenLayer::FitToWindow()
{
    const float scale = ScaleIn(Screen::Width());
    constexpr Vec2 NoOffset;
    PlaceAt(NoOffset, Screen::Size() / scale);    // only for the size: the position is set below
    if (Object().LocalScale().x != scale)
        Object().SetLocalScale(scale);
    const Vec2 middle = Screen::Size() * 0.5f;
    if (Object().Position() != middle)    // skips needless updates of all controls below
        Object().SetPosition(middle);
}
