#include "engine/interface/screen_layer.h"

#include "engine/core/screen.h"

namespace {
int g_Made = 0;
std::vector<Ref<ScreenLayer>> g_Layers;    // by order, hidden ones too
}

ScreenLayer::ScreenLayer(int order) : m_Order(order), m_Number(g_Made++) {}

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

void ScreenLayer::FillWindow()
{
    constexpr float LeastWidth = 1920;    // in units; in a narrower window all controls are smaller
    const float scale = std::min(Screen::Width() / LeastWidth, 1.0f);
    Put({}, Screen::Size() / scale);
    if (Object().LocalScale().x != scale)
        Object().SetLocalScale(scale);
    const Vec2 middle = Screen::Size() * 0.5f;
    if (Object().Position() != middle)    // a new place, even the same, moves all below
        Object().SetPosition(middle);
}
