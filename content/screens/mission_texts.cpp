#include "content/screens/mission_texts.h"

#include "content/screens/style.h"
#include "engine/interface/screen_layer.h"

using namespace Style;

Ref<Label> AddMissionText(SceneBuilder& scene, const char* name, int row)
{
    constexpr float BelowObjective = 100, RowHeight = 40;
    auto& screen = scene.Add(name);
    screen.Add<ScreenLayer>();
    const Spot spot{Hang::Top, {0, BelowObjective + RowHeight * static_cast<float>(row)}, {640, RowHeight}};
    return AddOutlined(screen, "Text", BodySize, Light, spot);
}
