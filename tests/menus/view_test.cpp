#include "game/frame/escape_manager.h"
#include "game/frame/language_manager.h"
#include "game/menus/view_manager.h"
#include "tests/scene_test.h"

using namespace Korvane;
using namespace Korvane::View;

namespace {
std::string g_Calls;    // the callbacks of the views, each with the name of its view

/// Records its callbacks in `g_Calls`.
class NotedView : public ViewBase {
public:
    Ref<ViewBase> m_Next;    // if set, the view leads on to this one as soon as it is shown

    void OnInitialized() override { Note("init"); }
    void OnLanguageChanged(const LanguageScheme&) override { Note(IsShown() ? "texts" : "texts hidden"); }
    void OnPostInitialize() override { Note("post"); }
    void OnShow() override
    {
        Note("show");
        if (m_Next)
            ViewManager::SwitchView(*m_Next);
    }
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
    static std::string TakeCalls() { return std::exchange(g_Calls, {}); }

    Ref<ViewManager> m_Manager = CreateObject("ViewManager").Add<ViewManager>();
    Ref<NotedView> m_A = MakeView("A"), m_B = MakeView("B");
};
}

TEST_F(ScreensTest, AllScreensAreReadyBeforeTheFirstIsShown)
{
    EXPECT_EQ(TakeCalls(), "A init, A texts, B init, B texts, B show, A show, A post, B post, ");
    m_A->Initialize();
    EXPECT_EQ(TakeCalls(), "");
    ViewManager::SwitchView(*m_B);
    LanguageManager::Instance().SetLanguage(I18N::Language::English);
    EXPECT_EQ(TakeCalls(), "A hide, B show, A texts hidden, B texts, ");
}

TEST_F(ScreensTest, TheBackKeyReachesWhatLiesOnTop)
{
    TakeCalls();
    ViewManager::DisplayAsPopup(*m_B);
    ViewManager::HandleEscape();
    ViewManager::HidePopup();
    ViewManager::HidePopup();
    ViewManager::HandleEscape();
    EXPECT_EQ(TakeCalls(), "B show, B escape, B hide, A escape, ");
}

TEST_F(ScreensTest, NoPopupTakesTheTurnOfOneThatIsPutAside)
{
    TakeCalls();
    ViewManager::QueuePopup(*m_A);
    ViewManager::QueuePopup(*m_B);
    const auto aside = ViewManager::TakeDownPopup();
    EXPECT_EQ(TakeCalls(), "A show, A hide, ");
    ViewManager::DisplayAsPopup(*aside);
    ViewManager::HidePopup();
    EXPECT_EQ(TakeCalls(), "A show, A hide, B show, ");
}

TEST_F(ScreensTest, NoPopupComesBackWithAScreenThatLeadsOn)
{
    const auto popup = MakeView("Popup");
    ViewManager::DisplayAsPopup(*popup);
    ViewManager::SwitchView(*m_B);
    m_A->m_Next = m_B;
    TakeCalls();
    ViewManager::Back();
    EXPECT_EQ(TakeCalls(), "B hide, A show, A hide, B show, ");
}

TEST_F(ScreensTest, TheBackKeyGoesBackToTheMatchAfterTheShortestPause)
{
    CreateObject("EscapeManager").Add<EscapeManager>();
    ViewManager::Deactivate();
    ViewManager::Activate(m_A);
    ViewManager::Deactivate();
    Advance(0.2f);
    TakeCalls();
    Tap(Key::Escape);
    EXPECT_EQ(TakeCalls(), "");
}
