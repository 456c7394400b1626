#include "game/characters/copy_transform.h"

namespace Korvane {
void Utility::CopyTransform::OnFrame()
{
    if (!Target)
        return;
    Object().SetPosition(Target->Position());
    Object().SetRotation(Target->Rotation());
}
}
