#include "game/frame/escape_manager.h"
#include "game/frame/language_manager.h"
#include "game/menus/view_manager.h"
#include "tests/scene_test.h"

using namespace Korvane;
using namespace Korvane::View;

namespace {
std::string g_Calls;    // what the views heard, by the letters of their names

/// Writes down what it hears.
class NotedView : public ViewBase {
public:
    void OnInitialized() override { Note("init"); }
    void OnLanguageChanged(const LanguageScheme&) override { Note(IsShown() ? "texts" : "texts hidden"); }
    void OnPostInitialize() override { Note("post"); }
    void OnShow() override { Note("show"); }
    void OnHide() override { Note("hide"); }
    void OnEscaped() override { Note("escape"); }

private:
    void Note(const char* what) { g_Calls += Object().Name() + " " + what + ", "; }
};

class ScreensTest : public SceneTest {
protected:
    ScreensTest()
    {
        CreateObject("LanguageManager").Add<LanguageManager>();
        m_Manager->m_DefaultView = m_A;
        m_Manager->m_ActiveViewsAfterInit = {m_B};
        ViewManager::Initialize();
    }
    static Ref<NotedView> MakeView(const char* name)
    {
        auto& object = CreateObject(name);
        const auto view = object.Add<NotedView>();
        view->m_ViewObject = object.AddChild("Controls");
        return view;
    }
    static std::string Heard() { return std::exchange(g_Calls, {}); }

    Ref<ViewManager> m_Manager = CreateObject("ViewManager").Add<ViewManager>();
    Ref<NotedView> m_A = MakeView("A"), m_B = MakeView("B");
};
}

TEST_F(ScreensTest, AllScreensAreReadyBeforeTheFirstIsShown)
{
    EXPECT_EQ(Heard(), "A init, A texts, B init, B texts, B show, A show, A post, B post, ");
    m_A->Initialize();
    EXPECT_EQ(Heard(), "");
    ViewManager::SwitchView(*m_B);
    LanguageManager::Instance().SetLanguage(I18N::Language::English);
    EXPECT_EQ(Heard(), "A hide, B show, A texts hidden, B texts, ");
}

TEST_F(ScreensTest, TheBackKeyReachesWhatLiesOnTop)
{
    Heard();
    ViewManager::DisplayAsPopup(*m_B);
    ViewManager::HandleEscape();
    ViewManager::HidePopup();
    ViewManager::HidePopup();
    ViewManager::HandleEscape();
    EXPECT_EQ(Heard(), "B show, B escape, B hide, A escape, ");
}

TEST_F(ScreensTest, NoPopupTakesTheTurnOfOneThatIsPutAside)
{
    Heard();
    ViewManager::DisplayInTurn(*m_A);
    ViewManager::DisplayInTurn(*m_B);
    const auto aside = ViewManager::PutPopupAside();
    EXPECT_EQ(Heard(), "A show, A hide, ");
    ViewManager::DisplayAsPopup(*aside);
    ViewManager::HidePopup();
    EXPECT_EQ(Heard(), "A show, A hide, B show, ");
}

TEST_F(ScreensTest, TheBackKeyGoesBackToTheMatchAfterTheShortestPause)
{
    CreateObject("EscapeManager").Add<EscapeManager>();
    ViewManager::Deactivate();
    ViewManager::Activate(m_A);
    ViewManager::Deactivate();
    Advance(0.2f);
    Heard();
    Tap(Key::Escape);
    EXPECT_EQ(Heard(), "");
}
