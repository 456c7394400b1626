#pragma once

#include "engine/scene/component.h"
#include "game/kinds/difficulty.h"

#include <string>

class Image;
class Label;
class Slider;

namespace Korvane {
/// Every change of scene goes through it: the scene "Loading" shows where the player goes, while that is being built.
class SceneLoader : public Component {
public:
    static void LoadScene(std::string sceneName);
    static const std::string& ActiveSceneName();

    /// A scene that nobody knows is called by its own name.
    static std::string GetTitleText(const std::string& sceneName);
    static std::string GetDifficultyTextColor(Difficulty difficulty);

    // Set by the scene.
    Ref<Slider> m_LoadingSlider;
    Ref<Label> m_EnteringText, m_GameModeText, m_TipText;
    Ref<Image> m_Picture;

private:
    void OnStart() override;
    Routine CoLoad();

    inline static std::string s_LoadSceneName;
};
}
