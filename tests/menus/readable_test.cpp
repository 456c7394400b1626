#include "engine/core/enum_name.h"
#include "engine/core/screen.h"
#include "engine/interface/label.h"
#include "engine/interface/unreadable.h"
#include "game/battle/display_chat.h"
#include "game/battle/display_effects.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/mode_table.h"
#include "game/kinds/modes.h"
#include "game/modes/defense/wave_defense.h"
#include "game/modes/stronghold/stronghold.h"
#include "tests/frame/start_test.h"

#include <set>

using namespace Korvane;
using I18N::Language;

namespace {
/// Opens screens in one language and checks in windows of several shapes that all texts can be read.
template <class Test>
class ReadableTest : public Test, public testing::WithParamInterface<Language> {
protected:
    using Test::Test;

    void Read(std::string_view what)
    {
        for (const auto& [width, height] : {std::pair{1920, 1080}, {1280, 960}, {2560, 1080}}) {
            Screen::SetWindowSize(width, height);
            for (const auto& [control, trouble] : FindUnreadableTexts()) {
                if (m_Told.insert(control).second)
                    ADD_FAILURE() << what << " in a window of " << width << " by " << height << ": " << control << "\n    " << trouble;
            }
        }
        Screen::SetWindowSize(1920, 1080);
    }

private:
    std::set<std::string> m_Told;
};

class ReadableBattles : public ReadableTest<FrameTest> {
protected:
    ReadableBattles() : ReadableTest("EmptyField") {}

    /// Gives the player as much money as a good player may have, because the largest number needs the most room.
    static void FillPurse()
    {
        constexpr int savings = 1237;
        if (const auto stronghold = GameModeBase::Instance()->As<Stronghold>())
            stronghold->TrySpend(-savings);
        if (const auto defense = GameModeBase::Instance()->As<WaveDefense>())
            defense->SpendDefensePoints(-savings);
    }
    /// Shows all announcements at the same time, which never happens in a match.
    static void AnnounceAll()
    {
        const auto& texts = LanguageManager::Data();
        auto& display = InGameUIManager::Instance();
        DisplayNotices::Instance().ShowNotifier({}, texts.game.missionCompleted, 10, false);
        DisplayNotices::Instance().ShowETAText(texts.game.readyForExtraction);
        display.ShowGotScoreText(GotScoreType::KilledMBT, 400);
        display.Effects().ShowRealityBackupDeviceImpact();
        display.Effects().ShowTitaniumVestImpact();
        display.Effects().ShowMetabolicCombatBoosterImpact();
        display.Chat().DisplayQuickMessage("Rook of Ash", DisplayChat::QuickMessageType::NeedAmmo);
        for (const char* column : {"TopColumn", "LeftColumn", "RightColumn"}) {
            for (const auto& line : display.Object().Child(column).Child("OfMode").Children()) {
                line->SetActive(true);
                if (const auto text = line->Get<Label>(); text && text->Text().empty())
                    text->SetText(texts.game.HQUnderAttack);
            }
        }
    }
};

class ReadableMenus : public ReadableTest<StartTest> {};

const auto EachLanguage = testing::ValuesIn(EnumValues<Language>());
std::string NameOf(const testing::TestParamInfo<Language>& language) { return EnumName(language.param); }
}

TEST_P(ReadableBattles, NothingCoversWhatIsAnnounced)
{
    LanguageManager::Instance().SetLanguage(GetParam());
    int difficulty = 0;
    for (const auto& mode : Modes()) {
        GlobalData::Difficulty = static_cast<Difficulty>(difficulty++ % (EnumRange<Difficulty>::Max + 1));
        Scenes::Load(GlobalData::GetSceneNameByGameMode(mode.Mode));
        Advance(0.4f);
        FillPurse();
        Read(EnumName(mode.Mode));
        AnnounceAll();
        Advance(0.4f);
        Read(EnumName(mode.Mode) + ", all at once");
    }
}

TEST_P(ReadableMenus, EveryScreenHasRoomForItsWords)
{
    LanguageManager::Instance().SetLanguage(GetParam());
    for (const auto& view : Scenes::FindAll<View::ViewBase>()) {
        GlobalData::GameMode = GameMode::Bodycount;    // some screens need a chosen mode
        View::ViewManager::HidePopup();
        View::ViewManager::SwitchView(*view);
        Advance(0.5f);
        Read(view->ClassName());
    }
}

INSTANTIATE_TEST_SUITE_P(In, ReadableBattles, EachLanguage, NameOf);
INSTANTIATE_TEST_SUITE_P(In, ReadableMenus, EachLanguage, NameOf);
