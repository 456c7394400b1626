#include "content/screens/ability_shop.h"
#include "content/screens/menu.h"
#include "content/screens/page.h"
#include "content/screens/rooms.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/core/enum_name.h"
#include "engine/interface/list_layout.h"
#include "game/equipment/item_drawings.h"
#include "game/frame/language_manager.h"
#include "game/menus/ability_shop.h"
#include "game/menus/ability_view.h"
#include "game/menus/choice_card.h"
#include "game/menus/difficulty_view.h"
#include "game/menus/game_length_view.h"
#include "game/menus/game_mode_view.h"
#include "game/menus/main_view.h"
#include "game/menus/patch_notes_view.h"
#include "game/menus/records_view.h"
#include "game/menus/spawn_speed_view.h"
#include "game/progression/equipment_view.h"

namespace Korvane {
using namespace View;
using namespace Style;

namespace {
const auto& Texts = LanguageManager::Data();
/// The newest first.
const struct {
    const char* Number;
    std::vector<const char*> Notes;
} PatchNotes[] = {
    {"1.0.0",
     {"The first version. Pick a mode, pick a difficulty, and stay alive.",
      "A match that you have fought opens the next mode. One that you have cleared opens the next difficulty.",
      "Abilities help you for one match. Change your mind before it starts, and you get your money back."}},
};

constexpr float ChoicesWidth = 1200, AbilitiesWidth = 1300, NotesWidth = 1000;
constexpr float PictureHeight = 188, CardHeight = 388;    // of a mode
constexpr float ChoiceHeight = 104, ChoiceNameWidth = 360;

/// What is written over a card until it is earned. `spot` is where the words stand.
void AddLock(ChoiceCard& card, Spot spot)
{
    auto& locked = card.Object().AddChild("Locked");
    card.m_Locked = locked;
    locked.Add<Area>(Spot());
    locked.Add<Image>(Ink.WithAlpha(0.4f), Corner);
    auto& words = AddArea(locked, "Words", spot);
    words.Add<Image>(Panel, Corner);
    words.Add<ListLayout>(ListLayout::Direction::Across, 12.0f, Margins(16, 4));
    AddImage(words, "Lock", Drawing("controls/lock"), Vec2{28, 28}, Muted);
    card.m_LockedText = AddText(words, "Text", "", BodySize, Muted, Spot());
    card.m_LockedText->m_SmallestSize = 17;
}

Ref<ChoiceCard> AddCard(SceneObject& on, std::string name, Spot spot)
{
    const auto button = AddButton(on, std::move(name), "", Look::Plain, spot);
    const auto card = button->Object().Add<ChoiceCard>();
    card->m_Button = button;
    card->m_Name = button->Caption();
    return card;
}

Ref<ChoiceCard> AddModeCard(SceneObject& grid, GameMode mode)
{
    const auto card = AddCard(grid, EnumName(mode) + "Button", Vec2{});
    auto& object = card->Object();
    AddImage(object, "Picture", Drawing("icons/modes/" + DrawingName(EnumName(mode))), {Hang::AlongTop, {10, 10}, {0, PictureHeight}});
    card->m_Name->m_Style.Align = TextAlign::Left;
    card->m_Name->Get<Area>()->SetSpot({Hang::AlongTop, {16, PictureHeight + 18}, {0, 36}});
    card->m_Description = AddText(object, "Description", "", 20, Muted, Margins(16, PictureHeight + 60, 16, 8));
    card->m_Description->m_StartsAtTop = true;
    AddLock(*card, {Hang::AlongTop, {18, 18}, {0, 50}});
    return card;
}

Ref<ChoiceCard> AddChoiceCard(SceneObject& list, std::string name)
{
    const auto card = AddCard(list, std::move(name), {Hang::AlongTop, {}, {0, ChoiceHeight}});
    card->m_Name->m_Style.Align = TextAlign::Left;
    card->m_Name->Get<Area>()->SetSpot({Hang::AlongLeft, {40, 0}, {ChoiceNameWidth - 40, 0}});
    auto& stripe = AddArea(card->Object(), "Stripe", {Hang::AlongLeft, {12, 16}, {8, 0}});
    card->m_Stripe = stripe.Add<Image>(Muted, 4.0f);
    const Margins besideName(ChoiceNameWidth, 8, 20, 8);
    card->m_Description = AddText(card->Object(), "Description", "", BodySize, Muted, besideName);
    AddLock(*card, besideName);
    return card;
}

template <class T>
void AddChoiceView(SceneObject& on, const char* name, const std::string& title)
{
    const auto view = AddView<T>(on, name);
    const auto page = AddPage(*view, &title, ChoicesWidth);
    auto& list = AddList(page.Controls, "Choices", page.Rest);
    view->m_ScrollRect = list.Parent()->template Get<ScrollView>();
    view->m_AddCard = [&list](std::string cardName) { return AddChoiceCard(list, std::move(cardName)); };
    view->m_Propose = Propose;
}

void AddGameModeView(SceneObject& on)
{
    const auto view = AddView<GameModeView>(on, "GameModeView");
    const auto page = AddPage(*view, nullptr);
    const auto& names = Texts.gameMode;
    const std::string* const captions[] = {&names.classicModes, &names.objectiveModes, &names.tarvexModes,
                                           &names.StealthModes, &names.zombieModes,    &names.otherModes};
    for (size_t i = 0; i < view->m_Tabs.size(); ++i) {
        const std::string name = EnumName(static_cast<GameModeType>(i));
        auto& rows = AddList(page.Controls, name, page.Rest);
        AddGrid(rows, "Modes", {0, CardHeight}, {Gap, Gap}, 5);
        view->m_Tabs[i] = {AddButton(page.Head, name + "Tab", captions[i], Look::Plain, Spot()), rows.Parent()->Get<ScrollView>()};
    }
    view->m_AddCard = [](ScrollView& tab, GameMode mode) { return AddModeCard(tab.Object().Child("Rows/Modes"), mode); };
    view->m_Mark = Select;
    view->m_Propose = Propose;
}

void AddAbilityView(SceneObject& on)
{
    const auto view = AddView<AbilityView>(on, "AbilityView");
    const auto page = AddPage(*view, &Texts.abilityView.ability, AbilitiesWidth);
    view->m_PlayButton = AddButton(page.Head, "PlayButton", &Texts.abilityView.play, Look::Primary, Vec2{320, PageHeadHeight});
    view->m_AbilityShop = AddAbilityShop(page.Controls, page.Rest);
}

constexpr float RecordHeight = 64, NotedRecordHeight = 80;

void AddPatchNotesView(SceneObject& on)
{
    const auto page = AddPage(*AddView<PatchNotesView>(on, "PatchNotesView"), &Texts.mainView.PatchNotes, NotesWidth);
    auto& notes = AddList(page.Controls, "Notes", page.Rest);
    for (const auto& version : PatchNotes) {
        auto& panel = AddPanel(notes, version.Number, Spot(Hang::AlongTop, {}, {}));
        AddText(panel, "Version", version.Number, LabelSize);
        for (const auto* note : version.Notes)
            AddText(panel, "Note", std::string("•  ") + note, BodySize, Muted);
    }
}

void AddRecordsView(SceneObject& on)
{
    const auto view = AddView<RecordsView>(on, "RecordsView");
    const auto page = AddPage(*view, &Texts.topBar.Ranks, NotesWidth);
    view->m_TitleText = page.Title;
    auto& rows = AddList(page.Controls, "Records", page.Rest);
    view->m_Rows = rows;
    view->m_ScrollRect = rows.Parent()->Get<ScrollView>();
    view->m_NoteText = AddText(page.Head, "Note", "", BodySize, Muted, Vec2{420, PageHeadHeight}, TextAlign::Right);
    view->m_AddRow = [](SceneObject& list, const RecordsView::Row& record) {
        const bool hasNote = !record.Note.empty();
        auto& row = AddArea(list, "Row", {Hang::AlongTop, {}, {0, hasNote ? NotedRecordHeight : RecordHeight}});
        AddRowGround(row);
        AddText(row, "Name", record.Name, 24, record.IsEarned ? Light : Muted, Margins(28, 4, 220, hasNote ? 34 : 4));
        if (hasNote)
            AddText(row, "Note", record.Note, SmallSize, Muted, {Hang::AlongBottom, {28, 8}, {0, 28}});
        if (hasNote && record.IsEarned)
            AddImage(row, "Check", Drawing("controls/check"), {Hang::Right, {24, 0}, {32, 32}}, Good)->m_StopsTouches = false;
        AddText(row, "Value", record.Value, LabelSize, Accent, {Hang::AlongRight, {28, 0}, {180, 0}}, TextAlign::Right);
    };
}
}

void AddMenuPages(SceneObject& on, MainView& main)
{
    AddPatchNotesView(on);
    AddGameModeView(on);
    AddChoiceView<DifficultyView>(on, "DifficultyView", Texts.difficulty.difficulty);
    AddChoiceView<GameLengthView>(on, "GameLengthView", Texts.GameLengthView.GameLength);
    AddChoiceView<SpawnSpeedView>(on, "SpawnSpeedView", Texts.SpawnSpeedView.SpawnSpeed);
    AddAbilityView(on);
    AddEquipmentView(on, main.m_PreviewCharacter);
    AddRecordsView(on);
    AddProgressionPages(on);
    AddRewardPages(on);
    AddDataRecoveryPage(on);
    AddRoomPages(on, main);
}
}
