// Renders all sounds of the game, and deletes all other files in the folder OUTPUT: sound_render SOUNDS OUTPUT

#include "tools/sound/sound_folder.h"

#include <cstdio>

int main(int count, char** arguments)
{
    if (count != 3) {
        std::fprintf(stderr, "sound_render SOUNDS OUTPUT: renders the recipes, songs and recordings of a folder to sound files\n");
        return 2;
    }
    return RenderSounds(arguments[1], arguments[2]) ? 0 : 1;
}
