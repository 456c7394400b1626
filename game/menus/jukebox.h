#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "engine/sound/sound.h"

#include <string>
#include <vector>

class Button;
class Label;

namespace Korvane::View {
struct JukeboxRecord {
    std::string Name;
    Sound Music;
};

/// Plays the music of all battles and missions, one record after the other, and names what is playing.
class Jukebox : public Component {
public:
    // Set by the screen.
    Ref<Label> m_NowPlayingText, m_MusicNameText;
    Ref<Button> m_PreviousMusicButton, m_NextMusicButton;

    static const std::vector<JukeboxRecord>& Records();
    void UpdateTexts() const;

private:
    void OnStart() override;
    /// The one with the music that is heard now. Any other music leaves it as it was.
    void SetCurrentRecord();
    void Step(int by);

    int m_CurrentRecordIndex = 0;
};
}
