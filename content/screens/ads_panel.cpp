#include "content/screens/ads_panel.h"

#include "content/screens/style.h"
#include "engine/interface/key_navigation.h"
#include "engine/interface/screen_layer.h"
#include "engine/platform/ads_service.h"
#include "engine/scene/scenes.h"
#include "game/frame/escape_manager.h"
#include "game/frame/language_manager.h"

namespace Korvane {
using namespace Style;

namespace {
constexpr float WaitSeconds = 5;    // until the player can take the reward

class AdsPanel : public Component {
public:
    Ref<SceneObject> m_Panel;
    Ref<Slider> m_Progress;
    Ref<Button> m_SkipButton, m_FinishButton;

    /// Opens the panel. The answer comes when the player closes it.
    AsyncResult<AdsService::Result> Show()
    {
        m_Answer = {};
        const auto& texts = LanguageManager::Data().common;
        m_SkipButton->Caption()->SetText(texts.Cancel);
        m_FinishButton->Caption()->SetText(texts.Reward);
        m_Panel->SetActive(true);
        Stop(m_CoPlay);
        m_CoPlay = Start(CoPlay());
        return m_Answer;
    }

private:
    void OnCreate() override;

    Routine CoPlay()
    {
        m_FinishButton->SetInteractable(false);
        const double start = Time::RealNow();
        while (Time::RealNow() - start < WaitSeconds) {
            m_Progress->SetSilently(static_cast<float>(Time::RealNow() - start) / WaitSeconds);
            co_await NextFrame();
        }
        m_Progress->SetSilently(1);
        m_FinishButton->SetInteractable(true);
    }

    void CloseAndAnswer(AdsService::Outcome outcome)
    {
        m_Panel->SetActive(false);
        m_Answer.Give({.How = outcome, .Error = {}, .Message = {}});
    }

    AsyncResult<AdsService::Result> m_Answer;
    RoutineHandle m_CoPlay;
};

class AdsPanelService : public AdsService {
public:
    explicit AdsPanelService(Ref<AdsPanel> panel) : m_Panel(std::move(panel)) {}
    bool IsReady() const override { return m_Panel != nullptr; }
    AsyncResult<Result> ShowRewarded() override { return m_Panel->Show(); }

private:
    Ref<AdsPanel> m_Panel;
};

/// Keeps the panel in all scenes, and makes it the `AdsService` of the game. The skip button and the Escape key close it without a reward,
/// the finish button with one.
void AdsPanel::OnCreate()
{
    Object().KeepAcrossScenes();
    const auto isOpen = [this] { return m_Panel->IsSelfActive(); };
    const auto skip = [this] { CloseAndAnswer(AdsService::Outcome::Skipped); };
    m_SkipButton->OnClick().Add(this, skip);
    m_FinishButton->OnClick().Add(this, [this] { CloseAndAnswer(AdsService::Outcome::Watched); });
    EscapeManager::Register(*this, EscapeOrder::Overlay, isOpen, skip);
    AdsService::Use(std::make_unique<AdsPanelService>(Ref(*this)));
}
}

/// Adds the hidden screen that the player sees instead of an ad. `order` is the order of its `ScreenLayer`.
void AddAdsPanel(SceneBuilder& scene, int order)
{
    auto& root = scene.Add("AdsPanel");
    root.Add<ScreenLayer>(order);
    auto& screen = AddArea(root, "Ground", Fill);
    screen.Add<Image>(DarkColor);
    screen.Add<KeyNavigation>();
    screen.SetActive(false);
    AddText(screen, "Logo", "K O R V A N E", 64, LightColor, {Anchor::Middle, {0, 60}, {900, 90}}, TextAlign::Center);

    const auto panel = root.Add<AdsPanel>();
    panel->m_Panel = screen;
    panel->m_Progress = AddBar(screen, "Progress", AccentColor, {Anchor::Middle, {0, -40}, {640, 8}});
    panel->m_SkipButton = AddButton(screen, "SkipButton", "", Look::Plain, {Anchor::Middle, {-168, -128}, {304, ControlHeight}});
    panel->m_FinishButton = AddButton(screen, "FinishButton", "", Look::Primary, {Anchor::Middle, {168, -128}, {304, ControlHeight}});
}
}
