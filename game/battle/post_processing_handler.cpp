#include "game/battle/post_processing_handler.h"

#include "game/battle/graphic_manager.h"

namespace Korvane {
using Graphic::PostProcessingHandler;

void PostProcessingHandler::OnCreate() { GraphicManager::Instance().RegisterPostProcessingHandler(*this); }

void PostProcessingHandler::OnDestroy()
{
    if (GraphicManager::HasInstance())
        GraphicManager::Instance().RemovePostProcessingHandler(*this);
}
}
