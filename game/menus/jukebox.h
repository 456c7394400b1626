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

/// Lets the player step through the music of all modes with two arrow buttons, and shows the name of the current record.
class Jukebox : public Component {
public:
    // Set in `content/screens`.
    Ref<Label> m_NowPlayingText, m_MusicNameText;
    Ref<Button> m_PreviousMusicButton, m_NextMusicButton;

    static const std::vector<JukeboxRecord>& Records();
    void UpdateTexts() const;

private:
    void OnStart() override;
    /// Makes the record that is playing the current one. Changes nothing if the music isn't one of `Records`.
    void SetCurrentRecord();
    void PlayNeighbor(int offset);

    int m_CurrentRecordIndex = 0;
};
}
