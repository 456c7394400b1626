#include "game/menus/custom_layout_control.h"

#include "engine/core/log.h"
#include "engine/storage/preferences.h"

namespace Korvane::View {
void CustomLayoutControl::OnStart()
{
    if (m_SaveKey.empty())
        Log::Warning("CustomLayoutButton " + Object().Name() +
                     " doesn't have save key. Changing the position of this button will be ignored.");
    m_DefaultScale = Picture().LocalScale().x;
    m_Initialized = true;
    Reinitialize();
}

void CustomLayoutControl::Reinitialize()
{
    if (!m_Initialized)
        return;    // nobody has seen it yet, so it has no place
    const Vec2 home = Object().Position().xy() - m_Moved;
    MoveTo({Preferences::GetFloat(KeyX(), home.x), Preferences::GetFloat(KeyY(), home.y)});
    const float scale = StoredScale();
    Picture().SetLocalScale({scale, scale, scale});
}

void CustomLayoutControl::MoveTo(Vec2 position)
{
    const Vec3 old = Object().Position();
    m_Moved += position - old.xy();
    Object().SetPosition({position, old.z});
}

float CustomLayoutControl::StoredScale() const { return Preferences::GetFloat(KeyScale(), m_DefaultScale); }
}
