#include "game/scenery/destroyable_obstacle.h"

#include "engine/drawing/sprite.h"
#include "engine/physics/collider.h"

namespace Korvane {
void DestroyableObstacle::Show(const Drawing& picture, bool isSolid)
{
    Get<Sprite>()->SetPicture(picture);
    if (const auto front = Object().Find("Front"))
        front->SetActive(isSolid);
    Get<Collider>()->SetEnabled(isSolid);
}
}
