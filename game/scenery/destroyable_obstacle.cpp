#include "game/scenery/destroyable_obstacle.h"

#include "engine/drawing/sprite.h"
#include "engine/physics/collider.h"

namespace Korvane {
void DestroyableObstacle::SetStanding(bool isStanding)
{
    Get<Sprite>()->SetPicture(isStanding ? m_OriginalSprite : m_DestroyedSprite);
    if (const auto front = Object().Find("Front"))
        front->SetActive(isStanding);
    Get<Collider>()->SetEnabled(isStanding);
}
}
