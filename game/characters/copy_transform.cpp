#include "game/characters/copy_transform.h"

void Korvane::Utility::CopyTransform::OnFrame()
{
    if (!Target)
        return;
    Object().SetPosition(Target->Position());
    Object().SetRotation(Target->Rotation());
}
