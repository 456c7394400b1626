#pragma once

#include "engine/scene/component.h"
#include "game/kinds/difficulty.h"

#include <string>

class Image;
class Label;
class Slider;

namespace Korvane {
/// Changes the scene. In between, the scene "Loading" shows the title of the next one and a tip.
class SceneLoader : public Component {
public:
    static void LoadScene(std::string sceneName);
    static const std::string& ActiveSceneName();

    /// Returns the title of a scene in the player's language, or `sceneName` if it has none.
    static std::string GetTitleText(const std::string& sceneName);
    /// Returns six hexadecimal digits.
    static std::string GetDifficultyTextColor(Difficulty difficulty);

    // Set in `content/scenes`.
    Ref<Slider> m_LoadingSlider;
    Ref<Label> m_EnteringText, m_GameModeText, m_TipText;
    Ref<Image> m_Picture;

private:
    void OnStart() override;
    Routine CoLoad();
    static void ReplaceMissingScene();
    void ShowTitleAndTip();

    inline static std::string s_NextSceneName;
};
}
