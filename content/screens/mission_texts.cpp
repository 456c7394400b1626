#include "content/screens/mission_texts.h"

#include "content/screens/style.h"
#include "engine/interface/screen_layer.h"

using namespace Style;

Ref<Label> AddMissionText(SceneBuilder& scene, const char* name, int row)
{
    constexpr Vec2 Place{40, 222}, Size{480, 36};    // below the helps for this battle
    auto& screen = scene.Add(name);
    screen.Add<ScreenLayer>();
    const Spot spot{Hang::TopLeft, Place + Vec2{0, Size.y * static_cast<float>(row)}, Size};
    const auto text = AddOutlined(screen, "Text", BodySize, Light, spot, TextAlign::Left);
    text->m_Style.IsBold = true;
    return text;
}
