#include "content/screens/ads_panel.h"

#include "content/screens/style.h"
#include "engine/interface/key_walk.h"
#include "engine/interface/screen_layer.h"
#include "engine/platform/ads_service.h"
#include "engine/scene/scenes.h"
#include "game/frame/escape_manager.h"
#include "game/frame/language_manager.h"

namespace Korvane {
using namespace Style;

namespace {
constexpr float FilmSeconds = 5;

class AdsPanel : public Component {
public:
    Ref<SceneObject> m_Panel;
    Ref<Slider> m_Progress;
    Ref<Button> m_SkipButton, m_FinishButton;

    Answer<AdsService::View> Show()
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
        for (const double start = Time::RealNow(); Time::RealNow() - start < FilmSeconds; co_await NextFrame())
            m_Progress->SetSilently(static_cast<float>(Time::RealNow() - start) / FilmSeconds);
        m_Progress->SetSilently(1);
        m_FinishButton->SetInteractable(true);
    }

    void End(AdsService::Outcome how)
    {
        m_Panel->SetActive(false);
        m_Answer.Give({how, {}, {}});
    }

    Answer<AdsService::View> m_Answer;
    RoutineHandle m_CoPlay;
};

class ScreenAds : public AdsService {
public:
    explicit ScreenAds(Ref<AdsPanel> panel) : m_Panel(std::move(panel)) {}
    bool IsReady() const override { return m_Panel != nullptr; }
    Answer<View> ShowRewarded() override { return m_Panel->Show(); }

private:
    Ref<AdsPanel> m_Panel;
};

void AdsPanel::OnCreate()
{
    Object().KeepAcrossScenes();
    m_SkipButton->OnClick().Add(this, [this] { End(AdsService::Outcome::Skipped); });
    m_FinishButton->OnClick().Add(this, [this] { End(AdsService::Outcome::Watched); });
    EscapeManager::Register(
        *this, EscapeOrder::Film, [this] { return m_Panel->IsSelfActive(); }, [this] { End(AdsService::Outcome::Skipped); });
    AdsService::Use(std::make_unique<ScreenAds>(Ref(*this)));
}
}

void AddAdsPanel(SceneBuilder& scene, int order)
{
    auto& root = scene.Add("AdsPanel");
    root.Add<ScreenLayer>(order);
    auto& ground = AddArea(root, "Ground", Spot());
    ground.Add<Image>(Ink);
    ground.Add<KeyWalk>();
    ground.SetActive(false);
    AddText(ground, "Logo", "K O R V A N E", 64, Light, {Hang::Middle, {0, 60}, {900, 90}}, TextAlign::Center);

    const auto panel = root.Add<AdsPanel>();
    panel->m_Panel = ground;
    panel->m_Progress = AddBar(ground, "Progress", Accent, {Hang::Middle, {0, -40}, {640, 8}});
    panel->m_SkipButton = AddButton(ground, "SkipButton", "", Look::Plain, {Hang::Middle, {-168, -128}, {304, ControlHeight}});
    panel->m_FinishButton = AddButton(ground, "FinishButton", "", Look::Primary, {Hang::Middle, {168, -128}, {304, ControlHeight}});
}
}
